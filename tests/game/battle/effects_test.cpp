/*
 * Checks the effects of a battle, from whole templates down to single components. Most tests write
 * a small object as text, let the engine run for a measured time and look at what is left:
 * particles, triangles, sounds or switches. The times are chosen to fall just before or after a
 * change. Several tests slow or stop the game clock, because engine.run goes on counting real
 * seconds and some effects have to follow those instead.
 */
#include "game_test.h"

#include "engine/animation/clip_player.h"
#include "engine/device/files.h"
#include "engine/particles/particles.h"
#include "engine/physics/colliders.h"
#include "engine/render/camera.h"
#include "engine/render/graphics.h"
#include "engine/render/rehearsal.h"
#include "game/battle/effects/animation_play_helper.h"
#include "game/battle/effects/cached_effect.h"
#include "game/battle/effects/config_controlled_sfx.h"
#include "game/battle/effects/hitted_flash_effect.h"
#include "game/battle/effects/particle_programme.h"
#include "game/battle/effects/realtime_component.h"
#include "game/battle/effects/trail_3d.h"
#include "game/battle/units/looks/unit_foot_dust.h"
#include "game/core/config/game_config_manager.h"
#include "game/tables/units/trail_mesh.h"
#include "game/tables/units/trail_mesh_sample.h"
#include "game/ui/widgets/anim_move_to.h"

class Effects : public GameTest {
protected:
    // Each text gets a name of its own, Effect1, Effect2 and so on, so a later one does not
    // replace an earlier one. Problems in the text make the test fail here but do not stop it.
    SceneObject& make(const std::string& text)
    {
        const std::string name = "Effect" + std::to_string(++m_Made);
        content.put(name + ".yaml", text);
        SceneObject& made = content.make(name);
        for (const Problem& problem : content.problems()) ADD_FAILURE() << problem.full();
        return made;
    }

private:
    int m_Made = 0;
};

// What the game refers to by name only shows its faults when a battle needs it.
TEST_F(Effects, EveryTemplateOfABattleIsWhole)
{
    int count = 0;
    for (const std::string& file : content.files()) {
        if (!file.starts_with("battle/") || !Content::isTree(file)) continue;
        // Names of content have no ending, so it is cut off. Loading is enough: whatever is wrong
        // gathers in the list of problems.
        content.object(file.substr(0, file.rfind('.')));
        ++count;
    }
    for (const Problem& problem : content.problems()) ADD_FAILURE() << problem.full();
    // Guards against a walk that finds no files and therefore no problems.
    EXPECT_GT(count, 100);
    // The file must exist and be empty; a missing one reads as "?" and fails as well.
    EXPECT_EQ(readFile("build/made/awaited.txt").value_or("?"), "") << "skills name effects that nobody has made";
}

// What the device makes for the first one of its kind stops the picture.
TEST_F(Effects, NoneShowsWhatWasNotRehearsed)
{
    const auto graphics = Graphics::offscreen(64, 36, true);
    device.screen = {64, 36};
    rehearseDrawing();
    // The number of programs after the rehearsal is the measure: if an effect raises it, that
    // effect needed something that was not prepared.
    const size_t rehearsed = graphics->programs();
    EXPECT_GT(rehearsed, 15u);

    openScene("Map_Practice");
    SceneObject& eye = SceneObject::make("Eye");
    // From 14 up and 14 back, looking down at 45 degrees, the middle of the picture is the origin.
    eye.setLocal({{0, 14, -14}, rotationFromAngles(45, 0, 0), {1, 1, 1}});
    eye.add<Camera>();
    for (const std::string& file : content.files())
        for (const char* folder : {"battle/effects/", "battle/bullets/", "battle/bombs/", "battle/steps/"}) {
            if (!file.starts_with(folder) || !Content::isTree(file)) continue;
            // The template itself stays untouched; a copy is drawn for a moment and destroyed
            // before the next one comes.
            SceneObject& shown = SceneObject::copy(*content.object(file.substr(0, file.rfind('.'))));
            engine.run(0.05);
            // Stops at the first offender, because the count would stay raised and blame every
            // file after it.
            ASSERT_EQ(graphics->programs(), rehearsed) << file;
            shown.destroy();
        }
}

TEST_F(Effects, ACachedEffectPlaysAnewEachTimeAndGoesWithItsLastParticle)
{
    const Ref<SceneObject> effect =
        &make("with: {CachedEffect: {duration: 0.2}}\n"
              "children: [{name: Dust, with: {ParticleEmitter: {rate: 60, lifetime: {from: 0.3, to: 0.3}}}}]");
    auto& dust = *effect->getFirstBelow<ParticleEmitter>();
    // At 60 a second, 0.15 s bring about nine particles.
    engine.run(0.15);
    EXPECT_GT(dust.count(), 5);
    effect->setOn(false);
    // Time spent switched off does not count towards the duration, so the effect is still there
    // after two seconds.
    engine.run(2);
    ASSERT_TRUE(effect);
    dust.object().setOn(false); // somebody's programme did
    // Starting again also has to switch the dust back on and begin the 0.2 s anew.
    effect->setOn(true);
    engine.run(0.19);
    EXPECT_GT(dust.count(), 5);
    // 0.44 s after the start, emission is long over, but particles born near 0.2 s live until
    // about 0.5 s and keep the effect alive.
    engine.run(0.25);
    EXPECT_TRUE(effect && dust.count() > 0);
    // At 0.59 s the last particle has gone, and the effect with it.
    engine.run(0.15);
    EXPECT_FALSE(effect);
}

TEST_F(Effects, AProgrammeRunsItsEventsInOrderAlsoWhenTimeJumps)
{
    struct Notes {
        // Writes one timed event that does a single thing to the lamp.
        static std::string step(const char* name, double at)
        {
            return std::string("{eventTime: ") + std::to_string(at) + ", actions: [{actionType: " + name +
                   ", targetTransform: Lamp}]}";
        }
    };
    // The events are listed as 2, 1, 3 on purpose: the programme has to run them by their time and
    // not by their place in the text.
    SceneObject& effect =
        make("with: {ParticleProgramme: {looping: true, deactiveChildrenAtAwake: true,\n"
             "  disableAction: [{actionType: DETACH_CHILD, targetTransform: Lamp}], enableAction: [{actionType: "
             "ATTACH_CHILD, targetTransform: Lamp}],\n"
             "  timedEvents: [" +
             Notes::step("DEACTIVATE", 2) + ", " + Notes::step("ACTIVATE", 1) + ", " + Notes::step("DEACTIVATE", 3) +
             "]}}\n"
             "children: [{name: Lamp}]");
    // Kept as a reference, because the lamp can no longer be found below the effect once it is
    // detached.
    const Ref<SceneObject> lamp = effect.findChild("Lamp");
    auto& programme = *effect.get<ParticleProgramme>();
    engine.run(0.5);
    EXPECT_FALSE(lamp->isOn());
    // 1.1 s have passed, so only the event at 1 has run.
    engine.run(0.6);
    EXPECT_TRUE(lamp->isOn());
    // Disabling runs the detaching action at once and enabling the attaching one; no frame is
    // needed between them.
    programme.setEnabled(false);
    EXPECT_FALSE(lamp->parent());
    programme.setEnabled(true);
    EXPECT_EQ(lamp->parent(), &effect);
    engine.run(1); // 2.1
    EXPECT_FALSE(lamp->isOn());
    // That makes 3.6 s in all, and a round ends with its last event at 3.
    engine.run(1.5);          // the second round: 0.6
    programme.TimeWarp(1.5f); // its order counts, not its times
    EXPECT_TRUE(lamp->isOn());
    engine.run(1);
    EXPECT_FALSE(lamp->isOn());
}

TEST_F(Effects, WhatIsMeantForCutInsMovesWhileTheGameStandsStill)
{
    SceneObject& smoke = make("with: {ParticleSystem: {rate: 60, loop: true, startDelay: 0.5, lifetime: {from: 9, to: "
                              "9}}, RealtimeParticleSystem: }");
    auto& system = *smoke.get<ParticleSystem>();
    // The game clock stands still from here on, while engine.run still counts real time.
    clocks().setScale(0);
    frame();
    engine.run(0.4);
    // The start delay of 0.5 s is not over yet, and it too must run on real time.
    EXPECT_EQ(system.count(), 0);
    engine.run(1.1);
    // 1.5 s less the delay leave one second of 60 particles. They live for 9 s, so none has died.
    EXPECT_NEAR(system.count(), 60, 4);
    clocks().setScale(1);
    engine.run(1);
    // If both clocks drove the system now, this second would bring 120 more instead of 60.
    EXPECT_NEAR(system.count(), 120, 6); // no faster than everybody else
}

TEST_F(Effects, ARibbonEndsWithTheTimeThatItWasGiven)
{
    SceneObject& sword = make(
        "with: {MeshRenderer: {mesh: none}, Trail3D: {outwardLocalPos: [0, 2, 0], fadeOutTime: 0.3, sampleSize: 8}}");
    SceneObject::make("Camera").add<Camera>().object().setLocalPosition({0, 0, -10});
    auto& trail = *sword.get<Trail3D>();
    // The mesh lists three indices for each triangle.
    const auto triangles = [&] { return sword.get<MeshRenderer>()->mesh->triangles().size() / 3; };
    trail.isTakingSample = true;
    for (int i = 0; i < 20; ++i) {
        sword.setPosition({float(i) * 0.1f, 0, 0});
        frame();
    }
    // Eight samples enclose seven pieces of ribbon with two triangles each. Twenty frames are more
    // than enough to fill them, and older samples drop out.
    EXPECT_EQ(triangles(), 14u);
    clocks().setScale(0);
    // While the game stands still, the ribbon must neither shrink nor fade.
    engine.run(1);
    EXPECT_EQ(triangles(), 14u);
    clocks().setScale(1);
    trail.isTakingSample = false;
    // Without new samples, 0.4 s are longer than the fade of 0.3 s, so nothing is left.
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
    // The change takes effect at once, without a frame in between.
    EXPECT_FALSE(source.isPlaying());
    engine.run(3.5);
    option->EnableSFX = 1;
    EXPECT_TRUE(source.isPlaying());
    // 0.5 s heard and 3.5 s silent make 4 s; the remainder after whole rounds of the looping clip
    // is the place where it goes on.
    EXPECT_NEAR(source.time(), std::fmod(4.0f, source.clip->length()), 0.1f);
    option->EnableSFX = 0;
    // A sound that is stopped while silenced must not come back when the volume does.
    hum.get<ConfigControlledSFX>()->Stop();
    option->EnableSFX = 1;
    EXPECT_FALSE(source.isPlaying());
}

// One programme with every kind of action, written as an author would; each leaves a mark on living objects.
TEST_F(Effects, AProgrammeDoesEverythingThatAnAuthorCanAskFor)
{
    // Has to exist before the effect is made, since both the door's player and the programme name
    // it.
    content.put("Wave.yaml", "asset: AnimationClip\nlength: 5\nloop: true\ntracks: []");
    // The actions at the start and those at 1 s are mostly opposites, so each object is seen
    // changed and then changed back. Four objects with the same three components show which kinds
    // each action touches. AutoDestroy waits 99 s there, so it does not interfere.
    SceneObject& effect = make(R"(
with:
  ParticleProgramme:
    engineEventsNonParam: [A.setOn(false), B.setOn(false), C.setOn(false), D.setOn(false)]
    startAction:
      - {actionType: NONE}
      - {actionType: EMIT_ON, targetEmitter: Smoke, targetParticleSystem: Sparks}
      - {actionType: ATTACH_CHILD, targetTransform: Smoke/Tip}
      - {actionType: DETACH_CHILD, targetTransform: Free}
      - {actionType: ACTIVATE, targetTransform: Off}
      - {actionType: DEACTIVATE, targetTransform: On}
      - {actionType: DISABLE_BEHAVIOURS, targetTransform: All}
      - {actionType: DISABLE_SCRIPTS, targetTransform: Scripts}
      - {actionType: DISABLE_COLLIDER, targetTransform: Shapes}
      - {actionType: DISABLE_RENDERERS, targetTransform: Looks}
      - {actionType: PLAY_ANIMATION, targetTransform: Door, paraRef: Wave}
      - {actionType: DEACTIVATE_CHILDREN, targetTransform: Family}
      - {actionType: ACTIVATE_RANDOM_CHILD, targetTransform: Family}
      - {actionType: INVOKE_ENGINE_EVENT_0}
      - {actionType: INVOKE_ENGINE_EVENT_1}
      - {actionType: INVOKE_ENGINE_EVENT_2}
      - {actionType: INVOKE_ENGINE_EVENT_3}
      - {actionType: SOUND_ON, targetTransform: Hum}
      - {actionType: SOUND_ONESHOT, targetTransform: Bell, paraRef: Sounds/Shot, para1: -50}
      - {actionType: DESTROY, targetTransform: Doomed, paraF: 0.5}
      - {actionType: DESTROY_IF_NOCHILD, targetTransform: Family}
    timedEvents:
      - eventTime: 1
        actions:
          - {actionType: EMIT_OFF, targetEmitter: Smoke}
          - {actionType: EMIT_OFF_IF_NOCHILD, targetParticleSystem: Sparks}
          - {actionType: ENABLE_BEHAVIOURS, targetTransform: All}
          - {actionType: ENABLE_SCRIPTS, targetTransform: Scripts}
          - {actionType: ENABLE_COLLIDER, targetTransform: Shapes}
          - {actionType: ENABLE_RENDERERS, targetTransform: Looks}
          - {actionType: STOP_ANIMATION, targetTransform: Door}
          - {actionType: ACTIVATE_CHILDREN, targetTransform: Family}
          - {actionType: SOUND_OFF, targetTransform: Hum}
children:
  - {name: Smoke, with: {ParticleEmitter: {emitting: false}}, children: [{name: Tip}]}
  - {name: Sparks, with: {ParticleSystem: {autoplay: false, loop: true}}}
  - {name: Free}
  - {name: Off, active: false}
  - {name: On}
  - {name: All, with: &everything {AutoDestroy: {delayDestroyTime: 99}, SphereCollider: , MeshRenderer: {mesh: none}}}
  - {name: Scripts, with: *everything}
  - {name: Shapes, with: *everything}
  - {name: Looks, with: *everything}
  - {name: Door, with: {ClipPlayer: {clips: [Wave]}}}
  - {name: Family, children: [{name: One}, {name: Two}, {name: Three}]}
  - {name: A}
  - {name: B}
  - {name: C}
  - {name: D}
  - {name: Hum, with: {SoundSource: {clip: Sounds/Boost, loop: true, autoplay: false}}}
  - {name: Bell, with: {SoundSource: }}
  - {name: Doomed}
)");
    // A path that leads nowhere gives null, which the checks below use for things that have moved
    // away or been destroyed.
    const auto at = [&](const char* path) { return effect.findChild(path); };
    // Which of them are on: script, collider, renderer.
    const auto switches = [&](const char* path) {
        std::string all;
        for (Component* component : at(path)->components()) all += component->isEnabled() ? '1' : '0';
        return all;
    };
    // Adds up truth values: the result is how many of the three are on.
    const auto familyAtHome = [&] {
        return at("Family/One")->isOn() + at("Family/Two")->isOn() + at("Family/Three")->isOn();
    };
    engine.run(0.3);
    EXPECT_TRUE(at("Smoke")->get<ParticleEmitter>()->emitting && at("Sparks")->get<ParticleSystem>()->isPlaying());
    // The tip has moved from the smoke to the effect itself, and the free one has left the effect
    // but still exists in the world.
    EXPECT_TRUE(at("Tip") && !at("Free") && World::current().find("Free"));
    EXPECT_TRUE(at("Off")->isOn() && !at("On")->isOn());
    // Each group reads script, collider, renderer: 000 has lost all three, 011 only its script,
    // 101 its collider and 110 its renderer.
    EXPECT_EQ(switches("All") + " " + switches("Scripts") + " " + switches("Shapes") + " " + switches("Looks"),
              "000 011 101 110");
    EXPECT_TRUE(at("Door")->get<ClipPlayer>()->isPlaying("Wave"));
    // The children were switched off together and then one was picked at random, so only the
    // number can be checked.
    EXPECT_EQ(familyAtHome(), 1);
    // Each of the four engine events switches off one of these.
    EXPECT_FALSE(at("A")->isOn() || at("B")->isOn() || at("C")->isOn() || at("D")->isOn());
    EXPECT_TRUE(at("Hum")->get<SoundSource>()->isPlaying());
    // Its destruction is delayed by 0.5 s: it is still there at 0.3 s and gone at 0.6 s.
    EXPECT_TRUE(at("Doomed"));
    engine.run(0.3);
    EXPECT_FALSE(at("Doomed"));
    // 1.1 s have passed, so the actions at 1 s have run.
    engine.run(0.5);
    EXPECT_FALSE(at("Smoke")->get<ParticleEmitter>()->emitting);
    EXPECT_TRUE(at("Sparks")->get<ParticleSystem>()->isPlaying()) << "the programme's own object has children";
    EXPECT_EQ(switches("All") + " " + switches("Scripts") + " " + switches("Shapes") + " " + switches("Looks"),
              "111 111 111 111");
    EXPECT_FALSE(at("Door")->get<ClipPlayer>()->isPlaying());
    EXPECT_EQ(familyAtHome(), 3);
    EXPECT_FALSE(at("Hum")->get<SoundSource>()->isPlaying());
}

TEST_F(Effects, AHitIsSeenOnceEvenWhereFewPicturesCome)
{
    SceneObject& crate =
        make("with: {MeshRenderer: {mesh: none}, HittedFlashEffect: {enabled: false, targetRenderer: self}}");
    auto& flash = *crate.get<HittedFlashEffect>();
    // The flash shows as an override of the emission colour; red alone is enough to measure it.
    const auto light = [&] { return crate.get<MeshRenderer>()->overrides().color("_EmissionColor").r; };
    std::string seen;
    const auto watch = [&](int frames, double seconds) {
        seen.clear();
        for (int i = 0; i < frames; ++i) {
            engine.step(seconds);
            // Full light is O, fading light o and darkness a dot, so a whole course can be
            // compared as one word.
            seen += light() == 1 ? 'O' : light() > 0 ? 'o' : '.';
        }
        return seen;
    };
    engine.run(1);
    flash.Trigger();
    // A frame of 0.1 s could jump over the brightest moment, yet the first picture has to show it
    // in full.
    EXPECT_EQ(watch(4, 0.1), "O...");
    flash.Trigger();
    // In steps of 0.02 s there are two full pictures and five fading ones, about 0.14 s of light.
    EXPECT_EQ(watch(10, 0.02), "OOooooo...");
    flash.Trigger();
    engine.run(0.05);
    flash.Trigger(); // belongs to the same blow
    // The flash began 0.17 s ago and is over. Had the second call started it again, it would have
    // lasted until about 0.19 s.
    engine.run(0.12);
    EXPECT_FALSE(flash.isEnabled());
}

TEST_F(Effects, DustRisesWhileSomebodyWalksOnGroundThatHasAny)
{
    content.put("Dust.yaml", "with: {ParticleEmitter: {emitting: false}}");
    SceneObject& ground = make("with: {BoxCollider: , FootDustArea: {particlePrefab: Dust}}");
    SceneObject& walker = make("with: {UnitFootDust: }");
    auto& feet = *walker.get<UnitFootDust>();
    const auto step = [&](bool touches) {
        // The contact is reported by hand, as physics would do it in each fixed step.
        if (touches) feet.contactGoesOn({*ground.get<BoxCollider>(), *ground.get<BoxCollider>(), false});
        engine.step(clocks().fixedLength());
    };
    step(true);
    // Standing on dusty ground is not enough; the dust is made when walking begins.
    EXPECT_EQ(walker.childCount(), 0u);
    feet.setIsWalking(true);
    for (int i = 0; i < 60; ++i) step(true);
    // Sixty contacts make one emitter, which is then used again.
    ASSERT_EQ(walker.childCount(), 1u);
    const auto& dust = *walker.child(0)->get<ParticleEmitter>();
    EXPECT_TRUE(dust.emitting);
    // One step without contact could be a bump, so eight are given before the dust has to stop.
    for (int i = 0; i < 8; ++i) step(false); // in the air
    EXPECT_FALSE(dust.emitting);
    step(true);
    EXPECT_TRUE(dust.emitting);
    feet.setIsWalking(false);
    // Standing still ends it at once, without waiting for the next step.
    EXPECT_FALSE(dust.emitting);
}

TEST_F(Effects, MovementsOfCutInsGoOnAtTheirOwnSpeedWhateverTheClock)
{
    content.put("Wave.yaml",
                "asset: AnimationClip\nlength: 2\ntracks: [{field: position, keys: [[0, 0, 0, 0], [2, 2, 0, 0]]}]");
    SceneObject& door = make("with: {ClipPlayer: {clip: Wave}, RealtimeAnimation: {autoHold: true}}");
    // The clip moves by 1 a second, so one real second has to bring 1 whether the clock stands
    // still, crawls or hurries.
    for (const double scale : {0.0, 0.2, 1.5}) {
        clocks().setScale(scale);
        // Switching off and on starts the clip from its beginning for each scale.
        door.setOn(false);
        door.setOn(true);
        frame();
        const float start = door.localPosition().x;
        engine.run(1);
        EXPECT_NEAR(door.localPosition().x - start, 1, 0.06f) << scale;
    }
    // More than 2 s of the last round have now passed; the clip has ended and the door has
    // switched itself off.
    engine.run(1.1);
    EXPECT_FALSE(door.isOn());

    clocks().setScale(0.2);
    auto& player = *make("with: {ClipPlayer: {clip: Wave, autoplay: false}}").get<ClipPlayer>();
    AnimationPlayHelper helper;
    int ended = 0;
    helper.play(player, false, [&] { ++ended; });
    // The helper moves the clip only when its state is updated, so this has to happen in each
    // frame.
    const auto watch = [&](int frames) {
        for (int i = 0; i < frames; ++i) {
            frame();
            helper.updateState();
        }
    };
    watch(60);
    // Sixty frames are one real second. By the game clock at 0.2 the object would have come only
    // to 0.2.
    EXPECT_NEAR(player.object().localPosition().x, 1, 0.06f);
    watch(50);
    // 110 frames are about 1.8 s, short of the clip's 2 s; the 150 below are 2.5 s, and the end is
    // told exactly once.
    EXPECT_EQ(ended, 0);
    watch(40);
    EXPECT_EQ(ended, 1);
}

// Somebody dashes past a camera: likenesses stay behind, few at once, and the next dash wears them again.
TEST_F(Effects, LikenessesFadeWhereTheyWereAndAreUsedAgain)
{
    SceneObject::make("Camera").add<Camera>().object().setLocalPosition({0, 0, -20});
    content.put(
        "Likeness.yaml",
        "with: {MeshRenderer: {mesh: none, materials: [battle/parts/Light]}, TrailMeshSample: {targetRenderer: self, "
        "materialColorEndProperty: [{propertyName: _Color, startValue: '#ffffff', endValue: '#ffffff00'}]}}");
    SceneObject& runner =
        make("with: {MeshRenderer: {mesh: battle/parts/Lump, materials: [battle/parts/Iron, battle/parts/Iron]}, "
             "TrailMesh: {trailSamplePrefab: Likeness, sourceRenderer: self, fadeOutTime: 0.5}}");
    auto& trail = *runner.get<TrailMesh>();
    // The likenesses are roots of the world and not children of the runner, which is why they stay
    // behind when it moves on.
    const auto likenesses = [](bool onlyShown) {
        std::vector<SceneObject*> found;
        for (SceneObject* root : World::current().roots())
            if (root->get<TrailMeshSample>() && (root->isOn() || !onlyShown)) found.push_back(root);
        return found;
    };
    frame();
    for (int dash = 0; dash < 3; ++dash) {
        trail.takeSamples(4, 0.05f);
        // Twenty frames are about 0.33 s: long enough for four samples 0.05 s apart and shorter
        // than the fade of 0.5 s, so all four are still visible.
        for (int i = 0; i < 20; ++i) {
            runner.setPosition({float(i) * 0.2f, 0, 0});
            frame();
        }
        ASSERT_EQ(likenesses(true).size(), 4u);
        for (const SceneObject* likeness : likenesses(true)) {
            const auto& look = *likeness->get<MeshRenderer>();
            // The template has one material, but a likeness needs as many as the renderer it
            // copies.
            EXPECT_EQ(look.materials.size(), 2u);
            EXPECT_LT(likeness->position().x, 3); // its runner is at 3.8
            EXPECT_LT(look.overrides().color("_Color").a, 0.9f);
        }
        trail.stopSamples();
        // 0.6 s outlast the fade, so each likeness is hidden but kept.
        engine.run(0.6);
        EXPECT_EQ(likenesses(true).size(), 0u);
        // Still four after the third dash and not twelve, because hidden ones are taken again.
        EXPECT_EQ(likenesses(false).size(), 4u);
    }
    runner.destroy();
    // They belong to the runner although they are not below it, so they have to go with it.
    frame();
    EXPECT_EQ(likenesses(false).size(), 0u);
}

TEST_F(Effects, SmallThingsThatMoveByThemselves)
{
    // To something on the screen and back to where it began, below a parent that stands elsewhere.
    SceneObject& panel = make("place: {at: [5, 0, 0]}\nchildren: [{name: Star, place: {at: [1, 0, 0]}, with: "
                              "{AnimMoveTo: {m_Speed: 8}}}, {name: Goal, place: {at: [4, 3, 9]}}]");
    SceneObject& star = *panel.findChild("Star");
    star.get<AnimMoveTo>()->MoveTo(panel.findChild("Goal"), 0.2f);
    // The movement waits 0.2 s, so at 0.15 s nothing has changed.
    engine.run(0.15);
    EXPECT_EQ(star.localPosition(), Vector3(1, 0, 0));
    engine.run(0.35);
    EXPECT_GT(star.localPosition().y, 2);
    // The goal lies at a depth of 9, but the star only follows it across the screen and keeps its
    // own depth.
    EXPECT_EQ(star.position().z, 0);
    engine.run(1);
    // The place is compared below the parent; in the world the star is back at 6 and not at 1.
    EXPECT_EQ(star.localPosition(), Vector3(1, 0, 0));

    // A flip-book of four pictures that is read once.
    const Ref<SceneObject> book = &make("with: {MeshRenderer: {mesh: none, materials: [battle/parts/Light]}, "
                                        "TextureAnimation: {uvAnimationTileX: 2, uvAnimationTileY: 2}}");
    std::string pages;
    // The book destroys itself after its last page, which ends the loop; the limit of 99 stops one
    // whose pages turn on and on.
    while (book && pages.size() < 99) {
        engine.step(0.05);
        // It may have gone during this very step, so it is asked again before its material is
        // read.
        if (!book) break;
        const Vector2 place = book->get<MeshRenderer>()->ownMaterial()->texture(Material::MAIN_TEXTURE).offset;
        // Pages are counted from the upper left, where the offset is (0, 0.5). Then (0.5, 0.5) is
        // page 2, (0, 0) page 3 and (0.5, 0) page 4.
        const char page = char('1' + int(place.x * 2) + (place.y < 0.5f ? 2 : 0));
        // A page stays for several steps, so it is noted only when it changes.
        if (pages.empty() || pages.back() != page) pages += page;
    }
    EXPECT_EQ(pages, "1234");
}
