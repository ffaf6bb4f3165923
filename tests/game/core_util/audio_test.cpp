/*
 * Plays clips of known length through the game's three sound players and checks what is heard
 * after a set time. make() builds a component and fills its reference fields through their
 * descriptions, then the engine runs until some clips must have ended and others not. Volumes are
 * read back from the mixer, or seen by what starts to play.
 */
#include "engine/app/engine.h"
#include "engine/audio/sound_source.h"
#include "game/core/config/game_config_manager.h"
#include "game/core/util/audio_mixer_group_manager.h"
#include "game/core/util/audio_sfx_control.h"
#include "game/core/util/battle_audio_controller.h"

#include <gtest/gtest.h>

struct GameAudio : testing::Test {
    static Ref<SoundClip> sound(int seconds)
    {
        // The clip lasts exactly `seconds`: at 8000 samples a second, 2 gives 16000 samples.
        return makeAsset<SoundClip>(std::vector<int16_t>(size_t(seconds) * 8000, 1000), 1, 8000);
    }
    SoundSource& source(const char* name)
    {
        SoundSource& made = SceneObject::make(name).add<SoundSource>();
        return made;
    }
    // As a scene would fill it.
    template<class T>
    T& make(const char* name, std::initializer_list<std::pair<const char*, Referable*>> fields)
    {
        SceneObject& object = SceneObject::make(name);
        // Off while the component is added and filled, so that it wakes at setOn(true) with its
        // references in place.
        object.setOn(false);
        T& made = object.add<T>();
        for (auto [field, target] : fields) {
            const Field& filled = *T::type().field(field);
            filled.kind->reference->set(filled.in(&made), target);
        }
        object.setOn(true);
        engine.step(0.01);
        return made;
    }

    // Must stay the first member, for the sources below are made with the engine already there.
    Engine engine;
    SoundSource &music = source("music"), &effects = source("effects");
};

TEST_F(GameAudio, MenusPlayOneMusicAndOneSoundAtATime)
{
    GameConfigManager::I()->EnableBGM = 0.5f;
    Ref<SoundMixer> mixer = makeAsset<SoundMixer>();
    auto& audio = make<AudioMixerGroupManager>(
        "audio", {{"m_AudioMixer", mixer.get()}, {"m_AudioSource_BGM", &music}, {"m_AudioSource_SFX", &effects}});
    // The setting 0.5 becomes 40 * log10(0.5) = -12.04 decibels.
    EXPECT_NEAR(mixer->getFloat("BGMVolume"), -12.04f, 0.01f);
    EXPECT_EQ(mixer->getFloat("SFXVolume"), 0);
    audio.SetSFXVolume(-1);
    EXPECT_FLOAT_EQ(mixer->getFloat("SFXVolume"), -120);

    const Ref<SoundClip> song = sound(1), click = sound(2);
    audio.PlayBGM(song, false);
    audio.PlaySFX(click);
    // 1.5 seconds outlast the song of one second but not the click of two.
    engine.run(1.5);
    EXPECT_FALSE(music.isPlaying());
    EXPECT_TRUE(effects.isPlaying());
    // Without a clip the last song starts anew, while a null sound silences its source.
    audio.PlayBGM();
    audio.PlaySFX(nullptr);
    EXPECT_TRUE(music.isPlaying());
    EXPECT_EQ(music.clip, song);
    EXPECT_FALSE(effects.isPlaying());
}

TEST_F(GameAudio, BattleMusicBeginsAgainWhenItsVolumeIsSet)
{
    EXPECT_EQ(BattleAudioController::findInstance(), nullptr);
    auto& battle =
        make<BattleAudioController>("BattleManager", {{"m_AudioSource", &music}, {"m_AudioSource_SFX", &effects}});
    EXPECT_EQ(BattleAudioController::findInstance(), &battle);
    battle.PlayMusic(sound(1), false);
    engine.run(1.5);
    EXPECT_FALSE(music.isPlaying());
    // The assignment alone must restart the ended clip: no frame runs before the check.
    GameConfigManager::I()->EnableBGM = 1;
    EXPECT_TRUE(music.isPlaying());
    battle.PlayMusic(nullptr, true);
    EXPECT_FALSE(music.isPlaying());
}

TEST_F(GameAudio, EverybodySharesOnePlayerOfSounds)
{
    const Ref<AudioSFXControl> first = AudioSFXControl::Instance();
    EXPECT_EQ(first->object().name(), "AudioControll");
    EXPECT_NE(first->get<SoundSource>(), nullptr);
    first->PlaySFX(sound(1));
    first->PlaySFX(nullptr);
    SceneObject& second = SceneObject::make("another");
    second.add<AudioSFXControl>();
    EXPECT_TRUE(second.isMarked());
    EXPECT_EQ(AudioSFXControl::Instance(), first);
}
