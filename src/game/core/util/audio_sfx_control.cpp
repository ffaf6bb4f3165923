/*
 * Shares one component through Single: Instance() answers the live one or makes it, created()
 * claims the place and destroyed() gives it up.
 */
#include "game/core/util/audio_sfx_control.h"

#include "engine/audio/sound_source.h"
#include "engine/object/single.h"

DESCRIBE(AudioSFXControl)
{
    OPTIONAL_FIELDS(m_AudioSource);
    NEEDS(SoundSource);
}

using LiveSounds = Single<AudioSFXControl>;

Ref<AudioSFXControl> AudioSFXControl::Instance()
{
    AudioSFXControl* live = LiveSounds::live();
    return live ? live : LiveSounds::make("AudioControll");
}

void AudioSFXControl::created()
{
    // Only the component that wins the claim fetches its source here.
    if (LiveSounds::claim(this)) m_AudioSource = get<SoundSource>();
}

void AudioSFXControl::destroyed() { LiveSounds::release(this); }

void AudioSFXControl::PlaySFX(const Ref<SoundClip>& audioClip)
{
    if (audioClip) m_AudioSource->playOnce(audioClip);
}
