/*
 * Answers requests about the arena, expeditions and strikes on them; DUEL_REPLIES at the end maps
 * request names to the functions. A fight builds two teams, lets decide settle it, and is kept by
 * remember for historyOf to show. Arena places live in the realm's ladder, which attack changes by
 * swapping two entries. An expedition lives in its PlayerExpeditionInfo row, where Progress goes
 * from 0 to 1 at the start, then to 2 when finished or back to 0 when aborted.
 */
#include "game/core/config/game_config.h"
#include "game/tables/expedition_info.h"
#include "rankings.h"
#include "teams.h"

// ---- the arena

static Team ranked(Turn& turn, Team team)
{
    // Ranks count from 1 while the ladder is indexed from 0, so rank 5 is ladder[4].
    team.rank = turn.realm.placeOf(team.friendCode);
    return team;
}
static Team defenders(Turn& turn) { return ranked(turn, teamOf(turn.me, turn.me.lineUps["Arena"])); }

// Here the player is the attacker, and WinSide 0 means that the attacker won. The newest fight
// goes to the front, so the one dropped at the limit is the oldest.
static void remember(Turn& turn, const char* kind, const Team& other, bool isWon, int rankDifference)
{
    const Fighter first = other.fighters.empty() ? Fighter() : other.fighters[0];
    std::vector<Json>& fights = turn.me.histories[kind];
    fights.insert(fights.begin(),
                  object({{"WinSide", isWon ? 0 : 1},
                          {"IsAttacker", 1},
                          {"HistoryTime", std::to_string(int64_t(turn.realm.now()))},
                          {"TargetName", other.name},
                          {"RankDiff", rankDifference},
                          {"LeaderUnit", object({{"CharInfoId", first.unit}, {"Level", first.level}})}}));
    if (fights.size() > REMEMBERED) fights.pop_back();
}

// His own fights, and some in which others came to him.
static Json historyOf(Turn& turn, const char* kind)
{
    // This is a copy, so the fights added below are shown but never stored.
    std::vector<Json> fights = turn.me.histories[kind];
    // Cut down to the start of the day, so that the added fights keep their times until the next
    // day.
    const int64_t today = int64_t(turn.realm.now()) / 86400 * 86400;
    for (int hours : {5, 9, 20, 30, 44}) {
        const Neighbour& other = turn.realm.neighbours()[size_t(hours) % turn.realm.neighbours().size()];
        // Here the player defends. At odd hours WinSide is 1, he wins and loses no place; at even
        // hours he falls, by -1 - 20 % 3 = -3 for the 20. The neighbour picked must have at least
        // one fighter.
        fights.push_back(object(
            {{"WinSide", hours % 2},
             {"IsAttacker", 0},
             {"HistoryTime", std::to_string(today - hours * 3600)},
             {"TargetName", other.name},
             {"RankDiff", hours % 2 ? 0 : -1 - hours % 3}, // who holds his place keeps it
             {"LeaderUnit", object({{"CharInfoId", teamOf(other).fighters.at(0).unit}, {"Level", other.level}})}}));
    }
    return list(fights);
}

// Three who stand above him, the best first; asked again, three others. Who has nobody above him meets those below.
static Json arena(Turn& turn)
{
    constexpr int SHOWN = 3, REACH = 12;
    const Team mine = defenders(turn);
    // The count is kept in his notes, so opening the arena again shows the same choice until he
    // asks for others.
    if (turn.method == "refreshPvpEnemy") turn.me.notes.add("ArenaLook", 1);
    std::vector<Team> near;
    // Passes over places off the ladder and teams without fighters, and takes no more than REACH.
    const auto look = [&](int place) {
        if (place < 0 || place >= int(turn.realm.ladder.size()) || int(near.size()) == REACH) return;
        const Team other = turn.realm.teamWith(turn.realm.ladder[size_t(place)], "Arena");
        if (!other.fighters.empty()) near.push_back(ranked(turn, other));
    };
    // With rank 5 this begins at index 3, the one just above him, and climbs, so the nearest
    // twelve are taken.
    for (int place = mine.rank - 2; place >= 0; --place) look(place);
    // Index mine.rank is the one just below him. This fills up to three, also when there are only
    // one or two above.
    for (int place = mine.rank; int(near.size()) < SHOWN && place < int(turn.realm.ladder.size()); ++place) look(place);
    std::vector<Team> shown;
    // Each look moves on by three and wraps round: with five in near, look 1 shows entries 3, 4
    // and 0. Never more are taken than near holds, so nobody appears twice and an empty near is
    // never divided by.
    for (int one = 0; one < std::min(SHOWN, int(near.size())); ++one)
        shown.push_back(near[size_t(turn.me.notes.number("ArenaLook") * SHOWN + one) % near.size()]);
    std::ranges::sort(shown, std::less(), &Team::rank);
    std::vector<Json> enemies;
    for (const Team& other : shown) enemies.push_back(other.json());
    return object(
        {{"DefendTeam", mine.json()}, {"EnemyData", list(enemies)}, {"BattleHistory", historyOf(turn, "Arena")}});
}

// The target is checked before useTry, so a wrong one costs no try. The last battle is dated four
// and a half minutes back, which leaves half a minute of the wait.
static Json attack(Turn& turn)
{
    const Team theirs = ranked(turn, turn.realm.teamWith(turn.number("TargetFriendCode"), "Arena"));
    refuseUnless(!theirs.fighters.empty() && theirs.friendCode != turn.me.own("FriendCode"));
    useTry(turn, "PvpBattleRemainCount");
    // The game waits for five minutes; here most of them are over at once.
    turn.me.record("PlayerDailyInfo").set("PvpBattleLastTime", turn.realm.date(-4.5 / 60));
    const Team mine = ranked(turn, teamOf(turn.me, lineUpOf(turn)));
    refuseUnless(!mine.fighters.empty());
    auto [json, isWon] = decide(mine, theirs);
    // Whoever beats a better one takes his place.
    const int gained = isWon ? std::max(mine.rank - theirs.rank, 0) : 0;
    if (gained) std::swap(turn.realm.ladder[size_t(mine.rank) - 1], turn.realm.ladder[size_t(theirs.rank) - 1]);
    json.add("NewRank", mine.rank - gained);
    json.add("RankDifference", gained);
    remember(turn, "Arena", theirs, isWon, gained);
    constexpr int COINS_EACH = 5; // as the end of the battle shows them
    // The coins go by the size of his team, win or lose.
    turn.me.give({{"ITEM", GameConfig::PVP_POINT_ITEMID, COINS_EACH * int(mine.fighters.size())}});
    turn.me.did("PVP_FIGHT_COUNT");
    return object({{"BattleResult", json}});
}

static Json setDefenders(Turn& turn)
{
    turn.me.lineUps["Arena"] = lineUpOf(turn);
    return object({{"DefendTeam", defenders(turn).json()}});
}

// ---- expeditions. Here an hour of them is a minute.

static Json startExpedition(Turn& turn)
{
    const ExpeditionInfo& info = infoOf<ExpeditionInfo>(turn, "ExpeditionId");
    int out = 0;
    // Only journeys under way take up a slot; finished ones don't count towards the limit.
    for (const auto& [id, journey] : turn.me.rows("PlayerExpeditionInfo")) out += journey.number("Progress") == 1;
    refuseUnless(out < GameConfig::GetExpeditionMissionCount(turn.me.own("Level"), turn.me.own("VipLevel")));
    Row& journey = turn.me.row("PlayerExpeditionInfo", info.expeditionId);
    // A finished journey stands at 2 and is refused here just like one under way.
    refuseUnless(journey.number("Progress") == 0, Refusal::TAKEN);
    LineUp team;
    for (const std::string seat : {"A", "B", "C"}) {
        team.units.push_back(turn.number(("CharInfoId" + seat).c_str()));
        team.pilots.push_back(turn.number(("PilotInfoId" + seat).c_str()));
        journey.set("CharInfoId" + seat, team.units.back());
        journey.set("PilotInfoId" + seat, team.pilots.back());
    }
    journey.set("HelperFriendCode", turn.number("HelperFriendCode"));
    journey.set("BattlePoint", teamOf(turn.me, team).points());
    // timeCost is in seconds and the date is set in hours: 7200 seconds are 2 hours, and the last
    // division makes them 2 minutes.
    journey.set("ArriveTime", turn.realm.date(info.timeCost / 3600.0 / 60));
    journey.set("Progress", 1);
    journey.set("Robbed", info.expeditionId % 2); // somebody waits on every other way
    turn.me.did("EXPEDITION_COUNT");
    return object();
}

// Finishing and aborting both come through here, so neither works on a journey that has not begun
// or is already over.
static Row& journeyOf(Turn& turn)
{
    Row& journey = turn.me.row("PlayerExpeditionInfo", infoOf<ExpeditionInfo>(turn, "ExpeditionId").expeditionId);
    refuseUnless(journey.number("Progress") == 1);
    return journey;
}

static Json finishExpedition(Turn& turn)
{
    const ExpeditionInfo& info = infoOf<ExpeditionInfo>(turn, "ExpeditionId");
    Row& journey = journeyOf(turn);
    refuseUnless(turn.realm.hasCome(journey.text("ArriveTime")));
    journey.set("Progress", 2);
    // A robbed journey brings half the cash and experience, but the whole item.
    const int share = journey.number("Robbed") ? 2 : 1;
    std::vector<Gift> pay = giftsOf(std::vector{info.rewardItem});
    pay.push_back({"CASH", 0, info.rewardCash / share});
    pay.push_back({"EXP", 0, info.rewardExp / share});
    return object({{"RewardItemArray", turn.me.give(pay)}});
}

static Json strikeList(Turn& turn)
{
    std::vector<std::string> rows;
    const auto& errands = StaticResManager::GetInfoList<ExpeditionInfo>();
    turn.me.notes.add("StrikeLook", 1);
    for (int row = 0; row < 6 && !errands.empty(); ++row) {
        // Each look shifts the choice by 7 and each row by 5: with 100 neighbours, look 1 lists 7,
        // 12, 17 and so on. Teams without fighters are skipped, so there may be fewer than six
        // rows.
        const size_t who = size_t(turn.me.notes.number("StrikeLook") * 7 + row * 5) % turn.realm.neighbours().size();
        const Team team = teamOf(turn.realm.neighbours()[who]);
        if (team.fighters.empty()) continue;
        rows.push_back(std::to_string(who + 1) + " " + std::to_string(errands[who % errands.size()]->expeditionId) +
                       " " + std::to_string(team.fighters[0].unit) + " " + std::to_string(team.points()));
    }
    return object({{"ExpeditionStrikeList", lines("Id ExpeditionId CharInfoIdA BattlePoint", rows)}});
}

static Json strike(Turn& turn)
{
    // Undoes the + 1 of strikeList. An id of 0 wraps to the largest size_t, so the one bound below
    // refuses it as well, before a try is spent.
    const size_t who = size_t(turn.number("ExpeditionUID")) - 1;
    refuseUnless(who < turn.realm.neighbours().size());
    useTry(turn, "ExpeditionStrikeRemainCount");
    const Team mine = teamOf(turn.me, lineUpOf(turn)), theirs = teamOf(turn.realm.neighbours()[who]);
    const auto [json, isWon] = decide(mine, theirs);
    remember(turn, "Strikes", theirs, isWon, 0);
    if (isWon) turn.me.give({{"CASH", 0, 4000}, {"EXP", 0, 40}});
    turn.me.did("EXPEDITION_STRIKE_COUNT");
    return object({{"BattleResult", json}});
}

const Replies DUEL_REPLIES{
    {"Stage startExpedition", startExpedition},
    {"Stage abortExpedition",
     [](Turn& turn) {
         // Back at 0 it can be started again, and nothing is paid for the way so far.
         journeyOf(turn).set("Progress", 0);
         return object();
     }},
    {"Stage finishExpedition", finishExpedition},
    {"Stage getExpeditionStrikeList", strikeList},
    {"Stage getExpeditionStrikeRevengeList", strikeList},
    {"Stage getExpeditionStrikeHistory",
     [](Turn& turn) {
         return object({{"BattleHistory", historyOf(turn, "Strikes")}});
     }},
    {"Stage startExpeditionStrike", strike},
    {"Stage rechargeExpeditionStrikeCount",
     recharge("ExpeditionStrikeRemainCount", 3, GameConfig::RESET_EXPEDITION_COUNT_COST,
              "ExpeditionStrikeResetRemainCount")},
    {"PvpAction getPvpDetail", arena},
    {"PvpAction refreshPvpEnemy", arena},
    {"PvpAction startPvpBattle", attack},
    {"PvpAction rechargePvpCount",
     recharge("PvpBattleRemainCount", 5, GameConfig::RESET_PVP_COUNT_COST, "PvpBattleResetRemainCount")},
    {"PvpAction setPvpDefendTeam", setDefenders},
    {"Ranking *Prize", rankingPrizes},
    {"Ranking *Rank", ranking},
};
