#include "game_test.h"

#include "engine/animation/animation_clip.h"
#include "engine/animation/clip_player.h"
#include "engine/device/files.h"
#include "engine/particles/particles.h"
#include "engine/render/camera.h"
#include "game/battle/effects/cached_effect.h"
#include "game/battle/effects/config_controlled_sfx.h"
#include "game/battle/effects/particle_programme.h"
#include "game/battle/effects/realtime_component.h"
#include "game/battle/effects/trail_3d.h"
#include "game/core/config/game_config_manager.h"

class Effects : public GameTest {
protected:
    SceneObject& make(const std::string& text)
    {
        content.put("Effect.yaml", text);
        SceneObject& made = content.make("Effect");
        for (const Problem& problem : content.problems()) ADD_FAILURE() << problem.full();
        return made;
    }
};

// What the game refers to by name only shows its faults when a battle needs it.
TEST_F(Effects, EveryTemplateOfABattleIsWhole)
{
    int count = 0;
    for (const std::string& file : content.files()) {
        if (!file.starts_with("battle/") || !Content::isTree(file)) continue;
        content.object(file.substr(0, file.rfind('.')));
        ++count;
    }
    for (const Problem& problem : content.problems()) ADD_FAILURE() << problem.full();
    EXPECT_GT(count, 100);
    EXPECT_EQ(readFile("build/made/awaited.txt").value_or("?"), "") << "skills name effects that nobody has made";
}

TEST_F(Effects, ACachedEffectPlaysAnewEachTimeAndGoesWithItsLastParticle)
{
    const Ref<SceneObject> effect = &make("with: {CachedEffect: {duration: 0.2}}\n"
                                          "children: [{name: Dust, with: {ParticleEmitter: {rate: 60, lifetime: {from: 0.3, to: 0.3}}}}]");
    auto& dust = *effect->getFirstBelow<ParticleEmitter>();
    engine.run(0.15);
    EXPECT_GT(dust.count(), 5);
    effect->setOn(false);
    engine.run(2);
    ASSERT_TRUE(effect);
    dust.object().setOn(false); // somebody's programme did
    effect->setOn(true);
    engine.run(0.19);
    EXPECT_GT(dust.count(), 5);
    engine.run(0.25);
    EXPECT_TRUE(effect && dust.count() > 0);
    engine.run(0.15);
    EXPECT_FALSE(effect);
}

TEST_F(Effects, AProgrammeRunsItsEventsInOrderAlsoWhenTimeJumps)
{
    struct Notes {
        static std::string step(const char* name, double at) { return std::string("{eventTime: ") + std::to_string(at) + ", actions: [{actionType: " + name + ", targetTransform: Lamp}]}"; }
    };
    SceneObject& effect = make("with: {ParticleProgramme: {looping: true, deactiveChildrenAtAwake: true,\n"
                               "  disableAction: [{actionType: DETACH_CHILD, targetTransform: Lamp}], enableAction: [{actionType: ATTACH_CHILD, targetTransform: Lamp}],\n"
                               "  timedEvents: [" + Notes::step("DEACTIVATE", 2) + ", " + Notes::step("ACTIVATE", 1) + ", " + Notes::step("DEACTIVATE", 3) + "]}}\n"
                               "children: [{name: Lamp}]");
    const Ref<SceneObject> lamp = effect.findChild("Lamp");
    auto& programme = *effect.get<ParticleProgramme>();
    engine.run(0.5);
    EXPECT_FALSE(lamp->isOn());
    engine.run(0.6);
    EXPECT_TRUE(lamp->isOn());
    programme.setEnabled(false);
    EXPECT_FALSE(lamp->parent());
    programme.setEnabled(true);
    EXPECT_EQ(lamp->parent(), &effect);
    engine.run(1); // 2.1
    EXPECT_FALSE(lamp->isOn());
    engine.run(1.5); // the second round: 0.6
    programme.TimeWarp(1.5f); // its order counts, not its times
    EXPECT_TRUE(lamp->isOn());
    engine.run(1);
    EXPECT_FALSE(lamp->isOn());
}

TEST_F(Effects, WhatIsMeantForCutInsMovesWhileTheGameStandsStill)
{
    AnimationClip clip; // keeps nothing but time
    SceneObject& smoke = make("with: {ParticleSystem: {rate: 60, loop: true, startDelay: 0.5, lifetime: {from: 9, to: 9}}, RealtimeParticleSystem: }");
    auto& system = *smoke.get<ParticleSystem>();
    clocks().setScale(0);
    frame();
    engine.run(0.4);
    EXPECT_EQ(system.count(), 0);
    engine.run(1.1);
    EXPECT_NEAR(system.count(), 60, 4);
    clocks().setScale(1);
    engine.run(1);
    EXPECT_NEAR(system.count(), 120, 6); // no faster than everybody else
}

TEST_F(Effects, ARibbonEndsWithTheTimeThatItWasGiven)
{
    SceneObject& sword = make("with: {MeshRenderer: {mesh: none}, Trail3D: {outwardLocalPos: [0, 2, 0], fadeOutTime: 0.3, sampleSize: 8}}");
    SceneObject::make("Camera").add<Camera>().object().setLocalPosition({0, 0, -10});
    auto& trail = *sword.get<Trail3D>();
    const auto triangles = [&] { return sword.get<MeshRenderer>()->mesh->triangles().size() / 3; };
    trail.isTakingSample = true;
    for (int i = 0; i < 20; ++i) {
        sword.setPosition({float(i) * 0.1f, 0, 0});
        frame();
    }
    EXPECT_EQ(triangles(), 14u);
    clocks().setScale(0);
    engine.run(1);
    EXPECT_EQ(triangles(), 14u);
    clocks().setScale(1);
    trail.isTakingSample = false;
    engine.run(0.4);
    EXPECT_EQ(triangles(), 0u);
}

TEST_F(Effects, ASilencedSoundComesBackWhereItWouldBeByThen)
{
    SceneObject& hum = make("with: {SoundSource: {clip: Sounds/Boost, loop: true}, ConfigControlledSFX: }");
    auto& source = *hum.get<SoundSource>();
    const auto& option = GameConfigManager::I();
    engine.run(0.5);
    ASSERT_TRUE(source.isPlaying());
    option->EnableSFX = 0.0005f; // what ten presses of "quieter" may leave
    EXPECT_FALSE(source.isPlaying());
    engine.run(3.5);
    option->EnableSFX = 1;
    EXPECT_TRUE(source.isPlaying());
    EXPECT_NEAR(source.time(), std::fmod(4.0f, source.clip->length()), 0.1f);
    option->EnableSFX = 0;
    hum.get<ConfigControlledSFX>()->Stop();
    option->EnableSFX = 1;
    EXPECT_FALSE(source.isPlaying());
}
