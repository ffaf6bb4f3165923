#pragma once
#include "engine/object/component.h"

class SoundClip;
class SoundMixer;
class SoundSource;

// Plays the music and the sounds of a scene outside battles, and sets how loud the whole game is.
class AudioMixerGroupManager : public Component {
public:
    // Without a clip it starts the current music again.
    void PlayBGM(const Ref<SoundClip>& music = {}, bool isLoop = true);
    // Only one at a time: a new sound stops the one before. Without a clip it only stops that one.
    void PlaySFX(const Ref<SoundClip>& sfx);

    // From 0 to 1, as on the sliders in the options.
    void SetSFXVolume(float volume);
    void SetBGMVolume(float volume);
    static float LinearToExpoValue(float linearValue); // in decibels

protected:
    void started() override;

private:
    Ref<SoundMixer> m_AudioMixer;
    Ref<SoundSource> m_AudioSource_BGM;
    Ref<SoundSource> m_AudioSource_SFX;

    DESCRIBED(AudioMixerGroupManager, Component)
};
