#include "game/events/event_pages.h"

#include "game/account/events/activity_records.h"
#include "game/account/events/eggs.h"
#include "game/account/events/event_marks.h"
#include "game/account/events/event_records.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/server_clock.h"
#include "game/account/shop_records.h"
#include "game/events/center_entry.h"
#include "game/events/tier_activity.h"
#include "game/tables/gift_info.h"
#include "game/tables/static_res_manager.h"
#include "texts/PanelTitleText.h"

using enum EventCenterPanelType;
using Title = PanelTitleText;

static bool runs(const auto& activity) { return activity && activity->IsRunning(); }

// ---- when a page is available, where IsRunning() is not enough

template<class Gift>
static bool hasGiftLeft(int Gift::*key, IsRewarded isRewarded)
{
    return std::ranges::any_of(StaticResManager::GetInfoList<Gift>(),
                               [&](const Ref<Gift>& gift) { return !(account().*isRewarded)((*gift).*key); });
}

static std::shared_ptr<TimedDrawEggData> timedDraw()
{
    const auto& all = state().TimedDrawEggDataList;
    const auto running = std::ranges::find_if(all, [](const auto& draw) { return runs(draw); });
    return running == all.end() ? nullptr : *running;
}

static bool hasStarsLeft()
{
    const auto& stars = state().UnitStarRewardData;
    return runs(stars) && std::ranges::any_of(stars->Settings, [](const UnitStarRewardSettingData& goal) {
               const auto record = std::ranges::find_if(state().UnitStarRewardRecordList, [&](const auto& one) {
                   return one.ReqStar == goal.ReqStar && one.SettingGroupId == goal.SettingGroupId &&
                          one.ReqQty == goal.ReqQty;
               });
               const bool isNew = record == state().UnitStarRewardRecordList.end();
               return goal.MaxRewardQty > 0 && (isNew || record->RewardedCount < goal.MaxRewardQty);
           });
}

static bool hasNeverPaid() { return player().VipExp <= 0 && player().AccumulateGoldcoin <= 0; }
static bool hasNoCard()
{
    return !account().statusInfo.IsMonthCardAvailable() && account().statusInfo.IsPermanentCardAvailable <= 0;
}
static bool hasPackages()
{
    return !state().ComboGiftDataList.empty() ||
           std::ranges::any_of(state().ItemmallDataList, [](const ItemmallData& offer) {
               return offer.Type == "combogift" || offer.Type == "oldHandReturn";
           });
}

// ---- all of them, in the order of their tabs

static constexpr auto ALWAYS = [] { return true; };
static constexpr auto NO_DOT = [] { return false; };

namespace {
struct Row {
    EventCenterPanelType type;
    TextName<> title;
    bool (*isThere)();
    bool (*hasDot)() = NO_DOT;
    // An ActivityType: the page is available while the server lists it, in the server's order.
    const char* entry = nullptr;
};
}

#define RUNS(Record) [] { return runs(state().Record); }
#define CAN_REWARD(Record) [] { return state().Record->CanReward(); }

static const Row ROWS[] = {
    {InviteCodePanel, Title::INVITE_FRIENDS, ALWAYS, EventMarks::inviteCode},
    {TimedDrawEggEvent, Title::EGG_EVENT, [] { return bool(timedDraw()); },
     [] { return player().Pibocoin >= Eggs::priceOf(true, 1); }},
    {UnitStarEventPanel, Title::UR_STARS, hasStarsLeft},
    {StageEventPanel, Title::STAGE_EVENT, nullptr, NO_DOT, "EventStage"},
    {DrawEggEventPanel, Title::EGG_EVENT, nullptr, NO_DOT, "EventDrawEgg"},
    {CollectionEventPanel, Title::COLLECT_AND_TRADE, nullptr, NO_DOT, "EventCollect"},
    {RedPocketEventPanel, Title::RED_PACKETS, nullptr, EventMarks::redPacket, "EventRedPack"},
    {PiboCoinTreasurePanel, Title::PIBO_TREASURE, nullptr, EventMarks::treasure, "EventPibocoinTreasure"},
    {CumulativeRechargePanel, Title::RECHARGE_IN_ALL, RUNS(AccumulatePaymentData), CAN_REWARD(AccumulatePaymentData)},
    {DailyRechargePanel, Title::RECHARGE_TODAY, RUNS(DailyPaymentData), CAN_REWARD(DailyPaymentData)},
    {CumulativePiboPanel, Title::SPENDING_IN_ALL, RUNS(AccumulatePibocoinUsageData),
     CAN_REWARD(AccumulatePibocoinUsageData)},
    {DailyPiboPanel, Title::SPENDING_TODAY, RUNS(DailyPibocoinUsageData), CAN_REWARD(DailyPibocoinUsageData)},
    {CumulativeLoginPanel, Title::DAYS_WITH_US, RUNS(AccumulateLoginData), CAN_REWARD(AccumulateLoginData)},
    {FristRechargeGiftPanel, Title::FIRST_RECHARGE, hasNeverPaid},
    {LuckyRoulettePanel, Title::LUCKY_ROULETTE, RUNS(LuckyRouletteData),
     [] { return state().LuckyRouletteData->CanStartDraw(); }},
    {MonthCardPanel, Title::MONTH_CARD, hasNoCard},
    {DailyContinueRechargePanel, Title::RECHARGE_RUNNING, RUNS(DayContinueRechargeData), EventMarks::daysOfRecharge},
    {DailySingleRechargeRewardPanel, Title::SINGLE_RECHARGE, RUNS(DaySingleRechargeData), EventMarks::singleRecharge},
    {DailyFirstRechargePanel, Title::FIRST_RECHARGE_TODAY, RUNS(DayFirstRechargeData), EventMarks::firstRecharge},
    {PiboDrawCountPanel, Title::EGG_FEAST, RUNS(ActPibocoinDrawEggData), EventMarks::pibocoinDraws},
    {BuyEnergyPanel, Title::ENERGY_TO_GO, RUNS(EnergyPurchaseData), EventMarks::energyPurchase},
    {DailyCompleteMissionPanel, Title::WINS_TODAY, RUNS(DailyStageData), EventMarks::dailyStages},
    {UseCashPanel, Title::SPEND_IT_ALL, RUNS(DailyCashUsageData), EventMarks::cashUsage},
    {PackageGiftPanel, Title::GIFT_PACKS, hasPackages, ALWAYS},
    {SupplyBoxPanel, Title::SUPPLY_BOX, RUNS(SupplyBoxData), EventMarks::supplyBox},
    {LevelGiftPanel, Title::LEVEL_GIFTS,
     [] { return hasGiftLeft(&NewbieGiftInfo::reqLevel, &InventoryNet::IsNewbieGiftRewarded); },
     EventMarks::levelGifts},
    {DepositGiftPanel, Title::GROWTH_FUND,
     [] { return hasGiftLeft(&DepositGiftInfo::reqLevel, &InventoryNet::IsDepositGiftRewarded); },
     EventMarks::depositGifts},
    {VipDailyGiftPanel, Title::VIP_DAILY_GIFT, ALWAYS, EventMarks::dailyVipGift},
    {PermanentLoginPanel, Title::THANKS_FOR_COMING,
     [] { return hasGiftLeft(&PermanentLoginInfo::day, &InventoryNet::IsPermanentLoginRewarded); },
     EventMarks::permanentLogin},
    {OldHandReturnPanel, Title::WELCOME_BACK, EventMarks::isWelcomeBackOpen,
     [] { return EventMarks::welcomeBack().lastGift; }},
    {ReturnMissionEventPanel, Title::RETURN_MISSIONS, EventMarks::isWelcomeBackOpen,
     [] { return EventMarks::welcomeBack().missions; }},
    {ReturnLoginEventPanel, Title::RETURN_DAYS, EventMarks::isWelcomeBackOpen,
     [] { return EventMarks::welcomeBack().days; }},
    {ReturnRechargePanel, Title::RETURN_RECHARGE, EventMarks::isWelcomeBackOpen,
     [] { return EventMarks::welcomeBack().payments; }},
};

std::string runningSince(EventCenterPanelType page)
{
    constexpr char ALWAYS_THERE[] = "always";
    using Entry = EventCenterData::Type;
    const auto since = [](const auto& activity) { return runs(activity) ? activity->StartTime : std::string(); };
    if (const TierActivity* tiers = TierActivity::of(page)) return since(tiers->activity());
    switch (page) {
    case StageEventPanel: return since(centerEntry(Entry::EventStage));
    case DrawEggEventPanel: return since(centerEntry(Entry::EventDrawEgg));
    case CollectionEventPanel: return since(centerEntry(Entry::EventCollect));
    case RedPocketEventPanel: return since(centerEntry(Entry::EventRedPack));
    case PiboCoinTreasurePanel: return since(centerEntry(Entry::EventPibocoinTreasure));
    case LuckyRoulettePanel: return since(state().LuckyRouletteData);
    case SupplyBoxPanel: return since(state().SupplyBoxData);
    case DailyFirstRechargePanel: return since(state().DayFirstRechargeData);
    case UnitStarEventPanel: return since(state().UnitStarRewardData);
    case TimedDrawEggEvent: return since(timedDraw());
    case OldHandReturnPanel:
    case ReturnMissionEventPanel:
    case ReturnLoginEventPanel:
    case ReturnRechargePanel:
        return dateOrPast(account().oldHandStatusInfo.ValidPeriodEndTime) > serverTime() ? ALWAYS_THERE : "";
    default: return ALWAYS_THERE;
    }
}

std::vector<EventPage> eventPages()
{
    std::vector<EventPage> pages;
    const auto add = [&](const Row& row) { pages.push_back({row.type, row.title, row.hasDot()}); };
    bool hasEntries = false;
    for (const Row& row : ROWS) {
        if (!row.entry) {
            if (row.isThere()) add(row);
            continue;
        }
        if (std::exchange(hasEntries, true)) continue;
        for (const auto& entry : state().EventCenterDataList) // the pages with an `entry`, each once
            if (runs(entry))
                for (const Row& one : ROWS)
                    if (one.entry && entry->ActivityType == one.entry &&
                        !std::ranges::count(pages, one.type, &EventPage::type))
                        add(one);
    }
    return pages;
}
