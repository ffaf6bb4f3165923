#include "game/hub_test.h"

#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "game/account/events/activity_records.h"
#include "game/account/events/event_records.h"
#include "game/account/shop_records.h"
#include "game/channels/store_stand_in.h"
#include "game/net/guild_manager.h"
#include "game/net/payment/itemmall_pay_manager.h"
#include "game/net/stores/plugin_manager.h"
#include "game/prizes/ui_shop_buy_item_slot.h"
#include "game/shop/ui_main_shop_panel.h"
#include "game/shop/ui_shop_panel.h"
#include "game/ui/widgets/tab_bar.h"
#include "game/ui/widgets/ui_toggle_button.h"
#include "texts/PanelTitleText.h"
#include "texts/PopupText.h"
#include "texts/UILabelText.h"
#include "texts/UIText.h"

namespace {
// Shared steps for the shop tests. The helpers look objects up at the moment of the call, so an
// index means the place on the page as it is now, after sold cards have gone.
class Shop : public HubTest {
protected:
    // The result of the search is dereferenced at once, so the hub and the panel must exist before
    // this is called.
    SceneObject& screen(const std::string& name = "ShopPanel") { return *engine.world().find("Hub")->findBelow(name); }
    // A way is a panel name, with an optional dot and command after it. "ShopPanel.OpenPvpShop"
    // waits for "ShopPanel"; "PlayerDetailPanel" has no dot, so find() gives npos and substr()
    // keeps the whole name. The ASSERT leaves only this helper, and the calling test goes on.
    void open(const std::string& way)
    {
        UIMiddlePanel::Instance()->GoTo(way);
        ASSERT_TRUE(arrives(way.substr(0, way.find('.')))) << way;
    }
    // The first bar of a screen holds its pages; inside the page of exchange shops there is another one.
    void tapTab(int tab, size_t bar = 0)
    {
        // The tab number is the place among the buttons of the bar, counted from 0. A number or
        // bar that does not exist throws through at().
        player.tap(screen().getBelow<TabBar>().at(bar)->Buttons().at(size_t(tab))->object());
    }
    // The cards of this name, in their order.
    std::vector<SceneObject*> cards(const std::string& name, const std::string& panel = "ShopPanel")
    {
        std::vector<SceneObject*> found;
        // Walks the tree from the top, parent before children, which gives the order of the cards.
        // It is a std::function because the lambda calls itself.
        const std::function<void(SceneObject&)> look = [&](SceneObject& object) {
            // An inactive object hides all that is below it, so cards on pages that are switched
            // off are not counted.
            if (!object.isActive()) return;
            if (object.name() == name) found.push_back(&object);
            for (size_t i = 0; i < object.childCount(); ++i) look(*object.child(i));
        };
        look(screen(panel));
        return found;
    }
    // Only presses the card. Where a confirmation follows, the test has to call answer() itself.
    void buy(size_t card) { player.tap(*cards("Goods").at(card)->findChild("Foot")); }
    // Presses a button of the confirmation popup. The run before gives the popup time to appear,
    // the one after gives the purchase time to go on. Popups with other buttons need their path,
    // such as "Buttons/Green".
    void answer(const std::string& button = "Buttons/Yellow")
    {
        engine.run(0.5);
        player.tap("ConfirmPanel/Box/" + button);
        engine.run(0.5);
    }
    // The client's own copy of the player; writing to it does not touch the account on the server.
    NetPlayerInfo& me() { return InventoryNet::I()->playerInfo; }
    // The same player as the server keeps him, found by the id the client knows, so it can be used
    // only after entering.
    Account& mine() { return *server.realm.account(me().Id); }
};
}

TEST_F(Shop, HasAPageForEachTabAndComesBackToTheLast)
{
    enterOnline();
    go("Bar/Shop", "ShopPanel");
    EXPECT_TRUE(sees(say(PanelTitleText::GOLD_COINS)));
    EXPECT_TRUE(sees(std::to_string(me().VipExp) + " / "));
    savePicture("shop_gold");
    // The numbers are places in the tab bar, not the order of the visits. Tab 7 has to come last,
    // because the end of the test expects the shop to reopen on that page.
    const std::tuple<int, std::string, const char*> PAGES[] = {
        {1, say(PanelTitleText::EVENT_GIFTS), "shop_event_gifts"},
        {2, say(PanelTitleText::VIP_SHOP), "shop_vip"},
        {8, say(PanelTitleText::MONTH_CARD), "shop_cards"},
        {7, say(PanelTitleText::DAILY_SHOP), "shop_exchange"}};
    for (const auto& [tab, title, picture] : PAGES) {
        tapTab(tab);
        engine.run(0.5);
        EXPECT_TRUE(sees(title)) << tab;
        savePicture(picture);
    }
    player.tap("Shop/Rights");
    engine.run(1);
    EXPECT_TRUE(sees("VIP 8 礼包"));
    savePicture("shop_vip_info");
    player.tap("VipInfo/Box/Close");
    engine.run(0.5);
    // Leaves the shop and enters it by the plain button, with no page named, so the title seen
    // next must come from the page that was open last.
    go("TitleBar/Back", "IndexPanel");
    go("Bar/Shop", "ShopPanel");
    EXPECT_TRUE(sees(say(PanelTitleText::DAILY_SHOP)));
    savePicture("shop_exchange_phone", 2400, 1080);
}

// ---- exchange shops

TEST_F(Shop, OneShelfServesAllShopsWithoutATraceOfTheFormerOne)
{
    enterOnline();
    // Set on the server and in the client alike, so that both agree on what was bought before the
    // shop opens.
    mine().record("PlayerDailyInfo").set("PvpShopRecord", "2");
    InventoryNet::I()->dailyStatusInfo.PvpShopRecord = "2";
    open("ShopPanel.OpenPvpShop");
    EXPECT_TRUE(sees(say(PanelTitleText::ARENA_SHOP)));
    struct Seen {
        std::string way;
        std::vector<std::string> texts;
    };
    // Collects the label texts of the screen in order, for comparing two visits. A running clock
    // would differ between them and is left out by its colon.
    const auto texts = [&] {
        std::vector<std::string> seen;
        for (const UILabel* label : screen(shown()).getBelow<UILabel>(false))
            if (label->text().find(':') == std::string::npos) seen.push_back(label->text()); // no clocks
        return seen;
    };
    std::vector<Seen> first;
    for (const char* way : {"ShopPanel.OpenPvpShop", "ShopPanel.OpenNormalShop", "ShopPanel.OpenStarWarShop",
                            "ShopPanel.OpenGuildShop"}) {
        open(way);
        engine.run(0.6);
        first.push_back({way, texts()});
    }
    savePicture("shop_guild");
    // The guild shop was opened last, so back() holds its texts; the note on guild level 6 must
    // stand there exactly once.
    EXPECT_EQ(std::ranges::count(first.back().texts, say(UIText::GOODS_AT_GUILD_LEVEL, 6)), 1);
    // The round starts from the guild shop, index 3, which is still open. Each shop comes up twice
    // and none follows itself, so a text left over from the shop before would differ from the list
    // of the first visit.
    for (size_t i : {2, 0, 3, 1, 0, 3, 2, 1}) {
        open(first[i].way);
        engine.run(0.6);
        EXPECT_EQ(texts(), first[i].texts) << first[i].way;
    }
}

TEST_F(Shop, WhoHasLeftHisGuildNoLongerStandsInItsShop)
{
    enterOnline();
    open("ShopPanel.OpenGuildShop");
    EXPECT_TRUE(sees(say(PanelTitleText::GUILD_SHOP)));
    go("TitleBar/Back", "IndexPanel");
    GuildManager::I()->LeaveGuild({});
    // Leaving takes a while to reach the client. The shop is opened only when MyGuild() is empty,
    // since it was last left on the guild page.
    ASSERT_TRUE(waitFor([] { return !GuildManager::I()->MyGuild(); }));
    engine.run(0.5);
    go("Bar/Shop", "ShopPanel");
    EXPECT_TRUE(sees(say(PanelTitleText::DAILY_SHOP)));
    EXPECT_FALSE(sees(say(PanelTitleText::GUILD_SHOP)));
}

TEST_F(Shop, SellsEachCardOnceADayForItsPrice)
{
    enterOnline();
    open("ShopPanel.OpenPvpShop");
    engine.run(0.5);
    const int points = InventoryNet::I()->GetItemQty(GameConfig::PVP_POINT_ITEMID);
    buy(1);
    answer();
    expectNotice("10");
    // The card costs 200 arena points, and the balance on the screen must follow.
    EXPECT_EQ(InventoryNet::I()->GetItemQty(GameConfig::PVP_POINT_ITEMID), points - 200);
    EXPECT_TRUE(sees(std::to_string(points - 200))) << "it has counted down meanwhile";
    // Calls the handler of the sold card directly, without a tap, so that the handler itself has
    // to refuse a second purchase and open no popup.
    cards("Goods").at(1)->send("OnBuyButtonClicked");
    engine.run(0.5);
    EXPECT_FALSE(popups().IsAnyPopupDispay()) << "it lies there covered";
    savePicture("shop_arena");

    // What the sortie shop has sold is gone.
    open("ShopPanel.OpenStarWarShop");
    engine.run(0.5);
    // Counted before the purchase: in this shop the sold card leaves the shelf, so the count drops
    // by one, while in the arena shop it stays in its place.
    const size_t offers = cards("Goods").size();
    buy(1);
    answer();
    expectNotice("15");
    EXPECT_EQ(cards("Goods").size(), offers - 1);
    open("ShopPanel.OpenPvpShop");
    engine.run(0.5);

    // The server refuses: another device has bought it meanwhile.
    server.troubles.push_back({.command = "Activity buyPvpShop", .code = 502});
    buy(2);
    answer();
    expectNotice(say(PopupText::CANT_DO_THAT));

    // The points are lowered to 10 on the server and in the client's item list; otherwise the two
    // would disagree about the balance.
    mine().row("PlayerItemInfo", GameConfig::PVP_POINT_ITEMID).set("Qty", 10);
    for (const auto& item : InventoryNet::I()->itemGroup.GetNetObjectList())
        if (item->ItemInfoId == GameConfig::PVP_POINT_ITEMID) item->Qty = 10;
    buy(3);
    // There is no answer() before this: the shortage is told straight after the press, without a
    // confirmation.
    expectNotice(say(PopupText::ARENA_POINTS_SHORT));
}

TEST_F(Shop, TitlesHaveACounterOfTheirOwn)
{
    enterOnline();
    open("PlayerDetailPanel");
    player.tap("Details/Who/RankShop");
    ASSERT_TRUE(arrives("RankShopPanel"));
    EXPECT_TRUE(sees(say(PanelTitleText::TITLE_SHOP)));
    const int medals = account().GetItemQty(GameConfig::PLAYER_RANK_MEDAL_ID);
    player.tap(*cards("Goods", "RankShopPanel").at(0)->findChild("Foot"));
    answer();
    // The price is 20 medals. The test waits for the balance instead of reading it at once,
    // because the purchase needs time to come through.
    EXPECT_TRUE(waitFor([&] { return account().GetItemQty(GameConfig::PLAYER_RANK_MEDAL_ID) == medals - 20; }));
    expectNotice("10");
    savePicture("shop_titles");
    // The same panel with a command opens the VIP titles; the tap on the tab below must lead away
    // from them again.
    open("RankShopPanel.OpenPlayerRankVipShop");
    EXPECT_TRUE(sees(say(PanelTitleText::VIP_TITLE_SHOP)));
    player.tap("RankShopPanel/Shop/Tabs/Tab");
    engine.run(0.5);
    EXPECT_FALSE(sees(say(PanelTitleText::VIP_TITLE_SHOP)));
}

TEST_F(Shop, HasOtherGoodsForThoseWhoPayAndAtTheEndOfTheDay)
{
    enterOnline();
    open("ShopPanel.OpenNormalShop");
    // The ids on offer, in order. Comparing two such lists shows whether the goods have been
    // replaced.
    const auto shelf = [] {
        std::vector<int> ids;
        for (const DayShopData& row : state().DayShopDataList) ids.push_back(row.Id);
        return ids;
    };
    const std::vector<int> first = shelf();
    // Just below the price of a refresh, which is 20: with 19 the press is refused, with 20 it
    // brings new goods.
    me().Pibocoin = 19;
    player.tap("Head/Refresh");
    expectNotice(say(PopupText::PIBO_SHORT));
    me().Pibocoin = 20;
    player.tap("Head/Refresh");
    ASSERT_TRUE(waitFor([&] { return shelf() != first; }));
    engine.run(1);
    EXPECT_EQ(mine().about("PlayerDailyInfo").text("DayShopRecord"), "");

    // The day changes while the shop is open.
    const std::vector<int> second = shelf();
    // Kept to show that the new goods of the next day cost nothing, unlike the refresh above.
    const int pibo = me().Pibocoin;
    const Span left = state().NextResetTimeSpan;
    // The cast drops the fraction of a second, and the 2 added seconds make up for it: with 100.7
    // seconds left the clock moves by 102, past the reset.
    device.utc += std::chrono::seconds(int64_t(left.totalSeconds()) + 2);
    // Moving the device clock is followed by giving the client the server's time again, from which
    // it can tell that the day is over.
    state().setServerTime(server.realm.now());
    EXPECT_TRUE(waitFor([&] { return shelf() != second; }));
    EXPECT_EQ(me().Pibocoin, pibo);
}

TEST_F(Shop, SellsWithoutAServerToo)
{
    enterAlone();
    open("ShopPanel.OpenNormalShop");
    engine.run(0.5);
    const int cash = me().Cash;
    buy(0);
    answer();
    expectNotice("1");
    EXPECT_EQ(me().Cash, cash - 1000);
    // The first card is kept under number 1. Number 2 is asked as well, to show that only the
    // bought one is marked.
    EXPECT_TRUE(InventoryNet::I()->dailyStatusInfo.IsPurchasedDayShopRecord(1));
    EXPECT_FALSE(InventoryNet::I()->dailyStatusInfo.IsPurchasedDayShopRecord(2));
    EXPECT_FALSE(Player::find("Head/Refresh").get<UIControl>()->isInteractable()) << "that takes a server";
    // Goes to another page and back, so that the picture shows the gold page freshly opened.
    tapTab(8);
    engine.run(0.5);
    tapTab(0);
    engine.run(0.5);
    savePicture("shop_gold_alone");
}

// ---- offers

TEST_F(Shop, VipPlayersBuyWhatTheirLevelGivesARightTo)
{
    enterOnline();
    // The number after UpdateDisplay chooses the page and matches the tab numbers: 0 gold coins, 1
    // event gifts, 2 VIP shop, 8 cards.
    open("ShopPanel.UpdateDisplay 2");
    engine.run(0.5);
    ASSERT_EQ(cards("VipOffer").size(), 4u);
    const int pibo = me().Pibocoin;
    player.tap(*cards("VipOffer").at(0)->findChild("Buy"));
    answer();
    expectNotice("30");
    EXPECT_EQ(me().Pibocoin, pibo - 180);
    // The sold card is still in place 0 until the page is left, so a second press reaches it and
    // is answered with a notice, without a confirmation.
    player.tap(*cards("VipOffer").at(0)->findChild("Buy"));
    expectNotice(say(PopupText::BOUGHT_ALL));
    // Lowered in the client only. The second offer needs level 3, so level 2 is just too low.
    me().VipLevel = 2;
    player.tap(*cards("VipOffer").at(1)->findChild("Buy"));
    expectNotice(say(PopupText::VIP_NEEDED, 3));
    tapTab(1);
    tapTab(2);
    engine.run(0.5);
    EXPECT_EQ(cards("VipOffer").size(), 3u) << "what is sold out is gone when he comes back";
    EXPECT_FALSE(sees(say(UILabelText::VIP_GOODS_TAKEN)));
    // Enters one purchase for each offer of the list, so that nothing is left to show and the page
    // must say so on the next visit.
    for (const ItemmallData& offer : state().ItemmallDataList) state().ItemmallRecordDataList.push_back({offer.Id, 1});
    tapTab(1);
    tapTab(2);
    engine.run(0.5);
    EXPECT_TRUE(sees(say(UILabelText::VIP_GOODS_TAKEN)));
}

TEST_F(Shop, AMonthCardCountsDownAndAPermanentOneIsBoughtOnce)
{
    enterOnline();
    open("ShopPanel.UpdateDisplay 8");
    engine.run(0.5);
    player.tap("Cards/Month/Buy");
    answer();
    EXPECT_TRUE(waitFor([] { return sees("300"); }));
    answer("Buttons/Ok");
    // The card runs for 30 days. Moments after the purchase the remaining time, cut to minutes,
    // reads 29 days, 23 hours and 59 minutes.
    EXPECT_TRUE(waitFor([] { return sees("剩余29天23小时59分"); }));
    savePicture("shop_cards_running");
    // The first round buys the card and closes its notice. The second only presses and leaves the
    // loop, because the notice that the card is owned comes without a confirmation.
    for (int times = 0; times < 2; ++times) {
        player.tap("Cards/Permanent/Buy");
        if (times) break;
        answer();
        answer("Buttons/Ok");
    }
    expectNotice(say(PopupText::CARD_OWNED, say(UIText::PERMANENT_CARD)));

    // The offer ends while the page is open.
    device.utc += std::chrono::hours(31 * 24);
    // The clock has moved 31 days, more than the 30 of the month card, so no remaining time may be
    // shown any more.
    state().setServerTime(server.realm.now());
    EXPECT_TRUE(waitFor([] { return !sees("剩余"); }, 3));
}

TEST_F(Shop, EventGiftsAreSoldWhileTheirSaleLasts)
{
    enterOnline();
    // The second gift gets a later start before the page is opened. It still has its card among
    // the three, but a press on it is refused.
    EventGiftData soon = state().EventGiftDataList.at(1);
    soon.StartTime = server.realm.date(24);
    state().EventGiftDataList.at(1) = soon;
    open("ShopPanel.UpdateDisplay 1");
    engine.run(0.5);
    ASSERT_EQ(cards("EventGift").size(), 3u);
    player.tap(*cards("EventGift").at(1)->findChild("Buy"));
    expectNotice(say(PopupText::GIFT_NOT_ON_SALE_YET));
    const int pibo = me().Pibocoin;
    player.tap(*cards("EventGift").at(0)->findChild("Buy"));
    // This gift has no confirmation: the press alone takes the 100.
    EXPECT_TRUE(waitFor([&] { return me().Pibocoin == pibo - 100; }));
    engine.run(0.5);
    savePicture("shop_event_bought");
}

// ---- real money

namespace {
// Adds a store to the shop tests. Tests that call enterStore() play the store themselves through
// orders and pay(); those that only call enterOnline() leave store empty and must not call pay()
// with its default.
class Money : public Shop {
protected:
    // Uses a build for this store; the test plays the store.
    void enterStore()
    {
        enterOnline();
        GameConfig::GameBuildTarget = GameConfig::BuildTarget::XIAOMI;
        GameConfig::PayMethod = ItemmallPayMethod::XIAOMI;
        store = std::make_unique<StoreStandIn>(
            [this](const StoreStandIn::Question& question) { orders.push_back(question); });
        PluginManager::Instance()->object().destroy();
        engine.run(0.1);
        PluginManager::Instance();
        engine.run(0.1);
        open("ShopPanel.UpdateDisplay 0");
        engine.run(0.5);
    }
    // He presses the heap, and the store gets the order.
    void order(size_t heap)
    {
        // Compares with the number before, so that it works for later orders too. Orders that the
        // server refuses never get here, so tests for those tap the card themselves.
        const size_t before = orders.size();
        player.tap(*cards("Coins").at(heap));
        ASSERT_TRUE(waitFor([&] { return orders.size() > before; }));
        engine.run(0.5);
    }
    void pay(size_t which, bool isTold = true)
    {
        // The server learns of the payment first and the store answers after it, so the check that
        // the answer starts can find the order paid. With isTold false the game hears nothing from
        // the store.
        server.answer("/paid?" + orders.at(which).order);
        if (isTold) store->Answer(orders.at(which), StoreStandIn::YES);
    }
    bool has(int gold)
    {
        // Waits up to 40 seconds, because the game may repeat its check over about 30 seconds
        // before the gold arrives.
        return waitFor([&] { return me().Goldcoin == gold; }, 40);
    }

    std::unique_ptr<StoreStandIn> store;
    // In the order of their arrival; pay() takes an index into this list, not the number of the
    // heap.
    std::vector<StoreStandIn::Question> orders;
};
}

TEST_F(Money, BuysGoldCoinsAtOnceWhereThereIsNoStore)
{
    enterOnline();
    open("ShopPanel.UpdateDisplay 0");
    engine.run(0.5);
    EXPECT_TRUE(sees(say(UIText::FIRST_PURCHASE, "60金币")));
    const int gold = me().Goldcoin;
    // Two presses with no time between them must make one purchase: 60 coins, doubled as the first
    // purchase, give 120 and not more.
    for (int twice = 0; twice < 2; ++twice) cards("Coins").at(0)->send("OnBuyButtonClicked");
    EXPECT_TRUE(waitFor([] { return sees(say(PopupText::PAYMENT_CHECKING)); }));
    EXPECT_TRUE(has(gold + 120));
    expectNotice("120");
    // Time for a second credit to show itself, if there were one.
    engine.run(2);
    EXPECT_EQ(me().Goldcoin, gold + 120);
    EXPECT_FALSE(sees(say(UIText::FIRST_PURCHASE, "60金币")));
}

TEST_F(Money, EachFailureSaysWhatItMeans)
{
    enterStore();
    const std::pair<int, std::string> REFUSALS[] = {{1103, say(PopupText::GUEST_PAYMENT_LIMIT)},
                                                    {500, say(PopupText::ORDER_FAILED)}};
    for (const auto& [code, text] : REFUSALS) {
        // One refusal for one press. As the order fails on the server, the store is not asked, and
        // the next successful order is number 0.
        server.troubles.push_back({.command = "Itemmall orderPayment", .code = code});
        player.tap(*cards("Coins").at(0));
        expectNotice(text);
    }
    order(0);
    store->Answer(orders[0], StoreStandIn::NO);
    expectNotice(say(PopupText::PAYMENT_FAILED));
    order(0); // the store reports a payment that was never made
    store->Answer(orders[1], StoreStandIn::YES);
    EXPECT_TRUE(waitFor([] { return sees(say(PopupText::PAYMENT_CHECKING)); }));
    // After 20 seconds the game must still be checking. Up to 15 more are allowed below, which
    // takes in the last try at about 30 seconds.
    engine.run(20);
    EXPECT_FALSE(sees(say(PopupText::PAYMENT_UNCONFIRMED))) << "the fourth time after 30 seconds";
    EXPECT_TRUE(waitFor([] { return sees(say(PopupText::PAYMENT_UNCONFIRMED)); }, 15));
    savePicture("payment_unconfirmed");
}

TEST_F(Money, ALatePaymentIsCreditedWhateverCameAfterIt)
{
    enterStore();
    const int gold = me().Goldcoin;
    order(0);
    order(1);
    pay(0); // the first one, while the second waits
    EXPECT_TRUE(has(gold + 120));
    expectNotice("120");
    go("TitleBar/Back", "IndexPanel");
    // Queued only after the first payment is credited, so that both refusals meet the checks of
    // the second.
    server.troubles.push_back(
        {.command = "Itemmall validatePayment", .times = 2, .code = 503}); // the server hears of the payment late
    pay(1);
    EXPECT_TRUE(has(gold + 120 + 600));
    expectNotice("600");
    EXPECT_EQ(shown(), "IndexPanel") << "he stays where he is";
}

TEST_F(Money, ASilentServerHoldsNobodyForLongAndCreditsOnce)
{
    enterStore();
    const int gold = me().Goldcoin;
    order(0);
    // Two checks get no reply at all, so the game has to end its waiting by itself and tell the
    // player that the payment is unconfirmed.
    server.troubles.push_back({.command = "Itemmall validatePayment", .times = 2, .silent = true});
    pay(0);
    EXPECT_TRUE(waitFor([] { return sees(say(PopupText::PAYMENT_CHECKING)); }));
    EXPECT_TRUE(waitFor([] { return sees(say(PopupText::PAYMENT_UNCONFIRMED)); }, 45));
    expectNotice(say(PopupText::PAYMENT_UNCONFIRMED));
    go("TitleBar/Back", "IndexPanel");
    EXPECT_EQ(me().Goldcoin, gold);
    // The credit comes after the player was told and has left the shop, so an unconfirmed order
    // must go on being checked.
    EXPECT_TRUE(has(gold + 120));
    engine.run(5);
    EXPECT_EQ(me().Goldcoin, gold + 120);
    // The list of open orders is kept in the preferences and must be empty once the gold is there;
    // a leftover would be checked again.
    EXPECT_EQ(device.preferences.text("OpenPaymentOrders"), "");
    expectNotice("120");

    // A payment that he has given up already has nothing to tell him.
    open("ShopPanel.UpdateDisplay 0");
    engine.run(0.5);
    order(1);
    // Given up before the store answers. The message about checking may still come up, but it has
    // to go away by itself.
    ItemmallPayManager::Instance()->StopWaiting();
    server.troubles.push_back({.command = "Itemmall validatePayment", .times = 2, .silent = true});
    pay(1);
    EXPECT_TRUE(waitFor([] { return sees(say(PopupText::PAYMENT_CHECKING)); }));
    EXPECT_TRUE(waitFor([] { return !sees(say(PopupText::PAYMENT_CHECKING)); }, 42));
    // Both payments together: 120 from the first and 600 from this one.
    EXPECT_TRUE(has(gold + 720));
}

TEST_F(Money, AVeryLatePaymentBringsBackNothingThatWasSpentMeanwhile)
{
    enterStore();
    const int gold = me().Goldcoin, cash = me().Cash;
    order(0);
    server.troubles.push_back({.command = "Itemmall validatePayment", .times = 3, .code = 503}); // for 30 seconds
    // Follows the three refusals: the next check succeeds, but its reply comes 19 seconds late,
    // while the player is already doing other things.
    server.troubles.push_back({.command = "Itemmall validatePayment", .late = 19});
    pay(0);
    EXPECT_TRUE(waitFor([] { return sees(say(PopupText::PAYMENT_UNCONFIRMED)); }, 45));
    expectNotice(say(PopupText::PAYMENT_UNCONFIRMED));
    // Spent on the server only. The client learns of it from the visit to the friends, before the
    // late reply arrives. If that reply replaced the whole player, the old sum would come back.
    mine().record("PlayerInfo").set("Cash", cash - 1000);
    go("TitleBar/Back", "IndexPanel");
    go("Bar/Friends", "FriendPanel"); // asks the server
    EXPECT_EQ(me().Cash, cash - 1000);
    // An empty list shows that the late reply has been dealt with; 20 seconds are just enough for
    // a delay of 19.
    EXPECT_TRUE(waitFor([&] { return device.preferences.text("OpenPaymentOrders") == ""; }, 20));
    engine.run(1);
    EXPECT_EQ(me().Goldcoin, gold + 120);
    EXPECT_EQ(me().Cash, cash - 1000);
}

TEST_F(Money, AStoreThatClosesWithoutAWordHoldsNobodyUp)
{
    enterStore();
    const int gold = me().Goldcoin;
    order(0);
    player.tap(*cards("Coins").at(0)); // a second finger, while the store opens
    // The store never answers the first order. After 6 seconds the second tap must have made no
    // order, and a new one must be possible again.
    engine.run(6);
    EXPECT_EQ(orders.size(), 1u);
    order(0);
    // The new order has index 1; the first is neither paid nor answered.
    pay(1);
    EXPECT_TRUE(has(gold + 120));
}

TEST_F(Money, APaymentOfWhichTheStoreSaysNothingCanBeCheckedByHand)
{
    enterStore();
    const int gold = me().Goldcoin;
    order(0);
    pay(0, false);
    for (int twice = 0; twice < 2; ++twice) {
        // Checks twice. The first check credits the gold, the second must change nothing and
        // brings no notice to wait for.
        screen().findBelow("Gold")->send("CheckPayment");
        EXPECT_TRUE(has(gold + 120));
        if (!twice) expectNotice("120");
        engine.run(1);
    }
    EXPECT_EQ(me().Goldcoin, gold + 120);
    order(0); // possible although the first order is still open
}

TEST_F(Money, WhatWasPaidBeforeTheGameEndedComesWithTheNextSignIn)
{
    enterStore();
    const int gold = me().Goldcoin;
    order(2);
    order(0);
    // Open orders have to be stored before they are paid, since the next start knows of them only
    // from there.
    EXPECT_NE(device.preferences.text("OpenPaymentOrders"), "");
    for (size_t both : {0, 1}) pay(both, false); // the program ends before the orders are checked
    // Stands for the end of the program: the manager and what it remembers are gone, while the
    // preferences and the server's record of the payments remain.
    ItemmallPayManager::Instance()->object().destroy();
    engine.run(0.1);
    openScene("Tarvex_MainScene");
    EXPECT_TRUE(has(gold + 1360 + 120));
    EXPECT_TRUE(waitFor([] { return sees("1360") && sees("120"); })) << "in one notice";
    expectNotice("1360");
    EXPECT_EQ(device.preferences.text("OpenPaymentOrders"), "");
    // Enters the hub once more, to show that the orders are not credited again.
    openHub();
    engine.run(1);
    EXPECT_EQ(me().Goldcoin, gold + 1360 + 120);
}

TEST_F(Money, APackOpensWithTheFirstPressAndIsBoughtWithTheNext)
{
    enterOnline();
    SceneObject& hub = *engine.world().find("Hub");
    // Placed below the hub under a name of its own, because cards() looks for its panel there.
    content.make("shop/GiftPacks", &hub).setName("Stall");
    engine.run(1);
    savePicture("shop_packs");
    // Looks the pack up anew for each press instead of keeping a pointer to its button.
    const auto pack = [&](size_t place) { return cards("GiftPack", "Stall").at(place)->findChild("Buy"); };
    EXPECT_EQ(cards("GiftPack", "Stall").size(), 12u) << "three of the day, nine of the mall";

    const int pibo = me().Pibocoin, gold = me().Goldcoin;
    player.tap(*pack(0));
    // The first press only opens the pack; a confirmation may come only with the second.
    EXPECT_FALSE(popups().IsAnyPopupDispay());
    savePicture("shop_packs_open");
    player.tap(*pack(0));
    answer("Buttons/Green");
    EXPECT_TRUE(waitFor([&] { return me().Pibocoin == pibo - 200; }));
    engine.run(0.5);
    answer("Buttons/Green");

    // A product for gold coins uses the same steps as real money, but is paid at once.
    const auto bag = std::ranges::find(state().ItemmallDataList, 45, &ItemmallData::Id);
    ASSERT_NE(bag, state().ItemmallDataList.end());
    // The first press opens the pack and the second buys it, for 60 gold coins.
    for (int press = 0; press < 2; ++press) cards("GiftPack", "Stall").at(7)->send("OnBuyBtnPress");
    EXPECT_TRUE(waitFor([&] { return me().Goldcoin == gold - 60; }));
    expectNotice("100000");
}

TEST_F(Shop, APanelOfPanelsShowsTheOneThatIsAskedFor)
{
    content.put("Stalls.yaml", R"(
with: {Canvas: , UIShopPanel: {m_SubPanelArray: [{m_PanelName: Coins, m_SubBtn: ToCoins, m_SubPanel: Coins}, {m_PanelName: Gifts, m_SubBtn: ToGifts, m_SubPanel: Gifts}]}}
children:
  - {name: ToCoins, with: {Image: , Button: }, onClick: ShowPanel(Coins)}
  - {name: ToGifts, rect: {at: [0, 200]}, with: {Image: , Button: }, onClick: ShowPanel(Gifts)}
  - {name: Coins}
  - {name: Events, use: parts/EventSystem}
  - {name: Gifts}
)");
    auto& stalls = content.make("Stalls");
    UIShopPanel& panel = *stalls.get<UIShopPanel>();
    const auto shown = [&] { return std::pair(stalls.findChild("Coins")->isOn(), stalls.findChild("Gifts")->isOn()); };
    EXPECT_EQ(shown(), std::pair(true, false));
    player.tap("ToGifts");
    EXPECT_EQ(shown(), std::pair(false, true));
    // The button of the panel that is shown is switched off.
    EXPECT_FALSE(stalls.findChild("ToGifts")->get<UIButton>()->isInteractable());

    // Switches the object off and on again around the request, because the panel looks at it when
    // it is switched on.
    const auto comesWith = [&](std::shared_ptr<TransitionParam> request) {
        stalls.setOn(false);
        panel.m_TransitionParam = std::move(request);
        stalls.setOn(true);
        return shown();
    };
    // Gifts was open before, so seeing Coins shows that the request was followed. A request made
    // for the shop stays in place afterwards, while a plain one is cleared.
    EXPECT_EQ(comesWith(std::make_shared<UIShopPanel::TransitionParamShop>("ShopPanel", "Coins")),
              std::pair(true, false));
    EXPECT_TRUE(panel.m_TransitionParam);
    EXPECT_EQ(comesWith(std::make_shared<TransitionParam>()), std::pair(true, false));
    EXPECT_FALSE(panel.m_TransitionParam);
}
