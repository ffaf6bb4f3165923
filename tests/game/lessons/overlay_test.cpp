/*
 * Tests the layer that lessons lay over the hub: it blocks the screen, shows a message and puts a
 * copy of the wanted control over the real one. The tests call the guide's methods directly, so no
 * lesson's own steps get in the way. Its messages are tasks that run on while the engine runs, so
 * a test starts one, lets some time pass, taps and then looks at the handle or the screen.
 * Handlers of real controls are replaced where a press would otherwise change the page.
 */
#include "newcomer_test.h"

#include "engine/device/files.h"
#include "engine/input/input.h"
#include "engine/render/image.h"
#include "engine/ui/canvas.h"
#include "engine/ui/rect.h"
#include "engine/ui/toggle.h"
#include "game/lessons/ui_tutor_main_scene.h"

namespace {
// The lesson overlay over the hub, without a lesson of the game.
class Overlay : public NewcomerTest {
protected:
    void SetUp() override
    {
        enterAlone();
        // Switched on by hand, as no lesson does it here.
        lessons()->setOn(true);
        guide = lessons()->get<UITutorMainScene>();
    }
    template<class Control>
    static Control& real(const char* path)
    {
        // The control must exist, since the pointer is followed without a check.
        return *Player::find(path).get<Control>();
    }
    // Turns two opposite corners into screen units, so that controls under different parents can
    // be compared.
    static Rectangle onScreen(const SceneObject& object)
    {
        const UIRect& rect = *UIRect::of(object);
        const Rectangle area = rect.area();
        const Vector2 low = UICanvas::toScreen(rect, {area.x, area.y}),
                      high = UICanvas::toScreen(rect, {area.x + area.width, area.y + area.height});
        return {low.x, low.y, high.x - low.x, high.y - low.y};
    }
    static Image pictureOf(const std::string& name)
    {
        return readPicture(readFile("build/pictures/" + name + ".png").value_or(""));
    }

    // Belongs to the scene and is set in SetUp(); the tests only borrow it.
    UITutorMainScene* guide = nullptr;
};
}

// The three sizes have the shapes 4:3, 16:9 and 20:9, so a copy that is placed right for one shape
// only is found out.
TEST_F(Overlay, ACopyLooksLikeTheControlAndStandsOverItOnEachScreen)
{
    for (const auto& [width, height] : {std::pair(1024, 768), {1280, 720}, {2400, 1080}}) {
        device.screen.width = width, device.screen.height = height;
        // The layout needs some frames to follow the new size before anything is measured or
        // saved.
        engine.run(0.2);
        auto& button = real<UIButton>("Home/Launch");
        savePicture("overlay_before", width, height);
        guide->ShowBlockLayer();
        UIButton& copy = guide->DuplicateTargetUIButton(button, true);
        engine.run(1);
        savePicture("overlay_copy", width, height);
        const Rectangle place = onScreen(button.object()), own = onScreen(copy.object());
        EXPECT_NEAR(place.x, own.x, 0.5) << width;
        EXPECT_NEAR(place.y, own.y, 0.5) << width;
        EXPECT_NEAR(place.width, own.width, 0.5) << width;
        // The left half, where no hand points.
        const Image before = pictureOf("overlay_before"), after = pictureOf("overlay_copy");
        int different = 0;
        for (int y = int(place.y) + 8; y < int(place.y + place.height) - 8; ++y)
            for (int x = int(place.x) + 8; x < int(place.x + place.width / 3); ++x) {
                // Screen y counts from the bottom and picture rows from the top, hence the turn,
                // with four bytes to a pixel. At 1280 by 720, x = 100 and y = 0 give (719 * 1280 +
                // 100) * 4 = 3681680. The first byte of the pixel is compared, and a difference up
                // to 12 is let pass.
                const size_t at = (size_t(height - 1 - y) * size_t(width) + size_t(x)) * 4;
                different += std::abs(before.pixels[at] - after.pixels[at]) > 12;
            }
        EXPECT_LT(different, 20) << width;
        // The copy and the block must go before the next round, or they would be in its first
        // picture.
        copy.object().destroy();
        guide->HideBlockLayer();
        engine.run(0.1);
    }
}

TEST_F(Overlay, APressRunsTheRealHandlersOnceAndFirst)
{
    std::vector<std::string> heard;
    auto& button = real<UIButton>("Home/Launch");
    // A fresh event drops the hub's own handlers, so the press is only noted and the hub stays
    // where it is.
    button.onClick = std::make_shared<Event<>>();
    button.onClick->add([&] { heard.push_back("real"); });
    guide->EnableBGButton();
    guide->start(guide->ShowBlockMessageWithTargetButton(Says::ROUTE_MAP, &button, true));
    engine.run(0.2);
    EXPECT_THROW(player.tap("Home/Launch"), std::exception) << "it lies below";
    EXPECT_THROW(player.tap("Home/Modes"), std::exception);
    // Added after the copy was made, and yet the real handlers must be heard first.
    lessons()->findChild("Shown")->child(0)->get<UIButton>()->onClick->add([&] { heard.push_back("copy"); });
    player.tap("Shown/Launch");
    EXPECT_EQ(heard, (std::vector<std::string>{"real", "copy"}));
    engine.run(0.1);
    EXPECT_FALSE(sees(say(Says::ROUTE_MAP)));

    // The same by keys alone.
    heard.clear();
    guide->start(guide->ShowBlockMessageWithTargetButton(Says::ROUTE_MAP, &button, true));
    engine.run(0.2);
    // Without touch and with a mouse the control can be reached by keys. The new copy lacks the
    // extra handler, so a single "real" is expected.
    input().setHasTouch(false), input().setHasMouse(true);
    engine.run(0.1);
    for (const bool isDown : {true, false}) {
        input().pressKey("Return", isDown);
        engine.run(0.1);
    }
    EXPECT_EQ(heard, std::vector<std::string>{"real"});
}

TEST_F(Overlay, ATabTurnsThePageAndNotItself)
{
    guide->DisableBGButton();
    go("Launch", "StagePanel");
    auto &day = real<UIToggle>("Modes/Day"), &night = real<UIToggle>("Modes/Night");
    std::vector<bool> told;
    // With the hub's handler replaced, nothing turns the page. The real tabs must then keep their
    // state, which shows that the copy passes on the wish and does not switch the tab itself.
    night.onChange = std::make_shared<Event<bool>>();
    night.onChange->add([&](bool isOn) { told.push_back(isOn); });
    guide->start(guide->ShowBlockMessageWithTargetToggle(Says::TURN_TO_NIGHT, &night, true));
    engine.run(0.2);
    player.tap("Shown/Night");
    EXPECT_EQ(told, std::vector<bool>{true});
    EXPECT_TRUE(day.isOn());
    EXPECT_FALSE(night.isOn());
}

TEST_F(Overlay, NobodyIsStuckBeforeAControlThatGoesAway)
{
    guide->EnableBGButton();
    // A second button is made to be destroyed, so the hub keeps its own.
    SceneObject& passing = SceneObject::copy(Player::find("Home/Modes"), *Player::find("Home/Modes").parent());
    const TaskHandle message =
        guide->start(guide->ShowBlockMessageWithTargetButton(Says::OTHER_BATTLES, passing.get<UIButton>(), true));
    engine.run(0.2);
    EXPECT_FALSE(message.done());
    // The error must be announced before the button goes, since it is reported while the engine
    // runs afterwards.
    expectError("has gone");
    passing.destroy();
    engine.run(0.2);
    EXPECT_TRUE(message.done());

    // Somebody speaks: the first touches come too early.
    const TaskHandle speech = guide->start(guide->ShowPureBlockMessage(Says::PUT_IT_ON_THE_TEAM));
    engine.run(0.3);
    player.tap("Lessons/Beside");
    // The tap at 0.3 seconds is ignored, the one at about 0.7 counts. The fixture's goOn() waits
    // 0.6 seconds for the same reason.
    engine.run(0.4);
    EXPECT_FALSE(speech.done());
    player.tap("Lessons/Beside");
    engine.run(0.1);
    EXPECT_TRUE(speech.done());
}

TEST_F(Overlay, OnlyWhereATouchAnywhereLeadsOnAnArrowSaysSo)
{
    const SceneObject& speech = *lessons()->findChild("Speech");
    const SceneObject& arrow = *speech.findChild("GoOn");
    guide->start(guide->ShowPureBlockMessage(Says::PUT_IT_ON_THE_TEAM));
    engine.run(0.7);
    EXPECT_TRUE(arrow.isActive());
    // Ends the first message, so the arrow seen below can only belong to the second.
    player.tap("Lessons/Beside");
    engine.run(0.1);
    // This message waits for a certain control, so the arrow must be gone although the speaker's
    // box is still there.
    guide->start(guide->ShowBlockMessageWithTargetButton(Says::ROUTE_MAP, &real<UIButton>("Home/Launch")));
    engine.run(0.2);
    EXPECT_TRUE(speech.isActive());
    EXPECT_FALSE(arrow.isActive());
}
