/*
 * Plays the wheel, the supply boxes and the treasure of the event centre by tapping their buttons,
 * and compares tickets, keys and coins before and after. What a game costs is booked while its
 * show still runs, and the notice about the prize comes when the show is over. So a test waits for
 * isTold(), looks at the page and calls putAway() before it taps again. Events are ended by
 * writing the present server time into EndTime.
 */
#include "center_test.h"

#include "game/account/events/activity_records.h"
#include "game/account/events/event_records.h"
#include "game/account/server_clock.h"
#include "game/net/commands/activity_shop_commands.h"
#include "game/net/sending.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

using PrizeGames = CenterTest;

TEST_F(PrizeGames, TheWheelStopsOnWhatWasWon)
{
    enterOnline();
    open(LuckyRoulettePanel);
    savePicture("wheel");
    savePicture("wheel-wide", 2400, 1080);
    // Both numbers are read before the spin, because the tap already lowers the stock that the
    // later checks compare with.
    const int ticket = state().LuckyRouletteData->ReqLuckyTicketItemId, tickets = account().GetItemQty(ticket);
    player.tap("Wheel/Side/Spin");
    ASSERT_TRUE(waitFor([&] { return at("Wheel/Wheel/Light")->isOn(); }));
    EXPECT_EQ(account().GetItemQty(ticket), tickets - 1);
    engine.run(3);
    savePicture("wheel-turning");
    ASSERT_TRUE(waitFor([&] { return isTold(); }, 30));
    savePicture("wheel-won");
    // The light burns only while the wheel turns, so it serves as the sign for the start above and
    // for the stop here.
    EXPECT_FALSE(at("Wheel/Wheel/Light")->isOn());
    EXPECT_EQ(account().GetItemQty(ticket), tickets - 1) << "and no second one";
    putAway();

    // Counts the tabs whose dot is lit. Only the difference matters, as other events may have dots
    // of their own.
    const auto dots = [] {
        return std::ranges::count_if(centre().object().getBelow<EventTab>(),
                                     [](const EventTab* tab) { return tab->object().findChild("Dot")->isOn(); });
    };
    const auto before = dots();
    // One spin has used one ticket, so tickets - 1 are left. They are taken from the server's
    // account and from the game's own copy, so that both sides agree on zero. TriggerInfoUpdated
    // then lets the tabs look again.
    server.realm.account(::player().Id)->pay({"ITEM", ticket, tickets - 1});
    account().itemGroup.GetNetObject(ticket)->Qty = 0;
    account().itemGroup.TriggerInfoUpdated();
    EXPECT_EQ(dots(), before - 1) << "nothing to spin for";
    player.tap("Wheel/Side/Spin");
    expectNotice(say(PopupText::LUCKY_TICKETS_SHORT));
}

TEST_F(PrizeGames, RarePrizesComeSeldom)
{
    // The draws are sent as commands without the page, so that 200 of them need not wait for 200
    // shows.
    enterOnline();
    std::map<int, int> won; // how often, by the prize
    for (int spin = 0; spin < 200; ++spin) {
        Sending<CmdActivityStartLuckyRoulette> draw;
        draw.send();
        ASSERT_TRUE(waitFor([&] { return draw.done(); }));
        ++won[draw.result().PrizeId];
    }
    // Probability is in percent: of 200 spins a prize with 10 should come 20 times, and 5 to 35
    // are accepted. A prize that never came counts as 0, which still passes for a probability of
    // up to 7.5.
    for (const LuckyRoulettePrizeData& prize : state().LuckyRouletteData->PrizeDatas)
        EXPECT_NEAR(won[prize.Id], 2 * prize.Probability, 15) << prize.Id;
}

TEST_F(PrizeGames, ABoxOpensAndThenAllOthers)
{
    enterOnline();
    open(SupplyBoxPanel);
    savePicture("boxes");
    const int keys = account().GetItemQty(3115);
    player.tap("SupplyBoxes/Side/Open");
    // The skip button is on only during the show, so seeing it means that the opening has begun.
    ASSERT_TRUE(waitFor([&] { return at("SupplyBoxes/Side/Skip")->isOn(); }));
    engine.run(2);
    savePicture("boxes-light");
    ASSERT_TRUE(waitFor([&] { return isTold(); }, 30));
    putAway();
    savePicture("boxes-open");
    EXPECT_EQ(account().GetItemQty(3115), keys - 1);

    // Further presses during the show change nothing.
    player.tap("SupplyBoxes/Side/Open");
    ASSERT_TRUE(waitFor([&] { return at("SupplyBoxes/Side/Skip")->isOn(); }));
    engine.run(0.5);
    player.tap("SupplyBoxes/Side/Skip");
    EXPECT_TRUE(isTold());
    putAway();
    // Long enough for the skipped show to have ended by itself. It must not tell of the same prize
    // a second time.
    engine.run(20);
    EXPECT_FALSE(isTold());
    EXPECT_EQ(account().GetItemQty(3115), keys - 2);

    // If the player leaves while the light runs, the notice comes at once.
    player.tap("SupplyBoxes/Side/Open");
    ASSERT_TRUE(waitFor([&] { return at("SupplyBoxes/Side/Skip")->isOn(); }));
    open(PiboCoinTreasurePanel);
    EXPECT_TRUE(isTold());
    putAway();
    open(SupplyBoxPanel);

    // The page was opened before the end is set, so the tap itself has to notice that the event is
    // over.
    state().SupplyBoxData->EndTime = serverTime().text();
    player.tap("SupplyBoxes/Side/Open");
    expectNotice(say(PopupText::EVENT_OVER));
}

TEST_F(PrizeGames, TreasuresAreLiftedOneAfterTheOther)
{
    enterOnline();
    open(PiboCoinTreasurePanel);
    savePicture("treasure");
    EXPECT_TRUE(sees(say(UIText::TREASURE_FLOOR, 1)));
    const int coins = ::player().Pibocoin, price = state().PibocoinTreasureDataList[0].RequirePibocoin;
    player.tap("Treasure/Side/Lift");
    ASSERT_TRUE(waitFor([&] { return account().IsPibocoinTreasureRewarded(price); }));
    // The treasure gives coins back, so the loss must be smaller than the price. With 1000 coins
    // and a price of 100, anything above 900 passes.
    EXPECT_GT(::player().Pibocoin, coins - price);
    EXPECT_TRUE(sees(say(UIText::TREASURE_FLOOR, 1))) << "as long as the light runs";
    engine.run(3);
    savePicture("treasure-light");
    ASSERT_TRUE(waitFor([&] { return isTold(); }, 30));
    putAway();
    EXPECT_TRUE(sees(say(UIText::TREASURE_FLOOR, 2)));

    ::player().Pibocoin = 0;
    // Without coins the tap must end in a notice.
    player.tap("Treasure/Side/Lift");
    expectNotice(say(PopupText::PIBO_SHORT));
}

// Its end may come while the answer is on its way, or in the middle of the show.
TEST_F(PrizeGames, AShowGoesOnWhenItsEventEnds)
{
    enterOnline();
    // The treasure's end is kept in its entry of the centre's list, so that entry is looked up by
    // its type. The other two games bring data of their own.
    const auto treasure =
        std::ranges::find(state().EventCenterDataList, "EventPibocoinTreasure", &EventCenterData::ActivityType)->get();
    const std::tuple<EventCenterPanelType, TimedActivity*, const char*> games[] = {
        {LuckyRoulettePanel, state().LuckyRouletteData.get(), "Wheel/Side/Spin"},
        {SupplyBoxPanel, state().SupplyBoxData.get(), "SupplyBoxes/Side/Open"},
        {PiboCoinTreasurePanel, treasure, "Treasure/Side/Lift"}};
    for (const auto& [page, event, button] : games)
        for (const double passed : {0.0, 3.0}) {
            // A copy, since EndTime is overwritten below. It is put back at the end of each round,
            // or the next round would open an event that is over.
            const std::string end = event->EndTime;
            open(page);
            player.tap(button);
            engine.run(passed);
            event->EndTime = serverTime().text();
            engine.run(3);
            // Three seconds after the end neither the prize nor the end may be told yet, as the
            // show is still running.
            EXPECT_FALSE(isTold() || sees(say(PopupText::EVENT_OVER))) << button;
            ASSERT_TRUE(waitFor([&] { return isTold(); }, 30)) << button;
            putAway();
            engine.run(1);
            // Only when the notice has been put away does the page say that its event is over.
            EXPECT_TRUE(sees(say(PopupText::EVENT_OVER))) << button;
            event->EndTime = end;
        }
}

// Without a server the games can be played, but nothing is paid or booked.
TEST_F(PrizeGames, AloneTheyAreOnlyPlayed)
{
    enterAlone();
    const int coins = ::player().Pibocoin;
    // The first entry names std::tuple so that the type of the list can be deduced, and the others
    // are converted to it. The flag says whether a notice is expected, which the wheel does not
    // give here.
    for (const auto& [page, button, hasNotice] : {std::tuple{LuckyRoulettePanel, "Wheel/Side/Spin", false},
                                                  {SupplyBoxPanel, "SupplyBoxes/Side/Open", true},
                                                  {PiboCoinTreasurePanel, "Treasure/Side/Lift", true}}) {
        open(page);
        player.tap(button);
        engine.run(25);
        EXPECT_EQ(isTold(), hasNotice) << button;
        if (hasNotice) putAway();
    }
    EXPECT_EQ(::player().Pibocoin, coins);
    EXPECT_FALSE(account().IsPibocoinTreasureRewarded(state().PibocoinTreasureDataList[0].RequirePibocoin));
}
