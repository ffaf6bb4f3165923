/*
 * Keeps the one RuntimeDataManager and runs its clock. created() claims the instance and gives the
 * clock a first value; setServerTime() replaces that value and starts a task that moves
 * ServerDateTime on about once a second. The I() functions of the base classes below all return
 * this same object, each seen as its own subject. The shuffling is independent of this state and
 * serves ShuffleList().
 */
#include "game/account/runtime_data_manager.h"

#include "engine/device/settings.h"
#include "engine/math/random.h"
#include "engine/object/single.h"
#include "engine/render/texture.h"
#include "engine/time/clocks.h"
#include "game/account/battles/boss_event_data.h"
#include "game/account/battles/event_stage_data.h"
#include "game/account/battles/pvp_battle_result.h"
#include "game/account/battles/ranking_records.h"
#include "game/account/events/activity_records.h"
#include "game/account/events/event_records.h"
#include "game/account/guild/guild_war_records.h"
#include "game/account/packed_records.h"
#include "game/account/server_clock.h"
#include "game/account/server_status_data.h"
#include "game/account/shop_records.h"
#include "game/account/social/announcement_data.h"
#include "game/account/social/social_records.h"
#include "game/tables/gift_info.h"

#include <numeric>

DESCRIBE(RuntimeDataManager) { REMOTE_OPERATIONS(StartServerTimer); }

RuntimeDataManager::RuntimeDataManager() = default;
RuntimeDataManager::~RuntimeDataManager() = default;

RuntimeDataManager* RuntimeDataManager::I() { return Single<RuntimeDataManager>::once("RuntimeDataManager"); }

bool RuntimeDataManager::IsDestroy() { return Single<RuntimeDataManager>::isGone(); }

void RuntimeDataManager::created()
{
    // Only the instance that gets the claim goes on. Another one sets none of these values and is
    // not passed to survive().
    if (!Single<RuntimeDataManager>::claim(this)) return;
    HttpServerUrl = settings().text("command_server_url");
    // This value stands still until StartServerTimer() runs, as no task moves it on yet.
    ServerDateTime = Date::now();
    // The start of the current day is not in the future, so the gift offer has no time left at
    // first.
    timedGiftCountTime = ServerDateTime.midnight();
    object().setName("RuntimeDataManager");
    World::current().survive(object());
}

void RuntimeDataManager::destroyed() { Single<RuntimeDataManager>::release(this); }

// ---- the server's clock

void RuntimeDataManager::setServerTime(double unixSeconds)
{
    // The 8 hours go into the value itself, so its hour reads as local time there: Unix time 0
    // becomes 08:00, not 00:00.
    ServerDateTime = Date::fromUnix(unixSeconds) + Span::ofHours(8); // the servers stand in China
    // The new task takes its own LastCheckTime, so time that passed before this reply is not added
    // on top of it.
    StartServerTimer();
}

void RuntimeDataManager::StartServerTimer()
{
    // The old task is stopped first, so one task at a time moves the clock and the handle belongs
    // to the one that runs.
    stop(m_ServerTimer);
    m_ServerTimer = start(UpdateServerTime());
}

Task RuntimeDataManager::UpdateServerTime()
{
    LastCheckTime = clocks().real();
    Date refreshTime = nextDailyReset(ServerDateTime);
    for (;;) {
        // At exactly 03:00 the time left is 0; the next reset is taken once the clock is past it.
        // It is worked out from the current time, so a jump over several days needs no loop.
        if (ServerDateTime > refreshTime) refreshTime = nextDailyReset(ServerDateTime);
        // Set before the first wait, so the value is right as soon as the task has begun. At 02:00
        // it is one hour.
        NextResetTimeSpan = refreshTime - ServerDateTime;
        co_await realSeconds(1);
        // More than a second may have passed, if the game was in the background.
        const double now = clocks().real();
        // Adding the measured time also keeps the small delays of each wait from summing up.
        ServerDateTime = ServerDateTime + Span::ofSeconds(now - LastCheckTime);
        LastCheckTime = now;
    }
}

// ---- shuffling

std::vector<size_t> RuntimeDataManager::shuffledPlaces(size_t count)
{
    // The seed is the current time, so calls differ in their order unless they fall on the same
    // clock tick.
    Random random(uint64_t(device().calendar().time_since_epoch().count()));
    std::vector<size_t> places(count);
    std::iota(places.begin(), places.end(), 0);
    // A Fisher-Yates shuffle from the back: each round settles place n - 1. With 3 entries n is 3,
    // then 2, and the last one left needs no swap. Lists of 0 or 1 entries need no round.
    for (size_t n = count; n > 1; --n) std::swap(places[size_t(random.whole(0, int(n)))], places[n - 1]);
    return places;
}

// ---- the base classes. Their constructors need the complete records, which their headers only declare.

ServerState::ServerState() { makeEmpty(ServerConfigData, GameLoginSetting); }
ServerState::~ServerState() = default;

// Null once the manager is destroyed, because the conversion to the base class keeps null as null.
ServerState* ServerState::I() { return RuntimeDataManager::I(); }

ScreenMemory::ScreenMemory() = default;
ScreenMemory::~ScreenMemory() = default;

ScreenMemory* ScreenMemory::I() { return RuntimeDataManager::I(); }

NewsState::NewsState() = default;
NewsState::~NewsState() = default;

NewsState* NewsState::I() { return RuntimeDataManager::I(); }

ShopState::ShopState() { makeEmpty(StarWarShopInfo); }
ShopState::~ShopState() = default;

ShopState* ShopState::I() { return RuntimeDataManager::I(); }

ActivityState::ActivityState()
{
    // A shared pointer that is missing from this list stays null, so a new record must be added
    // here if its readers expect one.
    makeEmpty(AccumulatePaymentData, DailyPaymentData, AccumulatePibocoinUsageData, DailyPibocoinUsageData,
              AccumulateLoginData, LuckyRouletteData, SupplyBoxData, ActPibocoinDrawEggData, EnergyPurchaseData,
              DailyStageData, DailyCashUsageData, DayFirstRechargeData, DaySingleRechargeData, DayContinueRechargeData,
              DayContinueRechargeRecord, UnitStarRewardData, OldHandReturnSettingData);
}
ActivityState::~ActivityState() = default;

ActivityState* ActivityState::I() { return RuntimeDataManager::I(); }

ContestState::ContestState() { makeEmpty(SpecialEventStageData, FactionWarDetailData, PvpAttackTeam); }
ContestState::~ContestState() = default;

ContestState* ContestState::I() { return RuntimeDataManager::I(); }
