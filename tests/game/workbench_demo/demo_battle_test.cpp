/*
 * Plays battles of the demo in a running game, by themselves or by taps and touches, and holds
 * what the screen shows against what the battle manager says. begin() opens the start scene and
 * waits for a battle that has points; commanded() then waits until the panel asks for a skill, and
 * gives back the machine at the front of the queue. The end of a battle reaches a test through a
 * shared flag that a listener sets. The strip of turns and the real queue are compared as strings,
 * with 'o' for an own machine and 'e' for an enemy.
 */
#include "game/hub_test.h"

#include "engine/input/input.h"
#include "engine/math/random.h"
#include "engine/render/camera.h"
#include "engine/time/clocks.h"
#include "game/battle/units/unit.h"
#include "game/workbench/demo/battle_unit_select_trigger.h"
#include "game/workbench/demo/ui_player_turn_panel.h"

#include <cstdlib>

using State = UIPlayerTurnPanel::EnemySelectState;

struct DemoBattleTest : HubTest {
    void begin()
    {
        openScene("TarvexBS_StartScene");
        ASSERT_TRUE(waitFor([] { return BSBattleManager::I() && BSBattleManager::I()->CurActionPoint > 0; }, 20));
        // The listener has its own share of the flag, so the flag lives as long as the listener
        // does, even after the test is gone. It is cleared with every begin(), because a test can
        // play several battles and the one before may have set it.
        battle().onBattleEndEvent.add(nullptr, [over = m_IsOver] { *over = true; });
        *m_IsOver = false;
    }
    // Waits until a machine needs a command, and gives it enough points for all skills.
    BSBattleUnitAttrib& commanded()
    {
        // An ASSERT can't stand here, as it returns without a value and this method has one to
        // give back.
        EXPECT_TRUE(waitFor([] { return panel().State() == State::SKILL_SELECT; }, 60));
        engine.run(0.6); // the camera has arrived
        battle().CurActionPoint = BSTurnRules::MOST_ACTION_POINTS;
        // The points were raised after the panel had already asked for a command, so the panel is
        // told of the turn once more.
        panel().OnPlayerTurn(battle().GetActionQueue().front().get());
        return *battle().GetActionQueue().front();
    }
    void touch(const BSBattleUnitAttrib& unit)
    {
        const Vector3 seen = Camera::main()->toScreen(unit.object().position() + Vector3(0, 1.7f, 0));
        input().setHasTouch(true);
        // Down and up get a frame each, so that the game sees a press and a release and not both
        // at once.
        for (PointerStep::Kind step : {PointerStep::Kind::DOWN, PointerStep::Kind::UP}) {
            input().touch(9, step, {seen.x, seen.y});
            frame();
        }
    }
    static BSBattleManager& battle() { return *BSBattleManager::I(); }
    static UIPlayerTurnPanel& panel() { return *World::current().find("/Glass/Command")->get<UIPlayerTurnPanel>(); }
    static BSBattleUnitAttrib& living(SideIndex side)
    {
        // Asks what a machine of the other side would strike if it fought by itself, which is one
        // that still lives. Both sides need a machine in the queue, or there is nobody to ask and
        // no target to look up.
        return *battle().GetUnitDetail(side, battle().GenerateAIAction(opponentOf(side))->TargetIndex);
    }
    bool isOver() const { return *m_IsOver; }

    // What the strip shows, and what it should: a letter for each machine.
    static std::string strip()
    {
        // Boxes that are switched off give no letter, so the string gets shorter with the queue
        // when a machine falls.
        std::string shown;
        for (const SceneObject* box : World::current().find("/Glass/Turns")->children())
            if (box->isOn()) shown += box->findChild("Own")->isOn() ? 'o' : 'e';
        return shown;
    }
    static std::string queue()
    {
        std::string waiting;
        for (const Ref<BSBattleUnitAttrib>& unit : battle().GetActionQueue())
            waiting += unit->SideIndex == SideIndex::PLAYER_SIDE ? 'o' : 'e';
        return waiting;
    }

private:
    static BSBattleUnitAttrib* opponentOf(SideIndex side)
    {
        for (const Ref<BSBattleUnitAttrib>& unit : battle().GetActionQueue())
            if (unit->SideIndex != side) return unit.get();
        return nullptr;
    }
    std::shared_ptr<bool> m_IsOver = std::make_shared<bool>(false);
};

// BATTLES=100 plays more of them.
TEST_F(DemoBattleTest, MachinesFightByThemselvesToTheEndAndLeaveNothingBehind)
{
    const char* wished = std::getenv("BATTLES");
    size_t objectsBefore = 0;
    // Ten battles unless BATTLES says otherwise; 0, or a text that doesn't begin with a number,
    // plays none.
    for (int count = wished ? std::atoi(wished) : 10; count > 0; --count) {
        begin();
        const size_t objects = World::current().roots().size();
        // The first battle gives the measure, and each later one has to begin with as many root
        // objects.
        if (!objectsBefore) objectsBefore = objects;
        EXPECT_EQ(objects, objectsBefore); // left from the battles before
        battle().SwitchAuto(true);
        battle().SwitchSpeed(true);
        ASSERT_TRUE(waitFor(
            [&] {
                // This runs again and again while the battle goes on, so the strip is checked all
                // the way through and not just at the end. HasFailure() stops the wait at the
                // first mismatch, which would otherwise be reported anew until the time is up.
                EXPECT_EQ(strip(), queue());
                return isOver() || HasFailure();
            },
            300));
        engine.run(4); // effects burn out
        EXPECT_EQ(World::current().roots().size(), objects);
        // Those who are still in the queue have to stand at their own places again, whatever moves
        // they made in the fight.
        for (const Ref<BSBattleUnitAttrib>& unit : battle().GetActionQueue()) {
            EXPECT_EQ(unit->object().localPosition(), Vector3(0)) << unit->UnitInfo->object().name();
            EXPECT_FALSE(unit->IsDead());
        }
        battle().Restart();
        engine.run(0.1);
    }
}

TEST_F(DemoBattleTest, ThePlayerChoosesASkillThenATargetAndEachBlowLandsAtItsMoment)
{
    begin();
    BSBattleUnitAttrib& own = commanded();
    BSBattleUnitAttrib& victim = living(SideIndex::ENEMY_SIDE);
    touch(own);
    EXPECT_EQ(panel().State(), State::SKILL_SELECT);                        // the own team can't be targeted
    for (const Ref<BSBattleUnitAttrib>& unit : battle().GetActionQueue()) { // whatever the one before it could do
        panel().UpdateDetail(*unit);
        size_t buttons = 0;
        for (const SceneObject* skill : World::current().find("/Glass/Command/Skills")->children())
            buttons += skill->findChild("Button")->isOn();
        EXPECT_EQ(buttons, unit->UnitInfo->SkillInfoList.size());
    }
    // The loop has left the panel at the last machine of the queue; it goes back to the one whose
    // turn it is.
    panel().OnPlayerTurn(&own);

    // The skill with the most blows at one machine.
    int chosen = 0;
    // The loop ends where skill() gives null. A later skill that fits replaces an earlier one, and
    // if none fits, the first stays chosen. Skills for the back row are passed over, as the victim
    // may stand further in front.
    for (int i = 0; const BSSkillInfo* skill = own.UnitInfo->skill(i); ++i)
        if (skill->TargetType == BSSkillTargetType::SINGLE && skill->TargetLimit != BSSkillTargetLimit::BACK_ONLY)
            chosen = i;
    const BSSkillInfo& skill = *own.UnitInfo->skill(chosen);
    // The buttons count from 1, so skill 0 belongs to "Skill1/Button".
    player.tap("Skill" + std::to_string(chosen + 1) + "/Button");
    EXPECT_EQ(panel().State(), State::TARGET_SELECT);
    engine.run(0.6);
    touch(victim);
    EXPECT_EQ(panel().State(), State::IDLE);

    ASSERT_TRUE(waitFor([&] {
        const ActionEnum action = own.ActionUnit->LatestActionEnum();
        return action == ActionEnum::SKILL_ATTACK || action == ActionEnum::MELEE_ATTACK;
    }));
    // Taken as soon as the attack is seen to begin. All blows are timed from here, and not from
    // the blow before.
    const double start = clocks().game();
    int left = victim.MaxHP();
    for (const BSSkillEvent& blow : skill.SkillEventList) {
        // A blow takes a percentage of the full health, not of what is left: with 200 at most and
        // a modifier of 25, the first leaves 150 and the second 100.
        left -= victim.MaxHP() * blow.DamageModifier / 100;
        ASSERT_TRUE(waitFor([&] { return victim.CurHP() == left; }, 3));
        // With a start delay of 0.2 and event times of 0.5 and 1.1, the blows are due 0.7 and 1.3
        // after the start.
        EXPECT_NEAR(clocks().game() - start, double(skill.EventStartDelay + blow.EventTime), 0.05);
        EXPECT_EQ(victim.ActionUnit->LatestActionEnum(), ActionEnum::BEING_HIT);
    }
    EXPECT_EQ(battle().CurActionPoint, BSTurnRules::MOST_ACTION_POINTS - skill.ActionPointCost);
    // The turn is over when another machine is at the front; by then attacker and victim must be
    // back at their places and turned as before.
    ASSERT_TRUE(waitFor([&] { return battle().GetActionQueue().front() != &own; }));
    for (const BSBattleUnitAttrib* unit : {&own, &victim}) {
        EXPECT_EQ(unit->object().localPosition(), Vector3(0));
        EXPECT_EQ(unit->object().localRotation(), NO_ROTATION);
    }
}

TEST_F(DemoBattleTest, AKillingBlowEndsTheSkillAndTakesTheMachineOutOfTheBattle)
{
    begin();
    BSBattleUnitAttrib& own = commanded();
    // Held by a Ref, because the test later waits for it to turn false when the machine's object
    // is gone.
    const Ref<BSBattleUnitAttrib> victim = &living(SideIndex::ENEMY_SIDE);
    victim->setCurHP(1);
    own.UnitInfo->skill(1)->AnimationName = "9"; // an animation that it doesn't have; the blow must still land
    // The victim isn't at the front of the queue, so its command has to be ignored: after 0.5 the
    // same machine still waits, and the victim lives.
    battle().SetPlayerTurnCommand(
        {victim, SideIndex::ENEMY_SIDE, victim->PosIndex, 0}); // not the machine that waits for a command
    engine.run(0.5);
    EXPECT_EQ(battle().GetActionQueue().front(), &own);
    EXPECT_FALSE(victim->IsDead());
    battle().SetPlayerTurnCommand({&own, SideIndex::ENEMY_SIDE, victim->PosIndex, 1});
    ASSERT_TRUE(waitFor([&] { return victim->IsDead(); }));
    EXPECT_EQ(victim->CurHP(), 0);
    EXPECT_EQ(strip(), queue());
    // The fallen machine has left the queue at once, while its object may stay for up to 1.2 more.
    EXPECT_EQ(queue().size(), 11u);
    EXPECT_TRUE(waitFor([&] { return !victim; }, 1.2));
    // The victim can't be asked for its place any more, so the place is written out.
    EXPECT_FALSE(battle().GetUnitDetail(SideIndex::ENEMY_SIDE, PositionIndex::LEFT_MIDDLE));
    EXPECT_TRUE(waitFor([&] { return battle().GetActionQueue().front() != &own; }));
}

TEST_F(DemoBattleTest, PauseSpeedAndComboWorkInTheMiddleOfAnything)
{
    begin();
    commanded();
    // One flag for each machine in the order of the queue. Two such lists can be compared as long
    // as the queue doesn't change between them, which holds while the game is paused.
    const auto targets = [] {
        std::vector<bool> open;
        for (const Ref<BSBattleUnitAttrib>& unit : battle().GetActionQueue())
            open.push_back(unit->object().get<BattleUnitSelectTrigger>()->m_CanTarget);
        return open;
    };
    const std::vector<bool> before = targets();
    player.tap("Buttons/Fast");
    player.tap("Buttons/Pause");
    frame();
    EXPECT_EQ(clocks().step(), 0);
    EXPECT_EQ(targets(), std::vector<bool>(before.size(), false));
    player.tap("PauseMenu/Box/Continue");
    // The double speed was chosen before the pause and has to come back after it; the pause must
    // not leave 0 or 1 behind.
    EXPECT_EQ(clocks().scale(), 2);
    EXPECT_EQ(targets(), before);

    battle().SwitchAuto(true);
    battle().SwitchAuto(false); // switched on and off at once: the machine still waits for its command
    EXPECT_EQ(panel().State(), State::SKILL_SELECT);
    player.tap("Buttons/Combo");
    // All six own machines now stand before the first enemy.
    EXPECT_TRUE(queue().starts_with("oooooo"));
    EXPECT_EQ(strip(), queue());
    EXPECT_EQ(panel().State(), State::SKILL_SELECT);
    touch(living(SideIndex::ENEMY_SIDE));
    engine.run(0.2);
    player.tap("Buttons/Combo"); // while a machine acts, no command is expected
    EXPECT_EQ(panel().State(), State::IDLE);
    player.tap("Buttons/Auto");
    EXPECT_TRUE(waitFor([] { return battle().PlayerTurnCount > 7; }, 60));
    player.tap("Buttons/Pause");
    player.tap("PauseMenu/Box/Restart");
    // Restarting from the pause menu must undo both the pause and the double speed, and so must
    // leaving through Back below.
    EXPECT_EQ(clocks().scale(), 1);
    begin();
    EXPECT_EQ(battle().PlayerTurnCount, 0);

    player.tap("Buttons/Fast");
    player.tap("Buttons/Pause");
    player.tap("PauseMenu/Box/Back");
    EXPECT_TRUE(waitFor([] { return Scenes::current().isOpen("Workbench"); }));
    EXPECT_EQ(clocks().scale(), 1);
}

TEST_F(DemoBattleTest, WhateverThePlayerPressesTheBattleGoesOn)
{
    begin();
    // The seed is fixed, so that a failure comes back with the same presses in the next run.
    Random fingers(11);
    input().setHasTouch(true);
    for (int press = 0; press < 1000; ++press) {
        // Every other one lands where something can be pressed: buttons above all, and what stands in the field.
        Vector2 place(fingers.real(0, 1280), fingers.real(0, 720));
        if (press % 2) place = Vector2(fingers.real(440, 960), fingers.real(80, 480));
        for (PointerStep::Kind step : {PointerStep::Kind::DOWN, PointerStep::Kind::UP}) {
            input().touch(0, step, place);
            // The time between down and up changes as well, from 0.02 to 0.3, which gives short
            // taps and longer presses.
            engine.run(double(fingers.real(0.02f, 0.3f)));
        }
        ASSERT_TRUE(waitFor([] { return BSBattleManager::I() != nullptr; })); // the battle may have been restarted
        EXPECT_EQ(strip(), queue());
    }
    // The presses may have left the battle paused, half played or at its end, so a new one is
    // opened; it must still be able to run to its end by itself.
    begin();
    battle().SwitchAuto(true);
    EXPECT_TRUE(waitFor([&] { return isOver(); }, 300));
}
