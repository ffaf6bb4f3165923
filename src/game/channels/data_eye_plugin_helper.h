#pragma once
#include <string>

// Tells the analytics service what players do. Where there is no such service, nothing happens.
class DataEyePluginHelper {
public:
    static constexpr const char* AGENT = "com.brindlework.quillodataeyeplugin.DataEyePlugin";

    static void Login(const std::string& accountId, const std::string& serverId);
};
