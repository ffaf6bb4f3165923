#pragma once
#include "engine/device/device.h"
#include "engine/net/transport.h"

// A device for tests: they set its values and read what the game asked of it. Its clocks move with the frames, its
// folders start empty and are deleted with it, and its answers come in the same frames in every run.
class MemoryDevice : public Device {
public:
    MemoryDevice() : MemoryDevice(new StandInTransport) {}
    ~MemoryDevice() override;

    double seconds = 0;
    std::chrono::system_clock::time_point utc =
        std::chrono::sys_days(std::chrono::year(2026) / 3 / 1) + std::chrono::hours(12);
    std::chrono::seconds zone = std::chrono::hours(8);
    Platform runsOn = Platform::Desktop;
    bool onLocalNetwork = true;
    std::vector<std::string> openedAddresses;
    // Plays the servers: server.serve([](const Request& request) { ... }).
    StandInTransport& server;

    double secondsSinceStart() const override { return seconds; }
    std::chrono::system_clock::time_point calendar() const override { return utc; }
    std::chrono::seconds zoneShift(std::chrono::system_clock::time_point) const override { return zone; }
    void pass(double length) override;
    Platform platform() const override { return runsOn; }
    bool isOnLocalNetwork() const override { return onLocalNetwork; }

private:
    explicit MemoryDevice(StandInTransport* transport);
    bool launch(const std::string& address) override;
};
