/*
 * Reads the expedition replies that hold past battles or a new one.
 */
#include "game/net/commands/expedition_commands.h"

bool CmdGetExpeditionStrikeHistory::ReadJsonResult(const Json& member)
{
    ReadAccount::read(member, *this);
    Result().m_BattleHistory = readBattleHistory(member["BattleHistory"]);
    return true;
}

bool CmdStartExpeditionStrike::ReadJsonResult(const Json& member)
{
    ReadAccount::read(member, *this);
    Result() = {};
    // A reply with a battle ends here; without one, only the reward rows are read.
    if (ReadBattle::read(member, *this)) return true;
    return ReadRows<"RewardItemArray", &StartExpeditionStrikeResult::RewardItemArray>::read(member, *this);
}
