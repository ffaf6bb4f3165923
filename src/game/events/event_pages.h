#pragma once
#include "engine/reflect/kind.h"
#include "game/core/text/say.h"

struct TierActivity;

// The pages of the event centre, by the numbers that lessons and the hub call them by. Later events with tiers need no
// name here: their number follows from that of their feature.
enum class EventCenterPanelType {
    StageEventPanel,
    DrawEggEventPanel,
    DailyRechargePanel,
    DailyPiboPanel,
    CumulativeRechargePanel,
    CumulativePiboPanel,
    CumulativeLoginPanel,
    CollectionEventPanel,
    LuckyRoulettePanel,
    FristRechargeGiftPanel,
    MonthCardPanel,
    DepositGiftPanel,
    LevelGiftPanel,
    RedPocketEventPanel,
    PiboCoinTreasurePanel,
    PermanentLoginPanel,
    OldHandReturnPanel,
    ReturnMissionEventPanel,
    ReturnLoginEventPanel,
    ReturnRechargePanel,
    DailySingleRechargeRewardPanel,
    DailyContinueRechargePanel,
    DailyFirstRechargePanel,
    BuyEnergyPanel,
    VipDailyGiftPanel,
    DailyCompleteMissionPanel,
    PiboDrawCountPanel,
    UseCashPanel,
    SupplyBoxPanel,
    PackageGiftPanel,
    TimedDrawEggEvent,
    UnitStarEventPanel,
    InviteCodePanel,
    Max, // none
};
ENUM_NAMES(EventCenterPanelType, StageEventPanel, DrawEggEventPanel, DailyRechargePanel, DailyPiboPanel,
           CumulativeRechargePanel, CumulativePiboPanel, CumulativeLoginPanel, CollectionEventPanel, LuckyRoulettePanel,
           FristRechargeGiftPanel, MonthCardPanel, DepositGiftPanel, LevelGiftPanel, RedPocketEventPanel,
           PiboCoinTreasurePanel, PermanentLoginPanel, OldHandReturnPanel, ReturnMissionEventPanel,
           ReturnLoginEventPanel, ReturnRechargePanel, DailySingleRechargeRewardPanel, DailyContinueRechargePanel,
           DailyFirstRechargePanel, BuyEnergyPanel, VipDailyGiftPanel, DailyCompleteMissionPanel, PiboDrawCountPanel,
           UseCashPanel, SupplyBoxPanel, PackageGiftPanel, TimedDrawEggEvent, UnitStarEventPanel, InviteCodePanel, Max)

// The pages that are available now, in the order of their tabs. The table in the source says for each page when it is
// available and when it has a dot.
struct EventPage {
    EventCenterPanelType type;
    TextName<> title;
    bool hasDot = false;
};
std::vector<EventPage> eventPages();
// The event with tiers that this page shows; null for all other pages.
const TierActivity* tierActivityOf(EventCenterPanelType page);
// When the event of the page began, and the day if it has other content each day; empty once it is over. Pages without
// an event never change.
std::string runningSince(EventCenterPanelType page);
