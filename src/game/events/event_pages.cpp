/*
 * Decides which pages the event centre offers now, in what order and with which dots, and since
 * when each one's event has been running. The table ROWS drives this: eventPages walks it from top
 * to bottom, and each row gets its pages from a condition, from the server's list of entries, or
 * from the events with tiers. pageOf links an event with tiers to its row by feature, and
 * tierActivityOf searches the same link the other way. Nothing is cached here, so each call reads
 * the account and the server data afresh.
 */
#include "game/events/event_pages.h"

#include "game/account/events/activity_records.h"
#include "game/account/events/eggs.h"
#include "game/account/events/event_marks.h"
#include "game/account/events/event_records.h"
#include "game/account/events/tier_activity.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/server_clock.h"
#include "game/account/shop_records.h"
#include "game/events/center_entry.h"
#include "game/tables/gift_info.h"
#include "game/tables/static_res_manager.h"
#include "texts/PanelTitleText.h"

using enum EventCenterPanelType;
using enum Feature;
using Title = PanelTitleText;

// Takes shared and plain pointers alike; null counts as not running, so callers need no test of
// their own.
static bool runs(const auto& activity) { return activity && activity->IsRunning(); }

// ---- when a page is available, where IsRunning() is not enough

template<class Gift>
static bool hasGiftLeft(int Gift::*key, IsRewarded isRewarded)
{
    // The key, a level or a day, is read from each gift through the member pointer and passed to
    // the account's check. One unclaimed gift is enough to keep the page; an empty table gives
    // false and hides it.
    return std::ranges::any_of(StaticResManager::GetInfoList<Gift>(),
                               [&](const Ref<Gift>& gift) { return !(account().*isRewarded)((*gift).*key); });
}

static std::shared_ptr<TimedDrawEggData> timedDraw()
{
    const auto& all = state().TimedDrawEggDataList;
    // If several draws run at once, the first in the list is used, both for the page and for its
    // start time.
    const auto running = std::ranges::find_if(all, [](const auto& draw) { return runs(draw); });
    return running == all.end() ? nullptr : *running;
}

static bool hasStarsLeft()
{
    const auto& stars = state().UnitStarRewardData;
    // The test for a running event comes first because it also rules out null before Settings is
    // read. A goal has no id of its own here: its record is the one that agrees in stars, group
    // and quantity.
    return runs(stars) && std::ranges::any_of(stars->Settings, [](const UnitStarRewardSettingData& goal) {
               const auto record = std::ranges::find_if(state().UnitStarRewardRecordList, [&](const auto& one) {
                   return one.ReqStar == goal.ReqStar && one.SettingGroupId == goal.SettingGroupId &&
                          one.ReqQty == goal.ReqQty;
               });
               const bool isNew = record == state().UnitStarRewardRecordList.end();
               // A goal without a record has not been rewarded yet, and isNew must be tested first
               // because record then points past the end. With MaxRewardQty 3, a RewardedCount of
               // 2 keeps the page and 3 does not; a goal with MaxRewardQty 0 never counts.
               return goal.MaxRewardQty > 0 && (isNew || record->RewardedCount < goal.MaxRewardQty);
           });
}

// Either number above zero is enough to remove the page for the first payment.
static bool hasNeverPaid() { return player().VipExp <= 0 && player().AccumulateGoldcoin <= 0; }
static bool hasNoCard()
{
    // Holding either card, monthly or permanent, hides the page.
    return !account().statusInfo.IsMonthCardAvailable() && account().statusInfo.IsPermanentCardAvailable <= 0;
}
static bool hasPackages()
{
    // Being in a list is enough; no dates are compared here.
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
    TextName<> title = {};
    // Stays null in rows with `entry` or `tiers` and in the one for OTHER_TIERS. eventPages must
    // therefore deal with those rows before it calls this.
    bool (*isThere)() = nullptr;
    bool (*hasDot)() = NO_DOT;
    // An ActivityType: the page is available while the server lists it, in the server's order.
    const char* entry = nullptr;
    std::optional<Feature> tiers = {}; // that of the event with tiers which the page shows
};
}

// Events with tiers that have no page among these come together, each with this number and that of its feature.
static constexpr auto OTHER_TIERS = EventCenterPanelType(100);

// The lambda captures nothing, so it fits the plain function pointer in Row, and it reads the
// record anew at each call.
#define RUNS(Record) [] { return runs(state().Record); }

// The order of the rows is the order of the tabs, with one exception: all rows with an `entry`
// appear at the place of the first of them, in the server's order. A hasDot may rely on its
// isThere, as the one for LuckyRoulettePanel does when it uses LuckyRouletteData without a test
// for null, because add runs only after isThere has returned true.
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
    {.type = CumulativeRechargePanel, .tiers = ACCUMULATE_PAYMENT},
    {.type = DailyRechargePanel, .tiers = DAILY_PAYMENT},
    {.type = CumulativePiboPanel, .tiers = ACCUMULATE_PIBOCOIN_USAGE},
    {.type = DailyPiboPanel, .tiers = DAILY_PIBOCOIN_USAGE},
    {.type = CumulativeLoginPanel, .tiers = ACCUMULATE_LOGIN},
    {FristRechargeGiftPanel, Title::FIRST_RECHARGE, hasNeverPaid},
    {LuckyRoulettePanel, Title::LUCKY_ROULETTE, RUNS(LuckyRouletteData),
     [] { return state().LuckyRouletteData->CanStartDraw(); }},
    {MonthCardPanel, Title::MONTH_CARD, hasNoCard},
    {.type = DailyContinueRechargePanel, .tiers = DAY_CONTINUE_RECHARGE},
    {.type = DailySingleRechargeRewardPanel, .tiers = DAY_SINGLE_RECHARGE},
    {DailyFirstRechargePanel, Title::FIRST_RECHARGE_TODAY, RUNS(DayFirstRechargeData), EventMarks::firstRecharge},
    {.type = PiboDrawCountPanel, .tiers = ACT_PIBOCOIN_DRAW_EGG},
    {.type = BuyEnergyPanel, .tiers = ENERGY_PURCHASE},
    {.type = DailyCompleteMissionPanel, .tiers = DAILY_STAGE},
    {.type = UseCashPanel, .tiers = DAILY_CASH_USAGE},
    {OTHER_TIERS},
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

// An event whose feature has no row gets a computed number: feature 7 would become page 107. The
// named pages end far below 100, so the two ranges cannot meet as long as features are numbered
// from 1 upwards.
static EventCenterPanelType pageOf(const TierActivity& activity)
{
    const auto row = std::ranges::find(ROWS, activity.feature, &Row::tiers);
    return row == std::end(ROWS) ? EventCenterPanelType(int(OTHER_TIERS) + int(activity.feature)) : row->type;
}

const TierActivity* tierActivityOf(EventCenterPanelType page)
{
    const auto all = TierActivity::all();
    // The search compares the page that pageOf gives for each event, so it finds events with
    // computed numbers as well as those with a row.
    const auto found = std::ranges::find(all, page, pageOf);
    return found == all.end() ? nullptr : &*found;
}

std::string runningSince(EventCenterPanelType page)
{
    constexpr char ALWAYS_THERE[] = "always";
    using Entry = EventCenterData::Type;
    // A missing or finished event gives an empty string, which is how the caller learns that it is
    // over.
    const auto since = [](const auto& activity) { return runs(activity) ? activity->StartTime : std::string(); };
    // This must come before the switch: a page with a computed number has no case there and would
    // fall through to the default, as if it never ended.
    if (const TierActivity* tiers = tierActivityOf(page)) return since(tiers->data());
    switch (page) {
    case StageEventPanel: return since(centerEntry(Entry::EventStage));
    case DrawEggEventPanel: return since(centerEntry(Entry::EventDrawEgg));
    case CollectionEventPanel: return since(centerEntry(Entry::EventCollect));
    case RedPocketEventPanel: { // with other packets each day
        const std::string start = since(centerEntry(Entry::EventRedPack));
        // Adding the next reset time makes the result differ from day to day within the same
        // event. An empty start is returned as it is, since with the time added it would no longer
        // mean that the event is over.
        return start.empty() ? start : start + today().NextResetTime;
    }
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
        // These four pages share one period, which belongs to the player and not to an event. Only
        // its end is looked at, so the result stays the same until it is empty.
        return dateOrPast(account().oldHandStatusInfo.ValidPeriodEndTime) > serverTime() ? ALWAYS_THERE : "";
    default: return ALWAYS_THERE;
    }
}

std::vector<EventPage> eventPages()
{
    std::vector<EventPage> pages;
    // The dot is worked out here, at the moment the page is added, and not again later for the
    // same list.
    const auto add = [&](const Row& row) { pages.push_back({row.type, row.title, row.hasDot()}); };
    // The outer loop follows the server's list, and the rows only translate its ActivityType into
    // a page. Two running entries of the same type give one tab, at the place of the first; an
    // entry whose type no row names is passed over.
    const auto addEntries = [&] { // each page once
        for (const auto& entry : state().EventCenterDataList)
            if (runs(entry))
                for (const Row& row : ROWS)
                    if (row.entry && entry->ActivityType == row.entry &&
                        !std::ranges::count(pages, row.type, &EventPage::type))
                        add(row);
    };
    const auto addTiers = [&](const Row& row) {
        for (const TierActivity& activity : TierActivity::all()) {
            const EventCenterPanelType page = pageOf(activity);
            // The row for OTHER_TIERS takes every event with a computed number, so it can add
            // several pages; any other row takes just the event of its own feature. Title and dot
            // come from the activity, which is why those rows leave theirs empty.
            const bool isMeant = row.type == OTHER_TIERS ? page > OTHER_TIERS : page == row.type;
            if (isMeant && activity.isRunning()) pages.push_back({page, activity.title, activity.hasPrize()});
        }
    };
    // The first row with an `entry` adds the pages of all such rows at once and sets this flag.
    // Later ones then match no branch: the second fails on the flag, the third on `entry`, so
    // their null isThere is not called.
    bool hasEntries = false;
    for (const Row& row : ROWS) {
        if (row.tiers || row.type == OTHER_TIERS)
            addTiers(row);
        else if (row.entry && !std::exchange(hasEntries, true))
            addEntries();
        else if (!row.entry && row.isThere())
            add(row);
    }
    return pages;
}
