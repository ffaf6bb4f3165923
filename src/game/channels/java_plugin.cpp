#include "game/channels/java_plugin.h"

#include "engine/device/device.h"

static JavaClass findClass(const std::string& name)
{
    try {
        return device().java.find(name);
    } catch (const JavaError&) {
        return {};
    }
}

void JavaPlugin::init(const JavaValues& arguments)
{
    State& state = *m_State;
    if (!state.instance) {
        const JavaClass found = findClass(m_ClassName);
        if (found) state.instance = found.callObject("instance");
    }
    if (!state.instance) return;
    state.instance.call("init", arguments);
    state.isReady = true;
}

void JavaPlugin::call(const std::string& method, const JavaValues& arguments)
{
    if (isReady()) m_State->instance.call(method, arguments);
}
std::string JavaPlugin::askText(const std::string& method)
{
    return isReady() ? m_State->instance.callText(method) : std::string();
}
bool JavaPlugin::askBool(const std::string& method) { return isReady() && m_State->instance.callBool(method); }
