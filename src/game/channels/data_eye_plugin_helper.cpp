#include "game/channels/data_eye_plugin_helper.h"

#include "engine/device/device.h"
#include "game/core/config/game_config.h"

static void tell(const char* method, const JavaValues& arguments = NO_ARGUMENTS)
{
    if (!GameConfig::EnableDataEye) return;
    JavaClass agent;
    try {
        agent = device().java.find(DataEyePluginHelper::AGENT);
    } catch (const JavaError&) {
        return; // this build has no such plugin
    }
    agent.call(method, arguments);
}

void DataEyePluginHelper::SetReportLoginMode(bool isLoginMode) { tell("setReportMode", {isLoginMode ? 2 : 1}); }
void DataEyePluginHelper::SetDebugMode(bool isDebugMode) { tell("setDebugMode", {isDebugMode}); }
void DataEyePluginHelper::OpenAdTracking() { tell("openAdTracking"); }
void DataEyePluginHelper::Init(const std::string& appId, const std::string& channelId)
{
    tell("init", {appId, channelId});
}
void DataEyePluginHelper::Login(const std::string& accountId, const std::string& serverId)
{
    tell("login", {accountId, serverId});
}
void DataEyePluginHelper::Deinit() { tell("deinit"); }
