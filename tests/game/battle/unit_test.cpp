/*
 * Drives whole units through movement, combat, knockback, collision and changes of body. Commands
 * enter through the player's controls, through the automatic minds or directly as pending actions.
 * The engine then runs, and the tests read position, current action, velocity or hit points.
 * Enemies have their controller switched off where a test needs them passive, so that their own
 * decisions don't disturb the measurement.
 */
#include "battlefield.h"

#include "engine/animation/animator.h"
#include "engine/math/rotation.h"
#include "engine/physics/character_controller.h"
#include "engine/render/mesh_renderer.h"
#include "game/battle/minds/unit_ai.h"
#include "game/battle/minds/unit_player.h"
#include "game/battle/units/actions/action.h"
#include "game/battle/units/looks/model_feature.h"
#include "game/tables/units/weapon_on_hand.h"

class Units : public Battlefield {};

TEST_F(Units, WalksRunsAndStandsStill)
{
    Unit& unit = player(1003, {0, 0, 0});
    engine.run(0.5);
    EXPECT_TRUE(unit.IsGrounded());
    EXPECT_EQ(unit.CurAction()->actionEnum, ActionEnum::IDLE);
    auto* hands = unit.object().get<UnitPlayer>();
    hands->onJoyStickValueChanged({0, 1});
    engine.run(1);
    EXPECT_EQ(unit.CurAction()->actionEnum, ActionEnum::WALK);
    // After one second the distance covered equals the speed in number. The wide margin takes in
    // the start from rest.
    EXPECT_NEAR(unit.object().position().z, unit.CurMoveSpeedW(), 0.5f);
    EXPECT_NEAR(unit.TargetAnimatorComponent()->speed, 1, 0.4f) << "Its feet go as fast as the ground";
    hands->onJoyStickValueChanged({0, 0});
    engine.run(0.5);
    const Vector3 place = unit.object().position();
    engine.run(1);
    // Compared without a tolerance: once it stands, even a slow drift would fail.
    EXPECT_EQ(unit.object().position(), place);
}

TEST_F(Units, StrikesACombo)
{
    Unit& unit = player(1003, {0, 0, 0});
    // With so many points the target outlasts the combo, and its disabled controller keeps it from
    // fighting back.
    Unit& other = enemy(2001, {0, 0, 3}, {.hpMax = 100000});
    other.unitControllerComponent->setEnabled(false);
    engine.run(0.5);
    auto* hands = unit.object().get<UnitPlayer>();
    hands->onAttackButtonPressed(true);
    std::vector<int> steps;
    int hits = 0;
    other.beingHitEvent.add([&](Unit*, AttackDamageEventArgs*) { ++hits; });
    for (int i = 0; i < 240; ++i) {
        frame();
        const int step = unit.CurNormalAttackSeq();
        // The step is negative while no attack runs. Repeats are folded together, so frames
        // reading 0, 0, 1, 1, 2 give 0, 1, 2.
        if (step >= 0 && (steps.empty() || steps.back() != step)) steps.push_back(step);
    }
    EXPECT_GE(steps.size(), 5u);
    EXPECT_EQ(std::vector<int>(steps.begin(), steps.begin() + 4), (std::vector<int>{0, 1, 2, 3}));
    EXPECT_GE(hits, 4);
    EXPECT_LT(other.attrib().CurHp(), 100000);
}

TEST_F(Units, MindsFightToTheEnd)
{
    Unit& unit = player(1003, {0, 0, -10});
    unit.object().get<UnitPlayer>()->m_AIAutoModeValue = AutoPlay::ON;
    Unit& other = enemy(2001, {0, 0, 10});
    const bool isOver = waitFor([&] { return unit.attrib().IsDead() || other.attrib().IsDead(); }, 90);
    EXPECT_TRUE(isOver);
    EXPECT_TRUE(other.attrib().IsDead());
    EXPECT_TRUE(waitFor([&] { return other.isDyingFinish(); }, 10));
}

// Heavy units accelerate and stop slowly, but they do stop.
TEST_F(Units, HaveWeight)
{
    Unit& unit = enemy(2001, {0, 0, 0});
    unit.unitControllerComponent->setEnabled(false);
    engine.run(0.5);
    unit.addImpact({10, 0, 0});
    engine.run(0.6);
    // A push of 10 that fades evenly at 20 per second ends after 0.5 seconds and 10 * 0.5 / 2 =
    // 2.5 units, so 0.6 seconds are enough to come to rest.
    EXPECT_NEAR(unit.object().position().x, 2.5f, 0.2f);
    engine.run(0.5);
    EXPECT_NEAR(unit.object().position().x, 2.5f, 0.2f) << "It has stopped";

    // Asks for the run anew in every frame and returns the forward speed. Calls build on each
    // other, because the unit is not stopped in between.
    const auto speedAfter = [&](float seconds) {
        for (float time = 0; time < seconds; time += 1 / 60.0f) {
            unit.setPendingAction(ActionEnum::RUN, Vector3(0, 0, 15));
            frame();
        }
        return unit.characterController->velocity().z;
    };
    // Gaining 20 per second gives 8 after 0.4 seconds. Another 0.5 would lead to 18, but the speed
    // asked for caps it at 15.
    EXPECT_NEAR(speedAfter(0.4f), 8, 0.8f);
    EXPECT_NEAR(speedAfter(0.5f), 15, 0.1f);
    // Comes to rest first, so that leftover speed doesn't carry into the falls.
    unit.setPendingAction(ActionEnum::IDLE);
    engine.run(1);

    const auto landsHard = [&](float height) {
        bool isHard = false;
        unit.object().setPosition({0, height, 0});
        for (int i = 0; i < 90; ++i) {
            frame();
            // The landing action may be over before the 90 frames are, so it is looked for in each
            // of them and remembered.
            isHard = isHard || unit.CurAction()->actionEnum == ActionEnum::LANDING;
        }
        EXPECT_TRUE(unit.IsGrounded());
        return isHard;
    };
    EXPECT_FALSE(landsHard(1));
    EXPECT_TRUE(landsHard(1.6f));
}

TEST_F(Units, MovesEndWhereTheGroundDoes)
{
    content.put("maps/Yard.yaml", R"(
with: [Ground: ]
children:
  - {name: floor, place: {at: [0, -0.5, 0]}, with: {BoxCollider: {m_Size: [40, 1, 40]}}}
  - {name: wall, place: {at: [0, 2, 0]}, with: {BoxCollider: {m_Size: [4, 4, 30]}}}
)");
    // The floor's top lies at height 0, and the wall fills x from -2 to 2. The unit at x = -8
    // therefore has less than 6 units of free way towards it.
    content.make("maps/Yard");
    const Unit& unit = enemy(2001, {-8, 0, 0});
    Vector3 made;
    // The second argument is a displacement. Moving beside the wall is not cut short, so the call
    // returns false and hands the displacement back unchanged.
    EXPECT_FALSE(unit.characterControllerBoundedCheck({-8, 0, 0}, {0, 1, 5}, {0, 0, 1}, made));
    EXPECT_EQ(made, Vector3(0, 1, 5));
    // This move would end at x = 0, inside the wall. The return value says that it was shortened,
    // and made holds what is left of it.
    EXPECT_TRUE(unit.characterControllerBoundedCheck({-8, 0, 0}, {8, 1, 6}, {1, 0, 0}, made));
    EXPECT_NEAR(made.z, 6, 0.1f) << "It slides along the wall";
    EXPECT_LT(made.x, 6.1f);
    EXPECT_GE(made.y, 1);
    EXPECT_TRUE(unit.characterControllerBoundedCheck({-8, 0, 0}, {8, 1, 6}, {-1, 0, 0}, made));
    EXPECT_LT(made.z, 5) << "Or stops there";
    EXPECT_TRUE(unit.characterControllerBoundedCheck({-8, 0, 0}, {8, 1, 6}, {1, 0, 0}, made, 2));
    EXPECT_LT(made.z, 5);
}

// A record may name more other bodies than there is room for, and a skill one that is not there.
TEST_F(Units, ChangeTheirBodiesAndKeepTheirBones)
{
    CharInfo& info = *StaticResManager::GetInfoByID<CharInfo>(1005);
    // The record has to be changed before the unit is made, since the unit builds its bodies from
    // it.
    info.altWeaponModelPrefabRef = {info.modelPrefabRef, info.modelPrefabRef, info.modelPrefabRef};
    Unit& unit = player(1005, {0, 0, 0});
    ASSERT_TRUE(unit.DisplayModelAnimatorComponents()[3]);
    EXPECT_TRUE(unit.DisplayModelAnimatorComponents()[3]->object().name().ends_with("(W2)"));
    unit.ModelFeatureComponent()->ChangeFeatureState(ModelFeatureEnum::RunVernier, true);
    // Taken before the switch, to show that the same number then leads to a bone of the same name
    // on another body.
    const SceneObject& bone = unit.attachBone(1);
    unit.switchDisplayModel(UnitDisplayModelType::AltWeapon1);
    EXPECT_TRUE(unit.ModelFeatureComponent()->GetFeatureState(ModelFeatureEnum::RunVernier));
    const SceneObject& other = unit.attachBone(1);
    EXPECT_NE(&other, &bone);
    EXPECT_EQ(other.name(), bone.name());
    EXPECT_FALSE(unit.findRootBone(UnitDisplayModelType::Transform));
    // Without a body for this shape the type still changes, while the body shown so far, with its
    // bones, stays in use.
    unit.switchDisplayModel(UnitDisplayModelType::Transform);
    EXPECT_EQ(unit.CurUnitDisplayModelType(), UnitDisplayModelType::Transform);
    EXPECT_EQ(&unit.attachBone(1), &other) << "This one has no other shape";

    const auto shown = [&] {
        std::vector<bool> list;
        for (const Renderer* renderer : unit.TargetAnimatorComponent()->object().getBelow<Renderer>())
            list.push_back(renderer->isEnabled());
        return list;
    };
    // One part is hidden beforehand, so that showing the unit again has to restore the earlier
    // state and not simply switch everything on.
    unit.TargetAnimatorComponent()->object().getBelow<Renderer>().front()->setEnabled(false);
    const std::vector<bool> before = shown();
    unit.setRendererDisplay(false);
    // Hiding twice must not store the hidden state as the one to return to; a single call to show
    // brings back the original list.
    unit.setRendererDisplay(false);
    EXPECT_NE(shown(), before);
    unit.setRendererDisplay(true);
    EXPECT_EQ(shown(), before);
}
