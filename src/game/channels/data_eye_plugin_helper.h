#pragma once
#include <string>

// Tells the analytics service what players do. Where there is no such service, nothing happens.
class DataEyePluginHelper {
public:
    static constexpr const char* AGENT = "com.brindlework.quillodataeyeplugin.DataEyePlugin";

    static void SetReportLoginMode(bool isLoginMode); // true: reports begin with the sign-in
    static void SetDebugMode(bool isDebugMode);
    static void OpenAdTracking();
    static void Init(const std::string& appId, const std::string& channelId);
    static void Login(const std::string& accountId, const std::string& serverId);
    static void Deinit();
};
