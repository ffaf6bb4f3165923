#include "game/channels/data_eye_plugin_helper.h"

#include "engine/device/device.h"
#include "game/core/config/game_config.h"

void DataEyePluginHelper::Login(const std::string& accountId, const std::string& serverId)
{
    if (!GameConfig::EnableDataEye) return;
    try {
        device().java.find(AGENT).call("login", {accountId, serverId});
    } catch (const JavaError&) {
        // The store of this build brought no agent along.
    }
}
