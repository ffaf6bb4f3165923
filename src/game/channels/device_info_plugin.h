#pragma once
#include <string>

// How the device calls itself, for the publisher's own store. Empty where nobody knows.
class DeviceInfoPluginAndroid {
public:
    static void init();
    static std::string getIMEI();
    static std::string getMacAddress();
    static std::string getAndroidId();
};
