#include "battlefield.h"

#include "game/battle/actions/action.h"
#include "game/battle/control/unit_player.h"
#include "game/tables/skills/attack_hit_info.h"
#include "game/tables/skills/skill_info.h"

#include <atomic>
#include <cstdlib>

namespace {
std::atomic<size_t> s_Allocations{0};
}

#pragma GCC diagnostic ignored "-Wmismatched-new-delete"
void* operator new(size_t size)
{
    ++s_Allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }

class Actions : public Battlefield {
protected:
    Unit& unit = player(1003, {0, 0, 0});
    UnitPlayer* hands = unit.object().get<UnitPlayer>();

    Actions() { engine.run(0.5); }
    ActionEnum now() const { return unit.curAction->actionEnum; }
};

TEST_F(Actions, WalkingOnTakesNoMemory)
{
    hands->onJoyStickValueChanged({0, 1});
    engine.run(1);
    const Action* walk = unit.curAction.get();
    const size_t before = s_Allocations;
    for (int i = 0; i < 100; ++i) unit.setPendingAction(ActionEnum::WALK, Vector3(0, 0, 5)), unit.updateAction();
    EXPECT_EQ(s_Allocations - before, 0u);
    EXPECT_EQ(unit.curAction.get(), walk) << "It goes on, it does not begin anew";
}

TEST_F(Actions, ADashIsPaidOnceAndCarriesFar)
{
    const int points = unit.attrib().CurDashPt();
    hands->onJoyStickValueChanged({0, 1});
    hands->onDashButtonPressed(true);
    engine.run(0.1);
    ASSERT_EQ(now(), ActionEnum::DASH_STEP);
    const int paid = points - unit.attrib().CurDashPt();
    EXPECT_GT(paid, 0);
    EXPECT_FALSE(unit.canPaySkillCost(ActionEnum::DASH_STEP, unit.CurActionSkillInfo(), -1, 1)) << "One at a time";
    hands->onDashButtonPressed(true);
    engine.run(0.05);
    EXPECT_EQ(points - unit.attrib().CurDashPt(), paid);
    const Vector3 from = unit.object().position();
    engine.run(0.5);
    EXPECT_GT(length(unit.object().position() - from), 1);
}

TEST_F(Actions, AFreezeStopsEverythingAndEndsWithTheLastHold)
{
    hands->onAttackButtonPressed(true);
    engine.run(0.1);
    ASSERT_EQ(now(), ActionEnum::MELEE_ATTACK);
    unit.addControlDisabledTime(0.5f);
    unit.addControlDisabledTime(0.1f);
    unit.addControlDisabledCount();
    hands->onAttackButtonPressed(false);
    const Vector3 place = unit.object().position();
    engine.run(0.8);
    EXPECT_TRUE(unit.ControlDisabled());
    EXPECT_EQ(unit.object().position(), place);
    unit.decControlDisabledCount();
    engine.run(0.1);
    EXPECT_FALSE(unit.ControlDisabled());
    EXPECT_EQ(now(), ActionEnum::IDLE) << "The blow is over";
}

TEST_F(Actions, AHeavyHitThrowsItBackAndItGetsUp)
{
    AttackHitData heavy{.beingHitAnimName = "Hitted", .beingHitLevel = 3};
    const Vector3 place = unit.object().position();
    unit.setPendingAction(ActionEnum::BEING_HIT, nullptr, heavy, Vector3(0, 0, -1));
    unit.addImpact({0, 3, -12});
    frame();
    EXPECT_EQ(now(), ActionEnum::BEING_HIT);
    hands->onAttackButtonPressed(true);
    engine.run(0.1);
    EXPECT_EQ(now(), ActionEnum::BEING_HIT) << "It cannot strike while it reels";
    hands->onAttackButtonPressed(false);
    EXPECT_TRUE(waitFor([&] { return now() == ActionEnum::IDLE; }, 5));
    EXPECT_LT(unit.object().position().z, place.z - 1);
    EXPECT_TRUE(unit.isGrounded);
}

TEST_F(Actions, SkillsCostPointsAndNeedTheirTime)
{
    unit.attrib().setCurSp(UnitAttribCPN::SP_MAX);
    hands->onSkillOneButtonPressed(true);
    hands->onSkillOneButtonPressed(false);
    engine.run(0.1);
    ASSERT_EQ(now(), ActionEnum::SKILL_ATTACK);
    EXPECT_LT(unit.attrib().CurSp(), UnitAttribCPN::SP_MAX);
    const ILearnSkill* skill = unit.attrib().usableSkill(0);
    EXPECT_GT(unit.attrib().getRemainUseSkillTime(0, skill->skillInfo()), 0);
    EXPECT_FALSE(unit.canPaySkillCost(ActionEnum::SKILL_ATTACK, skill->skillInfo(), 0, 1));
    EXPECT_TRUE(waitFor([&] { return now() == ActionEnum::IDLE; }, 8));
    unit.attrib().clearAllSkillCoolDownTime();
    unit.attrib().setCurSp(0);
    EXPECT_FALSE(unit.canPaySkillCost(ActionEnum::SKILL_ATTACK, skill->skillInfo(), 0, 1));
}
