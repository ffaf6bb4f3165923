/*
 * Builds the teams for fights that run without their players and decides those fights. A team
 * comes either from a neighbour, whose machines are worked out from his friend code and level, or
 * from an account's own rows and a line-up. Both ways end in fighterOf, which fixes each machine's
 * points once. From there decide needs only these points and the elements of the machines, and its
 * reply carries both teams as Team::json writes them.
 */
#include "server/world/teams.h"

#include "engine/data/records.h"
#include "game/account/roster/net_pilot_info.h"
#include "game/account/roster/net_unit_info.h"
#include "game/account/roster/unions.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"
#include "server/world/realm.h"

// Includes the union points that duelTeamOf puts on the first fighter.
int Team::points() const
{
    int sum = 0;
    for (const Fighter& fighter : fighters) sum += fighter.points;
    return sum;
}

Json Team::json() const
{
    std::vector<std::vector<std::string>> rows;
    for (const Fighter& one : fighters) {
        const auto* unit = StaticResManager::GetInfoByID<CharInfo>(one.unit);
        auto& cells = rows.emplace_back();
        // The order must match the column names given to table() below. Element is 0 for a machine
        // that the static table does not know, and pilotLevel is not sent.
        for (int value : {one.unit, one.level, one.star, one.quality, unit ? int(unit->defaultDamageElementType) : 0,
                          one.pilot, one.pilotStar, one.points})
            cells.push_back(std::to_string(value));
    }
    return object(
        {{"PlayerFriendCode", friendCode},
         {"PlayerName", name},
         {"PlayerLevel", level},
         {"PlayerRank", rank},
         {"PlayerTeamTotalBattlePoint", points()},
         {"TeamDetail", table("CharInfoId Level Star Quality Element PilotInfoId PilotStar BattlePoint", rows)}});
}

// The pilot may be null: his three fields are then 0 and the battle points are asked for without
// him. The values stand in the order of Fighter's fields, which are filled by position.
static Fighter fighterOf(const NetUnitInfo& unit, const NetPilotInfo* pilot)
{
    return {unit.CharInfoId,
            unit.Level,
            unit.Star,
            unit.Quality,
            pilot ? pilot->PilotInfoId : 0,
            pilot ? pilot->Level : 0,
            pilot ? pilot->Star : 0,
            unit.GetBattlePoint(pilot)};
}

// Uses no chance, so a neighbour shows the same team each time while his friend code, his level
// and the static tables stay the same. An empty table of machines or pilots gives a team without
// fighters.
Team teamOf(const Neighbour& neighbour, int size)
{
    Team team{neighbour.friendCode, neighbour.name, neighbour.level};
    const auto& units = StaticResManager::GetInfoList<CharInfo>();
    const auto& pilots = StaticResManager::GetInfoList<PilotInfo>();
    for (int seat = 0; seat < size && !units.empty() && !pilots.empty(); ++seat) {
        NetUnitInfo unit;
        // With 10 machines in the table, friend code 7 gets places 1, 2 and 3, and friend code 8
        // gets 4, 5 and 6. The remainder keeps the place inside the table; seats differ as long as
        // it has at least `size` entries.
        unit.CharInfoId = units[size_t(neighbour.friendCode * 3 + seat) % units.size()]->InfoId();
        NetPilotInfo pilot;
        pilot.PilotInfoId = pilots[size_t(neighbour.friendCode + seat) % pilots.size()]->InfoId();
        // Whole divisions: level 45 gives 3 stars and quality 4.
        unit.Level = pilot.Level = neighbour.level;
        unit.Star = pilot.Star = 1 + neighbour.level / 20;
        unit.Quality = neighbour.level / 10;
        team.fighters.push_back(fighterOf(unit, &pilot));
    }
    return team;
}

// Reads one row of the account into the game's own record, as a copy. A missing row and a row with
// Level 0 both count as not owned and give no value.
template<class Record>
static std::optional<Record> held(const Account& account, const char* table, int id)
{
    const Row* row = account.find(table, id);
    if (!row || row->number("Level") == 0) return {};
    Record record;
    readRecord(recordOf(*row), record);
    return record;
}

Team teamOf(const Account& account, const LineUp& lineUp)
{
    Team team{account.own("FriendCode"), account.name(), account.own("Level")};
    // A copy, since the seats are filled up and cut to size below.
    LineUp seats = lineUp;
    // Also true for an empty line-up, where both sides are 0. One chosen machine is enough to keep
    // the party out.
    if (std::ranges::count(seats.units, 0) == std::ssize(seats.units))
        if (const Row* party = account.find("PlayerPartyInfo", account.own("PartyGroupId")))
            for (const std::string seat : {"Leader", "MemberOne", "MemberTwo"}) {
                // The party goes behind the zeros that were sent, so {0, 0, 0} grows to six seats.
                // The pilots are brought to the same length each time, so that each one lands on
                // the seat of his machine.
                seats.units.push_back(party->number(seat + "CharInfoId"));
                seats.pilots.resize(seats.units.size());
                seats.pilots.back() = party->number(seat + "PilotInfoId");
            }
    // Seats without a pilot get 0 and surplus pilots are dropped; the loop below reads both lists
    // with the same index.
    seats.pilots.resize(seats.units.size());
    // A machine or pilot that was sent twice counts once.
    const auto isNew = [](const std::vector<int>& ids, size_t seat) {
        // An id is new when its first place in the list is this very seat. In {5, 7, 5} the last 5
        // is not, because the search already finds it at seat 0.
        const auto here = ids.begin() + ptrdiff_t(seat);
        return std::find(ids.begin(), here, *here) == here;
    };
    for (size_t seat = 0; seat < seats.units.size(); ++seat) {
        if (!isNew(seats.units, seat)) continue;
        const auto unit = held<NetUnitInfo>(account, "PlayerUnitInfo", seats.units[seat]);
        // A repeated pilot is looked up as 0, like an empty seat, so only the pilot is refused and
        // the machine can still fight.
        const auto pilot =
            held<NetPilotInfo>(account, "PlayerPilotInfo", isNew(seats.pilots, seat) ? seats.pilots[seat] : 0);
        // Machines that the account does not own are left out, so the team can be smaller than the
        // line-up, or empty.
        if (unit) team.fighters.push_back(fighterOf(*unit, pilot ? &*pilot : nullptr));
    }
    return team;
}

// The unions count the stars of all machines and pilots that the account owns, not just those in
// the line-up. Their points go to the first fighter who made it into the team, so they enter the
// sum once and fight only through him.
Team duelTeamOf(const Account& account, const LineUp& lineUp)
{
    const auto starsIn = [&](const char* table) {
        std::map<int, int> stars;
        for (const auto& [id, row] : account.rows(table))
            if (row.number("Level") > 0) stars[id] = row.number("Star");
        return stars;
    };
    Team team = teamOf(account, lineUp);
    if (!team.fighters.empty())
        team.fighters[0].points += OwnStars{starsIn("PlayerUnitInfo"), starsIn("PlayerPilotInfo")}.unionBattlePoint();
    return team;
}

// What a machine with these points is worth against the other. Each element beats the one before it, and whoever is
// beaten counts for nine tenths, as the marks between both teams say.
static int worth(const Fighter& one, int points, const Fighter& other)
{
    const auto elementOf = [](const Fighter& fighter) {
        const auto* unit = StaticResManager::GetInfoByID<CharInfo>(fighter.unit);
        return unit ? int(unit->defaultDamageElementType) : 0;
    };
    const int own = elementOf(one), theirs = elementOf(other);
    // Element 0 neither beats nor is beaten. For 1 to 3 the order is a ring: 1 loses to 2, 2 to 3,
    // and 3 to 1, as (1 - 3 + 3) % 3 is 1. Adding 3 keeps the remainder from being negative.
    const bool isBeaten = own && theirs && (theirs - own + 3) % 3 == 1;
    // Multiplied in 64 bits, as nine times the points could overflow an int. The result is rounded
    // down: 105 becomes 94.
    return isBeaten ? int(int64_t(points) * 9 / 10) : points;
}

// Machines fight one by one. The stronger one wins, loses half of the weaker one's strength, and meets the next.
Fight decide(const Team& attack, const Team& defend)
{
    std::vector<std::string> turns;
    size_t mine = 0, theirs = 0;
    int myRest = 0, theirRest = 0;
    while (mine < attack.fighters.size() && theirs < defend.fighters.size()) {
        const Fighter &attacker = attack.fighters[mine], &defender = defend.fighters[theirs];
        // A rest of 0 means that a new machine steps up. It starts with at least 1, so that 0
        // keeps this meaning.
        if (myRest == 0) myRest = std::max(attacker.points, 1);
        if (theirRest == 0) theirRest = std::max(defender.points, 1);
        const int myWorth = worth(attacker, myRest, defender), theirWorth = worth(defender, theirRest, attacker);
        // A tie goes to the defender.
        const bool isDefended = theirWorth >= myWorth;
        // At most half of the winner's own rest, so he keeps at least 1 and stays. If an attacker
        // with 1000 is beaten by element, he is worth 900; a defender with 950 wins, loses 450 and
        // meets the next with 500.
        const int damage = std::min(myWorth, theirWorth) / 2;
        (isDefended ? theirRest : myRest) -= damage;
        (isDefended ? myRest : theirRest) = 0;
        // One side moves on in each turn, so the loop ends after at most as many turns as there
        // are machines.
        ++(isDefended ? mine : theirs);
        turns.push_back((isDefended ? "1 " : "0 ") + std::to_string(damage));
    }
    // The attacker wins only with a machine left, so an empty attacking team loses even against an
    // empty defence.
    const bool isWon = mine < attack.fighters.size();
    return {object({{"AttackTeam", attack.json()},
                    {"DefendTeam", defend.json()},
                    {"TurnDetail", lines("WinSide DamageReceive", turns)},
                    {"WinSide", isWon ? 0 : 1}}),
            isWon};
}

// The team that he has chosen for the war; without one, his party.
Json Realm::guildWarTeam(const Account& account) const
{
    Json team = teamWith(account.friendCode(), "GuildWar").json();
    team.add("PlayerId", account.id);
    team.add("PlayerServerId", account.own("ServerId"));
    return team;
}
