#include "game/account/events/event_records.h"

#include "engine/render/texture.h"
#include "game/account/events/prize_tiers.h"

DESCRIBE(DailyPaymentPrizeData) { FIELDS(GroupId, ReqMoney); }
DESCRIBE(DailyPaymentData) { FIELDS(DailyPaymentId, Title, Msg); }
DESCRIBE(DailyPibocoinUsagePrizeData) { FIELDS(GroupId, ReqPibocoinUsage); }
DESCRIBE(DailyPibocoinUsageData) { FIELDS(DailyPibocoinUsageId, Title, Msg); }
DESCRIBE(DailyCashUsagePrizeData) { FIELDS(GroupId); }
DESCRIBE(DailyCashUsageData) { FIELDS(DailyCashUsageId); }
DESCRIBE(EnergyPurchasePrizeData) { FIELDS(GroupId); }
DESCRIBE(EnergyPurchaseData) { FIELDS(EnergyPurchaseId); }
DESCRIBE(DayFirstRechargePrizeData) {}
DESCRIBE(DayFirstRechargeData) { FIELDS(DayFirstRechargeId); }
DESCRIBE(DaySingleRechargePrizeData) { FIELDS(GroupId); }
DESCRIBE(DaySingleRechargeData) { FIELDS(DaySingleRechargeId); }
DESCRIBE(DayContinueRechargePrizeData) { FIELDS(ContinueDays); }
DESCRIBE(DayContinueRechargeData) { FIELDS(DayContinueRechargeId); }
DESCRIBE(DayContinueRechargeRecord) { FIELDS(LastMaxContinueDays, CurContinueDays); }
DESCRIBE(DayShiftedGoldcoinRechargeData) { FIELDS(Createon, Rmb); }
DESCRIBE(DailyStagePrizeData) { FIELDS(GroupId); }
DESCRIBE(DailyStageMissionData) { FIELDS(GroupId, StageId, Counter); }
DESCRIBE(DailyStageData) { FIELDS(DailyStageId); }
DESCRIBE(DayGiftData) { FIELDS(Id, Day, VipLevelDouble); }
DESCRIBE(ComboGiftPrizeData) { FIELDS(ComboGiftId); }
DESCRIBE(ComboGiftData)
{
    FIELDS(ComboGiftId, ServerMaxQty, PlayerLimitBuyQty, PlayerLimitBuyQtyDaily, ShowPibocoinCost, RealPibocoinCost,
           ShowGoldcoinCost, RealGoldcoinCost);
}
DESCRIBE(ComboGiftRecord) { FIELDS(ComboGiftId, ServerBuyQty, PlayerBuyQty, PlayerBuyQtyDaily); }
DESCRIBE(EventGiftData)
{
    FIELDS(EventGiftId, EventGiftName, StartTime, EndTime, LogoURL, ShowPiboCost, RealPiboCost, MayGetItemCount,
           MayGetItemGroupId, MustGetItemGroupId);
}
DESCRIBE(EventGiftItemData) { FIELDS(ItemGroupId); }
DESCRIBE(EventCenterData) { FIELDS(Id, ActivityType, Title, Msg); }
DESCRIBE(EventDrawEggData) { FIELDS(DrawEggEventId, StartTime, EndTime, LogoURL); }
DESCRIBE(CollectData) { FIELDS(Id, GroupId, Type, RewardLimitCount); }

std::vector<DailyCashUsagePrizeDataFormatted>
DailyCashUsageData::ConvertTo(const std::vector<DailyCashUsagePrizeData>& rows)
{
    using Group = DailyCashUsagePrizeDataFormatted;
    return groupRows(rows, &DailyCashUsagePrizeData::GroupId, &Group::Prizes,
                     [](const auto& row) { return Group{row.GroupId}; });
}

std::vector<EnergyPurchasePrizeDataFormatted>
EnergyPurchaseData::ConvertTo(const std::vector<EnergyPurchasePrizeData>& rows)
{
    using Group = EnergyPurchasePrizeDataFormatted;
    return groupRows(rows, &EnergyPurchasePrizeData::GroupId, &Group::PrizeDatas,
                     [](const auto& row) { return Group{row.GroupId}; });
}

std::vector<DaySingleRechargePrizeDataFormatted>
DaySingleRechargeData::ConvertTo(const std::vector<DaySingleRechargePrizeData>& rows)
{
    using Group = DaySingleRechargePrizeDataFormatted;
    return groupRows(rows, &DaySingleRechargePrizeData::GroupId, &Group::PrizeDatas,
                     [](const auto& row) { return Group{row.GroupId}; });
}

std::vector<DayContinueRechargePrizeDataFormatted>
DayContinueRechargeData::ConvertTo(const std::vector<DayContinueRechargePrizeData>& rows)
{
    using Group = DayContinueRechargePrizeDataFormatted;
    return groupRows(rows, &DayContinueRechargePrizeData::ContinueDays, &Group::PrizeDatas,
                     [](const auto& row) { return Group{row.ContinueDays}; });
}

std::vector<DailyStagePrizeDataFormatted> DailyStageData::ConvertTo(const std::vector<DailyStagePrizeData>& rows)
{
    using Group = DailyStagePrizeDataFormatted;
    return groupRows(rows, &DailyStagePrizeData::GroupId, &Group::Prizes,
                     [](const auto& row) { return Group{row.GroupId}; });
}
