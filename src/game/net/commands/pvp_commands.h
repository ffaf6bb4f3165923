#pragma once
#include "game/account/battles/pvp_battle_result.h"
#include "game/net/reply_reading.h"

// The arena: players' teams against each other. The server decides every fight.

struct PvpGetDetailResult {
    PvpTeamDetail m_DefendTeam;                    // the player's own
    std::vector<PvpTeamDetail> m_EnemyData;        // by rank
    std::vector<PvpBattleHistory> m_BattleHistory; // the newest first
};
struct CmdPvpGetDetail : HttpCommandBase<"PvpAction", "getPvpDetail", LogonCommandData, PvpGetDetailResult> {
    bool ReadJsonResult(const Json& member) override;
};
// Brings other opponents.
struct CmdPvpRefreshEnemy : Renamed<CmdPvpGetDetail, "refreshPvpEnemy"> {};

struct PvpActionAttackData : LogonCommandData {
    int TargetFriendCode = 0;
    std::vector<int> CharInfoIds = std::vector<int>(12); // in the order in which they fight; 0 is an empty place
    std::vector<int> PilotInfoIds = std::vector<int>(12);
    WIRE(PvpActionAttackData, LogonCommandData, TargetFriendCode, CharInfoIds, PilotInfoIds)
};
struct PvpActionAttackResult {
    std::shared_ptr<PvpBattleResult> m_BattleResult;
};
struct CmdPvpActionAttack : HttpCommandBase<"PvpAction", "startPvpBattle", PvpActionAttackData, PvpActionAttackResult,
                                            ReadAccount, ReadBattle> {};
struct CmdPvpRechargeCount : HttpCommandBase<"PvpAction", "rechargePvpCount", LogonCommandData, NoData, ReadAccount> {};

struct PvpSetDefendTeamData : LogonCommandData {
    std::vector<int> CharInfoIds = std::vector<int>(12);
    std::vector<int> PilotInfoIds = std::vector<int>(12);
    WIRE(PvpSetDefendTeamData, LogonCommandData, CharInfoIds, PilotInfoIds)
};
struct PvpSetDefendTeamResult {
    PvpTeamDetail m_DefendTeam;
};
struct CmdPvpSetDefendTeam
    : HttpCommandBase<"PvpAction", "setPvpDefendTeam", PvpSetDefendTeamData, PvpSetDefendTeamResult> {
    bool ReadJsonResult(const Json& member) override;
};
