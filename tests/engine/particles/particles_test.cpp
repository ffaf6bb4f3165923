/*
 * Checks particle clouds by counting living particles after known stretches of time, and checks
 * that animation and sound restart together with them. The clouds are made switched off, filled
 * with settings and then shown, which starts them. Time reaches them through the engine, scaled by
 * the game clock, or by hand through advance(). The expected counts follow from rate, lifetime and
 * burst times.
 */
#include "diary.h"
#include "engine/animation/animator.h"
#include "engine/animation/clip_player.h"
#include "engine/audio/sound_source.h"
#include "engine/particles/particles.h"

class Clouds : public ObjectTest {
protected:
    // The object is returned switched off so that a test can change settings before playing
    // begins; the test has to switch it on. Rate 60 and lifetime 0.5 settle at 60 * 0.5 = 30
    // living particles.
    ParticleSystem& cloud(SceneObject* parent = nullptr)
    {
        SceneObject& object = SceneObject::make("cloud", parent);
        object.setOn(false);
        ParticleSystem& system = object.add<ParticleSystem>();
        system.rate = 60;
        system.lifetime = {0.5f, 0.5f};
        return system;
    }
};

TEST_F(Clouds, AStoppedCloudFadesWhereverItIsTakenAndStandsStillWithTheGame)
{
    SceneObject& ship = SceneObject::make("ship");
    ParticleSystem &smoke = cloud(&ship), &sparks = cloud(&smoke.object());
    smoke.loop = sparks.loop = true;
    smoke.object().setOn(true);
    sparks.object().setOn(true);
    EXPECT_TRUE(smoke.isPlaying());
    engine.run(2);
    EXPECT_NEAR(smoke.count(), 30, 1);

    clocks().setScale(0);
    const int living = smoke.count();
    const Box place = smoke.bounds();
    engine.run(100.0 / 60);
    EXPECT_EQ(smoke.count(), living);
    EXPECT_EQ(smoke.bounds(), place);

    clocks().setScale(1);
    smoke.stop();
    // Taken out of the ship while fading. Stopping smoke also stopped sparks below it, so both
    // counts must run out.
    smoke.object().setParent(nullptr, Keep::WORLD);
    engine.run(0.25);
    EXPECT_GT(sparks.count(), 0);
    // After 0.25 of the 0.5 seconds about half of the 30 are left, well under 20. A stopped cloud
    // still counts as playing until its last particle is gone.
    EXPECT_LT(sparks.count(), living * 2 / 3);
    EXPECT_TRUE(smoke.isPlaying());
    engine.run(0.3);
    EXPECT_EQ(smoke.count() + sparks.count(), 0);
    EXPECT_FALSE(smoke.isPlaying());
}

TEST_F(Clouds, ACloudBurstsOnTimeAndEndsByItself)
{
    ParticleSystem& puff = cloud();
    puff.rate = 0;
    puff.duration = 1;
    puff.startDelay = 0.5f;
    // Burst times count from the end of the start delay: 5 particles at 0.5 seconds after the
    // start, 7 more at 1.0.
    puff.bursts = {{0, 5}, {0.5f, 7}};
    puff.lifetime = {0.2f, 0.7f};
    EXPECT_FLOAT_EQ(puff.startLifetime(), 0.7f);
    puff.object().setOn(true);
    engine.run(0.4);
    EXPECT_EQ(puff.count(), 0);
    EXPECT_TRUE(puff.isPlaying());
    engine.run(0.2);
    EXPECT_EQ(puff.count(), 5);
    puff.pause();
    EXPECT_FALSE(puff.isPlaying());
    // Three seconds pass without effect while paused. play() then goes on from 0.1 after the delay
    // instead of beginning again.
    engine.run(3);
    puff.play();
    engine.run(0.45);
    // At 0.55 after the delay the 7 new ones are all alive, but some of the first 5, with
    // lifetimes from 0.2 to 0.7, may be dead, so only a lower bound is certain.
    EXPECT_GE(puff.count(), 7);
    engine.run(0.8);
    EXPECT_FALSE(puff.isPlaying());
    clocks().setScale(0);
    puff.play();
    // Advancing by hand passes over the start delay: the first burst is there after 0.1, although
    // the delay is 0.5.
    puff.advance(0.1f);
    EXPECT_EQ(puff.count(), 5);
    EXPECT_NEAR(puff.time(), 0.1f, 1e-4f);
    puff.clear();
    EXPECT_EQ(puff.count(), 0);
}

TEST_F(Clouds, AClockOfItsOwnCarriesACloudThroughAPauseAndADisabledOneDiesUnseen)
{
    ParticleSystem& flash = cloud();
    flash.rate = 0;
    flash.startDelay = 2;
    flash.duration = 1;
    flash.bursts = {{0, 5}};
    flash.object().setOn(true);
    clocks().setScale(0);
    engine.run(0.1);
    for (int i = 0; i < 100; ++i) {
        const float time = flash.time();
        flash.advance(0.02f);
        // Called in each round on a cloud that is already going, this must not fire the burst
        // again. The lifetime of 0.5 is 25 advances of 0.02, after which the count has to stay 0,
        // also with the time held at the duration.
        flash.play();
        flash.setTime(std::min(time + 0.02f, flash.duration));
        ASSERT_EQ(flash.count(), i < 25 ? 5 : 0) << i;
    }
    // Stopping first makes the next play() a new beginning, and the burst comes again.
    flash.stop();
    flash.play();
    flash.advance(0.1f);
    EXPECT_EQ(flash.count(), 5);
    clocks().setScale(1);
    flash.setEnabled(false);
    engine.run(0.6);
    EXPECT_EQ(flash.count(), 0);
}

TEST_F(Clouds, SparksThatCameAndWentWithinALongFrameAreNotSeen)
{
    ParticleEmitter& sparks = SceneObject::make("sparks").add<ParticleEmitter>();
    sparks.rate = 100;
    sparks.lifetime = {0.05f, 0.05f};
    engine.step(0.1);
    // Ten sparks are born within this one step of 0.1, but those from its first half have outlived
    // their 0.05 already, so about 5 remain.
    EXPECT_NEAR(sparks.count(), 5, 1);
    for (const Particles::Particle& spark : sparks.living()) EXPECT_LT(spark.age, spark.lifetime);
}

TEST_F(Clouds, ATapThatIsClosedLetsNoDustOut)
{
    ParticleEmitter& dust = SceneObject::make("dust").add<ParticleEmitter>();
    dust.emitting = false;
    engine.run(0.5);
    EXPECT_EQ(dust.count(), 0);
    // The time spent closed must not be saved up and let out now: the 5 particles belong to the
    // 0.55 seconds that follow.
    dust.emitting = true;
    engine.run(0.55);
    EXPECT_EQ(dust.count(), 5);
}

// Everything that plays automatically restarts when its object is hidden and shown, and reports that it is playing.
TEST_F(Clouds, AllThatPlaysBeginsAnewWhenItIsShown)
{
    ParticleSystem& system = cloud();
    SceneObject& object = system.object();
    Ref<AnimationClip> clip = makeAsset<AnimationClip>();
    clip->length = 2;
    clip->tracks = {{"", "", "position", false, {{0, 0, 0, 0}, {2, 2, 0, 0}}}};
    clip->loaded();
    Ref<StateMachine> machine = makeAsset<StateMachine>();
    machine->layers = {{.states = {{.name = "Wave", .clip = clip}}}};
    machine->loaded();
    Animator& animator = object.add<Animator>();
    animator.machine = machine;
    ClipPlayer& player = object.add<ClipPlayer>();
    player.clip = clip;
    SoundSource& source = object.add<SoundSource>();
    // 44100 samples at 44100 a second make one second of silence.
    source.clip = makeAsset<SoundClip>(std::vector<int16_t>(44100), 1, 44100);
    object.setOn(true);
    engine.run(0.6);

    object.setOn(false);
    EXPECT_FALSE(system.isPlaying() || player.isPlaying() || source.isPlaying());
    object.setOn(true);
    EXPECT_TRUE(system.isPlaying() && player.isPlaying() && source.isPlaying());
    // Checked before any further step, so the new beginning must happen within setOn itself.
    EXPECT_EQ(system.count(), 0);
    EXPECT_EQ(animator.state().time, 0);
    EXPECT_EQ(player.states()[0]->time, 0);
    EXPECT_EQ(object.localPosition().x, 0);
    engine.run(0.6);
    // The sound lasts one second. Had it gone on from where it was, 0.6 + 0.6 seconds would have
    // ended it by now.
    EXPECT_TRUE(source.isPlaying());

    // The pack of these assets is closed.
    clip->destroy();
    source.clip->destroy();
    engine.run(0.1);
    // The players still refer to the destroyed clips and must stop instead of playing on.
    EXPECT_FALSE(player.isPlaying() || source.isPlaying());
}
