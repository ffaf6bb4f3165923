#pragma once
#include "engine/data/date.h"
#include "engine/data/json.h"
#include "game/account/roster/party_records.h"

// A fight that the server has decided; the game only shows it.

inline constexpr int ARENA_FIGHTS_A_DAY = 5;
inline constexpr int ARENA_REST = 5;       // minutes between two of them
inline constexpr int ARENA_COINS_EACH = 5; // for each of the player's machines, whoever wins

struct PvpTeamDetail {
    int PlayerFriendCode = 0;
    std::string PlayerName;
    int PlayerLevel = 0;
    int PlayerRank = 0;
    int PlayerTeamTotalBattlePoint = 0;
    std::vector<PvpTeamUnitSlot> m_TeamList; // in the order in which they fight

    void ReadJsonResult(const Json& json);
    DESCRIBED(PvpTeamDetail)
};

// One unit of each team fights. The loser is replaced by the next of its team, the winner goes on with what it has
// left.
struct PvpBattleTurn {
    int WinSide = 0;       // 0: the attacker's unit
    int DamageReceive = 0; // battle points that the winner loses
    DESCRIBED(PvpBattleTurn)
};

struct PvpBattleResult {
    enum class SideFlag { ATTACK_TEAM, DEFEND_TEAM };

    SideFlag m_WinSide = SideFlag::DEFEND_TEAM;
    PvpTeamDetail m_AttackTeam;
    PvpTeamDetail m_DefendTeam;
    std::vector<PvpBattleTurn> m_BattleTurnList;
    int RankDifference = 0;
    int NewRank = 0;

    void ReadJsonResult(const Json& json);
    // Writes the whole fight into the log, for developers.
    void PrintDebugMessage() const;
    DESCRIBED(PvpBattleResult)
};

// One of the player's last fights.
struct PvpBattleHistory {
    int WinSide = 0;         // 0: the attacker
    int IsAttacker = 0;      // 1: the player
    std::string HistoryTime; // seconds since 1970, UTC
    std::string TargetName;
    int RankDiff = 0;
    PvpTeamUnitSlot HeadIconUnit; // the other team's first unit
    Date HistoryDateTime;         // by the server's clock

    bool hasPlayerWon() const { return (WinSide == 0) == (IsAttacker == 1); }
    void ReadJsonResult(const Json& json);
    DESCRIBED(PvpBattleHistory)
};
// Sorted, the newest first.
std::vector<PvpBattleHistory> readBattleHistory(const Json& fights);
