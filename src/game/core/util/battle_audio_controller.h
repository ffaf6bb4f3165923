#pragma once
#include "engine/object/component.h"

class SoundClip;
class SoundSource;

// Plays the music and the sounds of a battle. It stands on the object "BattleManager".
class BattleAudioController : public Component {
public:
    static BattleAudioController* findInstance(); // or none

    // Without a clip it only stops the music.
    void PlayMusic(const Ref<SoundClip>& audioClip, bool loop);
    void PlaySFX(const Ref<SoundClip>& audioClip); // sounds may overlap
    void OnBGMSettingChanged();

protected:
    void started() override;

private:
    Ref<SoundSource> m_AudioSource;
    Ref<SoundSource> m_AudioSource_SFX;

    DESCRIBED(BattleAudioController, Component)
};
