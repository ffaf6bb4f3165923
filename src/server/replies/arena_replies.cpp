#include "game/account/battles/pvp_battle_result.h"
#include "game/core/config/game_config.h"
#include "server/replies/fight_history.h"

// The arena: players and neighbours on a ladder, who attack those above them.

// Adds the rank, and limits players' teams to the size that their level allows.
static Team ranked(Turn& turn, Team team)
{
    team.rank = turn.realm.placeOf(team.friendCode);
    const auto room = size_t(GameConfig::GetPvpLevelTeamUnitCount(team.level));
    if (!turn.realm.neighbour(team.friendCode)) team.fighters.resize(std::min(team.fighters.size(), room));
    return team;
}
static Team defenders(Turn& turn) { return ranked(turn, turn.realm.teamWith(turn.me.friendCode(), "Arena")); }

// Three opponents from the twelve places above him, the best first; a refresh shows other ones. At the top they come
// from below.
static Json arena(Turn& turn)
{
    constexpr int SHOWN = 3, REACH = 12;
    const Team mine = defenders(turn);
    if (turn.method == "refreshPvpEnemy") turn.me.notes.add("ArenaLook", 1);
    std::vector<Team> near;
    const auto look = [&](int place) {
        if (place < 0 || place >= int(turn.realm.ladder.size()) || int(near.size()) == REACH) return;
        const Team other = turn.realm.teamWith(turn.realm.ladder[size_t(place)], "Arena");
        if (!other.fighters.empty()) near.push_back(ranked(turn, other));
    };
    for (int place = mine.rank - 2; place >= 0; --place) look(place);
    for (int place = mine.rank; int(near.size()) < SHOWN && place < int(turn.realm.ladder.size()); ++place) look(place);
    std::vector<Team> shown;
    for (int one = 0; one < std::min(SHOWN, int(near.size())); ++one)
        shown.push_back(near[size_t(turn.me.notes.number("ArenaLook") * SHOWN + one) % near.size()]);
    std::ranges::sort(shown, std::less(), &Team::rank);
    std::vector<Json> enemies;
    for (const Team& other : shown) enemies.push_back(other.json());
    return object(
        {{"DefendTeam", mine.json()}, {"EnemyData", list(enemies)}, {"BattleHistory", historyOf(turn, "Arena")}});
}

static Json attack(Turn& turn)
{
    Team theirs = turn.realm.teamWith(turn.number("TargetFriendCode"), "Arena");
    refuseUnless(!theirs.fighters.empty() && theirs.friendCode != turn.me.own("FriendCode"));
    theirs = ranked(turn, std::move(theirs)); // nobody else gets a place on the ladder
    // The time noted here is 4.5 minutes early, so that the game waits only half a minute. Its clock may be a little
    // ahead.
    constexpr double OVER_AT_ONCE = 4.5, AHEAD = 0.05;
    const Date last = Date::parse(turn.me.about("PlayerDailyInfo").text("PvpBattleLastTime"), Date());
    refuseUnless(turn.realm.clock() >= last + Span::ofMinutes(ARENA_REST - AHEAD));
    useTry(turn, "PvpBattleRemainCount");
    turn.me.record("PlayerDailyInfo").set("PvpBattleLastTime", turn.realm.date(-OVER_AT_ONCE / 60));
    const Team mine = ranked(turn, duelTeamOf(turn.me, lineUpOf(turn)));
    refuseUnless(!mine.fighters.empty());
    auto [json, isWon] = decide(mine, theirs);
    // A victory over somebody higher swaps their places.
    const int gained = isWon ? std::max(mine.rank - theirs.rank, 0) : 0;
    if (gained) std::swap(turn.realm.ladder[size_t(mine.rank) - 1], turn.realm.ladder[size_t(theirs.rank) - 1]);
    json.add("NewRank", mine.rank - gained);
    json.add("RankDifference", gained);
    remember(turn, turn.me, "Arena", theirs, isWon, gained);
    if (Account* attacked = turn.realm.playerWith(theirs.friendCode))
        remember(turn, *attacked, "Arena", mine, isWon, -gained);
    turn.me.give({{"ITEM", GameConfig::PVP_POINT_ITEMID, ARENA_COINS_EACH * int(mine.fighters.size())}});
    turn.me.did("PVP_FIGHT_COUNT");
    return object({{"BattleResult", json}});
}

static Json setDefenders(Turn& turn)
{
    turn.me.lineUps["Arena"] = lineUpOf(turn);
    return object({{"DefendTeam", defenders(turn).json()}});
}

const Replies ARENA_REPLIES{
    {"PvpAction getPvpDetail", arena},
    {"PvpAction refreshPvpEnemy", arena},
    {"PvpAction startPvpBattle", attack},
    {"PvpAction rechargePvpCount", recharge("PvpBattleRemainCount", ARENA_FIGHTS_A_DAY,
                                            GameConfig::RESET_PVP_COUNT_COST, "PvpBattleResetRemainCount")},
    {"PvpAction setPvpDefendTeam", setDefenders},
};
