#pragma once
#include "engine/crypto/bytes.h"
#include "engine/device/background.h"
#include "engine/device/java_bridge.h"
#include "engine/device/preferences.h"
#include "engine/net/network.h"

#include <chrono>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

// Everything from outside comes in here: clocks, files, preferences, screen, network, browser, Java. The game runs on a
// SystemDevice; tests make a MemoryDevice and set its values.
class Device {
public:
    enum class Platform { Desktop, Android, IOS };
    enum class Priority { Low, Normal, High };

    struct Screen {
        int width = 1280; // pixels
        int height = 720;
        float dotsPerInch = 96;
    };

    struct Notice {
        enum Kind { FOCUSED, PAUSED } kind;
        bool on;
    };

    virtual ~Device();

    // Once per frame, before anything else looks: takes over what has arrived since the last time. What the game reads
    // here does not change until the next call.
    void poll();

    // Clocks. The first never stops nor jumps; the second is the calendar in UTC, which the player may set.
    virtual double secondsSinceStart() const = 0;
    virtual std::chrono::system_clock::time_point calendar() const = 0;
    // What the device's time zone adds to UTC at that moment.
    virtual std::chrono::seconds zoneShift(std::chrono::system_clock::time_point utc) const = 0;
    // A frame of this length begins. Only a device in memory needs to be told.
    virtual void pass(double seconds) { (void)seconds; }

    // The window keeps it up to date; tests set it.
    Screen screen;
    virtual Platform platform() const { return Platform::Desktop; }

    // Wishes of the game, followed from the next frame on.
    int targetFrameRate = -1;                                        // frames per second; -1 = no limit
    static constexpr int NEVER_SLEEPS = -1, AS_THE_SYSTEM_SAYS = -2; // for the next one
    int screenSleep = AS_THE_SYSTEM_SAYS;                            // else in so many seconds
    Priority backgroundLoading = Priority::Normal;
    // How many seconds a frame takes at least, by these wishes. In the background the game only looks up now and then.
    double shortestFrame() const;
    // The time in each frame that asset work may take on the game thread.
    double backgroundLoadingSeconds() const;

    // Shows a web page or dials a number, outside the game. Any other address is refused with false.
    bool openAddress(const std::string& address);
    // Wi-Fi or cable, in other words free of charge.
    virtual bool isOnLocalNetwork() const = 0;

    // The program writes everything into the first folder; with another folder it is another player's game. The
    // second one holds what came with the program.
    const std::string userFolder;
    const std::string programFolder;
    Preferences preferences;

    // Encrypts a player's secret so that only this device can read it again. A text that cannot be decrypted gives an
    // empty one.
    std::string protect(std::string_view text);
    std::string unprotect(std::string_view protectedText);

    // What the system does to the game. The window reports it; the frame loop hands the changes on.
    void setFocused(bool focused);
    void setPaused(bool paused);
    bool isPaused() const { return m_IsPaused; }
    void deliverNotices(const std::function<void(Notice)>& toComponents);

    // Lets the frame finish and ends the game then. Cannot be taken back.
    void quit() { m_IsQuitting = true; }
    bool isQuitting() const { return m_IsQuitting; }

    Network network;
    Workers workers;
    JavaBridge java;

protected:
    Device(std::string userFolder, std::string programFolder, std::string preferencesFile,
           std::unique_ptr<Transport> transport, int threads);

    virtual bool launch(const std::string& address) = 0;
    virtual void followWishes() {}

private:
    void tellFocus();
    const Bytes& key();

    Device* m_Former;
    bool m_HasFocus = true, m_ToldFocus = true, m_IsPaused = false, m_IsQuitting = false;
    std::vector<Notice> m_Notices;
    Bytes m_Key;
};

// The one that was made last. There must be one.
Device& device();
