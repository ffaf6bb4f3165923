/*
 * Puts touches and keys into the battle's controls, with no battle behind them, and compares the
 * commands that come out with an expected line of words. The constructor ties the events of
 * UISceneBattle to note(), which adds a word to the diary: + for a button that goes down, - for
 * one that is let go, and plain words for the stick and the ship. takeDiary() hands out the words
 * and empties the diary, so each check covers what has happened since the one before. The order of
 * the words counts as much as the words themselves.
 */
#include "game_test.h"

#include "engine/input/input.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/input_module.h"
#include "engine/ui/rect.h"
#include "game/battle/hud/battle_freeze.h"
#include "game/battle/hud/controls/input_mapper.h"
#include "game/battle/hud/controls/joystick.h"
#include "game/battle/hud/controls/skill_button.h"
#include "game/battle/minds/ui_scene_battle.h"
#include "game/tables/skills/skill_info.h"

// The controls of a battle, and a diary of the commands that they give to a machine.
class Controls : public GameTest {
protected:
    Controls()
    {
        SceneObject& events = SceneObject::make("Events");
        events.add<UIEventSystem>();
        events.add<UIMouseModule>();
        events.add<UITouchModule>().worksWithoutTouch = false;
        content.make("battle/hud/BattleHUD");
        // A fault in the loaded content fails the test here, with its full text, before it can
        // show as a puzzling diary.
        for (const Problem& problem : content.problems()) ADD_FAILURE() << problem.full();
        UISceneBattle& hub = *UISceneBattle::I();
        // Only the change between rest and movement is noted. From 0 to (0.5, 0) gives "walk", on
        // to (1, 0) gives nothing, and back to 0 gives "stand". The exchange also keeps the newest
        // value for the tests that look at it.
        hub.joystickValueChangedEvent.add([this](Vector2 value) {
            if ((std::exchange(m_Stick, value) == Vector2(0)) != (value == Vector2(0)))
                note(value == Vector2(0) ? "stand" : "walk");
        });
        // The tests flick to the right. Another direction leaves "flick?" in the diary, which then
        // matches no expectation.
        hub.joystickQuickDragEvent.add([](Vector2 way) { note(way.x > 0.9f ? "flick" : "flick?"); });
        listen(hub.attackButtonPressedEvent, "attack");
        listen(hub.skillOneButtonPressedEvent, "one");
        listen(hub.skillTwoButtonPressedEvent, "two");
        listen(hub.dashButtonPressedEvent, "dash");
        hub.shipSkillButtonPressedEvent.add([] { note("ship"); });
        // What the controls report while they start up is thrown away, so each test begins with an
        // empty diary.
        frame();
        takeDiary();
    }
    static void listen(UISceneBattle::ButtonStateChangedDelegate& event, const std::string& name)
    {
        // The name is copied into the handler, which outlives the string that was passed in.
        event.add([name](bool isPressed) { note((isPressed ? "+" : "-") + name); });
    }
    // Another canvas over the controls.
    static SceneObject& sheet()
    {
        SceneObject& sheet = SceneObject::make("Sheet");
        sheet.add<UICanvas>().setOrder(5);
        return sheet;
    }
    // One half of a key press. The key stays down until a second call lets it go.
    void key(std::string_view name, bool isDown)
    {
        input().pressKey(name, isDown);
        frame();
    }
    Vector2 m_Stick{0, 0};
};

TEST_F(Controls, AThumbOnTheStickAndTwoFingersOnButtonsDisturbNobody)
{
    const int attack = player.press("Attack"), thumb = player.press("Stick");
    player.move(thumb, {40, 0});
    const int skill = player.press("Skill1");
    EXPECT_EQ(takeDiary(), "+attack walk +one");
    player.lift(skill);
    player.tap("Skill2");
    player.tap("Stick"); // a second touch on the same stick
    EXPECT_EQ(takeDiary(), "-one +two -two");
    player.lift(attack);
    player.move(thumb, {-80, 0});
    EXPECT_LT(m_Stick.x, 0);
    // The thumb waits before it lifts, since a quick release would be heard as a flick.
    engine.run(0.2);
    player.lift(thumb);
    EXPECT_EQ(takeDiary(), "-attack stand");
    player.tap("Ship");
    EXPECT_EQ(takeDiary(), "ship");
}

TEST_F(Controls, AFlickIsNotASlowDrag)
{
    for (const auto& [seconds, heard] : {std::pair(0.08, "walk flick stand"), std::pair(0.2, "walk stand")}) {
        const int thumb = player.press("Stick");
        player.move(thumb, {60, 0});
        // The movement runs a frame of its own, so one sixtieth is taken off to let the drag last
        // as long as the table says.
        engine.run(seconds - 1 / 60.0);
        player.lift(thumb);
        EXPECT_EQ(takeDiary(), heard) << seconds;
    }
    // Last movement and release in one frame: the machine must not walk on.
    const int thumb = player.press("Stick");
    player.move(thumb, {60, 0});
    engine.run(0.2);
    // Given straight to the input, without a frame, so that the lift falls into the same one.
    input().touch(thumb, PointerStep::Kind::MOVE, {500, 300});
    player.lift(thumb);
    EXPECT_EQ(takeDiary(), "walk stand");
}

TEST_F(Controls, TheBaseFollowsTheFingerAndStopsInsideTheBorder)
{
    const UIRect& stick = *UIRect::of(Player::find("Stick"));
    const auto placeOf = [&](std::string_view part) {
        return Vector2(stick.object().findChild(part)->localPosition());
    };
    const int thumb = player.press("Stick");
    // Knob and base can be 58 apart at most. At 120 the base has to come after the finger, and the
    // value stays at its full length of 1.
    player.move(thumb, {120, 0});
    EXPECT_NEAR(glm::distance(placeOf("Base"), placeOf("Knob")), 58, 0.1);
    EXPECT_EQ(m_Stick, Vector2(1, 0));
    player.move(thumb, {900, 0});
    // The right edge of the stick's area. The knob stops there, however far the finger goes, and
    // the base stops 58 before it.
    const float border = stick.area().x + stick.area().width;
    EXPECT_NEAR(placeOf("Knob").x, border, 0.1);
    EXPECT_NEAR(placeOf("Base").x, border - 58, 0.1);
    player.lift(thumb);
    EXPECT_EQ(placeOf("Base"), Vector2(0));
}

TEST_F(Controls, ALessonLocksTheStickInTheMiddleOfADrag)
{
    auto& stick = *Player::find("Stick").get<JoystickSH>();
    stick.OnReleased.add([] { note("released"); });
    stick.OnValueChange.add([](Vector2 value) {
        if (value == Vector2(0)) note("zero");
    });
    const int thumb = player.press("Stick");
    player.move(thumb, {60, 0});
    takeDiary();
    stick.SetAllowControl(false);
    EXPECT_EQ(takeDiary(), "released stand zero");
    // The finger is still down when the stick is locked. Neither its movement nor its release may
    // be reported, not even later, when the stick is free again.
    player.move(thumb, {60, 0});
    player.lift(thumb);
    engine.run(0.1);
    stick.SetAllowControl(true);
    engine.run(0.1);
    EXPECT_EQ(takeDiary(), "");
}

TEST_F(Controls, WhatComesWhileControlIsOffIsLost)
{
    UISceneBattle& hub = *UISceneBattle::I();
    const int attack = player.press("Attack");
    hub.DisableControl();
    // A second call must not report the release again. The calls are not counted either: one
    // EnableControl() is enough to undo both.
    hub.DisableControl();
    EXPECT_EQ(takeDiary(), "+attack -attack");
    player.tap("Skill1");
    hub.EnableControl();
    EXPECT_EQ(takeDiary(), "");
    // The finger had been down all the time, so its lift is reported although a release was
    // already sent. Listeners have to bear a release without a press.
    player.lift(attack);
    EXPECT_EQ(takeDiary(), "-attack");

    UISceneBattle& newer = SceneObject::make("Another").add<UISceneBattle>();
    frame();
    EXPECT_EQ(UISceneBattle::I(), &newer);
}

TEST_F(Controls, KeysDoTheSameAsThumbsUntilAMenuComesOverThem)
{
    key("D", true);
    key("J", true);
    key("K", true);
    key("K", false);
    EXPECT_EQ(takeDiary(), "walk +attack +dash -dash");
    SceneObject& menu = sheet();
    SceneObject& cover = SceneObject::make("Cover", &menu);
    cover.add<UIImage>().rect().setSize({3000, 3000});
    // The keys are still down, but what they steer is covered now: both commands end in this frame
    // without a key being let go.
    frame();
    EXPECT_EQ(takeDiary(), "stand -attack");
    key("K", true);
    key("K", false);
    menu.setOn(false);
    // This frame is the first without the cover. D is still held and walks again, until it is let
    // go as well.
    key("J", false);
    key("D", false);
    engine.run(0.5);
    EXPECT_EQ(takeDiary(), "walk stand"); // J was pressed for something else

    // A boss's close-up hides the controls. Whoever holds attack strikes on afterwards.
    key("J", true);
    // Between Begin and End the same kind of sheet takes nothing away from a held key, so the
    // diary shows one press and no release.
    BattleFreeze::Begin(*UISceneBattle::I());
    menu.setOn(true);
    frame();
    menu.setOn(false);
    BattleFreeze::End(*UISceneBattle::I());
    frame();
    EXPECT_EQ(takeDiary(), "+attack");
    key("J", false);
    EXPECT_EQ(takeDiary(), "-attack");
}

TEST_F(GameTest, PlayersMayExchangeKeys)
{
    // A later entry for the same name wins, and the last one is read although its closing bracket
    // is missing. Dash therefore ends up as Nothing.
    device.preferences.set("InputMapper_button", "Attack=(Dash);Dash=(Attack);Dash=(Nothing");
    EXPECT_EQ(InputMapper::translateButton("Dash"), "Nothing");
    // K is the key for Dash, and Attack now listens to what Dash had.
    input().pressKey("K", true);
    frame();
    EXPECT_TRUE(InputMapper::GetButtonDown("Attack"));
    InputMapper::setTranslateButton("Skill1", "Skill2", true);
    EXPECT_EQ(InputMapper::ButtonMapStorage(), "Attack=(Dash);Dash=(Nothing);Skill1=(Skill2);");
    InputMapper::Names broken;
    // An entry without a name spoils the whole text: the good entry after it is not kept either.
    InputMapper::loadDictionary(broken, "=(Dash);Attack=(Dash);");
    EXPECT_TRUE(broken.empty());
}

TEST_F(Controls, ASkillRestsAfterItsUseAndAsksForPoints)
{
    SkillInfo& skill = SceneObject::make("Skill").add<SkillInfo>();
    skill.levelInfoArray.resize(2);
    skill.levelInfoArray[0].spCost = 30;
    auto& button = *Player::find("Skill1").get<SkillButton>();
    const auto isShown = [&](std::string_view part) { return button.object().findChild(part)->isActive(); };

    button.SetSkillInfo(&skill, 0, 12, 0);
    EXPECT_TRUE(isShown("Lock"));
    // 30 points less 15 percent are 25.5, which counts as 26. With 25 a tap does nothing, with 26
    // the button is ready.
    button.SetSkillInfo(&skill, 1, 12, 15); // 26 points
    EXPECT_FALSE(isShown("Lock"));
    button.SetNextSP(25);
    frame();
    player.tap("Skill1");
    EXPECT_EQ(takeDiary(), "");
    EXPECT_FALSE(isShown("Ready"));
    button.SetNextSP(26);
    frame();
    EXPECT_TRUE(isShown("Ready"));

    // Held when its cool-down begins: the release is reported later.
    const int finger = player.press("Skill1");
    button.StartCoolDown(2);
    frame();
    EXPECT_TRUE(sees("2"));
    player.lift(finger);
    EXPECT_EQ(takeDiary(), "+one");
    clocks().setScale(0); // a pause
    engine.run(3);
    EXPECT_TRUE(sees("2"));
    clocks().setScale(1);
    // The three seconds of the pause did not count, so the full two still have to pass. Only then
    // is the release handed on.
    engine.run(2.1);
    EXPECT_EQ(takeDiary(), "-one");
    EXPECT_FALSE(isShown("CoolDown/Shade"));
}

TEST_F(Controls, AFixedStickKnowsAFlickToo)
{
    auto& stick = *content.make("battle/hud/FixedStick", &sheet()).get<JoystickNormal>();
    stick.OnQuickDrag.add([](Vector2 way) { note(way == Vector2(1, 0) ? "flick" : "flick?"); });
    stick.OnValueChange.add([](Vector2 value) { note(value == Vector2(0) ? "zero" : "value"); });
    // A tap without movement reports the rest position once, and is no flick.
    player.tap("FixedStick");
    EXPECT_EQ(takeDiary(), "zero");
    engine.run(0.1);
    EXPECT_EQ(takeDiary(), "");
    const int finger = player.press("FixedStick");
    player.move(finger, {40, 0});
    player.lift(finger);
    EXPECT_EQ(takeDiary(), "value flick zero");
}
