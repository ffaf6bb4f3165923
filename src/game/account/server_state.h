#pragma once
#include <memory>
#include <string>
#include <vector>

struct GameLoginSetting;
struct ServerConfigData;
struct ServerListData;
struct ServerNameListData;

// The chosen server, and what it says about itself.
class ServerState {
public:
    ServerState();
    ~ServerState();
    static ServerState* I(); // the live one, see RuntimeDataManager

    std::string HttpServerUrl; // ends in "?"
    std::string loginToken;
    bool ForceRelogin = false; // it wants everybody to sign in anew
    std::shared_ptr<::ServerConfigData> ServerConfigData;
    std::vector<ServerListData> ServerList;
    std::vector<ServerNameListData> ServerNameList;
    std::shared_ptr<::GameLoginSetting> GameLoginSetting;

    // ---- what stores want to hear back
    std::string QiHuUserId;
    std::string QiHuUsername;
    std::string QiHuNotifyUrl;
    int64_t UCPlayerCreateOn = 0;
};
