/*
 * Reads the arena's replies: the player's own team, the opponents and past battles. Both commands
 * fail without a DefendTeam, though CmdPvpGetDetail has filled its lists by then.
 */
#include "game/net/commands/pvp_commands.h"

static bool readDefendTeam(const Json& member, PvpTeamDetail& team)
{
    const Json json = member["DefendTeam"];
    // Assigning {} first clears what an earlier reply left in the team; without a DefendTeam the
    // old one stays.
    if (json) (team = {}).ReadJsonResult(json);
    return bool(json);
}

bool CmdPvpGetDetail::ReadJsonResult(const Json& member)
{
    ReadAccount::read(member, *this);
    PvpGetDetailResult& result = Result();
    result.m_EnemyData.clear();
    for (const Json& enemy : member["EnemyData"]) result.m_EnemyData.emplace_back().ReadJsonResult(neededObject(enemy));
    // Ranks 7, 3, 5 become 3, 5, 7; equal ranks keep the order of the reply.
    std::stable_sort(result.m_EnemyData.begin(), result.m_EnemyData.end(),
                     [](const PvpTeamDetail& a, const PvpTeamDetail& b) { return a.PlayerRank < b.PlayerRank; });
    result.m_BattleHistory = readBattleHistory(member["BattleHistory"]);
    return readDefendTeam(member, result.m_DefendTeam);
}

bool CmdPvpSetDefendTeam::ReadJsonResult(const Json& member) { return readDefendTeam(member, Result().m_DefendTeam); }
