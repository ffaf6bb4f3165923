/*
 * Declares the commands of two kinds of event battle, all sent through ActivityCommand. Both kinds
 * follow the same path: a start sends the line-up and brings a BattleRecordId, and the finish
 * sends that number back with what happened and brings the rewards. Fights together can have
 * revivals in between, and the special event can also be settled by a single command without a
 * battle.
 */
#pragma once
#include "game/account/battles/boss_event_data.h"
#include "game/net/commands/activity_shop_commands.h"

// Battles of events: the one that players fight together, and the special event.

// ---- together
struct GetCoopStageDetailResult {
    // Reads itself from the CoopBattleEvent part of the reply, which is why there is no WIRE here.
    CoopBattleEventData m_EventData;
};
struct CmdGetCoopStageDetail : ActivityCommand<"GetCoopStageDetail", LogonCommandData, GetCoopStageDetailResult> {
    bool ReadJsonResult(const Json& member) override;
};

struct StartCoopStageData : LogonCommandData {
    int StageId = 0;
    std::vector<int> CharInfoIds; // the leader first
    std::vector<int> PilotInfoIds;
    WIRE(StartCoopStageData, LogonCommandData, StageId, CharInfoIds, PilotInfoIds)
};
// The fields are read before BeginBattle, which needs the number of the fight, and the account
// comes last.
struct CmdStartCoopStage : ActivityCommand<"startCoopStage", StartCoopStageData, StartBattleResult, ReadFields,
                                           BeginBattle<NetBattleResult>, ReadAccount> {};

struct CoopReviveData : LogonCommandData {
    int EventId = 0;
    uint32_t BattleRecordId = 0;
    // Counts from 1: the first revival in a fight sends 1, the second sends 2.
    int ReviveCount = 0; // this one included
    WIRE(CoopReviveData, LogonCommandData, EventId, BattleRecordId, ReviveCount)
};
// NoData, because nothing but the account is read from the reply.
struct CmdCoopRevive : ActivityCommand<"CoopRevive", CoopReviveData, NoData, ReadAccount> {};

struct FinishCoopFightData : LogonCommandData {
    int EventId = 0;
    uint32_t BattleRecordId = 0;
    int StageId = 0;
    int BattleDuration = 0; // whole seconds, as in all reports
    // WaveCount, OccupyCount and CoopRank are reported here and come back in the result under the
    // same names. Use those of the reply for what the server has counted.
    int WaveCount = 0;
    int OccupyCount = 0;
    int CoopRank = 0;
    int MaxBossDamage = 0;      // the hardest single hit on a boss, by blade or gun
    int MaxBossSkillDamage = 0; // and by a special attack
    int ShipInfoId = 0;
    int ShipSkillUsed = 0;
    WIRE(FinishCoopFightData, LogonCommandData, EventId, BattleRecordId, StageId, BattleDuration, WaveCount,
         OccupyCount, CoopRank, MaxBossDamage, MaxBossSkillDamage, ShipInfoId, ShipSkillUsed)
};
struct FinishCoopFightResult {
    int WaveCount = 0;
    int OccupyCount = 0;
    int CoopRank = 0;
    // Not in WIRE; CmdFinishCoopFight reads the rows after the three numbers.
    std::vector<ResourceData> RewardItemArray;
    WIRE(FinishCoopFightResult, void, WaveCount, OccupyCount, CoopRank)
};
struct CmdFinishCoopFight : ActivityCommand<"FinishCoopFight", FinishCoopFightData, FinishCoopFightResult> {
    bool ReadJsonResult(const Json& member) override;
};

// ---- the special event
struct StartSpecialEventStageBattleData : LogonCommandData {
    int EventId = 0;
    std::vector<int> CharInfoIds;
    std::vector<int> PilotInfoIds;
    int ShipInfoId = 0;
    WIRE(StartSpecialEventStageBattleData, LogonCommandData, EventId, CharInfoIds, PilotInfoIds, ShipInfoId)
};
struct StartSpecialEventStageBattleResult {
    uint32_t BattleRecordId = 0;
    int StageId = 0; // the server chooses
    WIRE(StartSpecialEventStageBattleResult, void, BattleRecordId, StageId)
};
struct CmdStartSpecialEventStageBattle
    : ActivityCommand<"StartSpecialEventStageBattle", StartSpecialEventStageBattleData,
                      StartSpecialEventStageBattleResult> {
    // Written out because the new battle also needs the EventId of the request, which the reply's
    // fields do not include.
    bool ReadJsonResult(const Json& member) override;
};

// The server plays it.
RESULT(StartSpecialEventStageBattleAutoResult, ScoreGain);
// Sends neither a line-up nor an event and brings no BattleRecordId, so there is nothing to finish
// afterwards.
struct CmdStartSpecialEventStageBattleAuto
    : ActivityCommand<"StartSpecialEventStageBattleAuto", LogonCommandData, StartSpecialEventStageBattleAutoResult,
                      ReadFields, ReadAccount> {};

struct FinishSpecialEventStageBattleData : LogonCommandData {
    uint32_t BattleRecordId = 0;
    // The stage that the start's reply named. There is no EventId in this report; BattleRecordId
    // stands for the fight.
    int StageId = 0;
    int BattleDuration = 0;
    int TotalDamage = 0;
    int MaxBossDamage = 0;
    int MaxBossSkillDamage = 0;
    int ShipInfoId = 0;
    int ShipSkillUsed = 0;
    WIRE(FinishSpecialEventStageBattleData, LogonCommandData, BattleRecordId, StageId, BattleDuration, TotalDamage,
         MaxBossDamage, MaxBossSkillDamage, ShipInfoId, ShipSkillUsed)
};
// Beside the score it has a DamageDeal of its own, while the report calls its figure TotalDamage.
struct FinishSpecialEventStageBattleResult {
    int ScoreGain = 0;
    int DamageDeal = 0;
    std::vector<ResourceData> RewardItemArray;
    WIRE(FinishSpecialEventStageBattleResult, void, ScoreGain, DamageDeal)
};
// Plain fields, account and reward rows each have their reader, so no ReadJsonResult is needed.
struct CmdFinishSpecialEventStageBattle
    : ActivityCommand<"FinishSpecialEventStageBattle", FinishSpecialEventStageBattleData,
                      FinishSpecialEventStageBattleResult, ReadFields, ReadAccount,
                      ReadRows<"RewardItemArray", &FinishSpecialEventStageBattleResult::RewardItemArray>> {};
