/*
 * Treats a dozen objects at random, each with an animator, a clip player, particles and a sound,
 * and checks after every frame that their states still make sense. handle() does one random thing
 * to an object, and the events of its clips may call handle() again while the object is being
 * played. Objects that were destroyed are made anew, so the test keeps running through whole
 * lives.
 */
#include "panel.h"

#include "engine/animation/clip_player.h"
#include "engine/audio/sound_device.h"
#include "engine/audio/sound_source.h"
#include "engine/math/random.h"
#include "engine/particles/particles.h"

// Random calls to everything that plays, also from within its own events.
TEST_F(ObjectTest, WhatPlaysBearsAnyTreatmentAndAlwaysBeginsAnewWhenItIsShown)
{
    std::unique_ptr<SoundDevice> device = SoundDevice::inMemory();
    // The fixed seed gives the same calls in each run, so the round printed by a failure can be
    // reached again.
    Random random(17);
    // Hides the object at 0.2 s, before the Leave at the end of the same clip.
    const AnimationTrack blink{"", "", "active", false, {{0, 1}, {0.2f, 0}}};
    const AnimationTrack fade{"", "Panel", "alpha", false, {{0, 0}, {0.4f, 1}}};
    Ref<AnimationClip> moves = walk(0.4f, true, {{0.1f, "Step"}}),
                       ends = clip(0.3f, false, {blink, fade}, {{0.3f, "Leave"}});
    moves->setName("Moves");
    ends->setName("Ends");
    Ref<StateMachine> machine = makeAsset<StateMachine>();
    EXPECT_TRUE(fill(&machine->parameters, kindOf<MachineParameters>(), valueOf({{"go", {std::string("trigger")}}})));
    machine->layers = {
        {.states = {{"Moves", "", moves}, {"Ends", "", ends}},
         .transitions = {{"", "Ends", {"go"}, 0, 0.1f, true}, {"Ends", "Moves", {}, 1, 0.2f}}},
        {.adding = true, .states = {{"None"}, {"Shake", "", moves}}, .transitions = {{"", "Shake", {"go"}}}}};
    machine->loaded();
    // A tenth of a second, so it often ends by itself between two calls.
    Ref<SoundClip> sound = makeAsset<SoundClip>(std::vector<int16_t>(4800, 99), 1, 48000);

    std::vector<Ref<SceneObject>> things(12);
    auto handle = [&](SceneObject& thing) {
        Animator& animator = *thing.get<Animator>();
        ClipPlayer& player = *thing.get<ClipPlayer>();
        ParticleSystem& cloud = *thing.get<ParticleSystem>();
        SoundSource& source = *thing.get<SoundSource>();
        // The upper bound is not included: 18 stands for the cases 0 to 17, just as the size of
        // the list is used as a bound for its index below.
        switch (random.whole(0, 18)) {
        case 0: thing.destroy(); break;
        case 1: thing.setOn(false); break;
        case 2:
            // Whatever was done to the object before, being shown must start all its players from
            // the beginning, before a single frame has passed.
            thing.setOn(false);
            thing.setOn(true);
            if (!thing.isActive()) break; // an event or a flag hid it again
            EXPECT_EQ(animator.state().time, 0);
            EXPECT_EQ(animator.state().name, "Moves");
            EXPECT_TRUE(player.isPlaying() && cloud.isPlaying() && source.isPlaying());
            EXPECT_EQ(cloud.count() + source.time() + player.state("Moves")->time, 0);
            break;
        case 3: animator.setTrigger("go"); break;
        case 4: animator.play("Ends", -1, random.real(0, 1)); break;
        case 5: animator.evaluate(random.real(0, 0.2f)); break;
        case 6: animator.setEnabled(!animator.isEnabled()); break;
        case 7: player.play("Ends"); break;
        case 8: player.stop(); break;
        // Gives 1, 2, 4 or 8.
        case 9: player.state("Moves")->wrap = WrapMode(1 << random.whole(0, 4)); break;
        case 10: player.state("Moves")->time = random.real(-1, 2); break;
        case 11: cloud.stop(); break;
        case 12: cloud.pause(); break;
        case 13: cloud.advance(random.real(0, 1)); break;
        case 14: source.setTime(random.real(-1, 1)); break;
        case 15: source.playLater(random.real(0, 0.1f)); break;
        case 16: random.whole(0, 2) ? source.pause() : source.resume(); break;
        case 17: source.playOnce(sound); break;
        }
    };
    auto make = [&] {
        SceneObject& thing = SceneObject::make("thing");
        thing.setOn(false);
        Panel& panel = thing.add<Panel>();
        for (const char* event : {"step", "leave"})
            panel.doIn[event] = [&] {
                // One call in three goes on. The chain therefore ends by itself, though an event
                // may destroy or hide the very object whose clip is calling it.
                if (random.whole(0, 3) == 0) handle(thing);
            };
        thing.add<Animator>().machine = machine;
        thing.add<ClipPlayer>().clips = {moves, ends};
        thing.get<ClipPlayer>()->clip = moves;
        thing.add<ParticleSystem>().lifetime = {0.1f, 0.3f};
        thing.add<SoundSource>().clip = sound;
        thing.get<SoundSource>()->loop = random.whole(0, 2);
        // The reference becomes empty when the object is destroyed, which is how the loop knows
        // that it has to make another.
        return ref(&thing);
    };
    for (int i = 0; i < 4000; ++i) {
        // A missing object is made but stays off, one that is off is shown, and one that is active
        // gets a random call. It takes at least two rounds from making an object to treating it.
        Ref<SceneObject>& thing = things[size_t(random.whole(0, int(things.size())))];
        if (!thing)
            thing = make();
        else if (!thing->isActive())
            thing->setOn(true);
        else
            handle(*thing);
        engine.step(1 / 60.0);
        for (const Ref<SceneObject>& one : things) {
            if (!one) continue;
            const Animator::State state = one->get<Animator>()->state();
            // Only a looping state may count beyond 1.
            ASSERT_TRUE(state.time >= 0 && (state.loops || state.time <= 1)) << i;
            // Hidden objects must not leave a sound or particles behind, whichever call or event
            // hid them.
            ASSERT_FALSE(!one->isActive() &&
                         (one->get<SoundSource>()->isPlaying() || one->get<ParticleSystem>()->count()));
        }
    }
    // The device still has to cope with what the last rounds left in it.
    device->render(0.1);
}
