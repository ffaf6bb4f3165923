#pragma once
#include "engine/audio/sound_source.h"

class GameConfigManager;

// Puts the sound beside it under the player's option. Switched off, a sound goes on unheard: when the option comes
// back, it is where it would be by then, or over.
class ConfigControlledSFX : public Component {
public:
    // Whether the player wants to hear effects at all.
    static bool isSoundOn();
    // Whether machines, skills and traps play theirs. They do so at the volume 0, too, to be there when it is turned
    // up.
    static bool isFightHeard();

    void Play();
    void PlayOneShot(const Ref<SoundClip>& clip);
    void Stop();

    // Raised whenever the option is set; none while there are no options.
    virtual Event<>* SoundEnableChangeEvent() const;
    virtual bool SoundEnable() const { return isSoundOn(); }

protected:
    void enabled() override;
    void disabled() override;

private:
    void onConfigChange();
    void silence(float clipTime);
    void resume();
    bool canPlay() const;

    Ref<SoundSource> targetAudio;
    Ref<GameConfigManager> configManager;
    bool backupPlayOnAwake = false;
    bool backupMute = false;

    // What would sound now, from where on.
    bool soundMuteByConfig = false;
    double muteRealtime = 0;
    uint32_t muteClipId = 0;
    float muteClipTime = 0;

    DESCRIBED(ConfigControlledSFX, Component)
};
