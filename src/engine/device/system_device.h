#pragma once
#include "engine/device/device.h"

// The machine on which the game really runs.
class SystemDevice : public Device {
public:
    struct Start {
        std::string userFolder = "user";
        std::string programFolder = "data";
        std::string browser = "xdg-open"; // program that shows an address
    };

    SystemDevice() : SystemDevice(Start()) {}
    explicit SystemDevice(const Start& start);
    // Where the system keeps what programs write for this user, in a folder of this name; it is made when it is
    // missing.
    static std::string dataFolder(const std::string& name);

    double secondsSinceStart() const override;
    std::chrono::system_clock::time_point calendar() const override { return std::chrono::system_clock::now(); }
    std::chrono::seconds zoneShift(std::chrono::system_clock::time_point utc) const override;
    bool isOnLocalNetwork() const override;

private:
    bool launch(const std::string& address) override;
    void followWishes() override;

    const std::string m_Browser;
    const double m_Begin;
    std::vector<int> m_Launched;
};
