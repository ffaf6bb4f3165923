/*
 * Fills a decided fight and its two teams from a reply: the described fields first, then the lists
 * and the nested teams, each of these only where its member is there.
 */
#include "game/net/pvp_battle_result.h"

#include "engine/data/records.h"

DESCRIBE(PvpTeamDetail) { FIELDS(PlayerFriendCode, PlayerName, PlayerLevel, PlayerRank, PlayerTeamTotalBattlePoint); }
DESCRIBE(PvpBattleTurn) { FIELDS(WinSide, DamageReceive); }
DESCRIBE(PvpBattleResult) { FIELDS(RankDifference, NewRank); }

void PvpTeamDetail::ReadJsonResult(const Json& json)
{
    readRecord(json, *this);
    if (const Json team = json["TeamDetail"]) m_TeamList = readTable<PvpTeamUnitSlot>(team);
}

void PvpBattleResult::ReadJsonResult(const Json& json)
{
    readRecord(json, *this);
    if (const Json turns = json["TurnDetail"]) m_BattleTurnList = readTable<PvpBattleTurn>(turns);
    if (const Json team = json["AttackTeam"]) (m_AttackTeam = {}).ReadJsonResult(team);
    if (const Json team = json["DefendTeam"]) (m_DefendTeam = {}).ReadJsonResult(team);
    // A number above 0, such as 1, is a win of the defenders; 0, or a value that gives no number,
    // counts for the attackers.
    if (const Json side = json["WinSide"])
        m_WinSide = side.as<double>().value_or(0) > 0 ? SideFlag::DEFEND_TEAM : SideFlag::ATTACK_TEAM;
}
