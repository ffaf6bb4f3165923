#include "game/hub_test.h"

#include "engine/input/input.h"
#include "engine/ui/event_system.h"
#include "texts/PopupText.h"
#include "texts/UILabelText.h"

// A player who touches neither screen nor mouse.
struct Keys : HubTest {
    void press(const char* key)
    {
        input().pressKey(key, true);
        engine.step(1.0 / 60);
        input().pressKey(key, false);
        engine.run(0.6);
    }
    std::string lit()
    {
        const SceneObject* selected = UIEventSystem::current()->selected();
        return selected ? selected->name() : "";
    }
};

TEST_F(Keys, LeadFromTheHomeScreenToTheRoadAndThroughADialog)
{
    enterAlone();
    press("Down"); // only shows where one is
    EXPECT_EQ(lit(), "Launch");
    savePicture("keys_home");
    press("Return");
    ASSERT_TRUE(arrives("StagePanel"));

    popups().ConfirmOk("Sure?", {}, {});
    engine.run(0.6);
    press("Right");
    EXPECT_EQ(lit(), "Ok") << "not what lies under the dialog";
    press("Escape");
    EXPECT_FALSE(popups().IsAnyPopupDispay()) << "it takes the key for itself: nobody asks whether to leave";
    EXPECT_EQ(shown(), "StagePanel");
    press("Escape");
    EXPECT_TRUE(sees(say(PopupText::LEAVE_GAME)));
}

TEST_F(Keys, PutAwayWhatAnyTouchWould)
{
    enterAlone();
    const std::string title = say(UILabelText::LEVEL_UP_TITLE);
    for (const char* key : {"Return", "Escape"}) {
        ::player().Level += 1;
        ::player().infoUpdated();
        ASSERT_TRUE(waitFor([&] { return sees(title); }, 3));
        engine.run(1); // it is seen first
        press(key);
        if (sees(title)) press(key); // the first push may only show where one is
        EXPECT_FALSE(sees(title)) << key;
        EXPECT_FALSE(popups().IsAnyPopupDispay()) << key;
        engine.run(1);
    }
}
