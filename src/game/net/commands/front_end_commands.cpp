/*
 * Finds the front-end server and reads its replies. A reply may name another server; its address
 * then goes into GameConfig, from where frontEndUrl() hands it to the next command. Otherwise the
 * status reply fills ServerState, while the patcher's keeps the version in the command itself.
 */
#include "game/net/commands/front_end_commands.h"

#include "engine/data/records.h"
#include "game/account/packed_records.h"
#include "game/account/server_state.h"
#include "game/core/config/game_config.h"
#include "game/net/replies/cmd_helper.h"

std::string frontEndUrl() { return GameConfig::FrontEndServerUrl; }
std::string frontEndSalt() { return GameConfig::FRONTEND_MD5_SALT; }

bool CmdGetServerStatus::ReadJsonResult(const Json& member)
{
    Result() = {}; // it may have been sent on the time before
    if (const Json next = member["NextVersionServerUrl"]) {
        // Compared before the address is overwritten; afterwards the two would always be equal.
        Result().NeedRedirect = next.text() != *GameConfig::FrontEndServerUrl;
        GameConfig::FrontEndServerUrl = next.text();
        return true;
    }
    CmdHelper::ReadJsonNewsData(member);
    const Json version = member["VersionInfo"];
    if (!version.isObject()) return false;
    ServerState& state = *ServerState::I();
    readRecord(version, *state.ServerConfigData);

    std::vector<ServerListData> servers;
    readRows(member["ServerList"], servers);
    // An empty list keeps the servers and names known so far.
    if (servers.empty()) return true;
    // Stable, so servers with the same OrderIndex stay in the order of the reply.
    std::stable_sort(servers.begin(), servers.end(),
                     [](const ServerListData& a, const ServerListData& b) { return a.OrderIndex < b.OrderIndex; });
    state.ServerList = std::move(servers);
    state.ServerNameList.clear();
    readRows(member["ServerNameList"], state.ServerNameList);
    return true;
}

bool CmdGetPatchServer::ReadJsonResult(const Json& member)
{
    Result() = {};
    if (const Json next = member["NextVersionServerUrl"]) {
        GameConfig::FrontEndServerUrl = next.text();
        // No comparison here: any address named asks for a redirect.
        Result().NeedRedirect = true;
    } else
        readRecord(member["VersionInfo"], ServerConfigResult);
    return true;
}

bool CmdGetServerNews::ReadJsonResult(const Json& member) { return CmdHelper::ReadJsonNewsData(member); }

bool CmdGetServerList::ReadJsonResult(const Json& member)
{
    Result().ServerList = readTable<ServerListData>(member["ServerList"]);
    return true;
}
