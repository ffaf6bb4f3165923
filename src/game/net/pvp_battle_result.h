#pragma once
#include "engine/data/json.h"
#include "game/account/party_records.h"

// A fight that the server has decided; the game only shows it.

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

// The first units of both teams meet; the one that loses leaves, the other goes on with what it has left.
struct PvpBattleTurn {
    int WinSide = 0;       // 0: the attacker's unit
    int DamageReceive = 0; // what it cost the winner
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
    DESCRIBED(PvpBattleResult)
};
