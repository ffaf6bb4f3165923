/*
 * Checks when sounds play and how loud they are, with a device that renders into memory or with
 * none at all. The engine's clock decides where a sound is and when it ends, while loudness()
 * takes samples out of the device without moving that clock. Tests therefore let time pass with
 * engine.run() and then listen.
 */
#include "diary.h"
#include "engine/audio/sound_device.h"
#include "engine/audio/sound_source.h"

class Sounds : public ObjectTest {
protected:
    SoundSource& source = SceneObject::make("horn").add<SoundSource>();

    static Ref<SoundClip> tone(float seconds, int height = 4000)
    {
        std::vector<int16_t> samples;
        // A square wave that changes sign every 50 samples. Its loudness follows its height
        // directly, so loudnesses can be compared as ratios.
        for (int i = 0; i < int(seconds * SoundDevice::RATE); ++i) samples.push_back(i / 50 % 2 ? height : -height);
        return makeAsset<SoundClip>(std::move(samples), 1, SoundDevice::RATE);
    }
    static float loudness(SoundDevice& device)
    {
        // The first tenth of a second is thrown away, and the root of the mean square is taken
        // from the second. Each call thus uses up 0.2 s of what the device plays.
        device.render(0.1); // volumes are reached without a click
        double sum = 0;
        const std::vector<float> heard = device.render(0.1);
        for (float sample : heard) sum += double(sample * sample);
        return std::sqrt(float(sum / double(heard.size())));
    }
};

TEST_F(Sounds, ASoundEndsByTheClockWithoutADeviceWhileTheBattleStandsStill)
{
    source.clip = tone(2);
    clocks().setScale(0);
    source.play();
    engine.run(1.9);
    EXPECT_TRUE(source.isPlaying());
    engine.run(0.2);
    EXPECT_FALSE(source.isPlaying());

    source.play();
    engine.run(1);
    source.pause();
    EXPECT_FALSE(source.isPlaying());
    engine.run(5);
    // Goes on after 1 s; the 5 s of the pause do not count, so at 1.8 of 2 s it is still playing.
    source.resume();
    engine.run(0.8);
    EXPECT_TRUE(source.isPlaying());
    source.clip = tone(0.5f);
    source.stop();
    source.play();
    engine.run(0.6);
    EXPECT_FALSE(source.isPlaying());
}

TEST_F(Sounds, MusicIsHeardOnceItIsDecoded)
{
    std::unique_ptr<SoundDevice> device = SoundDevice::inMemory();
    // The length is known from the number of samples, before the function has delivered them.
    // Until then the sound plays silently.
    source.clip =
        makeAsset<SoundClip>(size_t(2 * SoundDevice::RATE), 1, SoundDevice::RATE, [] { return tone(2)->samples(); });
    EXPECT_EQ(source.clip->length(), 2);
    source.play();
    EXPECT_EQ(loudness(*device), 0);
    engine.run(0.1);
    EXPECT_GT(loudness(*device), 0);
    engine.run(2);
    EXPECT_FALSE(source.isPlaying());
}

TEST_F(Sounds, ASoundCanBeginLaterAndGoOnWhereItWouldBe)
{
    std::unique_ptr<SoundDevice> device = SoundDevice::inMemory();
    source.clip = tone(2);
    source.playLater(0.5f);
    engine.run(0.4);
    // A sound that waits for its beginning already counts as playing.
    EXPECT_TRUE(source.isPlaying());
    EXPECT_EQ(loudness(*device), 0);
    engine.run(0.4);
    EXPECT_GT(loudness(*device), 0);
    // 0.8 s have passed, 0.5 of them waiting.
    EXPECT_NEAR(source.time(), 0.3f, 0.01f);
    source.muted = true;
    source.setTime(1.5f);
    engine.run(0.1);
    EXPECT_EQ(loudness(*device), 0);
    // Muting silences a sound but does not stop its time.
    EXPECT_NEAR(source.time(), 1.6f, 0.01f);
    engine.run(0.5);
    EXPECT_FALSE(source.isPlaying());

    source.muted = false;
    source.playLater(9);
    // Setting a time ends the wait of 9 s at once.
    source.setTime(1);
    EXPECT_GT(loudness(*device), 0);
    source.setTime(3); // beyond its end
    EXPECT_FALSE(source.isPlaying());
    EXPECT_EQ(loudness(*device), 0);
    source.loop = true;
    source.play();
    // A looping sound of 2 s wraps the 3 round to 1 instead of ending.
    source.setTime(3);
    EXPECT_EQ(source.time(), 1);
}

TEST_F(Sounds, VolumesAreHeardAsTheyAreSet)
{
    std::unique_ptr<SoundDevice> device = SoundDevice::inMemory();
    SoundSource& music = SceneObject::make("music").add<SoundSource>();
    Ref<SoundMixer> mixer = makeAsset<SoundMixer>();
    auto heard = [&](const char* volume, float decibels) {
        mixer->setFloat(volume, decibels);
        engine.step(0.001);
        return loudness(*device);
    };
    source.playOnce(tone(2));
    const float plain = loudness(*device);
    // Ends the first sound for good, so that the next one is heard alone.
    source.object().setOn(false);
    EXPECT_EQ(loudness(*device), 0);
    source.object().setOn(true);
    source.playOnce(tone(2), 1.5f);
    EXPECT_NEAR(loudness(*device), plain * 1.5f, plain * 0.05f);
    // A change of -6 decibels is a factor of about 0.5, and 1.5 * 0.5 = 0.75. At -80 the result is
    // exactly 0, not merely very quiet.
    EXPECT_NEAR(heard("SFXVolume", -6), plain * 0.75f, plain * 0.05f);
    EXPECT_EQ(heard("SFXVolume", -80), 0);
    music.group = SoundGroup::Music;
    music.playOnce(tone(2));
    // The effects are at -80 now, which must not touch the music.
    EXPECT_NEAR(loudness(*device), plain, plain * 0.05f);
    EXPECT_EQ(heard("BGMVolume", -120), 0);
    EXPECT_FALSE(mixer->setFloat("Volume", 0));
}

TEST_F(Sounds, StereoIsHeardFromASingleSpeaker)
{
    std::unique_ptr<SoundDevice> device = SoundDevice::inMemory(1);
    source.playOnce(makeAsset<SoundClip>(tone(2)->samples(), 2, SoundDevice::RATE));
    EXPECT_GT(loudness(*device), 0);
}

TEST_F(Sounds, AreSilentWhileTheGameRestsInTheBackground)
{
    std::unique_ptr<SoundDevice> device = SoundDevice::inMemory();
    source.clip = tone(1);
    source.loop = true;
    source.play();
    engine.run(0.1);
    const float full = loudness(*device);
    ::device().setPaused(true);
    engine.run(0.1);
    EXPECT_EQ(loudness(*device), 0);
    ::device().setPaused(false);
    engine.run(0.1);
    EXPECT_NEAR(loudness(*device), full, full * 0.05f);
}

TEST_F(Sounds, GoOnWhereTheyWouldBeOnceTheSystemsSoundServerIsBack)
{
    std::unique_ptr<SoundDevice> device = SoundDevice::inMemory();
    source.clip = makeAsset<SoundClip>(size_t(10 * SoundDevice::RATE), 1, SoundDevice::RATE, [] {
        std::vector<int16_t> samples = tone(10)->samples();
        // Two silent seconds at the front tell the cases apart: a sound that began anew would be
        // silent below, one in its fourth second is not.
        std::fill_n(samples.begin(), 2 * SoundDevice::RATE, int16_t(0));
        return samples;
    });
    source.loop = true;
    source.play();
    engine.run(13);
    device->setSilent(true);
    device->close();
    engine.run(1); // it is in the fourth second of its second round now
    EXPECT_EQ(loudness(*device), 0);
    device->setSilent(false);
    EXPECT_GT(loudness(*device), 0);
}

TEST_F(Sounds, EndWithTheirObjectWithoutAClick)
{
    std::unique_ptr<SoundDevice> device = SoundDevice::inMemory();
    std::vector<int16_t> wave(size_t(SoundDevice::RATE));
    for (size_t i = 0; i < wave.size(); ++i) wave[i] = int16_t(20000 * std::sin(double(i) * 0.02));
    source.playOnce(makeAsset<SoundClip>(wave, 1, SoundDevice::RATE));
    std::vector<float> heard;
    const auto listen = [&](int frames) {
        for (int i = 0; i < frames; ++i) {
            engine.step(1.0 / 60);
            const std::vector<float> more = device->render(1.0 / 60);
            heard.insert(heard.end(), more.begin(), more.end());
        }
    };
    listen(10);
    source.object().destroy();
    listen(20);
    float steepest = 0;
    // Every second value belongs to the same channel. The wave itself rises by at most about 0.012
    // from one sample to the next, while a cut near its peak of about 0.6 would be far above the
    // limit.
    for (size_t i = 2; i < heard.size(); i += 2) steepest = std::max(steepest, std::abs(heard[i] - heard[i - 2]));
    EXPECT_LT(steepest, 0.03f);
    EXPECT_EQ(heard.back(), 0);
}

TEST_F(Sounds, MusicFadesWhenItsPageGoes)
{
    std::unique_ptr<SoundDevice> device = SoundDevice::inMemory();
    source.clip = tone(60);
    source.group = SoundGroup::Music;
    source.play();
    engine.run(0.1);
    const float full = loudness(*device);
    source.object().destroy();
    // Music takes longer to fade than an effect, so here it must be partly heard still, and be
    // gone a second later.
    engine.run(0.4);
    const float half = loudness(*device);
    EXPECT_TRUE(half > 0.2f * full && half < 0.8f * full) << half << " of " << full;
    engine.run(1);
    EXPECT_EQ(loudness(*device), 0);
}

TEST_F(Sounds, TheButtonThatClosesItsPageIsStillHeard)
{
    std::unique_ptr<SoundDevice> device = SoundDevice::inMemory();
    source.playOnce(tone(1));
    // Destroyed in the same frame in which it began, the sound is still heard for a moment, but
    // not for its whole second.
    source.object().destroy();
    engine.run(0.1);
    EXPECT_GT(loudness(*device), 0);
    engine.run(0.3);
    EXPECT_EQ(loudness(*device), 0);
}

TEST_F(Sounds, StepsStandStillWithTheBattleWhileWindAndMusicGoOn)
{
    std::unique_ptr<SoundDevice> device = SoundDevice::inMemory();
    source.clip = tone(1);
    source.loop = true;
    source.play();
    clocks().setScale(0);
    engine.run(0.1);
    EXPECT_GT(loudness(*device), 0);
    // This is what makes an effect stand still with the game clock. Music goes on even so, and the
    // effect is heard again once the clock runs.
    source.autoplay = false;
    engine.run(0.1);
    EXPECT_EQ(loudness(*device), 0);
    source.group = SoundGroup::Music;
    engine.run(0.1);
    EXPECT_GT(loudness(*device), 0);
    source.group = SoundGroup::Effects;
    clocks().setScale(1);
    engine.run(0.1);
    EXPECT_GT(loudness(*device), 0);
}

TEST_F(Sounds, ManyAtOnceLeaveTheClipOfTheSourceAlone)
{
    std::unique_ptr<SoundDevice> device = SoundDevice::inMemory();
    source.clip = tone(0.2f, 500);
    source.loop = true;
    source.play();
    // Each call makes a clip of its own, since equal clips at one moment would be heard as one.
    // The waves begin together, so six add up to six times one, and five are left after stop().
    for (int i = 0; i < 5; ++i) source.playOnce(tone(0.5f, 500));
    engine.run(0.3);
    const float six = loudness(*device);
    source.stop();
    EXPECT_NEAR(loudness(*device), six * 5 / 6, six * 0.1f);
    source.play();
    // However many short sounds crowd in, the looping clip of the source must keep its place.
    for (int i = 0; i < 300; ++i) source.playOnce(tone(0.1f, 10));
    engine.run(1);
    EXPECT_TRUE(source.isPlaying());
    source.clip->destroy();
    EXPECT_EQ(loudness(*device), 0);
    source.clip = tone(0.2f, 500);
    source.play();
    EXPECT_GT(loudness(*device), 0);
    source.object().destroy();
    engine.step(0);
    EXPECT_EQ(loudness(*device), 0);
}

TEST_F(Sounds, ManyWhoSoundAlikeAtTheSameMomentAreHeardAsOne)
{
    std::unique_ptr<SoundDevice> device = SoundDevice::inMemory();
    const Ref<SoundClip> step = tone(1);
    source.playOnce(step);
    const float one = loudness(*device);
    // The same clip in the same moment does not get louder. A tenth of a second later it counts as
    // a sound of its own.
    for (int i = 0; i < 5; ++i) source.playOnce(step);
    EXPECT_NEAR(loudness(*device), one, one * 0.05f);
    engine.run(0.1);
    source.playOnce(step);
    EXPECT_GT(loudness(*device), one * 1.2f);
}

TEST_F(Sounds, ANeighbourMayKeepASourceFromPlayingByItself)
{
    std::unique_ptr<SoundDevice> device = SoundDevice::inMemory();
    SceneObject& object = SceneObject::make("bell");
    object.setOn(false);
    SoundSource& bell = object.add<SoundSource>();
    bell.clip = tone(1);
    Witness& witness = object.add<Witness>();
    object.setOn(true);
    EXPECT_TRUE(bell.isPlaying());
    object.setOn(false);
    // The bell was added before the witness and still has to respect this, so it may not start
    // playing until its neighbours have been enabled too.
    witness.doIn["enabled"] = [&] { bell.autoplay = false; };
    object.setOn(true);
    EXPECT_FALSE(bell.isPlaying());
    EXPECT_EQ(loudness(*device), 0);
}
