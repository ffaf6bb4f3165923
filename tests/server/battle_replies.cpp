#include "game/tables/expedition_info.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"
#include "replies.h"

// ---- stages

static const StageInfo& stageOf(Turn& turn, const char* field = "StageId")
{
    const auto* stage = StaticResManager::GetInfoByID<StageInfo>(turn.number(field));
    if (!stage) throw Refusal{521};
    return *stage;
}

static Json opened(Turn& turn) { return object({{"BattleRecordId", std::to_string(turn.realm.openBattle(turn.me))}}); }

static void close(Turn& turn)
{
    turn.realm.closeBattle(turn.me, turn.data["BattleRecordId"].as<uint32_t>().value_or(0));
}

static Json startStage(Turn& turn)
{
    const StageInfo& stage = stageOf(turn);
    turn.me.pay("Energy", stage.energyCost);
    turn.me.row("PlayerStageInfo", stage.stageId).add("PlayCount", 1);
    return opened(turn);
}

// What one victory brings, and what it leaves in the account.
static Json win(Turn& turn, const StageInfo& stage, int stars)
{
    Row& history = turn.me.row("PlayerStageInfo", stage.stageId);
    std::vector<Gift> first, found;
    if (history.number("WinCount") == 0) first = giftsOf(stage.firstPassRewardItems);
    for (const Gift& gift : giftsOf(stage.rewardRandomItems))
        if (found.size() < 2) found.push_back(gift);
    history.add("WinCount", 1);
    int bit = 1;
    for (const char* star : {"StarOne", "StarTwo", "StarThree"}) {
        if (stars & bit) history.set(star, 1);
        bit <<= 1;
    }
    turn.me.give({{"CASH", 0, stage.rewardCash}, {"EXP", 0, stage.rewardExp}});
    return object({{"RewardCash", stage.rewardCash},
                   {"RewardExp", stage.rewardExp},
                   {"RewardItemArray", turn.me.give(found)},
                   {"FirstPassRewardItemArray", turn.me.give(first)}});
}

static Json winStage(Turn& turn)
{
    close(turn);
    return win(turn, stageOf(turn), turn.number("BattleStarFlag"));
}

static Json loseStage(Turn& turn)
{
    close(turn);
    return object({{"Result", "Ok"}});
}

static Json sweep(Turn& turn)
{
    const StageInfo& stage = stageOf(turn);
    std::vector<Json> runs;
    for (int run = 0; run < std::clamp(turn.number("PlayCount"), 1, 10); ++run) {
        turn.me.pay("Energy", stage.energyCost);
        runs.push_back(win(turn, stage, 0));
    }
    return object({{"AutoResultArray", list(runs)}});
}

static Json chapterReward(Turn& turn)
{
    const auto* chapter = StaticResManager::GetInfoByID<ChapterInfo>(turn.number("ChapterId"));
    const RewardItemRec* reward =
        chapter ? chapter->GetRewardItem(turn.number("HardMode"), turn.number("RewardIndex")) : nullptr;
    if (!reward) throw Refusal{522};
    const char* flags = turn.number("HardMode") ? "HardRewardFlag" : "NormalRewardFlag";
    Row& boxes = turn.me.row("PlayerChapterInfo", chapter->chapterId);
    const int bit = 1 << turn.number("RewardIndex");
    if (boxes.number(flags) & bit) throw Refusal{502};
    boxes.set(flags, boxes.number(flags) | bit);
    return object({{"Resources", turn.me.give(giftsOf(std::vector{*reward}))}});
}

// One more try for today.
static Reply recharge(const char* left, int price)
{
    return [=](Turn& turn) {
        turn.me.pay("Pibocoin", price);
        turn.me.record("PlayerDailyInfo").add(left, 1);
        return object();
    };
}

// ---- fights that the server decides

static Json fight(Turn& turn, const Neighbour& other)
{
    const bool won = turn.me.own("Level") >= other.level;
    Json mine = turn.realm.team(other); // the same machines in other colours
    mine.add("IsMine", true);
    std::vector<std::string> turns;
    for (int round = 0; round < 3; ++round)
        turns.push_back(std::string(won ? "0 " : "1 ") + std::to_string(50 * (round + 1)));
    return object({{"AttackTeam", mine},
                   {"DefendTeam", turn.realm.team(other)},
                   {"TurnDetail", lines("WinSide DamageReceive", turns)},
                   {"WinSide", won ? 0 : 1},
                   {"NewRank", 12},
                   {"RankDifference", won ? 3 : 0}});
}

static Json history(Turn& turn)
{
    std::vector<Json> fights;
    for (int hours : {5, 1, 20})
        fights.push_back(object({{"WinSide", hours % 2},
                                 {"IsAttacker", 1},
                                 {"HistoryTime", std::to_string(int64_t(turn.realm.now()) - hours * 3600)},
                                 {"TargetName", turn.realm.neighbours()[hours % 12].name},
                                 {"RankDiff", hours % 4},
                                 {"LeaderUnit", object({{"CharInfoId", 1003}, {"Level", 12}})}}));
    return list(fights);
}

static Json ladder(Turn& turn)
{
    std::vector<Json> enemies;
    for (size_t place = turn.method == "refreshPvpEnemy" ? 6 : 0; enemies.size() < 5; ++place)
        enemies.push_back(turn.realm.team(turn.realm.neighbours()[place]));
    return object({{"DefendTeam", turn.realm.team(turn.realm.neighbours()[0])},
                   {"EnemyData", list(enemies)},
                   {"BattleHistory", history(turn)}});
}

static Json attack(Turn& turn)
{
    const Neighbour* other = turn.realm.neighbour(turn.number("TargetFriendCode"));
    turn.me.record("PlayerDailyInfo").add("PvpBattleRemainCount", -1);
    return object({{"BattleResult", fight(turn, other ? *other : turn.realm.neighbours()[0])}});
}

// ---- expeditions

static Json startExpedition(Turn& turn)
{
    const auto* info = StaticResManager::GetInfoByID<ExpeditionInfo>(turn.number("ExpeditionId"));
    if (!info) throw Refusal{523};
    Row& journey = turn.me.row("PlayerExpeditionInfo", info->expeditionId);
    for (const char* field : {"CharInfoIdA", "CharInfoIdB", "CharInfoIdC", "PilotInfoIdA", "PilotInfoIdB",
                              "PilotInfoIdC", "HelperFriendCode"})
        journey.set(field, turn.number(field));
    journey.set("ArriveTime", turn.realm.date(info->timeCost / 3600.0));
    journey.set("Progress", 1);
    return object();
}

static Json endExpedition(Turn& turn)
{
    const auto* info = StaticResManager::GetInfoByID<ExpeditionInfo>(turn.number("ExpeditionId"));
    if (!info) throw Refusal{523};
    turn.me.row("PlayerExpeditionInfo", info->expeditionId) = {};
    turn.me.row("PlayerExpeditionInfo", info->expeditionId);
    if (turn.method == "abortExpedition") return object();
    return object({{"RewardItemArray", turn.me.give({{"CASH", 0, info->rewardCash}, {"EXP", 0, info->rewardExp}})}});
}

static Json strikeList(Turn&)
{
    return object({{"ExpeditionStrikeList",
                    lines("Id ExpeditionId CharInfoIdA BattlePoint", {"11 101 1003 3200", "12 102 1005 4100"})}});
}

// ---- bosses

static Json board(Turn& turn)
{
    Json places = Json::array();
    int place = 0;
    for (const Neighbour& neighbour : turn.realm.neighbours()) places.append(turn.realm.rank(neighbour, ++place));
    return places;
}

static const char* const PRIZES = "RankFrom RankTo ResourceType ResourceId Qty";

static Json worldBoss(Turn& turn)
{
    return object({{"SeasonId", 1},
                   {"TimeSlotDetail", object({{"StatTime", turn.realm.date(-1)},
                                              {"EndTime", turn.realm.date(3)},
                                              {"StageId", 10101},
                                              {"Level", 4},
                                              {"CurHP", 70000}})},
                   {"DropRewardDetail", lines("ResourceType ResourceId Qty", {"CASH 0 1000"})},
                   {"RankRewardDetail", lines(PRIZES, {"1 1 PIBOCOIN 0 300", "2 10 PIBOCOIN 0 100"})},
                   {"LastHitRewardDetail", lines("ResourceType ResourceId Qty", {"ITEM 3033 1"})},
                   {"TopRank", board(turn)},
                   {"TopSeasonRank", board(turn)},
                   {"MyRank", 20},
                   {"MyScore", 300}});
}

static Json startBoss(Turn& turn)
{
    Json started = opened(turn);
    for (const auto& [name, value] : std::initializer_list<std::pair<const char*, int>>{{"Id", 1},
                                                                                        {"Level", 4},
                                                                                        {"StageId", 10101},
                                                                                        {"BossHP", 80000},
                                                                                        {"BossAtk", 300},
                                                                                        {"MobHP", 2000},
                                                                                        {"MobAtk", 80}})
        started.add(name, value);
    return started;
}

// Finished by fighting, or paid for.
static Json scored(Turn& turn)
{
    if (turn.data["BattleRecordId"])
        close(turn);
    else
        turn.me.pay("Pibocoin", 30);
    return object({{"ScoreGain", 100 + turn.number("DamageDeal") / 10},
                   {"PlayerScore", 500},
                   {"RewardItemArray", turn.me.give({{"CASH", 0, 3000}})},
                   {"LastHitRewardItemArray", resources({})}});
}

static Json factionWar(Turn& turn)
{
    return object({{"Id", 1},
                   {"PrepareTime", turn.realm.date(-2)},
                   {"StartTime", turn.realm.date(-1)},
                   {"EndTime", turn.realm.date(5)},
                   {"Joined", 1},
                   {"StageIdA", 10101},
                   {"StageIdB", 10102},
                   {"TeamALevel", 2},
                   {"TeamAScore", 2750},
                   {"TeamBLevel", 1},
                   {"TeamBScore", 100},
                   {"MyTeam", 0},
                   {"MyRank", 9},
                   {"MyScore", 40},
                   {"Energy", 7},
                   {"NextPrepareTime", turn.realm.date(48)},
                   {"TeamATopRank", board(turn)},
                   {"TeamBTopRank", board(turn)},
                   {"RankRewardDetail", lines(PRIZES, {"1 3 PIBOCOIN 0 100"})}});
}

// The line-up stays with the server until the fight.
static Json prepareWar(Turn& turn)
{
    Row& lineUp = turn.me.record("FactionWarLineUp");
    lineUp.set("CharInfoIds", turn.data["CharInfoIds"].write());
    lineUp.set("PilotInfoIds", turn.data["PilotInfoIds"].write());
    lineUp.set("ShipId", turn.number("ShipId"));
    return object({{"CharInfoIds", turn.data["CharInfoIds"]},
                   {"PilotInfoIds", turn.data["PilotInfoIds"]},
                   {"ShipId", turn.number("ShipId")}});
}

static Json startWar(Turn& turn)
{
    const Row& lineUp = turn.me.record("FactionWarLineUp");
    if (lineUp.text("CharInfoIds").empty()) throw Refusal{524};
    Json started = opened(turn);
    started.add("CharInfoIds", Json::parse(lineUp.text("CharInfoIds")));
    started.add("PilotInfoIds", Json::parse(lineUp.text("PilotInfoIds")));
    started.add("ShipId", lineUp.number("ShipId"));
    started.add("StageId", 10101);
    return started;
}

// ---- rankings

static Json ranking(Turn& turn)
{
    if (turn.method != "getGBFRank" && turn.method != "getGuildBattlePointRank")
        return object(
            {{"TopRank", board(turn)}, {"MyRank", object({{"RankInfo", object({{"Rank", 33}, {"Score", 120}})}})}});
    Json places = Json::array();
    for (const auto& [id, guild] : turn.realm.guilds)
        places.append(object({{"Id", id},
                              {"Name", guild.name},
                              {"Level", guild.level},
                              {"IconId", guild.icon},
                              {"RankInfo", object({{"Rank", id}, {"Score", 9000 / id}})}}));
    return object({{"TopRank", places}});
}

const Replies BATTLE_REPLIES{
    {"Stage startStage", startStage},
    {"Stage startChallengeStage", startStage},
    {"Stage startEventStage", startStage},
    {"Stage startFortressStage", startStage},
    {"Stage winStage", winStage},
    {"Stage winStarWarStage", winStage},
    {"Stage loseStage", loseStage},
    {"Stage startStageAuto", sweep},
    {"Stage startFortressAuto",
     [](Turn&) {
         return object({{"AutoResultArray", Json::array()}});
     }},
    {"Stage rechargeStarWarCount", recharge("StageStarWarPlayRemainCount", 100)},
    {"Stage incrStageDayResetCount",
     [](Turn& turn) {
         turn.me.pay("Pibocoin", 20);
         turn.me.row("PlayerStageInfo", turn.number("StageId")).set("HardModeDayPlayCount", 0);
         turn.me.row("PlayerStageInfo", turn.number("StageId")).add("HardModeDayResetCount", 1);
         return object();
     }},
    {"Chapter getChapterReward", chapterReward},
    {"Stage getChallengeChest",
     [](Turn& turn) {
         return object({{"Resources", turn.me.give({{"PIBOCOIN", 0, 20}})}});
     }},
    {"Stage getChallengeChestInfo",
     [](Turn&) {
         return object({{"ChallengeChestInfo", lines("chestIndex ResourceType ResourceId Qty",
                                                     {"0 CASH 0 5000", "1 ITEM 3001 5", "2 PIBOCOIN 0 20"})}});
     }},
    {"Stage getChallengeStageDrop",
     [](Turn&) {
         return object(
             {{"ChallengeDropInfo", lines("Id EventStageId ResourceType ResourceId Qty", {"1 10101 CASH 0 100"})}});
     }},
    {"Stage resetChallengeStage", nothing},
    {"Stage resetChallengeUnit", nothing},
    {"Stage resetChallengePilot", nothing},
    {"Stage resetFortressProgress",
     [](Turn& turn) {
         turn.me.record("PlayerStatusInfo").set("FortressCurWaveNum", 0);
         return object();
     }},
    {"Stage startExpedition", startExpedition},
    {"Stage abortExpedition", endExpedition},
    {"Stage finishExpedition", endExpedition},
    {"Stage getExpeditionStrikeList", strikeList},
    {"Stage getExpeditionStrikeRevengeList", strikeList},
    {"Stage getExpeditionStrikeHistory",
     [](Turn& turn) {
         return object({{"BattleHistory", history(turn)}});
     }},
    {"Stage startExpeditionStrike",
     [](Turn& turn) {
         return object(
             {{"BattleResult", fight(turn, turn.realm.neighbours()[size_t(turn.number("ExpeditionUID")) % 12])}});
     }},
    {"Stage rechargeExpeditionStrikeCount", recharge("ExpeditionStrikeRemainCount", 100)},
    {"PvpAction getPvpDetail", ladder},
    {"PvpAction refreshPvpEnemy", ladder},
    {"PvpAction startPvpBattle", attack},
    {"PvpAction rechargePvpCount", recharge("PvpBattleRemainCount", 50)},
    {"PvpAction setPvpDefendTeam",
     [](Turn& turn) {
         return object({{"DefendTeam", turn.realm.team(turn.realm.neighbours()[0])}});
     }},
    {"WorldBoss GetWorldBossDetail", worldBoss},
    {"WorldBoss GetWorldBossSeasonHeroList",
     [](Turn& turn) {
         return object({{"TopRank", board(turn)}});
     }},
    {"WorldBoss StartWorldBossFight", startBoss},
    {"WorldBoss PayWorldBossFight", scored},
    {"WorldBoss FinishWorldBossFight", scored},
    {"XServerBoss GetXServerBossPlayerDetail",
     [](Turn&) {
         return object({{"CurEnergy", 3}, {"CurMaxScore", 900}, {"GuildSupplyCost", 200}});
     }},
    {"XServerBoss GetXServerBossPlayerRank",
     [](Turn&) {
         return object({{"PlayerRank", 4},
                        {"PlayerScore", 900},
                        {"PlayerRankDetail", lines("ServerId PlayerId Nickname Level Rank Score",
                                                   {"1 7 Korrin 40 0 5000", "2 9 Tasu 38 1 4000"})}});
     }},
    {"XServerBoss GetXServerBossGuildRank",
     [](Turn&) {
         return object(
             {{"GuildScore", 5000},
              {"GuildRankDetail", lines("ServerId GuildId Name Level Rank Score", {"1 1 Lantern_Keepers 3 0 9000"})}});
     }},
    {"XServerBoss GetXServerBossGuildInternalRank",
     [](Turn&) {
         return object(
             {{"GuildInternalRankDetail", lines("Nickname Level Score Rank FriendCode", {"Korrin 40 5000 0 200007"})}});
     }},
    {"XServerBoss RechargeXServerBossEnergy",
     [](Turn& turn) {
         turn.me.pay("Pibocoin", 10);
         return object({{"CurEnergy", 4}});
     }},
    {"XServerBoss StartXServerBossFight", startBoss},
    {"XServerBoss PayXServerBossFight", scored},
    {"XServerBoss FinishXServerBossFight", scored},
    {"FactionWar GetFactionWarDetail", factionWar},
    {"FactionWar PrepareFactionWarFight", prepareWar},
    {"FactionWar StartFactionWarFight", startWar},
    {"FactionWar PayFactionWarFight", scored},
    {"FactionWar FinishFactionWarFight", scored},
    {"Ranking *Prize",
     [](Turn&) {
         return object(
             {{"RankPrize", lines(PRIZES, {"1 1 PIBOCOIN 0 500", "1 1 CASH 0 100000", "2 10 PIBOCOIN 0 100"})}});
     }},
    {"Ranking *Rank", ranking},
};
