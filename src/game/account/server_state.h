#pragma once
#include <memory>
#include <string>
#include <vector>

struct GameLoginSetting;
struct ServerConfigData;
struct ServerListData;
struct ServerNameListData;

// The chosen server, the list of servers and their settings.
class ServerState {
public:
    ServerState();
    ~ServerState();
    static ServerState* I(); // the live one, see RuntimeDataManager

    std::string HttpServerUrl; // ends in "?"
    std::string loginToken;
    bool ForceRelogin = false; // the server wants the player to sign in again
    std::shared_ptr<::ServerConfigData> ServerConfigData;
    std::vector<ServerListData> ServerList;
    std::vector<ServerNameListData> ServerNameList;
    std::shared_ptr<::GameLoginSetting> GameLoginSetting;

    // ---- values from a sign-in at some stores, which these want back with payments and reports
    std::string QiHuUserId;
    std::string QiHuUsername;
    std::string QiHuNotifyUrl;
    int64_t UCPlayerCreateOn = 0;
};
