/*
 * Builds small scene objects by hand, and in one case from a YAML text, to check the components
 * that shape how a machine looks: timed feature switches, exchanged body parts, measured speed and
 * weapons hung on bones. Feature setups are filled in while the model is switched off, and
 * switching it on sets them to work. The tests move time on themselves with frame() and
 * engine.run(), so an expectation belongs to the moment reached by the steps before it. Their
 * order therefore matters as much as their content.
 */
#include "game_test.h"

#include "engine/math/rotation.h"
#include "engine/render/mesh_renderer.h"
#include "game/battle/projectiles/bullet.h"
#include "game/battle/projectiles/speed_meter.h"
#include "game/battle/units/looks/model_feature.h"
#include "game/battle/units/looks/unit_part_changer.h"
#include "game/battle/units/looks/weapons.h"

class Models : public GameTest {};

TEST_F(Models, TheLookOfBeingHitGoesByItself)
{
    SceneObject& model = SceneObject::make("Model");
    // The setup goes in while the model is off, so that featureSetups is complete by the time the
    // model is switched on.
    model.setOn(false);
    auto& features = model.add<ModelFeature>();
    std::vector<std::string> told;
    ModelFeature::FeatureSetup setup{.featureType = ModelFeatureEnum::Hitted};
    setup.onStateAction.add([&] { told.push_back("on"); });
    setup.offStateAction.add([&] { told.push_back("off"); });
    setup.delayedOnStateAction.add([&] { told.push_back("later"); });
    setup.delayedOnStateActionTime = 0.7f;
    setup.autoOffTime = 0.5f;
    features.featureSetups.push_back(setup);
    model.setOn(true);

    features.FeatureHittedOn();
    engine.run(0.3);
    // The first hit alone would end at 0.5 s. This one comes at 0.3 s and moves the end to 0.8 s,
    // so the look still holds at 0.7 s and is gone at 0.9 s.
    features.FeatureHittedOn();
    engine.run(0.4);
    EXPECT_TRUE(features.GetFeatureState(ModelFeatureEnum::Hitted)) << "The second hit counts anew";
    engine.run(0.2);
    EXPECT_FALSE(features.GetFeatureState(ModelFeatureEnum::Hitted));
    // There is one "on", because the second hit finds the feature already on. The delayed action
    // counts from the first hit and comes at 0.7 s, just before the end at 0.8 s; counted from the
    // second it would be due at 1.0 s, after the test has stopped.
    EXPECT_EQ(told, (std::vector<std::string>{"on", "later", "off"}));
}

TEST_F(Models, WhatSwitchesItselfBackStaysThatWay)
{
    SceneObject& model = SceneObject::make("Model");
    SceneObject& blade = SceneObject::make("Blade", &model);
    model.setOn(false);
    blade.setOn(false);
    auto& features = model.add<ModelFeature>();
    ModelFeature::FeatureSetup setup{.featureType = ModelFeatureEnum::Weapon};
    // Switches the feature off from within its own switching on. The outer call goes on after the
    // inner one has returned, and must then leave neither the state nor the blade on.
    setup.changeStateAction.add([&](bool on) {
        if (on) features.FeatureWeaponOff();
    });
    setup.onStateAction.add([&] { blade.setOn(true); });
    setup.offStateAction.add([&] { blade.setOn(false); });
    features.featureSetups.push_back(setup);
    model.setOn(true);
    features.FeatureWeaponOn();
    engine.run(0.1);
    EXPECT_FALSE(features.GetFeatureState(ModelFeatureEnum::Weapon));
    EXPECT_FALSE(blade.isActive());
}

TEST_F(Models, AFeaturePaintsAMeshAnewAsItsAuthorWroteIt)
{
    // The skin starts with Rib, which neither action sets, so seeing Lamp proves that a change
    // took place. The child named Switch reaches the feature on its parent by the name Painted.
    content.put("Painted.yaml", R"(
with:
  ModelMaterialChanger: {m_TargetRenderer: Skin}
  ModelFeature:
    featureSetups:
      - {featureType: Hitted, onStateAction: ChangeModelMaterial(stages/Lamp), offStateAction: ChangeModelMaterial(stages/Hull)}
children:
  - {name: Skin, with: {SkinnedRenderer: {mesh: stages/Block, materials: [stages/Rib], bones: []}}}
  - {name: Switch, with: {ModelFeatureDefer: {modelFeature: Painted, featureType: Hitted}}}
)");
    const SceneObject& model = content.make("Painted");
    auto& feature = *model.findChild("Switch")->get<ModelFeatureDefer>();
    const auto look = [&] { return model.findChild("Skin")->get<SkinnedRenderer>()->material()->name(); };
    feature.FeatureOn();
    EXPECT_EQ(look(), "Lamp");
    feature.FeatureOff();
    EXPECT_EQ(look(), "Hull");
}

TEST_F(Models, HeadsAreExchangedAndComeBack)
{
    SceneObject& model = SceneObject::make("Model");
    SceneObject& body = SceneObject::make("Body", &model);
    SceneObject& root = SceneObject::make("Root_01", &body);
    SceneObject& neck = SceneObject::make("Neck", &root);
    const auto mesh = [](const char* name, SceneObject& parent) -> SkinnedRenderer& {
        return SceneObject::make(name, &parent).add<SkinnedRenderer>();
    };
    // The head is told by its name and is expected in slot 0, which leaves slot 1 to the torso.
    SkinnedRenderer &head = mesh("my_head", body), &rest = mesh("torso", body);
    auto& changer = model.add<UnitPartChanger>();

    SceneObject& other = SceneObject::make("Other");
    SkinnedRenderer& helmet = mesh("helmet", other);
    // This Neck belongs to the other object. The replacement has to be bound to the bone of the
    // same name in the model that wears it, or it would follow a foreign skeleton.
    helmet.bones = {&SceneObject::make("Neck", &other)};
    changer.replacePart(0, &helmet);
    changer.replacePart(0, &helmet);
    frame();
    // The three are the disabled head, the torso and a single helmet.
    EXPECT_EQ(model.getBelow<SkinnedRenderer>().size(), 3u) << "One replacement, not two";
    EXPECT_FALSE(head.isEnabled());
    EXPECT_EQ(changer.part(0)->bones.front().get(), &neck);
    EXPECT_EQ(changer.part(1), &rest) << "What has no name is the body";
    changer.resetPart(0);
    EXPECT_TRUE(head.isEnabled());
    EXPECT_EQ(changer.part(0), &head);
}

TEST_F(Models, ASpeedMeterTellsTheLastStepAndTheLastFew)
{
    SceneObject& object = SceneObject::make("Runner");
    auto& meter = object.add<SpeedMeter>();
    // The distance grows with the square of i, so the steps differ: the last three are 0.7, 0.9
    // and 1.1. At 60 frames a second the last gives 66, and the mean of the three, 0.9, gives 54.
    // The turn is 3 degrees a frame, hence 180 a second.
    for (int i = 1; i <= 6; ++i) {
        object.setLocalPosition({0, 0, float(i * i) * 0.1f});
        object.setLocalRotation(rotationFromAngles({0, float(i) * 3, 0}));
        frame();
    }
    EXPECT_NEAR(meter.speed1, 1.1f * 60, 0.1f);
    EXPECT_NEAR(meter.velocity2.z, 0.9f * 60, 0.1f);
    EXPECT_NEAR(meter.angularSpeed1, 180, 1);
}

TEST_F(Models, WeaponsHangOnTheirHands)
{
    SceneObject& body = SceneObject::make("Body");
    // Also makes the bone on the body, so calling it prepares both ends: the hand and a weapon
    // template that looks for it by name.
    const auto held = [&](const char* bone) {
        SceneObject::make(bone, &body);
        SceneObject& made = SceneObject::makeTemplate("Held");
        made.add<MeshRenderer>();
        auto& weapon = made.add<WeaponOnHand>();
        weapon.attachBoneName = bone;
        return &weapon;
    };
    SceneObject& blade = SceneObject::makeTemplate("Blade");
    auto& claws = SceneObject::make("Claws").add<BodyWeapon>();
    claws.weaponOnHandLeftPrfab = held("LeftHand");
    claws.weaponOnHandRightPrfab = held("RightHand");
    claws.leftFootPrfab = held("LeftFoot");
    claws.rightFootPrfab = held("RightFoot");
    const WeaponOnHandParam param{.leftHandDontEquip = true, .weaponMarkerOffset = {0, 0, 1}};
    EXPECT_TRUE(claws.equip(body, &blade, 0, &blade, &param));
    WeaponOnHand &right = *claws.weaponOnHandRight(), &foot = *claws.leftFoot();
    EXPECT_EQ(right.object().parent(), body.findChild("RightHand"));
    EXPECT_EQ(right.object().findChild("Blade")->localPosition(), Vector3(0, 0, 1));
    // Switching the empty hand on from outside must not last: a frame later it is off again.
    claws.weaponOnHandLeft()->object().setOn(true);
    frame();
    EXPECT_FALSE(claws.weaponOnHandLeft()->object().isActive()) << "This hand stays empty";
    claws.rendererOff(BodyWeapon::LEFT_FOOT);
    EXPECT_TRUE(foot.IsHideRenderer() && !right.IsHideRenderer());
    EXPECT_FALSE(foot.get<MeshRenderer>()->isEnabled());
    // Hides all parts and then shows one, so the foot must stay hidden while the right hand
    // returns.
    claws.rendererOff(BodyWeapon::ALL);
    claws.rendererOn(BodyWeapon::RIGHT_HAND);
    EXPECT_TRUE(foot.IsHideRenderer() && !right.IsHideRenderer());
    claws.startSwing();
    claws.trailOn(BodyWeapon::ALL);
    // Ending the swing also has to end the trail, although trailOff is not called.
    claws.stopSwing();
    EXPECT_FALSE(right.IsTrailOn());
    // The weapon hangs below the body's hand and not below Claws, so it would outlive its owner if
    // the owner did not take it along. The Ref turns false once the weapon is gone.
    const Ref<WeaponOnHand> part = &right;
    claws.object().destroy();
    frame();
    EXPECT_FALSE(part);

    SceneObject& gun = SceneObject::makeTemplate("Gun");
    auto& emitter = gun.add<BulletEmitter>();
    auto& pistols = SceneObject::make("Pistols").add<TwoGunOnHand>();
    pistols.weaponOnHandLeftPrfab = held("LeftGrip");
    pistols.weaponOnHandRightPrfab = held("RightGrip");
    // The blade has no bones of these names, so equipping fails and must leave no emitter behind.
    EXPECT_FALSE(pistols.equip(blade, &gun, 0, &gun, nullptr)) << "There are no hands";
    EXPECT_FALSE(pistols.BulletEmitterLeft());
    EXPECT_TRUE(pistols.equip(body, &gun, 0, nullptr, nullptr));
    // The emitter is the very one on the gun passed in, not one on a copy. The right hand was
    // given no gun and so has none.
    EXPECT_EQ(pistols.BulletEmitterLeft(), &emitter);
    EXPECT_FALSE(pistols.BulletEmitterRight());
}
