/*
 * Drives a whole battle with taps, held fingers and keys, and checks what the battle and its
 * controls make of them. The fixture chooses the team, opens the scene and hands over while the
 * battle is still STARTING; begin() then waits until it is RUNNING. Input goes in through player
 * or key(), and results are read from the BattleManager or from objects that are looked up by
 * name. Such a lookup throws when there is nothing to find, and several tests use that to show
 * that something is absent.
 */
#include "game_test.h"

#include "engine/device/settings.h"
#include "engine/input/input.h"
#include "engine/render/camera.h"
#include "engine/time/clocks.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "engine/ui/rect.h"
#include "game/account/roster/net_ship_info.h"
#include "game/account/runtime_data_manager.h"
#include "game/battle/hud/battle_freeze.h"
#include "game/battle/hud/controls/skill_button.h"
#include "game/battle/modes/battle_manager.h"
#include "game/battle/units/attributes/unit_attrib_cpn.h"
#include "game/battle/units/unit.h"
#include "game/battle/units/unit_team.h"
#include "game/core/config/game_config_manager.h"
#include "game/tables/skills/skill_info.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/units/unit_info.h"
#include "texts/UILabelText.h"

// The first stage, played with two machines through the controls on the screen.
class StageFight : public GameTest {
protected:
    StageFight()
    {
        // The team is chosen before the scene opens, so that the battle starts with these two as
        // Member1 and Member2.
        settings().set("battle_team", "1003 1004");
        openScene("Battle");
        EXPECT_TRUE(
            waitFor([] { return BattleManager::I() && BattleManager::I()->m_GameState == BattleState::STARTING; }));
        // The ship joins while the battle is still starting. The test of the ship's button needs
        // it.
        auto ship = std::make_shared<NetShipInfo>();
        ship->ShipInfoId = 5001;
        ship->Level = 20;
        RuntimeDataManager::I()->battleShipArray = {ship};
    }
    static BattleManager& battle() { return *BattleManager::I(); }
    void begin()
    {
        EXPECT_TRUE(waitFor([] { return battle().m_GameState == BattleState::RUNNING; }));
    }
    static SkillButton& button(std::string_view name) { return *Player::find(name).get<SkillButton>(); }
    // Press and release get a frame each. Without the frame between them both would fall together,
    // and whoever looks once a frame could miss the key.
    void key(std::string_view name)
    {
        input().pressKey(name, true);
        frame();
        input().pressKey(name, false);
        frame();
    }
};

TEST_F(StageFight, ThePlaceIsNamedFirstAndThenTheTimeRuns)
{
    const std::string name = RuntimeDataManager::I()->battleStageInfo->DisplayName();
    EXPECT_TRUE(waitFor([&] { return sees(name); }));
    EXPECT_EQ(battle().m_GameState, BattleState::STARTING);
    EXPECT_ANY_THROW(Player::find("Timer/Face/Ground")) << "no empty clock";
    begin();
    const int limit = battle().battleLimitDuration;
    // After half a second limit - 0.5 seconds are left. The clock drops the fraction, so it reads
    // limit - 1.
    engine.run(0.5);
    EXPECT_FALSE(sees(name));
    EXPECT_TRUE(sees(":" + std::to_string(limit - 1)));

    // In a room each wave gives new time, in the middle of the battle.
    SceneObject& sheet = SceneObject::make("Sheet");
    sheet.add<UICanvas>().setOrder(50);
    content.make("battle/hud/CountDown", &sheet);
    frame();
    EXPECT_EQ(Player::find("CountDown/Seconds").get<UILabel>()->text(), "0") << "until a count-down begins";
    // Of the 100 seconds given next, 30.5 have passed. The 69.5 that are left are shown as 70.
    battle().setBattleDuration(30.5f);
    battle().battleStartCountDownTimeEvent(100);
    EXPECT_TRUE(sees("70"));

    const UIImage& ground = *Player::find("Timer/Face/Ground").get<UIImage>();
    const Ref<Sprite> calm = ground.sprite();
    // 89.98 of 100 seconds leave 10.02, and the clock keeps its calm ground. A tenth of a second
    // later 9.92 are left: the ground changes and the clock reads 009.
    battle().setBattleDuration(89.98f);
    frame();
    EXPECT_EQ(ground.sprite(), calm);
    engine.run(0.1);
    EXPECT_NE(ground.sprite(), calm);
    EXPECT_TRUE(sees(":009"));
}

TEST_F(StageFight, AnotherMachineBringsItsOwnButtons)
{
    begin();
    // Kept as a reference to the machine itself, because m_ControlUnit names another one after the
    // change.
    Unit& first = *battle().m_ControlUnit;
    EXPECT_EQ(button("Skill1").skillInfo(), first.charInfo()->skillAttacks[0].get());
    player.tap("Skill1");
    EXPECT_TRUE(waitFor([] { return button("Skill1").object().findChild("CoolDown/Count")->isActive(); }, 1));
    EXPECT_EQ(first.LatestActionEnum(), ActionEnum::SKILL_ATTACK);

    EXPECT_THROW(Player::find("Member3"), std::runtime_error); // a party of two
    // The handler stays for the rest of the test, so the way back to Member1 is checked by it as
    // well.
    battle().controlUnitChangedEvent.add([](Unit*, Unit*) {    // the buttons have changed by now, with their pictures
        EXPECT_TRUE(Player::find("Skill1/Icon/Skill").get<UIPicture>()->texture());
    });
    player.tap("Member2"); // replaces the other one when its attack has ended
    EXPECT_TRUE(waitFor([&] { return battle().m_ControlUnit != &first; }));
    EXPECT_EQ(button("Skill1").skillInfo(), battle().m_ControlUnit->charInfo()->skillAttacks[0].get());
    // A cool-down belongs to the machine and not to the button: the second machine has none, and
    // the count of the first is there again when it returns at the end.
    EXPECT_FALSE(button("Skill1").object().findChild("CoolDown/Count")->isActive());
    EXPECT_TRUE(button("Skill1").isInteractable());

    battle().m_ControlUnit->attrib().setCurSp(0);
    frame();
    EXPECT_FALSE(button("Skill1").isInteractable());
    // The cover hangs beside the member buttons and is large enough to lie over them. A key for a
    // button is held up by it just as a finger would be.
    SceneObject& lesson = SceneObject::make("Lesson", Player::find("Member1").parent());
    lesson.add<UIImage>().rect().setSize({1000, 1000});
    frame();
    key("1");
    EXPECT_NE(battle().m_ControlUnit, &first) << "nothing is pressed through what lies over it";
    lesson.destroy();
    // The cover has to be gone from the picture before the key is tried again, hence the frame.
    frame();
    key("1");
    EXPECT_EQ(battle().m_ControlUnit, &first);
    EXPECT_TRUE(Player::find("Member1/Chosen").isActive());
    EXPECT_TRUE(button("Skill1").object().findChild("CoolDown/Count")->isActive());
}

TEST_F(StageFight, AHeldAttackMakesWayForAnotherMachineWhichGoesOnWithIt)
{
    begin();
    const Ref<Unit> first = battle().m_ControlUnit;
    // This finger stays down until the end, while the tap on Member2 comes from another one. The
    // new machine must therefore take up the attack without a new press.
    const int finger = player.press("Attack");
    engine.run(1);
    player.tap("Member2");
    EXPECT_TRUE(waitFor([&] { return battle().m_ControlUnit != first; }, 2));
    EXPECT_TRUE(waitFor([&] { return battle().m_ControlUnit->LatestActionEnum() == ActionEnum::MELEE_ATTACK; }, 1));
    player.lift(finger);
    EXPECT_TRUE(waitFor([&] { return battle().m_ControlUnit->LatestActionEnum() == ActionEnum::IDLE; }, 2));
}

TEST_F(StageFight, ADecidedBattleHasNoMenu)
{
    begin();
    // The state is set by hand, as if the last enemy had just fallen. Pause must leave it alone,
    // and since no menu opens, there is no way to leave that could be tapped.
    battle().m_GameState = BattleState::PRE_WINNING;
    player.tap("Controls/Pause");
    EXPECT_EQ(battle().m_GameState, BattleState::PRE_WINNING);
    EXPECT_THROW(player.tap("Ways/Leave"), std::runtime_error);
}

TEST_F(StageFight, TheMenuHoldsTheBattleAndTheKeysUntilItCloses)
{
    begin();
    key("Escape");
    EXPECT_EQ(battle().m_GameState, BattleState::PAUSED);
    EXPECT_TRUE(sees(RuntimeDataManager::I()->battleStageInfo->stageStarArray[0].DisplayName()));
    EXPECT_FALSE(sees(say(UILabelText::ENERGY_IS_SPENT))) << "without a server it costs none";
    // Read while the menu is open and compared again before it closes. The frames that the key and
    // the tap need in between must not add to it, so the two are compared exactly.
    const float time = battle().m_BattleDuration();
    key("J");
    EXPECT_EQ(battle().m_ControlUnit->LatestActionEnum(), ActionEnum::IDLE);

    int told = 0;
    // Counts the reports of the setting: one tap on the switch must give one, not two.
    GameConfigManager::I()->EnableSkillAttackAutoAim.editEvent.add([&] { ++told; });
    player.tap("Skills/TurnOff");
    EXPECT_FALSE(GameConfigManager::I()->EnableSkillAttackAutoAim);
    EXPECT_EQ(told, 1);
    EXPECT_TRUE(Player::find("Skills/TurnOn").isActive());

    EXPECT_EQ(battle().m_BattleDuration(), time);
    key("Escape");
    EXPECT_EQ(battle().m_GameState, BattleState::RUNNING);

    // The thumb goes down before the menu opens and is not lifted while it is there. The same
    // touch has to steer again afterwards, without a new press.
    const int thumb = player.press("Stick");
    player.move(thumb, {60, 0});
    player.tap("Controls/Pause");
    player.tap("Ways/Back");
    player.move(thumb, {20, 0}); // the thumb has stayed
    engine.run(0.1);
    EXPECT_EQ(battle().m_ControlUnit->LatestActionEnum(), ActionEnum::WALK);
    player.lift(thumb);

    player.tap("Controls/Pause");
    key("Up");
    key("Return"); // the lowest switch
    // Read after the first Return, so a difference proves that the second Return has arrived too
    // and switched the setting back.
    const bool isOn = GameConfigManager::I()->EnableBossSkillAnimation;
    key("Return"); // and again: the other half of it is lit now
    EXPECT_NE(GameConfigManager::I()->EnableBossSkillAnimation, isOn);
    key("Escape");
    player.tap("Controls/Pause");
    // Return is still held when W goes down. The menu has to close, and the keys have to go to the
    // machine from then on, with no ring left around a button.
    input().pressKey("Return", true); // a gamepad begins at the way back
    engine.run(0.1);
    input().pressKey("W", true); // starts moving at once
    input().pressKey("Return", false);
    engine.run(0.2);
    EXPECT_EQ(battle().m_GameState, BattleState::RUNNING);
    EXPECT_FALSE(UIEventSystem::current()->sendsKeys) << "the machine has the keys, and no button";
    EXPECT_ANY_THROW(Player::find("KeyRing/Ring"));
    input().pressKey("W", false);
    player.tap("Controls/Pause");
    player.tap("Ways/Leave");
    EXPECT_TRUE(waitFor([] { return World::current().find("Hub"); }));
}

TEST_F(StageFight, TheBattleDoesNotBeginBehindTheMenuAndNoMenuComesOverAnInterlude)
{
    // A machine is there before the battle runs, so the menu can be opened while the state is
    // still STARTING.
    ASSERT_TRUE(waitFor([] { return battle().m_ControlUnit; }));
    key("Escape");
    // Long enough for the battle to have begun if the menu did not hold it.
    engine.run(5);
    EXPECT_EQ(battle().m_GameState, BattleState::STARTING);
    key("Escape");
    begin();

    SceneObject& cameras = Camera::main()->object().root(); // while a boss is filmed from close by
    cameras.setOn(false);
    BattleFreeze::Begin(battle());
    // Pressed twice on purpose: had the first opened the menu, the second would close it and could
    // set the clock going in the middle of the freeze.
    key("Escape");
    key("Escape");
    engine.run(0.5);
    EXPECT_EQ(clocks().scale(), 0);
    cameras.setOn(true);
    BattleFreeze::End(battle());
    EXPECT_EQ(clocks().scale(), 1);
}

TEST_F(StageFight, AMachineFightsByItselfOnceThePlayerKnowsHow)
{
    begin();
    // A reference, so each round of the loop reads the value as it is after the tap. The taps lead
    // to 1, 2 and back to 0.
    const GCValue<int>& mode = GameConfigManager::I()->EnableAIPlay;
    std::string modes;
    for (int i = 0; i < 3; ++i) {
        player.tap("Controls/Auto");
        modes += std::to_string(mode);
    }
    EXPECT_EQ(modes, "120");
}

TEST_F(StageFight, TheShipFiresWhenTheFingerLiftsAndThenRests)
{
    begin();
    const int finger = player.press("Controls/Ship");
    // While the finger is down nothing is spent yet. The skill is used up by the lift, and the
    // button then counts down.
    EXPECT_TRUE(battle().CanUseShipSkill());
    player.lift(finger);
    EXPECT_FALSE(battle().CanUseShipSkill());
    EXPECT_TRUE(Player::find("Ship/CoolDown/Count").isActive());
    EXPECT_FALSE(button("Ship").isInteractable());
}
