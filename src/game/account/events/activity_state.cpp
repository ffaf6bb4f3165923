/*
 * Builds and destroys the event state in the one place where its record types are complete, and
 * gives access to the live instance.
 */
#include "game/account/events/activity_state.h"

#include "game/account/battles/event_stage_data.h"
#include "game/account/events/activity_records.h"
#include "game/account/events/event_records.h"
#include "game/account/packed_records.h"
#include "game/account/runtime_data_manager.h"

ActivityState::ActivityState()
{
    // Every member that holds a single record by pointer is listed here; a new one belongs in this
    // list too.
    makeEmpty(AccumulatePaymentData, DailyPaymentData, AccumulatePibocoinUsageData, DailyPibocoinUsageData,
              AccumulateLoginData, LuckyRouletteData, SupplyBoxData, ActPibocoinDrawEggData, EnergyPurchaseData,
              DailyStageData, DailyCashUsageData, DayFirstRechargeData, DaySingleRechargeData, DayContinueRechargeData,
              DayContinueRechargeRecord, UnitStarRewardData, OldHandReturnSettingData);
}
ActivityState::~ActivityState() = default;

ActivityState* ActivityState::I() { return RuntimeDataManager::I(); }
