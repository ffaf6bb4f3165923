#pragma once
#include <string>

// The ids of the device, for the publisher's own store. Empty when they are not known.
class DeviceInfoPluginAndroid {
public:
    static void init();
    static std::string getIMEI();
    static std::string getMacAddress();
    static std::string getAndroidId();
};
