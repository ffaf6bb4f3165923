/*
 * Gives music and sounds one source each, so a new clip replaces the one before, and sets the
 * loudness of both on a common mixer. The first volumes come from the game's configuration when
 * the component starts.
 */
#include "game/core/util/audio_mixer_group_manager.h"

#include "engine/audio/sound_source.h"
#include "game/core/config/game_config_manager.h"

DESCRIBE(AudioMixerGroupManager) { FIELDS(m_AudioMixer, m_AudioSource_BGM, m_AudioSource_SFX); }

void AudioMixerGroupManager::started()
{
    SetSFXVolume(GameConfigManager::I()->EnableSFX);
    SetBGMVolume(GameConfigManager::I()->EnableBGM);
}

// We hear loudness in decibels. With this curve a slider at half sounds half as loud.
float AudioMixerGroupManager::LinearToExpoValue(float linearValue)
{
    // Full volume gives 0 dB and half gives about -12. Zero and below count as 0.001, which gives
    // -120 dB, because 0 has no finite logarithm.
    return 40 * std::log10(linearValue > 0 ? linearValue : 0.001f);
}

void AudioMixerGroupManager::SetSFXVolume(float volume)
{
    m_AudioMixer->setFloat("SFXVolume", LinearToExpoValue(volume));
}

void AudioMixerGroupManager::SetBGMVolume(float volume)
{
    m_AudioMixer->setFloat("BGMVolume", LinearToExpoValue(volume));
}

void AudioMixerGroupManager::PlayBGM(const Ref<SoundClip>& music, bool isLoop)
{
    m_AudioSource_BGM->stop();
    // Without new music the source keeps its clip and loop flag, and isLoop has no effect.
    if (music) {
        m_AudioSource_BGM->clip = music;
        m_AudioSource_BGM->loop = isLoop;
    }
    m_AudioSource_BGM->play();
}

void AudioMixerGroupManager::PlaySFX(const Ref<SoundClip>& sfx)
{
    // Comes before the check, so that a call without a clip still silences the source.
    m_AudioSource_SFX->stop();
    if (!sfx) return;
    m_AudioSource_SFX->clip = sfx;
    m_AudioSource_SFX->loop = false;
    m_AudioSource_SFX->play();
}
