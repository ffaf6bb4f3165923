#pragma once
#include "engine/audio/sound_source.h"

class GameConfigManager;

// Switches the sound beside it with the player's option. When the option is switched on again, the sound goes on where
// it would be by then.
class ConfigControlledSFX : public Component {
public:
    // Whether the player has effects switched on.
    static bool isSoundOn();
    // Whether machines, skills and traps play sounds. At the volume 0 they do, so that they are heard at once when it
    // is turned up.
    static bool isFightHeard();

    void Play();
    void PlayOneShot(const Ref<SoundClip>& clip);
    void Stop();

    // Raised when the option changes; none without options.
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

    // The clip that was switched off, and when and where it stopped.
    bool soundMuteByConfig = false;
    double muteRealtime = 0;
    uint32_t muteClipId = 0;
    float muteClipTime = 0;

    DESCRIBED(ConfigControlledSFX, Component)
};
