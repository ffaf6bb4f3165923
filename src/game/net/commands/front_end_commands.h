#pragma once
#include "game/account/server_status_data.h"
#include "game/net/http_command.h"

// Before a game server is chosen: where it is, whether the program is new enough, and the news. The front-end server
// may send the game on to another one; whoever sent the command sends it again then, at most five times in a row.

std::string frontEndUrl();
std::string frontEndSalt();
template<FixedText METHOD, class D, class R>
struct FrontEndCommand : HttpCommandBase<"ServerStatus", METHOD, D, R> {
protected:
    std::string GetHttpUrl() const override { return frontEndUrl(); }
    std::string GetMD5Salt() const override { return frontEndSalt(); }
};
struct ServerStatusData {
    std::string BuildTarget;
    std::string ChannelId;
    int BuildVersion = 0;
    WIRE(ServerStatusData, void, BuildTarget, ChannelId, BuildVersion)
};
struct ServerStatusResult {
    bool NeedRedirect = false;
};
// Brings the servers, the version and the news into RuntimeDataManager.
struct CmdGetServerStatus : FrontEndCommand<"getServerStatus", ServerStatusData, ServerStatusResult> {
    bool ReadJsonResult(const Json& member) override;
};
// For the patcher, which keeps what it learns to itself.
struct CmdGetPatchServer : CmdGetServerStatus {
    ServerConfigData ServerConfigResult;
    bool ReadJsonResult(const Json& member) override;
};
struct ServerNewsData {
    int ServerId = 0;
    WIRE(ServerNewsData, void, ServerId)
};
struct CmdGetServerNews : FrontEndCommand<"getServerNews", ServerNewsData, NoData> {
    bool ReadJsonResult(const Json& member) override;
};

// The same list from a game server.
struct ServerListResult {
    std::vector<ServerListData> ServerList;
};
struct CmdGetServerList : HttpCommandBase<"ServerStatus", "getServerList", NoData, ServerListResult> {
    bool ReadJsonResult(const Json& member) override;
};
