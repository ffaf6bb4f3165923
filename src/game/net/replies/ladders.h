/*
 * Makes the head of a prize tier from a row, with one overload for each kind of row, so that
 * generic code can call tierOf whatever the kind.
 */
#pragma once
#include "game/account/events/activity_records.h"
#include "game/account/events/prize_tiers.h"
#include "game/account/events/event_records.h"

// The first row of a tier says what it takes.
inline AccumulatePaymentPrizeDataFormatted tierOf(const AccumulatePaymentPrizeData& row)
{
    // Filled by position: GroupId 2 and ReqMoney 500 give {2, 500}, so the order must match the
    // formatted type.
    return {row.GroupId, row.ReqMoney};
}
inline AccumulatePibocoinUsagePrizeDataFormatted tierOf(const AccumulatePibocoinUsagePrizeData& row)
{
    return {row.GroupId, row.ReqPibocoinUsage};
}
inline AccumulateLoginPrizeDataFormatted tierOf(const AccumulateLoginPrizeData& row) { return {row.LoginDay}; }
inline DailyPaymentPrizeDataFormatted tierOf(const DailyPaymentPrizeData& row) { return {row.GroupId, row.ReqMoney}; }
inline DailyPibocoinUsagePrizeDataFormatted tierOf(const DailyPibocoinUsagePrizeData& row)
{
    return {row.GroupId, row.ReqPibocoinUsage};
}
inline OldHandReturnMissionGiftDataFormatted tierOf(const OldHandReturnMissionGiftData& row) { return {row.MissionId}; }
