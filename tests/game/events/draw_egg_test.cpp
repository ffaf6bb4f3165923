/*
 * Draws eggs against a test server or without one, and follows a draw from the button through the
 * show to the notice of what was won. Many tests change the server's account and the client's copy
 * separately, to see which of them the screen believes and when fresh data arrives. Time moves in
 * two ways: engine.run() plays frames, while device.utc and setServerTime() move the calendar. The
 * fixture's `screen` is null until open() has run.
 */
#include "game/hub_test.h"

#include "engine/ui/button.h"
#include "game/account/events/event_records.h"
#include "game/account/server_clock.h"
#include "game/events/draw_egg_guest.h"
#include "game/events/draw_egg_panel.h"
#include "game/events/draw_egg_scene_controller.h"
#include "game/net/sending.h"
#include "texts/PanelTitleText.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

namespace {
class Eggs : public HubTest {
protected:
    void open()
    {
        go("Bar/Eggs", "DrawEggPanel");
        screen = World::current().find("Hub")->findChild("Screens/DrawEggPanel/Eggs")->get<DrawEggPanel>();
    }
    bool isTold() const { return popups().GetConfirmPanel()->IsDisplay(); }
    void putAway()
    {
        engine.run(0.6);
        player.tap("ConfirmPanel/Box/Buttons/Green");
        engine.run(0.6);
    }
    // The next egg for Pibo coins holds somebody rare: the server's dice are turned until they say so.
    void expectSomebodyRare(ResourceDataEnum kind)
    {
        // The trials below are paid draws: at 300 coins each, 2000 of them take at most 600000.
        server.realm.account(::player().Id)->give({{"PIBOCOIN", 0, 1'000'000}});
        for (int draws = 0; draws < 2000; ++draws) {
            // The seed and the count together decide a draw, so both are set before the trial and
            // again before the real one. With 9 draws counted, the next is a tenth.
            const auto turnBack = [&] {
                Account& me = *server.realm.account(::player().Id);
                server.realm.dice = Random(uint64_t(draws));
                me.record("PlayerStatusInfo").set("PibocoinDrawEggCount", 9);
            };
            turnBack();
            // The trial goes straight to the server as a command, so the screen shows nothing of
            // it.
            Sending<CmdDrawEgg> draw{{.DrawType = "pibocoin", .DrawCount = 1}};
            draw.send();
            ASSERT_TRUE(waitFor([&] { return draw.done(); }) && !draw.failed());
            const ResourceData& prize = draw.result().Resources.front();
            // Another kind of prize, or one that isn't shown as a guest, means trying the next
            // seed.
            if (prize.GetTypeEnum() != kind || !DrawEggGuest::isOne(prize)) continue;
            // The trial has used up the dice. If seed 12 won, the dice start from 12 again, and
            // the prize is taken from the account so that the next draw brings it as somebody new.
            turnBack();
            server.realm.account(::player().Id)
                ->remove(kind == ResourceDataEnum::CHAR ? "PlayerUnitInfo" : "PlayerPilotInfo", prize.ResourceId);
            // Returning a void call keeps the function void, which ASSERT_TRUE and FAIL demand.
            return engine.run(0.5); // the wait sign goes
        }
        FAIL() << "nobody";
    }
    DrawEggPanel* screen = nullptr;
};
}

TEST_F(Eggs, TenEggsOpenOneAfterTheOther)
{
    enterOnline();
    open();
    savePicture("eggs");
    // Noted before the draw, to tell afterwards which of the two has paid.
    const int coins = ::player().Pibocoin, tickets = account().GetItemQty(3033);
    server.realm.dice = Random(1); // nobody new, who would wait for a finger
    // The big button only unfolds the choice between one egg and ten; the draw starts with the
    // second tap.
    player.tap("Pibo/Big");
    engine.run(0.2);
    savePicture("eggs-open");
    player.tap("Pibo/Sub/Ten");
    ASSERT_TRUE(waitFor([&] { return screen->IsShowing(); }, 20));
    EXPECT_EQ(account().GetItemQty(3033), tickets - 10) << "tickets go first";
    EXPECT_EQ(::player().Pibocoin, coins);
    // The pictures are taken 1.6, 2.5 and 3.7 seconds after the show begins. Up to then there must
    // be no notice, and within three more seconds it must come.
    engine.run(1.6);
    savePicture("eggs-1");
    engine.run(0.9);
    savePicture("eggs-2");
    engine.run(1.2);
    savePicture("eggs-3");
    EXPECT_FALSE(isTold());
    ASSERT_TRUE(waitFor([&] { return isTold(); }, 3));
    savePicture("eggs-4");
    putAway();
    EXPECT_FALSE(screen->IsBusy() || screen->IsShowing() || isTold());
}

TEST_F(Eggs, OneEggGlowsAndIsSkippedWithOneNotice)
{
    enterOnline();
    open();
    player.tap("Pibo/Big");
    // One free draw is left, and the tap on One uses it up.
    ASSERT_EQ(today().DrawEggPibocoinRemainCount, 1);
    player.tap("Pibo/Sub/One");
    ASSERT_TRUE(waitFor([&] { return screen->IsShowing(); }, 20));
    EXPECT_EQ(today().DrawEggPibocoinRemainCount, 0);
    engine.run(3);
    savePicture("egg-1");
    engine.run(1);
    savePicture("egg-2");
    // Skipping must bring the notice at once: no frame is played between the tap and the check.
    player.tap("View/Skip");
    EXPECT_TRUE(isTold());
    putAway();
    // Long enough for the skipped show to have run out, had it gone on unseen and ended with a
    // notice of its own.
    engine.run(7);
    EXPECT_FALSE(isTold()) << "and no second one";

    // Whoever leaves in the middle gets his notice at once.
    player.tap("Pibo/Sub/One");
    ASSERT_TRUE(waitFor([&] { return screen->IsShowing(); }));
    UIMiddlePanel::Instance()->BackToLastPanel();
    ASSERT_TRUE(arrives("IndexPanel"));
    EXPECT_TRUE(isTold());
    EXPECT_FALSE(screen->IsShowing());
    putAway();
    // Leaving must also free the screen, or no further draw could be started.
    EXPECT_FALSE(screen->IsBusy());
}

TEST_F(Eggs, SomebodyRareComesInPersonUntilAFingerGoesOn)
{
    enterOnline();
    // Before open(), so that the screen is built when the trials are over.
    expectSomebodyRare(ResourceDataEnum::CHAR);
    open();
    SceneObject& guest = *screen->object().findChild("View/Guest");
    // The guest can be active before the figure stands, and only a standing figure is tapped here.
    const auto stands = [&] { return guest.isActive() && guest.findChild("Stand")->isActive(); };
    player.tap("Pibo/Big");
    player.tap("Pibo/Sub/Ten");
    ASSERT_TRUE(waitFor([&] { return stands(); }, 20));
    savePicture("egg-guest");
    // The tap sends away only the guest. The notice waits until the remaining eggs have been
    // shown.
    player.tap("Guest/Stand");
    EXPECT_FALSE(stands());
    EXPECT_FALSE(isTold()) << "the others follow";
    ASSERT_TRUE(waitFor([&] { return isTold(); }, 4));
    putAway();

    expectSomebodyRare(ResourceDataEnum::PILOT);
    player.tap("Pibo/Sub/One");
    // Here it is enough that the guest has begun to appear: skipping must remove him at any stage,
    // and he may not come back later.
    ASSERT_TRUE(waitFor([&] { return guest.isActive(); }, 20));
    player.tap("View/Skip");
    EXPECT_TRUE(isTold());
    EXPECT_FALSE(guest.isActive());
    putAway();
    engine.run(8);
    EXPECT_FALSE(guest.isActive() || isTold());
}

TEST_F(Eggs, TheSecondFreeOneTakesTenMinutes)
{
    enterOnline();
    // True only if the server answered in time and agreed; a refusal gives false.
    const auto draws = [&] {
        Sending<CmdDrawEgg> free;
        free->DrawType = "cash";
        free->IsFreeDraw = true;
        free->DrawCount = 1;
        free.send();
        return waitFor([&] { return free.done(); }) && !free.failed();
    };
    EXPECT_TRUE(draws());
    EXPECT_FALSE(draws());
    // Exactly ten minutes are enough for the next free draw.
    device.utc += std::chrono::minutes(10);
    EXPECT_TRUE(draws());
}

TEST_F(Eggs, FreeOnesComeBackWithTheDayWhileOneWaits)
{
    enterOnline();
    open();
    // Emptied on the server and in the client, so that the 1 expected below can only come from the
    // new day.
    server.realm.account(::player().Id)->record("PlayerDailyInfo").set("DrawEggPibocoinRemainCount", 0);
    today().DrawEggPibocoinRemainCount = 0;
    state().TimedDrawEggDataList.clear(); // as after the last season
    // Moves the calendar forward by the whole seconds left until the reset: with five hours to go,
    // by 18000. The client is then told the server's new time, for its own reckoning would not
    // notice the jump.
    device.utc += std::chrono::seconds(int64_t((*readServerDate(today().NextResetTime) - serverTime()).totalSeconds()));
    state().setServerTime(server.realm.now());
    EXPECT_TRUE(waitFor([] { return today().DrawEggPibocoinRemainCount == 1; }, 8));
    EXPECT_TRUE(state().EnergyPurchaseData->IsRunning()) << "the events of the day have come, too";
    EXPECT_FALSE(state().TimedDrawEggDataList.empty());
    EXPECT_TRUE(sees(say(UIText::FREE_EGGS_LEFT, 1, 1)));
}

TEST_F(Eggs, AHomeThatStaysOpenOverNightCallsToThoseOfTheMorning)
{
    server.realm.newbies = true; // without tickets
    enterOnline();
    skipLessons();
    // No free draw may be left on either side, or the dot would be lit before the day changes.
    for (const char* free : {"DrawEggCashRemainCount", "DrawEggPibocoinRemainCount"})
        server.realm.account(::player().Id)->record("PlayerDailyInfo").set(free, 0);
    today().DrawEggCashRemainCount = today().DrawEggPibocoinRemainCount = 0;
    // Stops five seconds short of the reset. The home opens on the old day with its dot off, and
    // the day changes while it stands open.
    device.utc +=
        std::chrono::seconds(int64_t((*readServerDate(today().NextResetTime) - serverTime()).totalSeconds()) - 5);
    state().setServerTime(server.realm.now());
    openHub();
    const SceneObject& dot = *World::current().find("Hub")->findChild("Screens/IndexPanel/Home/Bar/Eggs/News");
    engine.run(0.5);
    EXPECT_FALSE(dot.isOn());
    EXPECT_TRUE(waitFor([&] { return dot.isOn(); }, 20));
}

TEST_F(Eggs, AFightThatEndsInANewDayDoesNotKeepItsEventsAway)
{
    enterOnline();
    open();
    device.utc += std::chrono::seconds(int64_t((*readServerDate(today().NextResetTime) - serverTime()).totalSeconds()));
    Account& known = *server.realm.account(::player().Id);
    // The server has already moved this account to the new day, and the client takes over only the
    // new reset time. Waiting for that time to pass would therefore not tell it that the day's
    // events are still the old ones.
    server.realm.pass(known);
    today().NextResetTime = known.about("PlayerDailyInfo").text("NextResetTime"); // from the fight's reply
    state().setServerTime(server.realm.now() + 1);
    EXPECT_FALSE(state().EnergyPurchaseData->IsRunning());
    EXPECT_TRUE(waitFor([] { return state().EnergyPurchaseData->IsRunning(); }, 8));
}

TEST_F(Eggs, WithoutAServerTheyAreFreeAndTheirPrizesAreKept)
{
    enterAlone();
    open();
    ::player().Cash = 449999;
    // Emptied so that no ticket can pay in place of cash.
    account().itemGroup.InitList();
    screen->UpdateDisplay();
    player.tap("Cash/Big");
    player.tap("Cash/Sub/Ten");
    expectNotice(say(PopupText::CASH_SHORT));
    ::player().Cash = 450000;
    const int shards = account().GetUnitInfo(1003)->ShardCount;
    player.tap("Cash/Sub/Ten");
    ASSERT_TRUE(waitFor([&] { return screen->IsShowing(); }, 20));
    player.tap("View/Skip");
    putAway();
    const int won = account().GetUnitInfo(1003)->ShardCount - shards;
    // Ten equal prizes of at least two shards each make 20 or more, in steps of ten.
    EXPECT_GE(won, 20);
    EXPECT_EQ(won % 10, 0) << "ten times the same";
    // The cash must be there for the draw to start, but without a server it isn't taken.
    EXPECT_EQ(::player().Cash, 450000);
}

TEST_F(Eggs, TheButtonSaysWhatAnEggCostsNow)
{
    enterAlone();
    NetDailyStatusInfo& day = today();
    // Noon, with 15 hours to the reset, which makes the 900 minutes of the last case.
    state().ServerDateTime = Date(2026, 5, 4, 12);
    state().NextResetTimeSpan = Span::ofHours(15);
    const auto minutes = [](Date time) { return int((time - serverTime()).totalMinutes()); };
    struct {
        int left;
        const char* last;
        int wait;
    } const cases[] = {{5, "2026-05-04 11:59:00", -1},
                       {4, "2026-05-04 11:55:00", 5},
                       {1, "2026-05-04 11:50:00", 0},
                       {3, "", 0},
                       {3, "soon", 0},
                       {0, "2026-05-04 08:00:00", 900}};
    // With all five left the last time itself is returned, one minute ago. After that ten minutes
    // are added: 11:55 gives 12:05, five minutes from now. An empty or unreadable time means no
    // wait, and with none left it is the reset that counts.
    for (const auto& [left, last, wait] : cases) {
        day.DrawEggCashRemainCount = left;
        day.LastDrawEggCashTime = last;
        EXPECT_EQ(minutes(today().GetNextFreeCashDrawEggTime()), wait) << left << " " << last;
    }
    day.DrawEggPibocoinRemainCount = 1;
    account().itemGroup.InitList();
    open();
    player.tap("Pibo/Big");
    engine.run(0.1);
    EXPECT_TRUE(sees(say(UIText::FREE_EGGS_LEFT, 1, 1)));
    day.DrawEggPibocoinRemainCount = 0; // the screen has not seen it yet
    ::player().Pibocoin = 300;
    // The button still promised a free egg, so this tap must not spend the 300 coins. With 299 the
    // next tap finds one too few.
    player.tap("Pibo/Sub/One");
    EXPECT_FALSE(screen->IsBusy()) << "it only says what it costs";
    ::player().Pibocoin = 299;
    player.tap("Pibo/Sub/One");
    expectNotice(say(PopupText::PIBO_SHORT));

    // After 19 draws the next is the twentieth, again a tenth. infoUpdated() passes the change on,
    // and the text is expected without a frame in between.
    account().statusInfo.PibocoinDrawEggCount = 19;
    account().statusInfo.infoUpdated();
    EXPECT_TRUE(sees(say(UIText::LUCKY_TENTH_NOW)));
    state().EventDrawEggDataList.resize(1);
    // The event runs from an hour before the noon set above until 14:00 of the next day.
    state().EventDrawEggDataList[0].StartTime = "2026-05-04 11:00:00";
    state().EventDrawEggDataList[0].EndTime = "2026-05-05 14:00:00";
    // The title follows the clock while the screen stays open, so a little over a second is played
    // before each look.
    engine.run(1.1);
    EXPECT_TRUE(sees(say(PanelTitleText::EGG_EVENT)));
    state().ServerDateTime = Date(2026, 5, 5, 14);
    engine.run(1.1);
    EXPECT_FALSE(sees(say(PanelTitleText::EGG_EVENT)));
}
