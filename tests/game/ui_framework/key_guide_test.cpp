/*
 * Walks through the hub with keys and a gamepad alone and checks what is selected after each step.
 * The event system holds the one selected control, and KeyWay decides which control lies next in a
 * direction. Most tests press a key, let the page settle and compare the selected name or the
 * shown panel. The last one wanders at random and compares what the keys can reach with what can
 * be pressed.
 */
#include "game/hub_test.h"

#include "engine/input/input.h"
#include "engine/ui/control.h"
#include "engine/ui/event_system.h"
#include "engine/ui/key_way.h"
#include "game/ui/framework/tutor_mode.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "texts/PopupText.h"
#include "texts/UILabelText.h"

#include <random>
#include <set>

// A player who touches neither screen nor mouse.
struct Keys : HubTest {
    void press(const char* key)
    {
        input().pressKey(key, true);
        engine.run(0.1);
        input().pressKey(key, false);
        // This gives a page or dialog that the key has opened or closed time to settle before
        // anybody looks at the selection.
        engine.run(0.8);
    }
    static SceneObject* selected() { return UIEventSystem::current()->selected(); }
    static std::string lit() { return selected() ? selected()->name() : ""; }

    // Follows the keys in all four directions from the selected control until nothing new turns
    // up. Something with a UIControl must be selected before the call.
    std::set<UIControl*> reachable()
    {
        std::set<UIControl*> reached;
        std::vector<UIControl*> next{selected()->get<UIControl>()};
        while (!next.empty()) {
            UIControl* from = next.back();
            next.pop_back();
            // A control that is already in the set is not followed again, which ends the walk
            // where ways lead in circles.
            if (!reached.insert(from).second) continue;
            for (const Vector2 way : {Vector2(1, 0), Vector2(-1, 0), Vector2(0, 1), Vector2(0, -1)})
                if (UIControl* to = KeyWay::next(*from, way)) next.push_back(to);
        }
        return reached;
    }
};

TEST_F(Keys, LeadFromTheHomeScreenToTheRoadAndThroughADialog)
{
    enterAlone();
    press("Down"); // the first push only selects a control
    EXPECT_EQ(lit(), "Launch");
    savePicture("keys_home");
    press("Return");
    ASSERT_TRUE(arrives("StagePanel"));
    engine.run(0.6);
    // The selection has to come back to this control once the dialog is gone.
    const std::string there = lit();
    EXPECT_TRUE(selected()->get<UIControl>()->isInReach()) << "it is lit on the next page, too";

    popups().ConfirmOk("Sure?", {}, {});
    engine.run(0.8);
    EXPECT_EQ(lit(), "Ok") << "not what lies under the dialog";
    press("Escape");
    EXPECT_FALSE(popups().IsAnyPopupDispay()) << "it takes the key for itself: nobody asks whether to leave";
    EXPECT_EQ(shown(), "StagePanel");
    EXPECT_EQ(lit(), there);
    press("Escape");
    EXPECT_TRUE(arrives("IndexPanel"));
    engine.run(0.6);
    EXPECT_EQ(lit(), "Launch") << "where one came from";
    press("Escape");
    EXPECT_TRUE(sees(say(PopupText::LEAVE_GAME)));
}

TEST_F(Keys, PressAtOnceWhereThereIsNoChoice)
{
    GameConfig::EnableOnlineMode = false;
    openScene("Tarvex_LoginScene");
    ASSERT_TRUE(waitFor([] { return sees(say(UILabelText::TAP_TO_START)); }));
    engine.run(1);
    press("Return");
    waitForHub();

    player.tap("Launch");
    ASSERT_TRUE(arrives("StagePanel"));
    // With its single button there is nothing to choose, so the first Return already presses it.
    popups().ConfirmCustom("Done.", "Ok", {});
    engine.run(0.8);
    press("Return");
    EXPECT_FALSE(popups().IsAnyPopupDispay());

    player.tap("TitleBar/Back");
    ASSERT_TRUE(arrives("IndexPanel"));
    press("Return");
    EXPECT_EQ(shown(), "IndexPanel") << "among several, the first key only selects one";
}

TEST_F(Keys, OfAGamepadLeadTheSameWay)
{
    // The stick is held for 0.12 seconds, short enough to count as one step, and then returns
    // almost to the middle. The remaining 0.05 must not count as a push.
    const auto push = [this](float x, float y) {
        input().moveStick("LeftX", x);
        input().moveStick("LeftY", y);
        engine.run(0.12);
        input().moveStick("LeftX", 0.05f); // a worn stick that doesn't rest at 0
        input().moveStick("LeftY", 0);
        engine.run(0.8);
    };
    enterAlone();
    // Three tenths of the way is still too little to select anything.
    push(0, -0.3f);
    EXPECT_EQ(lit(), "") << "not yet a push";
    push(0, -1);
    EXPECT_EQ(lit(), "Launch");
    push(0, 1);
    EXPECT_EQ(lit(), "Modes") << "one push, one step";
    push(0, -1);
    press("PadA");
    ASSERT_TRUE(arrives("StagePanel"));
    press("PadB");
    EXPECT_TRUE(arrives("IndexPanel"));
    EXPECT_EQ(lit(), "Launch");
}

TEST_F(Keys, PutAwayWhatAnyTouchWould)
{
    enterAlone();
    const std::string title = say(UILabelText::LEVEL_UP_TITLE);
    for (const char* key : {"Return", "Escape"}) {
        ::player().Level += 1;
        ::player().infoUpdated();
        ASSERT_TRUE(waitFor([&] { return sees(title); }, 3));
        engine.run(1); // a control must be visible for a moment before it can be pressed
        // Either key has to put the message away, just as a touch would.
        press(key);
        if (sees(title)) press(key); // the first push may only select a control
        EXPECT_FALSE(sees(title)) << key;
        EXPECT_FALSE(popups().IsAnyPopupDispay()) << key;
        engine.run(1);
    }
}

TEST_F(Keys, BuyNothingByAPressTooMany)
{
    enterAlone();
    press("Down");
    SceneObject& offer = *World::current().find("Hub")->findChild("TimedGift"); // it comes by itself
    // The offer is switched on by hand, so the test need not wait for it. It must select its Close
    // button, so that a hasty Return shuts it and buys nothing.
    offer.setOn(true);
    engine.run(1.5);
    EXPECT_EQ(lit(), "Close");
    press("Return");
    EXPECT_FALSE(offer.isActive());
}

TEST_F(Keys, BeginANewPageAtWhatItIsAboutAlsoAfterAShortWait)
{
    const auto light = [this](const char* name) {
        UIEventSystem::current()->select(&Player::find(name));
        engine.run(0.1);
    };
    enterAlone();
    go("Modes", "SearchPanel");
    press("Down");
    light("TitleBar/Back");
    // The input is blocked for a tenth of a second only. The selection must survive that and not
    // jump to where a new page would begin.
    popups().PopupBlockInput(false);
    engine.run(0.1);
    popups().HideBlockInput();
    engine.run(0.5);
    EXPECT_EQ(lit(), "Back");
    light("Cards/Arena");
    press("Return");
    ASSERT_TRUE(arrives("ColiseumPanel"));
    engine.run(0.6);
    // The new page must not begin at its back button.
    EXPECT_NE(lit(), "Back");
}

TEST_F(Keys, ComeToTheCountersOnlyFromBelowAndLeaveThemWithThePage)
{
    enterAlone();
    go("Bar/Units", "TarvexListPanel");
    engine.run(0.6);
    const SceneObject& counters = Player::find("TopBar");
    for (const UIControl* stop : KeyWay::stops())
        for (const float way : {-1.0f, 1.0f}) {
            // Stops outside the middle panel are left out, since the counters may lead to one
            // another.
            const bool isOnPage = stop->object().getAbove<UIMiddlePanel>();
            const UIControl* next = isOnPage ? KeyWay::next(*stop, {way, 0}) : nullptr;
            EXPECT_FALSE(next && next->object().isBelow(counters)) << stop->object().path();
        }
    press("Down");
    // A counter is selected on purpose, to see that the selection does not stay there when the
    // page is left.
    UIEventSystem::current()->select(&Player::find("Cash/Plus"));
    engine.run(0.1);
    press("Escape");
    ASSERT_TRUE(arrives("IndexPanel"));
    engine.run(0.6);
    EXPECT_TRUE(selected() && !selected()->isBelow(counters)) << "a push would buy something";
}

TEST_F(Keys, LeaveThePresentsToWhichALessonHasLed)
{
    enterAlone();
    player.tap("Events/EventCenter");
    engine.run(1);
    const SceneObject& presents = *Player::find("EventCenter/Close").parent();
    // The flag is static and would last beyond this test, so it is taken back at the end.
    UITutorSystem::InTutorMode = true;
    press("Escape");
    EXPECT_TRUE(waitFor([&] { return !presents.isActive(); }));
    UITutorSystem::InTutorMode = false;
}

// Random ways through the hub: keys reach every control that a finger can press, and "back" always leads back.
TEST_F(Keys, LeadToWhateverAFingerCanPress)
{
    enterAlone();
    // A fixed seed lets a failed walk be repeated.
    std::mt19937 random(5);
    std::set<std::string> tried;
    for (int step = 0; step < 400 && !HasFailure(); ++step) {
        // A press may have led out of the main scene, for instance into a fight.
        if (!engine.scenes().isOpen("Tarvex_MainScene")) openHub();
        std::vector<UIControl*> stops = KeyWay::stops();
        if (stops.empty()) {
            engine.run(0.5);
            continue;
        }
        press("Down");
        if (!selected() || !selected()->get<UIControl>()->isInReach()) continue; // something has just covered it
        // The push above ran the engine, so the controls may have changed and the earlier list is
        // no longer used.
        stops = KeyWay::stops();
        const std::set<UIControl*> reached = reachable();
        for (const UIControl* stop : stops)
            EXPECT_TRUE(reached.contains(const_cast<UIControl*>(stop))) << shown() << ": " << stop->object().path();
        // Each ninth step, from step 8 on, tries the way back instead. Away from the home page it
        // must not ask whether to leave the game.
        if (step % 9 == 8 && shown() != "IndexPanel") {
            press("Escape");
            EXPECT_FALSE(sees(say(PopupText::LEAVE_GAME))) << shown();
            continue;
        }
        std::shuffle(stops.begin(), stops.end(), random);
        // Controls whose names have not been tried move to the front and keep their shuffled
        // order, so the walk prefers what is new. Names are compared, not paths: buttons of the
        // same name on two pages count once.
        std::stable_partition(stops.begin(), stops.end(),
                              [&](const UIControl* stop) { return !tried.contains(stop->object().name()); });
        tried.insert(stops[0]->object().name());
        UIEventSystem::current()->select(&stops[0]->object());
        press("Return");
    }
    // This guards against a walk that found no fault only because it got stuck early.
    EXPECT_GT(tried.size(), 80u);
}
