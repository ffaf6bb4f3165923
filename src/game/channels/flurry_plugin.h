#pragma once
#include <map>
#include <string>

// Another analytics service, which counts events. Silent until `init`.
class FlurryPlugin {
public:
    using Parameters = std::map<std::string, std::string>;

    static void init(const std::string& apiKey);
    static void setUserId(const std::string& uid);
    static void setReportLocation(bool flag);
    static void onStartSession();
    static void onEndSession();
    static void logEvent(const std::string& eventId);
    static void logEvent(const std::string& eventId, bool timed);
    static void logEvent(const std::string& eventId, const Parameters& parameters);
    static void logEvent(const std::string& eventId, const Parameters& parameters, bool timed);
    static void endTimeEvent(const std::string& eventId);
    static void endTimeEvent(const std::string& eventId, const Parameters& parameters);
};
