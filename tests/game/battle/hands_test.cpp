/*
 * Presses the buttons and moves the stick of a UnitPlayer, lets the engine run, and checks what
 * its Unit then does: its speed, its actions, its points and its target. The fixture supplies one
 * player unit, and tests that need another machine or place make their own. An input only asks for
 * something; the action follows in a later step, so the tests run or wait between a press and the
 * check. Several tests also switch on the automatic mode, to see how it and the hand share the
 * unit.
 */
#include "battlefield.h"

#include "engine/math/rotation.h"
#include "engine/render/camera.h"
#include "game/battle/minds/ui_scene_battle.h"
#include "game/battle/minds/unit_ai.h"
#include "game/battle/minds/unit_player.h"
#include "game/battle/units/actions/action.h"
#include "game/battle/units/attributes/unit_attrib_cpn.h"
#include "game/battle/units/looks/model_feature.h"
#include "game/core/config/game_config_manager.h"
#include "game/tables/skills/attack_hit_info.h"
#include "game/tables/skills/skill_info.h"

// The controls of the player, and how his machine reacts.
class Hands : public Battlefield {
protected:
    // Has to stay above hands, since members are initialised in the order they are declared and
    // hands is found through this unit.
    Unit& unit = player(1003, {0, 0, 0}, 80);
    UnitPlayer& hands = *unit.object().get<UnitPlayer>();

    Hands() { engine.run(0.5); }
    static float speed(const Unit& one) { return length(one.MoveActionVelocity()); }
};

TEST_F(Hands, NoCornerOfTheStickIsFaster)
{
    // The share is of the full walking speed. {1, 1} is 1.41 long and still gives 1; {0.1, 0.1},
    // 0.14 long, gives nothing; half a deflection gives less than half the speed.
    const struct {
        Vector2 stick;
        float share;
    } cases[] = {{{0, 1}, 1}, {{1, 1}, 1}, {{-0.9f, 0.9f}, 1}, {{0, 0.5f}, 0.3125f}, {{0.1f, 0.1f}, 0}};
    for (const auto& [stick, share] : cases) {
        hands.onJoyStickValueChanged(stick);
        engine.run(0.2);
        EXPECT_NEAR(speed(unit), share * unit.CurMoveSpeedW(), 0.01f) << stick.x << " " << stick.y;
    }
}

TEST_F(Hands, WingsBurnWhileTheyCarryAndFeetDoNot)
{
    for (const auto& [machine, burns] : {std::pair(1003, true), {1002, false}}) {
        Unit& walker = player(machine, {0, 0, 20});
        UnitPlayer& touch = *walker.object().get<UnitPlayer>();
        const SceneObject& flame = *walker.ModelFeatureComponent()->object().findBelow("Run_00");
        for (const bool walks : {true, false}) {
            // The second round lets the stick go, so the flame must also go out again.
            touch.onJoyStickValueChanged({0, walks ? 1 : 0});
            engine.run(0.4);
            EXPECT_EQ(flame.isActive(), burns && walks) << machine;
        }
    }
}

// Also without a camera.
TEST_F(Hands, OnlyWhoeverIsSteeredHearsTheControls)
{
    UISceneBattle& controls = SceneObject::make("Controls").add<UISceneBattle>();
    // Signing up three times must still mean one pull for one press.
    for (int i = 0; i < 3; ++i) hands.InitBattleSceneObject(true);
    int pulls = 0;
    hands.tryUnfreezeTrap.add([&] { ++pulls; });
    controls.OnAttackButtonPressed(true);
    EXPECT_EQ(pulls, 1);
    unit.object().setOn(false);
    controls.OnAttackButtonPressed(true);
    EXPECT_EQ(pulls, 1) << "It sits on the bench";
    unit.object().setOn(true);
    // After a time switched off it signs up again; the count below must rise by exactly one.
    hands.InitBattleSceneObject(true);
    controls.OnAttackButtonPressed(true);
    EXPECT_EQ(pulls, 2);
    unit.object().destroy();
    // Gives the destruction a frame to take effect before the next press.
    frame();
    controls.OnAttackButtonPressed(true);
    EXPECT_EQ(pulls, 2);
}

TEST_F(Hands, ASkillThatWaitsIsLostToABlowAndThePlayerHearsIt)
{
    int lost = 0;
    // Counts only the skill that was asked for; the loss of another would add 0 and fail the
    // check.
    hands.skillLostEvent.add([&](SkillInfo* skill) { lost += skill == unit.skillAttack(0); });
    for (const bool isStruck : {false, true}) {
        // Full points and no cooldown in both rounds, or the second press could be refused for
        // want of them.
        unit.attrib().setCurSp(UnitAttribCPN::SP_MAX);
        unit.attrib().clearAllSkillCoolDownTime();
        hands.onAttackButtonOneTimePressed();
        engine.run(0.1);
        hands.onSkillOneButtonPressed(true);
        // The skill must really be waiting behind the running attack before the blow falls, or
        // there would be nothing to lose.
        ASSERT_TRUE(waitFor([&] { return unit.BufferedActionEnum() == ActionEnum::SKILL_ATTACK; }, 1));
        if (isStruck) unit.setPendingAction(ActionEnum::BEING_HIT, nullptr, AttackHitData(), Vector3(0, 0, -1));
        // The two must differ: unstruck, the skill starts within a second; struck, it must not
        // start at all.
        EXPECT_NE(waitFor([&] { return unit.CurAction()->actionEnum == ActionEnum::SKILL_ATTACK; }, 1), isStruck);
        EXPECT_EQ(lost, int(isStruck));
        engine.run(2);
    }
}

TEST_F(Hands, OneHandDoesTheSameOnEveryScreen)
{
    std::vector<std::vector<ActionEnum>> courses;
    for (const int frames : {30, 60, 120}) {
        Unit& other = player(1003, {0, 0, 10});
        UnitPlayer& touch = *other.object().get<UnitPlayer>();
        std::vector<ActionEnum> course;
        const auto pass = [&](double seconds) {
            // The same time in other steps: half a second is 15 steps at 30 frames and 60 at 120.
            for (int i = 0; i < int(seconds * frames); ++i) {
                engine.step(1.0 / frames);
                const ActionEnum now = other.CurAction() ? other.CurAction()->actionEnum : ActionEnum::IDLE;
                // Only changes are kept, so the number of frames an action lasts does not make the
                // courses differ.
                if (course.empty() || course.back() != now) course.push_back(now);
            }
        };
        pass(0.5);
        touch.onAttackButtonPressed(true);
        // Released before any step has run; the press must still give its one attack.
        touch.onAttackButtonPressed(false);
        pass(2);
        touch.onJoyStickValueChanged({0, 1});
        pass(0.5);
        touch.onDashButtonPressed(true); // and it runs on
        pass(1.5);
        touch.onJoyStickValueChanged({0, 0});
        pass(0.5);
        courses.push_back(course);
        other.object().destroy();
        frame();
    }
    using enum ActionEnum;
    EXPECT_EQ(courses[0], (std::vector{IDLE, MELEE_ATTACK, IDLE, WALK, DASH_STEP, RUN, IDLE}));
    EXPECT_EQ(courses[1], courses[0]);
    EXPECT_EQ(courses[2], courses[0]);
}

TEST_F(Hands, ATouchTakesOverAndLettingGoGivesBack)
{
    Unit& other = enemy(2001, {0, 0, 20}, {.hpMax = 1000000});
    // Without its controller the enemy does not act by itself, and its many hit points let it
    // outlast the test.
    other.unitControllerComponent->setEnabled(false);
    hands.m_AIAutoModeValue = AutoPlay::ON;
    ASSERT_TRUE(waitFor([&] { return unit.object().position().z > 2; }, 10)) << "It goes to its enemy";
    // Away from the enemy, so that a negative z speed can only be the hand and not the automatic
    // mode.
    hands.onJoyStickValueChanged({0, -1});
    EXPECT_FALSE(hands.isAI());
    engine.run(0.5);
    EXPECT_LT(unit.MoveActionVelocity().z, 0);
    hands.onJoyStickValueChanged({0, 0});
    engine.run(0.1);
    EXPECT_TRUE(hands.isAI());
    EXPECT_TRUE(waitFor([&] { return other.attrib().CurHp() < 1000000; }, 15));
}

TEST_F(Hands, ASkillThatIsAskedForDuringABlowComesAfterIt)
{
    Unit& other = enemy(2001, {0, 0, 3}, {.hpMax = 1000000});
    other.unitControllerComponent->setEnabled(false);
    hands.m_AIAutoModeValue = AutoPlay::WITHOUT_SKILLS;
    unit.attrib().setCurSp(UnitAttribCPN::SP_MAX);
    // Here the blow comes first and the button is pressed during it, the reverse of the test above
    // in which a waiting skill is lost.
    unit.setPendingAction(ActionEnum::BEING_HIT, nullptr, AttackHitData{.beingHitLevel = 3}, Vector3(0, 0, -1));
    engine.run(0.05);
    ASSERT_EQ(unit.LatestActionEnum(), ActionEnum::BEING_HIT);
    hands.onSkillOneButtonPressed(true);
    EXPECT_TRUE(waitFor([&] { return unit.LatestActionEnum() == ActionEnum::SKILL_ATTACK; }, 3));
}

TEST_F(Hands, WithoutAutoAimTheNextBlowGoesWhereTheStickPoints)
{
    SceneObject& eye = SceneObject::make("Eye");
    eye.setTag(Camera::MAIN_TAG);
    eye.add<Camera>();
    GameConfigManager::I()->EnableNormalAttackAutoAim = false;
    GameConfigManager::I()->EnableSkillAttackAutoAim = false;
    Unit& gunner = player(1045, {20, 0, 0}, 80);
    enemy(2001, {20, 0, 8}, {.hpMax = 1000000}).unitControllerComponent->setEnabled(false);
    UnitPlayer& touch = *gunner.object().get<UnitPlayer>();
    engine.run(0.5);
    gunner.attrib().setCurSp(UnitAttribCPN::SP_MAX);
    touch.onSkillOneButtonPressed(true);
    // This target lies straight ahead, at an angle of 0. The stick then points along x, which is
    // 90, so the angle at the end shows which of the two the blow followed.
    ASSERT_TRUE(waitFor([&] { return touch.getTarget() != nullptr; }, 2)) << "Its shells look for one";
    touch.onJoyStickValueChanged({1, 0});
    touch.onAttackButtonOneTimePressed();
    ASSERT_TRUE(waitFor([&] { return gunner.LatestActionEnum() == ActionEnum::MELEE_ATTACK; }, 2));
    engine.run(0.1);
    EXPECT_NEAR(anglesOf(gunner.object().rotation()).y, 90, 1);
}

TEST_F(Hands, BadlyHurtItHandsOverAndThenNotForAWhile)
{
    SceneObject::make("Controls").add<UISceneBattle>();
    int asked = 0;
    hands.InitBattleSceneObject(true);
    // Returns true each time, as the count is raised before it is compared.
    hands.switchPlayerHandler = [&] { return ++asked > 0; };
    hands.m_AIAutoModeValue = AutoPlay::ON;
    unit.attrib().setCurHpDec(unit.attrib().CurAttrib().hpMax * 40);
    // The checks fall at 19, 31, 48 and 62 seconds. So the first request comes between 19 and 31,
    // and the second between 48 and 62.
    engine.run(19);
    EXPECT_EQ(asked, 0) << "It has only just come";
    engine.run(12);
    EXPECT_EQ(asked, 1);
    engine.run(17);
    EXPECT_EQ(asked, 1);
    engine.run(14);
    EXPECT_EQ(asked, 2);
}

TEST_F(Hands, AnotherShapeHasItsPrice)
{
    Unit* able = nullptr;
    // Takes the first character in the tables that can change its shape; once one is found no
    // other unit is made.
    for (const Ref<CharInfo>& info : StaticResManager::GetInfoList<CharInfo>())
        if (!able && !info->noTransformState) able = &player(info->charInfoId, {10, 0, 0});
    ASSERT_TRUE(able);
    UnitPlayer& touch = *able->object().get<UnitPlayer>();
    const auto press = [&](int points) {
        able->attrib().setCurSp(points);
        touch.onTransformButtonPressed(true);
        engine.run(0.1);
        return able->CurAction()->actionEnum == ActionEnum::TRANSFORM;
    };
    EXPECT_FALSE(press(10));
    // A refused press must not cost points.
    EXPECT_EQ(able->attrib().CurSp(), 10);
    EXPECT_TRUE(press(400));
    // Waits until it takes actions again, or the refusal below might only mean that it was busy.
    EXPECT_TRUE(waitFor([&] { return able->getTransformState() && able->isAcceptingAction(); }, 5));
    const int points = able->attrib().CurSp();
    EXPECT_FALSE(press(points)) << "It has it already";
    // Points may rise during the short run but must not fall.
    EXPECT_GE(able->attrib().CurSp(), points);
}
