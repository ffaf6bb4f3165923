#include "game/account/runtime_data_manager.h"

#include "engine/device/settings.h"
#include "engine/math/random.h"
#include "engine/object/single.h"
#include "engine/time/clocks.h"
#include "game/account/server_clock.h"

#include <numeric>

DESCRIBE(RuntimeDataManager) { REMOTE_OPERATIONS(StartServerTimer); }

RuntimeDataManager::RuntimeDataManager() = default;
RuntimeDataManager::~RuntimeDataManager() = default;

RuntimeDataManager* RuntimeDataManager::I() { return Single<RuntimeDataManager>::once("RuntimeDataManager"); }

bool RuntimeDataManager::IsDestroy() { return Single<RuntimeDataManager>::isGone(); }

void RuntimeDataManager::created()
{
    if (!Single<RuntimeDataManager>::claim(this)) return;
    HttpServerUrl = settings().text("command_server_url");
    ServerDateTime = Date::now();
    timedGiftCountTime = ServerDateTime.midnight();
    object().setName("RuntimeDataManager");
    World::current().survive(object());
}

void RuntimeDataManager::destroyed() { Single<RuntimeDataManager>::release(this); }

// ---- the server's clock

void RuntimeDataManager::setServerTime(double unixSeconds)
{
    ServerDateTime = Date::fromUnix(unixSeconds) + Span::ofHours(8); // the servers stand in China
    StartServerTimer();
}

void RuntimeDataManager::StartServerTimer()
{
    stop(m_ServerTimer);
    m_ServerTimer = start(UpdateServerTime());
}

Task RuntimeDataManager::UpdateServerTime()
{
    LastCheckTime = clocks().real();
    Date refreshTime = nextDailyReset(ServerDateTime);
    for (;;) {
        if (ServerDateTime > refreshTime) refreshTime = nextDailyReset(ServerDateTime);
        NextResetTimeSpan = refreshTime - ServerDateTime;
        co_await realSeconds(1);
        // Steps that were missed in the background are made up here.
        const double now = clocks().real();
        ServerDateTime = ServerDateTime + Span::ofSeconds(now - LastCheckTime);
        LastCheckTime = now;
    }
}

// ---- the rest

std::vector<size_t> RuntimeDataManager::shuffledPlaces(size_t count)
{
    Random random(uint64_t(device().calendar().time_since_epoch().count()));
    std::vector<size_t> places(count);
    std::iota(places.begin(), places.end(), 0);
    for (size_t n = count; n > 1; --n) std::swap(places[size_t(random.whole(0, int(n)))], places[n - 1]);
    return places;
}
