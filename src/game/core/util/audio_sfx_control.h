#pragma once
#include "engine/object/component.h"

class SoundClip;
class SoundSource;

// One player of sounds for all who have none of their own; sounds may overlap. Stands alone on its object.
class AudioSFXControl : public Component {
public:
    // Made on first use in each scene.
    static Ref<AudioSFXControl> Instance();
    void PlaySFX(const Ref<SoundClip>& audioClip);

protected:
    void created() override;
    void destroyed() override;

private:
    Ref<SoundSource> m_AudioSource;

    DESCRIBED(AudioSFXControl, Component)
};
