#pragma once
#include "game/account/battles/event_stage_data.h"
#include "game/account/battles/pvp_battle_result.h"
#include "game/net/commands/stage_commands.h"

// Expeditions: teams that are away for hours. Others may raid them.

struct StartExpeditionData : LogonCommandData {
    int ExpeditionId = 0;
    int CharInfoIdA = 0, CharInfoIdB = 0, CharInfoIdC = 0;
    int PilotInfoIdA = 0, PilotInfoIdB = 0, PilotInfoIdC = 0;
    int HelperFriendCode = 0; // whose unit comes along
    WIRE(StartExpeditionData, LogonCommandData, ExpeditionId, CharInfoIdA, CharInfoIdB, CharInfoIdC, PilotInfoIdA,
         PilotInfoIdB, PilotInfoIdC, HelperFriendCode)
};
struct CmdStartExpedition : StageCommand<"startExpedition", StartExpeditionData, NoData, ReadAccount> {};
REQUEST(ExpeditionData, ExpeditionId);
struct CmdAbortExpedition : StageCommand<"abortExpedition", ExpeditionData, NoData, ReadAccount> {};
struct FinishExpeditionResult {
    std::vector<ResourceData> RewardItemArray;
};
struct CmdFinishExpedition : StageCommand<"finishExpedition", ExpeditionData, FinishExpeditionResult, ReadAccount,
                                          ReadRows<"RewardItemArray", &FinishExpeditionResult::RewardItemArray>> {};

// ---- whom to attack: anybody, or those who attacked the expedition named
struct GetExpeditionStrikeListResult {
    std::vector<ExpeditionStrikeData> strikeList;
};
using ReadStrikeList =
    ReadAll<ReadAccount, ReadRows<"ExpeditionStrikeList", &GetExpeditionStrikeListResult::strikeList>>;
struct CmdGetExpeditionStrikeList
    : StageCommand<"getExpeditionStrikeList", LogonCommandData, GetExpeditionStrikeListResult, ReadStrikeList> {};
struct CmdGetExpeditionStrikeRevengeList
    : StageCommand<"getExpeditionStrikeRevengeList", ExpeditionData, GetExpeditionStrikeListResult, ReadStrikeList> {};

struct GetExpeditionStrikeHistoryResult {
    std::vector<PvpBattleHistory> m_BattleHistory; // the newest first
};
struct CmdGetExpeditionStrikeHistory
    : StageCommand<"getExpeditionStrikeHistory", LogonCommandData, GetExpeditionStrikeHistoryResult> {
    bool ReadJsonResult(const Json& member) override;
};

// ---- attacking. The server decides the fight; one without a fight only brings its reward.
struct StartExpeditionStrikeData : LogonCommandData {
    int ExpeditionUID = 0; // the Id of the target
    std::vector<int> CharInfoIds = std::vector<int>(3);
    std::vector<int> PilotInfoIds = std::vector<int>(3);
    int HelperFriendCode = 0;
    int RevengeExpeditionId = 0; // the own one that was attacked; 0: no revenge
    WIRE(StartExpeditionStrikeData, LogonCommandData, ExpeditionUID, CharInfoIds, PilotInfoIds, HelperFriendCode,
         RevengeExpeditionId)
};
struct StartExpeditionStrikeResult {
    std::shared_ptr<PvpBattleResult> m_BattleResult;
    std::vector<ResourceData> RewardItemArray;
};
struct CmdStartExpeditionStrike
    : StageCommand<"startExpeditionStrike", StartExpeditionStrikeData, StartExpeditionStrikeResult> {
    bool ReadJsonResult(const Json& member) override;
};
struct CmdRechargeExpeditionStrikeCount
    : StageCommand<"rechargeExpeditionStrikeCount", LogonCommandData, NoData, ReadAccount> {};
