#include "game/channels/flurry_plugin.h"

#include "engine/device/device.h"
#include "engine/object/static.h"

static Static<JavaClass> s_Agent; // none before `init`

static void tellFlurry(const char* method, const JavaValues& arguments)
{
    if (*s_Agent) s_Agent->call(method, arguments);
}

static JavaObject activity() { return device().java.find("com.tarvex.player.PlayerActivity").field("currentActivity"); }

static JavaObject convertToMap(const FlurryPlugin::Parameters& parameters)
{
    const JavaObject map = device().java.find("java.util.HashMap").make();
    for (const auto& [key, value] : parameters) map.call("put", {key, value});
    return map;
}

void FlurryPlugin::init(const std::string& apiKey)
{
    const JavaClass agent = device().java.find("com.flurry.android.FlurryAgent");
    agent.call("init", {activity(), apiKey});
    *s_Agent = agent;
}
void FlurryPlugin::setUserId(const std::string& uid) { tellFlurry("setUserId", {uid}); }
void FlurryPlugin::setReportLocation(bool flag) { tellFlurry("setReportLocation", {flag}); }
void FlurryPlugin::onStartSession()
{
    if (*s_Agent) tellFlurry("onStartSession", {activity()});
}
void FlurryPlugin::onEndSession()
{
    if (*s_Agent) tellFlurry("onEndSession", {activity()});
}
void FlurryPlugin::logEvent(const std::string& eventId) { tellFlurry("logEvent", {eventId}); }
void FlurryPlugin::logEvent(const std::string& eventId, bool timed) { tellFlurry("logEvent", {eventId, timed}); }
void FlurryPlugin::logEvent(const std::string& eventId, const Parameters& parameters)
{
    if (*s_Agent) tellFlurry("logEvent", {eventId, convertToMap(parameters)});
}
void FlurryPlugin::logEvent(const std::string& eventId, const Parameters& parameters, bool timed)
{
    if (*s_Agent) tellFlurry("logEvent", {eventId, convertToMap(parameters), timed});
}
void FlurryPlugin::endTimeEvent(const std::string& eventId) { tellFlurry("endTimeEvent", {eventId}); }
void FlurryPlugin::endTimeEvent(const std::string& eventId, const Parameters& parameters)
{
    if (*s_Agent) tellFlurry("endTimeEvent", {eventId, convertToMap(parameters)});
}
