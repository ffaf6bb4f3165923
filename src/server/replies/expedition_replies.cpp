/*
 * Runs timed expeditions and the raids that go with them. A journey row goes from READY to OUT at
 * the start, and on collection to DONE, or back to READY if the trip began before the last daily
 * reset. The start also decides whether the trip is robbed and keeps the robber's number in the
 * note "Robber" plus the expedition's id. The raid handlers read that note to offer revenge, and a
 * won revenge turns it negative. Both expeditions and raids check their crews through crewFor.
 */
#include "game/account/battles/event_stage_data.h"
#include "game/account/progress_records.h"
#include "game/core/config/game_config.h"
#include "game/tables/expedition_info.h"
#include "game/tables/stages/stage_info.h"
#include "server/replies/fight_history.h"
#include "server/world/rankings.h"

// Expeditions, and raids on those of others.

// ---- expeditions

static constexpr const char* SEATS[] = {"A", "B", "C"};

// An id of 0 is an empty seat and is never out. A team that has arrived still counts as out until
// its reward is collected, because Progress changes only then.
static bool isOut(Turn& turn, const std::string& field, int id)
{
    return id && std::ranges::any_of(turn.me.rows("PlayerExpeditionInfo"), [&](const auto& journey) {
               return journey.second.number("Progress") == NetExpeditionInfo::OUT && journey.second.number(field) == id;
           });
}

// Checks the crew: at least one machine, owned, and nobody who is on another expedition.
static LineUp crewFor(Turn& turn, const std::vector<int>& units, const std::vector<int>& pilots)
{
    // Zeros mark empty seats and are allowed, as long as one machine is there.
    refuseUnless(std::ranges::any_of(units, [](int unit) { return unit > 0; }));
    // The seats here are those of journeys under way: a machine that travels in seat C must be
    // found even if it is now wanted for seat A.
    for (const std::string seat : SEATS) {
        for (int unit : units)
            refuseUnless(!unit || (turn.me.holds("CHAR", unit) > 0 && !isOut(turn, "CharInfoId" + seat, unit)));
        for (int pilot : pilots) refuseUnless(!isOut(turn, "PilotInfoId" + seat, pilot));
    }
    refuseUnless(!isOut(turn, "HelperFriendCode", turn.number("HelperFriendCode")));
    return {units, pilots};
}

static Json startExpedition(Turn& turn)
{
    const ExpeditionInfo& info = infoOf<ExpeditionInfo>(turn, "ExpeditionId");
    refuseUnless(isWayOpen(turn.me, info.reqStageId, chapterOf(info.reqChapterId), ExpeditionInfo::HARD_MODE));
    // Counts the journeys not yet collected, home or not, against a limit that depends on the
    // player's level and VIP level.
    int out = 0;
    for (const auto& [id, journey] : turn.me.rows("PlayerExpeditionInfo"))
        out += journey.number("Progress") == NetExpeditionInfo::OUT;
    refuseUnless(out < GameConfig::GetExpeditionMissionCount(turn.me.own("Level"), turn.me.own("VipLevel")));
    std::vector<int> units, pilots;
    // The lists are filled in the order of SEATS, zeros included, so that index 0 is seat A when
    // they are written to the row below.
    for (const std::string seat : SEATS) {
        units.push_back(turn.number(("CharInfoId" + seat).c_str()));
        pilots.push_back(turn.number(("PilotInfoId" + seat).c_str()));
    }
    const LineUp crew = crewFor(turn, units, pilots);
    Row& journey = turn.me.row("PlayerExpeditionInfo", info.expeditionId);
    refuseUnless(journey.number("Progress") == NetExpeditionInfo::READY, Refusal::TAKEN);
    for (size_t seat = 0; seat < std::size(SEATS); ++seat) {
        journey.set(std::string("CharInfoId") + SEATS[seat], units[seat]);
        journey.set(std::string("PilotInfoId") + SEATS[seat], pilots[seat]);
    }
    journey.set("HelperFriendCode", turn.number("HelperFriendCode"));
    // The strength is fixed at departure. finishExpedition uses this number, so changes to the
    // machines during the trip don't alter the chance of the extra item.
    journey.set("BattlePoint", teamOf(turn.me, crew).points());
    // timeCost is in seconds and is divided into hours: 5400 becomes 1.5. The division by 3600.0
    // keeps the fraction.
    journey.set("ArriveTime", turn.realm.date(info.timeCost / 3600.0));
    journey.set("Progress", NetExpeditionInfo::OUT);
    // The first trip is robbed, and two of five later ones. The player can raid the robber in return.
    turn.me.notes.add("Trips", 1);
    // The count was raised just above, so the first trip sees 1. The upper bound of whole() is
    // excluded: it gives 0 to 4 here, and below 1 to the number of neighbours.
    const bool isRobbed = turn.me.notes.number("Trips") == 1 || turn.realm.dice.whole(0, 5) < 2;
    journey.set("Robbed", isRobbed ? 1 : 0);
    // Written for trips without a robbery too: the 0 clears the robber of an earlier trip, or the
    // negative number left by a revenge.
    turn.me.notes.set("Robber" + std::to_string(info.expeditionId),
                      isRobbed ? turn.realm.dice.whole(1, 1 + int(turn.realm.neighbours().size())) : 0);
    turn.me.did("EXPEDITION_COUNT");
    return object();
}

// Finds the journey under way for the requested expedition. With isHome it must have arrived,
// without it must still be travelling, so a team that is home can only be collected and not called
// back.
static Row& journeyOf(Turn& turn, bool isHome)
{
    Row& journey = turn.me.row("PlayerExpeditionInfo", infoOf<ExpeditionInfo>(turn, "ExpeditionId").expeditionId);
    refuseUnless(journey.number("Progress") == NetExpeditionInfo::OUT &&
                 turn.realm.hasCome(journey.text("ArriveTime")) == isHome);
    return journey;
}

static Json abortExpedition(Turn& turn)
{
    journeyOf(turn, false).set("Progress", NetExpeditionInfo::READY);
    return object();
}

// Each trip can be made once a day. One that began yesterday and is collected today leaves today's.
static bool isFromYesterday(Turn& turn, const ExpeditionInfo& info, const Row& journey)
{
    // The start isn't stored, so it is worked out from the arrival. If the reset were at 05:00, a
    // two-hour trip that arrives at 06:00 began at 04:00, before the reset, and the expedition is
    // free again.
    const Date began = Date::parse(journey.text("ArriveTime"), Date()) - Span::ofSeconds(info.timeCost);
    return began < nextDailyReset(turn.realm.clock()) - Span::ofDays(1);
}

// A robbed expedition brings what the robber has left. The team's strength decides how likely the extra item is.
static Json finishExpedition(Turn& turn)
{
    const ExpeditionInfo& info = infoOf<ExpeditionInfo>(turn, "ExpeditionId");
    Row& journey = journeyOf(turn, true);
    // The row leaves OUT before anything is given, so a second request for the same trip is
    // refused by journeyOf.
    journey.set("Progress", isFromYesterday(turn, info, journey) ? NetExpeditionInfo::READY : NetExpeditionInfo::DONE);
    std::vector<Gift> pay{{"EXP", 0, info.rewardExp}, {"CASH", 0, info.rewardCash}};
    if (journey.number("Robbed")) {
        // The same two formulas set the loot of a raider in strike(). The indexes rely on EXP
        // being first and CASH second in the list.
        pay[0].qty = GameConfig::GetExpeditionStrikeExp(info.rewardExp);
        pay[1].qty = GameConfig::GetExpeditionStrikeGCoin(info.rewardCash);
    }
    // The roll is 0 to 99, so a chance of 30 wins on 0 to 29; a chance of 0 never wins and one of
    // 100 always does.
    if (turn.realm.dice.whole(0, 100) <
        GameConfig::GetExpeditionBattleBonusChance(journey.number("BattlePoint"), info.referenceBattlePoint))
        pay.push_back(giftsOf(std::vector{info.rewardItem})[0]);
    return object({{"RewardItemArray", turn.me.give(pay)}});
}

// ---- raids on the teams of neighbours, who are numbered from 1

// Where the team of a neighbour is.
static const ExpeditionInfo& expeditionOf(int neighbour)
{
    // The remainder ties a neighbour to the same expedition on each call, so the list and the loot
    // agree. With 10 expeditions, neighbour 13 is at index 3.
    const auto& expeditions = StaticResManager::GetInfoList<ExpeditionInfo>();
    return *expeditions[size_t(neighbour) % expeditions.size()];
}

// Neighbours without fighters are left out, so the list can be shorter than asked for.
static Json targets(Turn& turn, const std::vector<int>& neighbours)
{
    std::vector<std::string> rows;
    for (int who : neighbours) {
        const Team team = teamOf(turn.realm.neighbours()[size_t(who) - 1]);
        if (!team.fighters.empty())
            rows.push_back(std::to_string(who) + " " + std::to_string(expeditionOf(who).expeditionId) + " " +
                           std::to_string(team.fighters[0].unit) + " " + std::to_string(team.points()));
    }
    return object({{"ExpeditionStrikeList", lines("Id ExpeditionId CharInfoIdA BattlePoint", rows)}});
}

static Json strikeList(Turn& turn)
{
    // The counter moves the choice on with each look. With 50 neighbours, the first look gives 8,
    // 13, 18, 23, 28 and 33, and the second starts at 15.
    turn.me.notes.add("StrikeLook", 1);
    std::vector<int> found;
    for (int row = 0; row < 6; ++row)
        found.push_back(1 + (turn.me.notes.number("StrikeLook") * 7 + row * 5) % int(turn.realm.neighbours().size()));
    return targets(turn, found);
}

// The neighbour who robbed the expedition; 0: none. Negative once the player has won his revenge.
static int robberOf(Turn& turn, int expedition) { return turn.me.notes.number("Robber" + std::to_string(expedition)); }
static Json revengeList(Turn& turn)
{
    const int robber = robberOf(turn, turn.number("ExpeditionId"));
    return targets(turn, robber > 0 ? std::vector{robber} : std::vector<int>());
}

// The player reads of today's robberies when his teams are home.
static Json raidLog(Turn& turn)
{
    std::vector<Json> robberies;
    for (const auto& [id, journey] : turn.me.rows("PlayerExpeditionInfo")) {
        // The sign only tells whether revenge was won; the robbery stays in the log either way.
        const int robber = std::abs(robberOf(turn, id));
        if (!robber || !journey.number("Progress") || !turn.realm.hasCome(journey.text("ArriveTime"))) continue;
        const Neighbour& who = turn.realm.neighbours()[size_t(robber) - 1];
        constexpr int CHINA = 8 * 3600;
        // ArriveTime is written in China time, while toUnix reads it as UTC. Taking off eight
        // hours gives the true Unix time, which the other entries of the history use as well.
        const int64_t time = int64_t(Date::parse(journey.text("ArriveTime"), Date()).toUnix()) - CHINA;
        robberies.push_back(object({{"WinSide", 0},
                                    {"IsAttacker", 0},
                                    {"HistoryTime", std::to_string(time)},
                                    {"TargetName", who.name},
                                    {"RankDiff", 0},
                                    {"LeaderUnit", leaderOf(teamOf(who))}}));
    }
    return object({{"BattleHistory", historyOf(turn, "Strikes", std::move(robberies))}});
}

static Json strike(Turn& turn)
{
    // ExpeditionUID is the neighbour's number from the target lists, starting at 1, hence the -1
    // where the neighbour is looked up.
    const int who = turn.number("ExpeditionUID"), revenge = turn.number("RevengeExpeditionId");
    refuseUnless(who >= 1 && who <= int(turn.realm.neighbours().size()));
    const LineUp crew = crewFor(turn, turn.numbers("CharInfoIds"), turn.numbers("PilotInfoIds"));
    // Revenge costs none of the day's raids. It can be tried again after a defeat, but not after a
    // victory, when the note holds -who and can no longer equal who.
    if (revenge)
        refuseUnless(robberOf(turn, revenge) == who);
    else
        useTry(turn, "ExpeditionStrikeRemainCount");
    Team mine = teamOf(turn.me, crew);
    // The helper adds one machine, the first of the friend's team. crewFor has already refused a
    // helper who is out on an expedition.
    if (const int helper = turn.number("HelperFriendCode")) {
        const Team friends = turn.realm.teamForFriends(helper);
        if (!friends.fighters.empty()) mine.fighters.push_back(friends.fighters[0]);
    }
    const Team theirs = teamOf(turn.realm.neighbours()[size_t(who) - 1]);
    auto [json, isWon] = decide(mine, theirs);
    // The rank is taken on both sides of noteRaid to show the change: from 12 to 10 gives a
    // RankDifference of 2.
    const int before = raidRankOf(turn.realm, turn.me);
    if (isWon) noteRaid(turn.me);
    const int rank = raidRankOf(turn.realm, turn.me);
    json.add("NewRank", rank);
    json.add("RankDifference", before - rank);
    remember(turn, turn.me, "Strikes", theirs, isWon, 0);
    if (isWon) {
        const ExpeditionInfo& expedition = expeditionOf(who);
        turn.me.give({{"CASH", 0, GameConfig::GetExpeditionStrikeGCoin(expedition.rewardCash)},
                      {"EXP", 0, GameConfig::GetExpeditionStrikeExp(expedition.rewardExp)}});
        if (revenge) turn.me.notes.set("Robber" + std::to_string(revenge), -who);
    }
    // Lost raids count for this task too.
    turn.me.did("EXPEDITION_STRIKE_COUNT");
    return object({{"BattleResult", json}});
}

const Replies EXPEDITION_REPLIES{
    {"Stage startExpedition", startExpedition},
    {"Stage abortExpedition", abortExpedition},
    {"Stage finishExpedition", finishExpedition},
    {"Stage getExpeditionStrikeList", strikeList},
    {"Stage getExpeditionStrikeRevengeList", revengeList},
    {"Stage getExpeditionStrikeHistory", raidLog},
    {"Stage startExpeditionStrike", strike},
    {"Stage rechargeExpeditionStrikeCount",
     recharge("ExpeditionStrikeRemainCount", RAIDS_A_DAY, GameConfig::RESET_EXPEDITION_COUNT_COST,
              "ExpeditionStrikeResetRemainCount")},
};
