/*
 * Declares what is sent and read back for three kinds of shared boss fight. Each command ties a
 * server class and method to its request data, its result and either a list of readers or a
 * ReadJsonResult of its own. A fight is started, played and then reported with its BattleRecordId,
 * while the Pay commands send logon data only and get their gains at once. BossFightResult and
 * ReadFight are the common ground of the finished and paid fights. Lists and rank groups stand
 * outside the WIRE lists and need a reading of their own.
 */
#pragma once
#include "game/account/battles/boss_event_data.h"
#include "game/account/net_object_group.h"
#include "game/account/social/social_records.h"
#include "game/net/reply_reading.h"

// Bosses whom everybody fights: the one of this server, the one of several servers, and the war of two factions.

// What a finished fight has brought.
struct BossFightResult {
    int ScoreGain = 0;
    std::vector<ResourceData> RewardItemArray;
    // Only the number is listed here. The reward rows come through ReadRows in ReadFight, so a new
    // list needs a reader as well as a field.
    WIRE(BossFightResult, void, ScoreGain)
};
// Works for a command whose result is a BossFightResult or derives from it. The member pointer
// names the base, which C++ also accepts on a derived result, so WorldBossFightResult needs no
// second version.
struct ReadFight {
    static bool read(const Json& member, auto& cmd)
    {
        ReadAccount::read(member, cmd);
        cmd.Result().ScoreGain = neededNumber(member, "ScoreGain");
        // The outcome of the reward rows becomes the outcome of the whole reader. The account and
        // the score are already taken in by then.
        return ReadRows<"RewardItemArray", &BossFightResult::RewardItemArray>::read(member, cmd);
    }
};

// How a fight went. The boss of several servers has no stage.
#define FIGHT_REPORT                                                                                                   \
    DamageDeal, BossKilled, MobKilled, UnitAlive, MaxBossDamage, MaxBossSkillDamage, ShipInfoId, ShipSkillUsed
// The report of a fight without a stage, and the base of the one with a stage. A new common field
// belongs in FIGHT_REPORT, which both WIRE lists use; put only into the WIRE of this struct, it
// would never be sent by StageFightReport.
struct FightReport : LogonCommandData {
    uint32_t BattleRecordId = 0;
    int BattleDuration = 0; // whole seconds
    int DamageDeal = 0;
    int BossKilled = 0;
    int MobKilled = 0;
    int UnitAlive = 0;          // 1: all of them
    int MaxBossDamage = 0;      // the hardest single hit on a boss, by blade or gun
    int MaxBossSkillDamage = 0; // and by a special attack
    int ShipInfoId = 0;
    int ShipSkillUsed = 0;
    WIRE(FightReport, LogonCommandData, BattleRecordId, BattleDuration, FIGHT_REPORT)
};
struct StageFightReport : FightReport {
    int StageId = 0;
    // LogonCommandData is named as the base although the struct derives from FightReport. The
    // inherited fields are listed here by hand, which puts StageId right behind BattleRecordId;
    // naming FightReport as well would list them twice.
    WIRE(StageFightReport, LogonCommandData, BattleRecordId, StageId, BattleDuration, FIGHT_REPORT)
};

// ---- the boss of this server
struct GetWorldBossDetailResult {
    int SeasonId = 0;
    std::string StatTime; // of this fight
    std::string EndTime;
    int StageId = 0;
    int Level = 0;
    int CurHP = 0;
    // The five reward lists and the two rank groups are not in WIRE, so reading the plain fields
    // leaves them untouched.
    std::vector<ResourceData> m_DropRewardList;
    std::vector<RankPrizeData> m_RankRewardList;
    std::vector<ResourceData> m_LuckDropRewardList;
    std::vector<ResourceData> m_LastHitRewardList;
    std::vector<ResourceData> m_SeasonRewardList;
    int MaxScore = 0;
    int MyRank = 0;
    int MyScore = 0;
    NetObjectGroup<NetRankInfo> RankNetGroup; // by place
    int MySeasonRank = 0;
    int MySeasonScore = 0;
    NetObjectGroup<NetRankInfo> SeasonRankGroup;
    WIRE(GetWorldBossDetailResult, void, SeasonId, StatTime, EndTime, StageId, Level, CurHP, MaxScore, MyRank, MyScore,
         MySeasonRank, MySeasonScore)
};
struct CmdGetWorldBossDetail
    : HttpCommandBase<"WorldBoss", "GetWorldBossDetail", LogonCommandData, GetWorldBossDetailResult> {
    bool ReadJsonResult(const Json& member) override;
};
// Has no WIRE, because the group is all there is and it is no plain field.
struct GetWorldBossSeasonHeroListResult {
    NetObjectGroup<NetRankInfo> RankNetGroup; // the first place is 0
};
struct CmdGetWorldBossSeasonHeroList
    : HttpCommandBase<"WorldBoss", "GetWorldBossSeasonHeroList", LogonCommandData, GetWorldBossSeasonHeroListResult> {
    bool ReadJsonResult(const Json& member) override;
};

// The line-up goes along with the start here, unlike the war of factions, where it is sent ahead
// by a command of its own.
struct StartWorldBossFightData : LogonCommandData {
    int StageId = 0;
    std::vector<int> CharInfoIds;
    std::vector<int> PilotInfoIds;
    int ShipInfoId = 0;
    WIRE(StartWorldBossFightData, LogonCommandData, StageId, CharInfoIds, PilotInfoIds, ShipInfoId)
};
// Besides the number of the fight, the reply sets the level and the health and attack of boss and
// mobs, so the strength of the enemies comes from the server.
struct StartWorldBossFightResult {
    // StageFightReport has a field of the same name and type, in which the number goes back when
    // the fight is over.
    uint32_t BattleRecordId = 0;
    int Id = 0;
    std::string StartTime;
    std::string EndTime;
    int Level = 0;
    int StageId = 0;
    int BossHP = 0, BossAtk = 0, MobHP = 0, MobAtk = 0;
    WIRE(StartWorldBossFightResult, void, BattleRecordId, Id, StartTime, EndTime, Level, StageId, BossHP, BossAtk,
         MobHP, MobAtk)
};
struct CmdStartWorldBossFight
    : HttpCommandBase<"WorldBoss", "StartWorldBossFight", StartWorldBossFightData, StartWorldBossFightResult> {
    bool ReadJsonResult(const Json& member) override;
};
struct WorldBossFightResult : BossFightResult {
    std::vector<ResourceData> LastHitRewardItemArray;
    // With void as the base nothing is taken over from BossFightResult, so ScoreGain is named
    // again. Both reward lists are left to ReadWorldBossFight.
    WIRE(WorldBossFightResult, void, ScoreGain)
};
using ReadWorldBossFight =
    ReadAll<ReadFight, ReadRows<"LastHitRewardItemArray", &WorldBossFightResult::LastHitRewardItemArray>>;
// Paid fights are won at full strength, without a battle.
struct CmdPayWorldBossFight
    : HttpCommandBase<"WorldBoss", "PayWorldBossFight", LogonCommandData, WorldBossFightResult, ReadWorldBossFight> {};
// Shares result and reader with the paid fight, so whoever shows the gains can treat both alike.
struct CmdFinishWorldBossFight
    : HttpCommandBase<"WorldBoss", "FinishWorldBossFight", StageFightReport, WorldBossFightResult, ReadWorldBossFight> {
};

// ---- the boss of several servers
RESULT(GetXServerBossPlayerDetailResult, CurEnergy, CurMaxScore, GuildSupplyCost);
struct CmdGetXServerBossPlayerDetail
    : HttpCommandBase<"XServerBoss", "GetXServerBossPlayerDetail", LogonCommandData, GetXServerBossPlayerDetailResult,
                      ReadFields, ReadAccount, ReadActivities> {};
// The same, to hear of the next boss without the player noticing.
struct CmdGetNextXServerBoss : CmdGetXServerBossPlayerDetail {
    // Name, data and readers are inherited, so the reply is read just as in the base command; only
    // this answer differs.
    bool IsAside() const override { return true; }
};
struct GetXServerBossPlayerRankData : LogonCommandData {
    // Left alone, the request asks for 100 places; a caller that shows fewer can set a smaller
    // number before sending.
    int ReqRecord = 100; // so many places
    WIRE(GetXServerBossPlayerRankData, LogonCommandData, ReqRecord)
};
struct GetXServerBossPlayerRankResult {
    int PlayerRank = 0;
    int PlayerScore = 0;
    // Filled from the rows called PlayerRankDetail. The name in the reply differs from that of the
    // field, so the reader has to spell it out.
    std::vector<XServerPlayerRankingSlot> m_PlayerRankList;
    WIRE(GetXServerBossPlayerRankResult, void, PlayerRank, PlayerScore)
};
struct CmdGetXServerBossPlayerRank
    : HttpCommandBase<"XServerBoss", "GetXServerBossPlayerRank", GetXServerBossPlayerRankData,
                      GetXServerBossPlayerRankResult, ReadFields, ReadAccount,
                      ReadRows<"PlayerRankDetail", &GetXServerBossPlayerRankResult::m_PlayerRankList>> {};
struct CmdGetXServerBossGuildRank
    : HttpCommandBase<"XServerBoss", "GetXServerBossGuildRank", LogonCommandData, GetXServerBossGuildRankResult,
                      ReadFields, ReadAccount,
                      ReadRows<"GuildRankDetail", &GetXServerBossGuildRankResult::m_GuildRankList>> {};
struct GetXServerBossGuildInternalRankResult {
    std::vector<XServerPlayerInternalRankingSlot> m_PlayerRankList;
};
// ReadFields is absent because the result holds nothing but rows. A plain field added to the
// result would need both a WIRE and that reader.
struct CmdGetXServerBossGuildInternalRank
    : HttpCommandBase<"XServerBoss", "GetXServerBossGuildInternalRank", LogonCommandData,
                      GetXServerBossGuildInternalRankResult, ReadAccount,
                      ReadRows<"GuildInternalRankDetail", &GetXServerBossGuildInternalRankResult::m_PlayerRankList>> {};
RESULT(RechargeXServerBossEnergyResult, CurEnergy);
// CurEnergy comes back under the same name as in the player's details, as the value that now holds
// and not as the amount added.
struct CmdRechargeXServerBossEnergy : HttpCommandBase<"XServerBoss", "RechargeXServerBossEnergy", LogonCommandData,
                                                      RechargeXServerBossEnergyResult, ReadFields, ReadAccount> {};

struct StartXServerBossFightData : LogonCommandData {
    std::vector<int> CharInfoIds;
    std::vector<int> PilotInfoIds;
    int ShipInfoId = 0;
    WIRE(StartXServerBossFightData, LogonCommandData, CharInfoIds, PilotInfoIds, ShipInfoId)
};
// ReadFields stands ahead of BeginBattle, since a battle is begun with the BattleRecordId from the
// reply. Keep that order when adding readers.
struct CmdStartXServerBossFight
    : HttpCommandBase<"XServerBoss", "StartXServerBossFight", StartXServerBossFightData, StartBattleResult, ReadFields,
                      ReadAccount, BeginBattle<XServerBossResult>> {};
// Adds the player's score to the usual gains. ReadFight knows nothing of PlayerScore, hence the
// reading of its own in the command below.
struct PayXServerBossFightResult : BossFightResult {
    int PlayerScore = 0;
    WIRE(PayXServerBossFightResult, void, PlayerScore, ScoreGain)
};
struct CmdPayXServerBossFight
    : HttpCommandBase<"XServerBoss", "PayXServerBossFight", LogonCommandData, PayXServerBossFightResult> {
    bool ReadJsonResult(const Json& member) override;
};
// Sends the plain FightReport, as there is no StageId to name.
struct CmdFinishXServerBossFight
    : HttpCommandBase<"XServerBoss", "FinishXServerBossFight", FightReport, BossFightResult, ReadFight> {};

// ---- the war of two factions. The server keeps the line-up and sends it back for the fight.
struct GetFactionWarDetailResult {
    int Id = 0;
    std::string PrepareTime;
    std::string StartTime;
    std::string EndTime;
    int Joined = 0;
    int StageIdA = 0;
    int StageIdB = 0;
    int RewardSent = 0;
    // The two reward lists and the two rank groups are missing from WIRE and are not filled by
    // reading the plain fields.
    std::vector<RankPrizeData> m_RankRewardList;
    std::vector<ResourceData> m_LastHitRewardList;
    int TeamALevel = 0;
    int TeamAScore = 0;
    int TeamBLevel = 0;
    int TeamBScore = 0;
    int MyTeam = 0;
    int MyRank = 0;
    int MyScore = 0;
    int MaxScore = 0;
    int Energy = 0;
    NetObjectGroup<NetRankInfo> TeamARankNetGroup;
    NetObjectGroup<NetRankInfo> TeamBRankNetGroup;
    std::string NextPrepareTime;

    // The divisor of share(), so it must not be 0 for a level that a team can have.
    static int GetMaxHp(int curLevel);
    // How much of each team's boss still stands, 0 to 1.
    float TeamAPercent() const { return share(TeamALevel, TeamAScore); }
    // Each team is measured by its own level, so equal scores can leave different shares when the
    // levels differ.
    float TeamBPercent() const { return share(TeamBLevel, TeamBScore); }

    WIRE(GetFactionWarDetailResult, void, Id, PrepareTime, StartTime, EndTime, Joined, StageIdA, StageIdB, RewardSent,
         TeamALevel, TeamAScore, TeamBLevel, TeamBScore, MyTeam, MyRank, MyScore, MaxScore, Energy, NextPrepareTime)

private:
    // The score counts as damage done: with a greatest health of 1000 and a score of 250, 1 - 0.25
    // leaves 0.75. The casts matter, as whole numbers would divide to 0 and show a full boss. The
    // result stays within 0 to 1 only while the score lies between 0 and the greatest health.
    static float share(int level, int score) { return 1 - float(score) / float(GetMaxHp(level)); }
};
struct CmdGetFactionWarDetail
    : HttpCommandBase<"FactionWar", "GetFactionWarDetail", LogonCommandData, GetFactionWarDetailResult> {
    bool ReadJsonResult(const Json& member) override;
};

struct PrepareFactionWarData : LogonCommandData {
    std::vector<int> CharInfoIds;
    std::vector<int> PilotInfoIds;
    int ShipId = 0;
    WIRE(PrepareFactionWarData, LogonCommandData, CharInfoIds, PilotInfoIds, ShipId)
};
// The line-up as the server has kept it, in the same three fields as the request.
struct PrepareFactionWarResult {
    std::vector<int> CharInfoIds;
    std::vector<int> PilotInfoIds;
    int ShipId = 0;
    WIRE(PrepareFactionWarResult, void, CharInfoIds, PilotInfoIds, ShipId)
};
// The server's method is called PrepareFactionWarFight, a little longer than the command. It has
// to come before CmdStartFactionWarFight, which sends no line-up.
struct CmdPrepareFactionWar : HttpCommandBase<"FactionWar", "PrepareFactionWarFight", PrepareFactionWarData,
                                              PrepareFactionWarResult, ReadFields, ReadAccount> {};

struct StartFactionWarFightResult : PrepareFactionWarResult {
    int StageId = 0;
    uint32_t BattleRecordId = 0;
    // Naming PrepareFactionWarResult as the base brings the line-up fields into the list, so only
    // the two new ones are added.
    WIRE(StartFactionWarFightResult, PrepareFactionWarResult, StageId, BattleRecordId)
};
struct CmdStartFactionWarFight
    : HttpCommandBase<"FactionWar", "StartFactionWarFight", LogonCommandData, StartFactionWarFightResult> {
    bool ReadJsonResult(const Json& member) override; // fails without a line-up
};
struct CmdPayFactionWarFight
    : HttpCommandBase<"FactionWar", "PayFactionWarFight", LogonCommandData, BossFightResult, ReadFight> {};
// StageId and BattleRecordId of the report are those that the start has brought.
struct CmdFinishFactionWarFight
    : HttpCommandBase<"FactionWar", "FinishFactionWarFight", StageFightReport, BossFightResult, ReadFight> {};
#undef FIGHT_REPORT
