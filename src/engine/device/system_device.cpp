#include "engine/device/system_device.h"

#include "engine/device/files.h"
#include "engine/device/log.h"
#include "engine/net/transport.h"

#include <SDL.h>
#include <cstring>
#include <ctime>
#include <filesystem>
#include <ifaddrs.h>
#include <net/if.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

static constexpr int THREADS = 3;

// Goes on while the machine sleeps, unlike the standard library's steady clock.
static double secondsOfMachine()
{
    timespec now;
    clock_gettime(CLOCK_BOOTTIME, &now);
    return double(now.tv_sec) + double(now.tv_nsec) * 1e-9;
}

// Before anything in it is opened. A new one is for this user alone, as those of dataFolder are.
static std::string made(const std::string& folder)
{
    std::error_code error;
    const bool isNew = !std::filesystem::exists(folder, error);
    if (!makeFolder(folder)) Log::warning("The folder for the player's files cannot be made: " + folder);
    if (isNew) std::filesystem::permissions(folder, std::filesystem::perms::owner_all, error);
    return folder;
}

SystemDevice::SystemDevice(const Start& start)
    : Device(made(start.userFolder), start.programFolder, start.userFolder + "/preferences.db", makeRealTransport(),
             THREADS),
      m_Browser(start.browser), m_Begin(secondsOfMachine())
{
    Log::openFile(userFolder + "/log.txt");
}

std::string SystemDevice::dataFolder(const std::string& name)
{
    // What is no full path counts as none, which the library doesn't know.
    if (const char* home = std::getenv("XDG_DATA_HOME"); home && *home != '/') unsetenv("XDG_DATA_HOME");
    const std::unique_ptr<char, void (*)(void*)> folder(SDL_GetPrefPath(nullptr, name.c_str()), SDL_free);
    if (!folder) throw std::runtime_error("There is no place for the player's files: " + std::string(SDL_GetError()));
    return std::string(folder.get(), strlen(folder.get()) - 1); // it ends in a slash
}

double SystemDevice::secondsSinceStart() const { return secondsOfMachine() - m_Begin; }

std::chrono::seconds SystemDevice::zoneShift(std::chrono::system_clock::time_point utc) const
{
    const time_t moment = std::chrono::system_clock::to_time_t(utc);
    tm local;
    return std::chrono::seconds(localtime_r(&moment, &local) ? local.tm_gmtoff : 0);
}

bool SystemDevice::isOnLocalNetwork() const
{
    ifaddrs* all = nullptr;
    if (getifaddrs(&all) != 0) return false;

    bool found = false;
    for (const ifaddrs* one = all; one && !found; one = one->ifa_next) {
        const bool isUp = (one->ifa_flags & IFF_UP) && (one->ifa_flags & IFF_RUNNING);
        // Modems are point-to-point links, or bear the names of mobile networks.
        const bool isMobile = (one->ifa_flags & IFF_POINTOPOINT) || std::string_view(one->ifa_name).starts_with("ww");
        const bool hasAddress =
            one->ifa_addr && (one->ifa_addr->sa_family == AF_INET || one->ifa_addr->sa_family == AF_INET6);
        found = isUp && hasAddress && !isMobile && !(one->ifa_flags & IFF_LOOPBACK);
    }
    freeifaddrs(all);
    return found;
}

// Never through a shell: addresses come out of replies and news.
bool SystemDevice::launch(const std::string& address)
{
    char* const arguments[] = {const_cast<char*>(m_Browser.c_str()), const_cast<char*>(address.c_str()), nullptr};
    pid_t process;
    if (posix_spawnp(&process, m_Browser.c_str(), nullptr, nullptr, arguments, environ) != 0) {
        Log::warning("There is no program that opens addresses: " + m_Browser);
        return false;
    }
    m_Launched.push_back(process);
    return true;
}

void SystemDevice::followWishes()
{
    std::erase_if(m_Launched, [](int process) { return waitpid(process, nullptr, WNOHANG) != 0; });

    if (!SDL_WasInit(SDL_INIT_VIDEO)) return;
    // The system takes its own setting back when the game ends.
    const bool maySleep = screenSleep != NEVER_SLEEPS;
    if (maySleep != (SDL_IsScreenSaverEnabled() == SDL_TRUE))
        maySleep ? SDL_EnableScreenSaver() : SDL_DisableScreenSaver();
}
