/*
 * Plays single fighters through their actions, mostly by pressing the buttons of their player and
 * letting time pass. The tests then look at the current action, points, cool-downs, positions and
 * sounds. They cover what starts an action, what it costs, what may interrupt it and what must be
 * gone afterwards. For the test of walking, the program's operators new are replaced by ones that
 * count their calls.
 */
#include "battlefield.h"

#include "engine/animation/animator.h"
#include "engine/animation/clip_player.h"
#include "engine/audio/sound_source.h"
#include "game/battle/minds/unit_player.h"
#include "game/battle/units/actions/action.h"
#include "game/battle/units/looks/model_feature.h"
#include "game/tables/skills/attack_hit_info.h"
#include "game/tables/skills/buff_info.h"
#include "game/tables/skills/skill_info.h"

#include <atomic>
#include <cstdlib>
#include <map>
#include <set>

namespace {
// Atomic because memory may be requested from several threads. The tests use differences, never
// the total.
std::atomic<size_t> s_Allocations{0};
}

#pragma GCC diagnostic ignored "-Wmismatched-new-delete"
// Replaces the operator for the whole test program, not just this file. The standard array form
// calls it, too, so arrays are counted as well.
void* operator new(size_t size)
{
    ++s_Allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
void* operator new(size_t size, const std::nothrow_t&) noexcept // the sanitizers have one of their own
{
    ++s_Allocations;
    return std::malloc(size);
}
// Must use free(), because the memory comes from malloc() above.
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }

class Actions : public Battlefield {
protected:
    // Has to stay before hands, which is looked up on this unit: members are initialised in the
    // order of their declaration.
    Unit& unit = player(1003, {0, 0, 0});
    UnitPlayer* hands = unit.object().get<UnitPlayer>();

    Actions() { engine.run(0.5); }
    ActionEnum now() const { return unit.CurAction()->actionEnum; }
};

TEST_F(Actions, WalkingOnTakesNoMemory)
{
    hands->onJoyStickValueChanged({0, 1});
    // The walk has begun before counting starts, so what its beginning allocates is left out.
    engine.run(1);
    const Action* walk = unit.CurAction();
    const size_t before = s_Allocations;
    // Asks a hundred times for the action that is already going on. Neither the request nor the
    // update may allocate, and the Action must remain the same object.
    for (int i = 0; i < 100; ++i) unit.setPendingAction(ActionEnum::WALK, Vector3(0, 0, 5)), unit.updateAction();
    EXPECT_EQ(s_Allocations - before, 0u);
    EXPECT_EQ(unit.CurAction(), walk) << "It goes on, it does not begin anew";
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
    // While the dash lasts, another one cannot be paid for. The second press below must therefore
    // leave the points as they are.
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
    // Two holds end by time and one by count. After 0.8 both times are over, even if they were
    // added up to 0.6, so what still holds the unit is the count.
    unit.addControlDisabledTime(0.5f);
    unit.addControlDisabledTime(0.1f);
    unit.addControlDisabledCount();
    hands->onAttackButtonPressed(false);
    const Vector3 place = unit.object().position();
    engine.run(0.8);
    EXPECT_TRUE(unit.ControlDisabled());
    // Compared exactly: a frozen unit must not drift at all.
    EXPECT_EQ(unit.object().position(), place);
    unit.decControlDisabledCount();
    engine.run(0.1);
    EXPECT_FALSE(unit.ControlDisabled());
    EXPECT_EQ(now(), ActionEnum::IDLE) << "The blow is over";

    const SoundSource& steps = *unit.object().get<SoundSource>();
    hands->onJoyStickValueChanged({0, 1});
    engine.run(0.1);
    EXPECT_TRUE(steps.isPlaying());
    // The steps have to fall silent within this call, as no frame passes before the check.
    unit.addControlDisabledCount();
    EXPECT_FALSE(steps.isPlaying()) << "Nobody walks in a cage";
}

TEST_F(Actions, AHeavyHitThrowsItBackAndItGetsUp)
{
    AttackHitData heavy{.beingHitAnimName = "Hitted", .beingHitLevel = 3};
    const Vector3 place = unit.object().position();
    unit.setPendingAction(ActionEnum::BEING_HIT, nullptr, heavy, Vector3(0, 0, -1));
    // Upwards by 3 and backwards by 12. The z position is checked below, together with the return
    // to the ground.
    unit.addImpact({0, 3, -12});
    frame();
    EXPECT_EQ(now(), ActionEnum::BEING_HIT);
    hands->onAttackButtonPressed(true);
    engine.run(0.1);
    EXPECT_EQ(now(), ActionEnum::BEING_HIT) << "It cannot strike while it reels";
    hands->onAttackButtonPressed(false);
    EXPECT_TRUE(waitFor([&] { return now() == ActionEnum::IDLE; }, 5));
    EXPECT_LT(unit.object().position().z, place.z - 1);
    EXPECT_TRUE(unit.IsGrounded());
}

TEST_F(Actions, SkillsCostPointsAndNeedTheirTime)
{
    unit.attrib().setCurSp(UnitAttribCPN::SP_MAX);
    hands->onSkillOneButtonPressed(true);
    // Pressed and released before any frame has run, and the skill must start all the same, so the
    // press may not be lost.
    hands->onSkillOneButtonPressed(false);
    engine.run(0.1);
    ASSERT_EQ(now(), ActionEnum::SKILL_ATTACK);
    EXPECT_LT(unit.attrib().CurSp(), UnitAttribCPN::SP_MAX);
    const ILearnSkill* skill = unit.attrib().usableSkill(0);
    // The skill in slot 0 now has time left to wait, and cannot be paid for again as long as that
    // lasts.
    EXPECT_GT(unit.attrib().getRemainUseSkillTime(0, skill->skillInfo()), 0);
    EXPECT_FALSE(unit.canPaySkillCost(ActionEnum::SKILL_ATTACK, skill->skillInfo(), 0, 1));
    EXPECT_TRUE(waitFor([&] { return now() == ActionEnum::IDLE; }, 8));
    unit.attrib().clearAllSkillCoolDownTime();
    // With the waiting time cleared, just the missing points can refuse the skill.
    unit.attrib().setCurSp(0);
    EXPECT_FALSE(unit.canPaySkillCost(ActionEnum::SKILL_ATTACK, skill->skillInfo(), 0, 1));
}

TEST_F(Actions, SkillsAreAsQuickAsWhoeverPlaysThem)
{
    // Measures the skill in frames. Points and waiting time are reset first so that it can be
    // called twice, and the limit of 600 ends the loop if the skill never does.
    const auto length = [&] {
        unit.attrib().setCurSp(UnitAttribCPN::SP_MAX);
        unit.attrib().clearAllSkillCoolDownTime();
        hands->onSkillOneButtonPressed(true);
        engine.run(0.05);
        EXPECT_EQ(now(), ActionEnum::SKILL_ATTACK);
        int frames = 0;
        while (now() == ActionEnum::SKILL_ATTACK && frames < 600) frame(), ++frames;
        engine.run(0.5);
        return frames;
    };
    const int usual = length();
    BuffInfo& quick = SceneObject::make("Quick").add<BuffInfo>();
    quick.modifierType = UnitAttribModifierEnum::ATK_SPEED_GAIN;
    quick.modifierValue = 40;
    quick.duration = 60;
    unit.attrib().addBuff(quick, 0, 0, true);
    // A gain of 40 means 40 percent: a skill of 140 frames should take about 100, and 140 / 100 is
    // 1.4. The margin allows for whole frames and for the 0.05 that neither measurement counts.
    EXPECT_NEAR(float(usual) / float(length()), 1.4f, 0.08f);

    // The clip moves nothing; it is there so that its playing speed can be read.
    content.put("Wave.yaml", "asset: AnimationClip\nlength: 1\ntracks: []");
    content.put("Flag.yaml", "with: {ClipPlayer: {clip: Wave}}");
    const SkillEvent raise{
        .skillEventType = SkillEventEnum::PARTICLE_EMIT_ON, .para3 = 1, .paraPrefab = &content.make("Flag")};
    hands->onAttackButtonPressed(true);
    engine.run(0.1);
    unit.executeSkillEvent({raise, nullptr, 1, nullptr, true});
    EXPECT_NEAR(unit.actionParticle(0)->get<ClipPlayer>()->state("Wave")->speed, 1.4f, 0.01f) << "and so are effects";
}

TEST_F(Actions, EachSchoolStepsAsideInItsOwnWay)
{
    std::map<DamageElementType, SkillInfo*> steps;
    for (const Ref<CharInfo>& info : StaticResManager::GetInfoList<CharInfo>()) {
        // The first character of each school is enough.
        if (steps.contains(info->defaultDamageElementType)) continue;
        Unit& other = player(info->charInfoId, {10, 0, 0});
        other.object().get<UnitPlayer>()->onDashButtonPressed(true);
        EXPECT_TRUE(waitFor([&] { return other.CurAction()->actionEnum == ActionEnum::DASH_STEP; }, 1))
            << info->charInfoId;
        steps[info->defaultDamageElementType] = other.CurActionSkillInfo();
        // Makes room for the next character, who is placed at the same spot.
        other.object().destroy();
        frame();
    }
    std::set<SkillInfo*> ways;
    for (const auto& [school, step] : steps) ways.insert(step);
    EXPECT_GE(ways.size(), 3u);
    // If two schools shared a step, the set would be smaller than the map: four schools with three
    // different steps give 3 and 4.
    EXPECT_EQ(ways.size(), steps.size());
}

TEST_F(Actions, TheOtherShapeIsAnotherBodyAndFaster)
{
    int count = 0;
    for (const Ref<CharInfo>& info : StaticResManager::GetInfoList<CharInfo>()) {
        // Characters without another shape are passed over. The count at the end makes sure that
        // this was not all of them.
        if (info->noTransformState) continue;
        ++count;
        Unit& other = player(info->charInfoId, {10, 0, 0});
        UnitPlayer& steering = *other.object().get<UnitPlayer>();
        const float speed = other.CurMoveSpeedW();
        // Holds the first body, to see that the other shape has one of its own and that the very
        // same one returns.
        const Ref<Animator> body = other.TargetAnimatorComponent();
        steering.onTransformButtonPressed(true);
        EXPECT_TRUE(
            waitFor([&] { return other.getTransformState() && other.CurAction()->actionEnum == ActionEnum::IDLE; }, 3))
            << info->charInfoId;
        EXPECT_NE(other.TargetAnimatorComponent(), body) << info->charInfoId;
        EXPECT_GT(other.CurMoveSpeedW(), speed * 1.1f);
        steering.onJoyStickValueChanged({0, 1});
        engine.run(0.5);
        EXPECT_TRUE(other.getTransformState()) << "It may go wherever it likes";
        EXPECT_EQ(other.TargetAnimatorComponent()->state().tag, "Walk");
        // An attack ends the other shape, and the blow must then be seen on the first body.
        steering.onAttackButtonPressed(true);
        engine.run(0.1);
        EXPECT_FALSE(other.getTransformState());
        EXPECT_EQ(other.TargetAnimatorComponent(), body) << "Only the first one fights";
        EXPECT_TRUE(waitFor([&] { return body->state().tag == "Melee_A"; }, 0.3)) << "And is seen to";
        other.object().destroy();
        frame();
    }
    EXPECT_GT(count, 0);
}

// At any moment of any skill, from the sign before it to its end, somebody may break in.
TEST_F(Actions, ASkillThatIsCutOffLeavesNothingBehind)
{
    // Each skill is cut off at twenty moments, 0.12 apart. For i = 45 the slot is 2 and the moment
    // 5, so the skill runs for 2.4 * 6 / 20 = 0.72 before the hit.
    constexpr int MOMENTS = 20;
    constexpr float LONGEST = 2.4f;
    int cutOff = 0;
    for (const int id : {2101, 2104, 2105, 2107}) {
        Unit& boss = enemy(id, {0, 0, 60}, {.hpMax = 1000000, .moveSpeed = 25});
        // Its own controller is switched off, so that the boss does nothing but what the test asks
        // for.
        boss.unitControllerComponent->setEnabled(false);
        engine.run(0.5);
        // How the parts of the model are before the first skill; each interruption has to lead
        // back to this.
        const std::vector<bool> parts = boss.ModelFeatureComponent()->ExportFeatureState();
        const auto& skills = boss.charInfo()->skillAttacks;
        for (int i = 0; i < MOMENTS * int(skills.size()); ++i) {
            const int slot = i / MOMENTS, moment = i % MOMENTS;
            boss.attrib().clearAllSkillCoolDownTime();
            boss.setPendingAction(ActionEnum::SKILL_ATTACK_AI, skills[size_t(slot)].get(), 0, slot, 1);
            engine.run(LONGEST * float(moment + 1) / MOMENTS);
            // Counts the cases in which the skill was still going on. Some skills are over before
            // the later moments, so the sum at the end shows that enough of them were really
            // interrupted.
            cutOff += boss.LatestActionEnum() == ActionEnum::SKILL_ATTACK;
            boss.setPendingAction(ActionEnum::BEING_HIT, nullptr, AttackHitData{}, Vector3(0, 0, 1));
            engine.run(0.05);
            const std::string where =
                std::to_string(id) + " skill " + std::to_string(slot) + " moment " + std::to_string(moment);
            ASSERT_EQ(boss.CurAction()->actionEnum, ActionEnum::BEING_HIT) << where;
            for (int effect = 0; effect < Unit::ACTION_PARTICLE_SLOT_COUNT; ++effect)
                EXPECT_FALSE(boss.actionParticle(effect)) << where;
            EXPECT_FALSE(boss.isRendererHidden()) << where;
            EXPECT_FALSE(boss.IsSkillAllowMove()) << where;
            EXPECT_NE(boss.AudioPlaying(), Unit::SoundSourceUse::SKILL_EVENT) << where;
            EXPECT_EQ(boss.ModelFeatureComponent()->ExportFeatureState(), parts) << where;
            // Back to idle and a short wait, so that the next moment starts from rest and not from
            // the hit.
            boss.setPendingAction(ActionEnum::IDLE);
            engine.run(0.4); // what has a time of its own ends with that
            EXPECT_TRUE(boss.Targetable()) << where;
        }
        boss.object().destroy();
    }
    EXPECT_GT(cutOff, 100);
}
