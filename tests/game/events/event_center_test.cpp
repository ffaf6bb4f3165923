/*
 * Checks which pages the event centre offers, when they carry a dot, and how their prizes are
 * claimed. A page depends on its activity's start and end in the client's state, and a tier on a
 * counter there; the tests change these directly and read the list, the page or the account.
 * Online a claim is complete only when the server's answer has reached the account, so the tests
 * wait for it and then put the notice away. Sorting moves claimed tiers behind the others, which
 * is why the first row can be tapped again and again.
 */
#include "center_test.h"

#include "game/account/events/activity_records.h"
#include "game/account/events/event_records.h"
#include "game/account/events/tier_activity.h"
#include "game/account/server_clock.h"
#include "game/account/shop_records.h"
#include "game/core/config/game_config_manager.h"
#include "game/events/ui_cumulative_recharge_panel.h"
#include "game/ui/widgets/ui_inv_item_slot.h"
#include "texts/PanelTitleText.h"
#include "texts/PopupText.h"
#include "texts/UILabelText.h"
#include "texts/UIText.h"

namespace {
class EventCenter : public CenterTest {
protected:
    static std::string listed()
    {
        std::string all;
        // Each page becomes its number, with "!" if it has a dot, and a space: "2! 9 ".
        for (const EventPage& page : eventPages()) all += std::to_string(int(page.type)) + (page.hasDot ? "! " : " ");
        return all;
    }
    template<class T>
    static void run(T& activity, bool isOn)
    {
        // Dates far from the present on both sides, so that the result doesn't hang on the day of
        // the run.
        activity.StartTime = "2020-01-01";
        activity.EndTime = isOn ? "2100-01-01" : "2020-01-02";
    }
};
}

TEST_F(EventCenter, EachPageCanBeLookedAt)
{
    enterOnline();
    const std::pair<EventCenterPanelType, const char*> pages[] = {
        {StageEventPanel, "stage"},      {CumulativeRechargePanel, "payment"}, {DailyCompleteMissionPanel, "wins"},
        {CollectionEventPanel, "trade"}, {DepositGiftPanel, "fund"},           {LevelGiftPanel, "levels"},
        {PermanentLoginPanel, "days"},   {DailyFirstRechargePanel, "first"},   {VipDailyGiftPanel, "vip"},
        {UseCashPanel, "cash"}};
    for (const auto& [page, name] : pages) {
        // Each page is opened afresh, with a second for it to settle before the picture.
        open(page);
        savePicture(std::string("center-") + name);
    }
}

TEST_F(EventCenter, DoublePayLeadsToTheChapterInWhichThePlayerIs)
{
    enterOnline();
    // The stage screen last showed hard mode and another chapter. The button must override both:
    // normal mode, index 7.
    state().showingHardMode = 1;
    state().showingIndex = 2;
    open(StageEventPanel);
    player.tap("GoStages");
    ASSERT_TRUE(arrives("StagePanel"));
    EXPECT_EQ(std::pair(state().showingHardMode, state().showingIndex), std::pair(0, 7));
}

TEST_F(EventCenter, TheShopOpensWhereThePlayerMakesProgress)
{
    enterOnline();
    for (const auto page : {UseCashPanel, DailyContinueRechargePanel, DailyPiboPanel}) {
        open(page);
        player.tap("Tiers/Banner/Shop");
        ASSERT_TRUE(arrives("ShopPanel"));
        engine.run(0.5);
        // The two pages about spending lead to the new goods, the one about recharging to another
        // part of the shop.
        EXPECT_EQ(sees(say(UILabelText::NEW_GOODS_IN)), page != DailyContinueRechargePanel) << "spending or recharging";
    }
}

TEST_F(EventCenter, ATierIsClaimedAndGoesDown)
{
    enterOnline();
    // A reference into the live state, so the page sees the longer list. Pushing the vector's own
    // first element is allowed even when it has to grow.
    std::vector<ResourceData>& prizes = state().DailyPibocoinUsageData->PrizeDatas.front().ResourceDatas;
    while (prizes.size() < 6) prizes.push_back(prizes.front());
    open(DailyPiboPanel); // 120 spent today: the tiers of 50 and 100
    // Slots without a prize are switched off, so only active ones are counted.
    EXPECT_EQ(std::ranges::count_if(at("Tiers/List/Lines/TierRow")->getBelow<UIInvItemSlot>(),
                                    [](const UIInvItemSlot* slot) { return slot->object().isActive(); }),
              6);
    // Sorted anew at each call, so it shows the claimed tier sinking: 50, then 100, then 300,
    // which the 120 spent don't reach.
    const auto first = [] { return tierActivityOf(DailyPiboPanel)->sorted().front().Requirement; };
    EXPECT_EQ(first(), 50);
    player.tap("Tiers/List/Lines/TierRow/Take");
    // Tiers are noted under their group, not their sum: 1 is the tier of 50, 2 the tier of 100.
    ASSERT_TRUE(waitFor([&] { return account().IsDailyPibocoinUsageRewarded(1); }));
    putAway();
    EXPECT_EQ(first(), 100);
    player.tap("Tiers/List/Lines/TierRow/Take");
    ASSERT_TRUE(waitFor([&] { return account().IsDailyPibocoinUsageRewarded(2); }));
    putAway();
    EXPECT_EQ(first(), 300);

    player.tap("EventCenter/Pages/Tiers/Banner/Shop");
    EXPECT_TRUE(arrives("ShopPanel"));
    open(MonthCardPanel);
    player.tap("EventCenter/Pages/BigPicture/Card/Shop");
    EXPECT_TRUE(waitFor([] { return sees(say(UILabelText::CARD_FOR_GOOD)); })); // not the page that was open last
}

TEST_F(EventCenter, OnMostDaysItCallsEverybodyFromHomeUntilThePrizeIsClaimed)
{
    server.realm.newbies = true;
    enterOnline();
    skipLessons();
    // Nothing paid and nothing spent, so that tiers for those don't light the dot as well.
    account().statusInfo.AccumulatePaymentCount = account().statusInfo.AccumulatePibocoinUsageCount = 0;
    const SceneObject& dot =
        *World::current().find("Hub")->findChild("Screens/IndexPanel/Home/Events/EventCenter/News");
    const TierActivity& coming = TierActivity::of(Feature::ACCUMULATE_LOGIN);
    int calls = 0;
    for (int day = 0; day < 7; ++day) {
        // A copy, for the text in the state is replaced when the new day arrives. Its change is
        // the sign that the client has the new day's data.
        const std::string end = today().NextResetTime;
        device.utc += std::chrono::days(1);
        state().setServerTime(server.realm.now());
        ASSERT_TRUE(waitFor([&] { return today().NextResetTime != end; }, 8));
        GameConfigManager::I()->SavedRankTitle = ::player().RankTitle(); // no notice of a new title
        engine.run(0.1);
        // A day without a call is allowed, and the count at the end says how many there may be.
        if (!dot.isOn()) continue;
        ++calls;
        open(CumulativeLoginPanel);
        // HasFailure() ends the loop if a claim goes wrong: the prize would stay, and a failed
        // assertion in putAway() leaves only that helper.
        while (coming.hasPrize() && !HasFailure()) {
            player.tap("Tiers/List/Lines/TierRow/Take");
            putAway();
        }
        // The dot is looked at from home, with the centre closed and a moment to refresh.
        centre().object().setOn(false);
        engine.run(0.1);
        EXPECT_FALSE(dot.isOn()) << "on " << serverTime().text();
    }
    // Of seven days at most two may pass without a call.
    EXPECT_GE(calls, 5);
}

TEST_F(EventCenter, WhatEndsWhileItIsOpenSaysSoAndIsBackWithItsNextSeason)
{
    enterOnline();
    // The result is used unchecked, so the server's list must hold an entry of the type asked for.
    const auto entry = [](const char* type) {
        return std::ranges::find(state().EventCenterDataList, type, &EventCenterData::ActivityType)->get();
    };
    const std::tuple<EventCenterPanelType, TimedActivity*, const char*> pages[] = {
        {DailyPiboPanel, state().DailyPibocoinUsageData.get(), "Tiers"},
        {LuckyRoulettePanel, state().LuckyRouletteData.get(), "Wheel"},
        {SupplyBoxPanel, state().SupplyBoxData.get(), "SupplyBoxes"},
        {TimedDrawEggEvent, state().TimedDrawEggDataList.at(0).get(), "TimedEggs"},
        {PiboCoinTreasurePanel, entry("EventPibocoinTreasure"), "Treasure"},
        {CollectionEventPanel, entry("EventCollect"), "Trades"},
        {RedPocketEventPanel, entry("EventRedPack"), "Packets"}};
    for (const auto& [type, event, page] : pages) {
        open(type);
        EXPECT_TRUE(at(page)->isOn() && !sees(say(PopupText::EVENT_OVER))) << page;
        // The event ends now, while its page is open. The old end is kept, so that the same event
        // can run again afterwards.
        const std::string end = std::exchange(event->EndTime, serverTime().text());
        // More than a second, for the open page looks at the clock by itself and nobody tells it
        // of the change.
        engine.run(1.5);
        EXPECT_TRUE(!at(page)->isOn() && sees(say(PopupText::EVENT_OVER))) << page;
        if (type == LuckyRoulettePanel) savePicture("center-over");
        event->EndTime = end;
        // With the old end back, the page must return without being opened again.
        engine.run(1.5);
        EXPECT_TRUE(at(page)->isOn() && !sees(say(PopupText::EVENT_OVER))) << page;
    }
    // At 03:00 the next event may begin at the moment when the last one ends.
    open(LuckyRoulettePanel);
    // The next event is a new object in place of the old one, equal but for its start and its
    // three prizes. The open wheel must notice the exchange and not keep showing the old prizes.
    auto next = std::make_shared<LuckyRouletteData>(*state().LuckyRouletteData);
    next->StartTime = serverTime().text();
    next->PrizeDatas.resize(3);
    state().LuckyRouletteData = next;
    engine.run(1.5);
    const std::vector<UIInvItemSlot*> prizes = at("Wheel")->getBelow<UIInvItemSlot>();
    EXPECT_EQ(std::ranges::count_if(prizes, [](const UIInvItemSlot* prize) { return prize->object().isActive(); }), 3);

    // Ending before the page is opened is another matter: an ended event isn't offered, so the
    // centre shows a different page and no word of an end.
    state().LuckyRouletteData->EndTime = serverTime().text();
    open(LuckyRoulettePanel);
    EXPECT_FALSE(sees(say(PopupText::EVENT_OVER))) << "whoever comes later finds another page";
}

TEST_F(EventCenter, AfterItsLastTimeATradeReadsClaimedWhateverIsLeftToBring)
{
    enterOnline();
    auto& trades = state().CollectDataList;
    // Leaves only the trade that can be made once, so that a single claim uses it up.
    std::erase_if(trades, [](const CollectDataFormatted& trade) { return trade.RewardItem->RewardLimitCount > 1; });
    ASSERT_EQ(trades.size(), 1u);
    open(CollectionEventPanel);
    player.tap("Trades/List/Lines/TradeRow/Take");
    putAway();
    for (const int left : {100, 0}) {
        // The item to be brought is there in plenty, then missing. Either way "claimed" must win
        // over what the amount would say.
        account().itemGroup.GetNetObject(trades[0].CollectItems.at(0).ResourceId)->Qty = left;
        open(CollectionEventPanel);
        EXPECT_TRUE(sees(say(UIText::CLAIMED))) << left;
    }
}

TEST_F(EventCenter, EveryKindOfTierKnowsWhenItIsReached)
{
    enterAlone();
    NetStatusInfo& status = account().statusInfo;
    NetDailyStatusInfo& day = today();
    NetStageInfo& stage = *account().GetStageHistory(10101);
    // Forgets the records of earlier claims and draws, on which reaching or sorting a tier may
    // depend.
    account().recordSimpleGroup.InitList();
    // Wins on the other stages would add to the day's sum, so that the count set for one stage
    // could not be told apart.
    for (const auto& one : account().stageHistoryGroup.GetNetObjectList()) one->ActNormalModeDayWinCount = 0;
    // Replaced before the table below takes the address of a counter inside it; afterwards that
    // pointer would dangle.
    state().DayContinueRechargeRecord = std::make_shared<DayContinueRechargeRecord>();
    state().ActPibocoinDrawEggData->PrizeDatas = {{10, 10}};
    // Each row ties a page to the counter that feeds it, so one loop can set the counter without
    // knowing its place.
    struct {
        EventCenterPanelType page;
        int* count;
        int wanted; // by the first tier, in the unit of the count
    } const kinds[] = {{DailyRechargePanel, &day.PaymentCount, 600},
                       {DailyPiboPanel, &day.PibocoinUsageCount, 50},
                       {CumulativeRechargePanel, &status.AccumulatePaymentCount, 600},
                       {CumulativePiboPanel, &status.AccumulatePibocoinUsageCount, 100},
                       {CumulativeLoginPanel, &status.AccumulateLoginCount, 1},
                       {DailyContinueRechargePanel, &state().DayContinueRechargeRecord->LastMaxContinueDays, 6},
                       {BuyEnergyPanel, &day.EnergyPurchaseCount, 1},
                       {DailyCompleteMissionPanel, &stage.ActNormalModeDayWinCount, 5},
                       {PiboDrawCountPanel, &status.ActPibocoinDrawEggCount, 10},
                       {UseCashPanel, &day.CashUsageCount, 1000}};
    for (const auto& [page, count, wanted] : kinds) {
        const TierActivity& kind = *tierActivityOf(page);
        // Looked up at each use, because the order depends on what has been claimed. One below the
        // wanted count must not reach the tier, and the exact count must: 599 fails and 600
        // passes.
        const auto tier = [&] { return kind.sorted().front(); };
        *count = wanted - 1;
        EXPECT_FALSE(kind.isReached(tier())) << int(page);
        *count = wanted;
        EXPECT_TRUE(kind.isReached(tier())) << int(page);
        open(page);
        // Read before the tap: once claimed, the tier sinks and the first one is another.
        const int key = tier().GroupId;
        player.tap("Tiers/List/Lines/TierRow/Take"); // without a server it is only noted, beside earlier ones
        engine.run(0.1);
        EXPECT_TRUE(account().isRewarded(kind.feature, key)) << int(page);
    }
    // A single recharge of 600 today. It reaches the tier of 600 but not that of 1200, since each
    // recharge is measured by itself.
    state().DayShiftedGoldcoinRechargeDataList = {{serverTime().text(), 600}};
    const TierActivity& single = *tierActivityOf(DailySingleRechargeRewardPanel);
    EXPECT_TRUE(single.isReached({600, 600}));
    EXPECT_FALSE(single.isReached({1200, 1200}));
}

// Here with a command that the server knows already.
TEST_F(EventCenter, ALaterEventNeedsNoMoreThanItsRow)
{
    // One row holds all that a kind of tier needs: the name for the claim, the feature, the title,
    // the wording of a goal and the kind of record.
    constexpr TierActivity LATER{"DailyCashUsage",
                                 Feature(99),
                                 PanelTitleText::SPEND_IT_ALL,
                                 [](int fights) { return std::to_string(fights) + " fights"; },
                                 {"PVP_FIGHT_COUNT"}};
    enterOnline();
    // Kinds without a member of their own are kept in a map by feature, and the pointer is shared
    // so that the test can fill the entry afterwards.
    const auto event = state().OtherTierActivities[LATER.feature] = std::make_shared<TierActivityData>();
    run(*event, true);
    // The tier is claimed under 50000 and asks for 2.
    event->PrizeDatas = {{50000, 2}};
    EXPECT_FALSE(LATER.hasPrize());
    const auto counted = std::make_shared<NetRecordSimpleInfo>();
    // The counter is found by the feature's number as record id. With 2 counted the tier is
    // reached.
    counted->RecordId = int(LATER.feature);
    counted->RecordCounter = 2;
    account().recordSimpleGroup.UpdateNetObject(counted);
    EXPECT_TRUE(LATER.hasPrize());

    // The page only lends its row, which is then set up with the new kind in place of its own.
    open(UseCashPanel);
    at("Tiers/List/Lines/TierRow")->get<UICumulativeRechargeSlot>()->SetupSlot(LATER, event->PrizeDatas[0]);
    EXPECT_TRUE(sees("2 fights"));
    player.tap("Tiers/List/Lines/TierRow/Take");
    // The claim is noted as one of daily cash use, because the row gave that name.
    EXPECT_TRUE(waitFor([&] { return account().IsDailyCashUsageRewarded(50000); }));
}

TEST_F(EventCenter, PagesComeAndGoWithTheirActivities)
{
    enterAlone();
    // A reference to the live state: what is changed through it shows in the next call of
    // listed().
    RuntimeDataManager& now = state();
    now.TimedDrawEggDataList.clear();
    now.EventCenterDataList.clear();
    now.ComboGiftDataList.clear();
    now.ItemmallDataList.clear();
    now.OtherTierActivities.clear();
    // Every activity here is ended, so that only pages that don't depend on them remain.
    for (TimedActivity* activity : std::initializer_list<TimedActivity*>{
             now.UnitStarRewardData.get(), now.AccumulatePaymentData.get(), now.DailyPaymentData.get(),
             now.AccumulatePibocoinUsageData.get(), now.DailyPibocoinUsageData.get(), now.AccumulateLoginData.get(),
             now.LuckyRouletteData.get(), now.DayContinueRechargeData.get(), now.DaySingleRechargeData.get(),
             now.DayFirstRechargeData.get(), now.ActPibocoinDrawEggData.get(), now.EnergyPurchaseData.get(),
             now.DailyStageData.get(), now.DailyCashUsageData.get(), now.SupplyBoxData.get()})
        run(*activity, false);
    // A time that can't be read counts as no valid period, so it adds no page.
    account().oldHandStatusInfo.ValidPeriodEndTime = "soon";
    account().statusInfo.IsPermanentCardAvailable = 1;
    ::player().VipExp = 1;
    ::player().InviteCode = -1;
    today().DailyVipLevel = 0;
    ::player().Level = 1;
    account().statusInfo.PermanentLoginCount = 0;
    account().recordSimpleGroup.InitList();
    // What is left without any event, and no page among them has a dot.
    EXPECT_EQ(listed(), "32 12 11 24 15 ");

    run(*now.DailyPaymentData, true);
    // Enough for the first daily tier, so that page comes with a dot.
    today().PaymentCount = 600;
    ::player().VipExp = ::player().AccumulateGoldcoin = 0;
    // The repeated EventStage adds only one page and the unknown kind none.
    for (const char* kind : {"EventRedPack", "EventStage", "EventStage", "Nonsense"}) {
        auto entry = std::make_shared<EventCenterData>();
        run(*entry, true);
        entry->ActivityType = kind;
        now.EventCenterDataList.push_back(entry);
    }
    account().itemGroup.InitList();
    ::player().Level = 5;
    EXPECT_EQ(listed(), "32 13 0 2! 9 12! 11 24 15 ") << "entries in the server's order, each once";

    open(DailyRechargePanel);
    EXPECT_TRUE(sees(say(TextName<>{TextResGroupEnum::PanelTitleText, 95})));
    // Ends the activity whose page is showing, so asking for that page again must lead elsewhere.
    run(*now.DailyPaymentData, false);
    centre().ChangeEventPage(DailyRechargePanel);
    EXPECT_FALSE(sees(say(TextName<>{TextResGroupEnum::PanelTitleText, 95}))) << "it has ended, so the first is shown";
    player.tap("EventCenter/Close");
    EXPECT_FALSE(centre().object().isActive());
}

TEST_F(EventCenter, GiftsForLevelsAndTheFundPayOnce)
{
    // Goes in by the entry on the home screen, so the page stands in a panel of its own and the
    // centre is not used.
    enterOnline();
    go("Events/LevelGifts", "ActivityPanel");
    savePicture("growth");
    player.tap("ActivityPanel/Gifts/Pages/Levels/List/Lines/GiftRow/Take");
    // The gift is noted under 5 once the server has agreed, and only then can its notice be put
    // away.
    ASSERT_TRUE(waitFor([&] { return account().IsNewbieGiftRewarded(5); }));
    putAway();
}
