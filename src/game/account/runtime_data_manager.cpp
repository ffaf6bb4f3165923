#include "game/account/runtime_data_manager.h"

#include "engine/device/settings.h"
#include "engine/math/random.h"
#include "engine/object/single.h"
#include "engine/render/texture.h"
#include "engine/time/clocks.h"
#include "game/account/events/activity_records.h"
#include "game/account/itemmall_records.h"
#include "game/account/roster/net_pilot_info.h"
#include "game/account/roster/net_ship_info.h"
#include "game/account/roster/net_unit_info.h"
#include "game/account/server_clock.h"
#include "game/account/social/social_records.h"
#include "game/account/battles/client_battle_result.h"
#include "game/tables/gift_info.h"
#include "game/tables/stages/stage_info.h"
#include "game/account/guild/guild_war_records.h"
#include "game/account/battles/pvp_battle_result.h"
#include "game/account/server_status_data.h"
#include "game/account/battles/coop_battle_event_data.h"
#include "game/account/events/event_records.h"
#include "game/account/battles/boss_event_data.h"
#include "game/account/game_login_setting.h"
#include "game/account/shop_data.h"
#include "game/account/social/announcement_data.h"
#include "game/account/battles/event_stage_data.h"

#include <numeric>

DESCRIBE(RuntimeDataManager) { REMOTE_OPERATIONS(StartServerTimer); }

template<class... T>
static void makeEmpty(std::shared_ptr<T>&... records)
{
    ((records = std::make_shared<T>()), ...);
}

RuntimeDataManager::RuntimeDataManager()
{
    makeEmpty(ServerConfigData, GameLoginSetting, StarWarShopInfo, AccumulatePaymentData, DailyPaymentData,
              AccumulatePibocoinUsageData, DailyPibocoinUsageData, AccumulateLoginData, LuckyRouletteData,
              SupplyBoxData, ActPibocoinDrawEggData, EnergyPurchaseData, DailyStageData, DailyCashUsageData,
              DayFirstRechargeData, DaySingleRechargeData, DayContinueRechargeData, DayContinueRechargeRecord,
              UnitStarRewardData, OldHandReturnSettingData, SpecialEventStageData, FactionWarDetailData, PvpAttackTeam);
}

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

StageType RuntimeDataManager::battleStageType() const
{
    return battleStageInfo ? battleStageInfo->stageType : StageType::Normal;
}

std::vector<size_t> RuntimeDataManager::shuffledPlaces(size_t count)
{
    Random random(uint64_t(device().calendar().time_since_epoch().count()));
    std::vector<size_t> places(count);
    std::iota(places.begin(), places.end(), 0);
    for (size_t n = count; n > 1; --n) std::swap(places[size_t(random.whole(0, int(n)))], places[n - 1]);
    return places;
}
