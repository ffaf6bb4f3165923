#pragma once
#include "engine/object/component.h"

class SoundClip;
class SoundSource;

// Plays sounds for everybody who has no SoundSource; sounds may overlap.
class AudioSFXControl : public Component {
public:
    // The one of this scene; the first call creates it.
    static Ref<AudioSFXControl> Instance();
    void PlaySFX(const Ref<SoundClip>& audioClip);

protected:
    void created() override;
    void destroyed() override;

private:
    Ref<SoundSource> m_AudioSource;

    DESCRIBED(AudioSFXControl, Component)
};
