#include "game/channels/device_info_plugin.h"

#include "game/channels/java_plugin.h"

static JavaPlugin s_Plugin("com.brindlework.quillodeviceinfoplugin.DeviceInfoPlugin");

void DeviceInfoPluginAndroid::init() { s_Plugin.init({0}); }
std::string DeviceInfoPluginAndroid::getIMEI() { return s_Plugin.askText("getIMEI"); }
std::string DeviceInfoPluginAndroid::getMacAddress() { return s_Plugin.askText("getMacAddress"); }
std::string DeviceInfoPluginAndroid::getAndroidId() { return s_Plugin.askText("getAndroidId"); }
