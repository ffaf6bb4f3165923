#pragma once
#include "engine/audio/sound_clip.h"
#include "engine/audio/sound_mixer.h"
#include "engine/object/component.h"

// Plays its own clip, and any number of others at the same time. Sounds run in real time, also while the battle stands
// still; only loops of effects that somebody began, such as steps, are silent meanwhile. They end when the object is
// hidden.
class SoundSource : public Component {
public:
    Ref<SoundClip> clip;
    bool loop = false;
    float volume = 1; // may be greater than 1
    float pitch = 1;
    SoundGroup group = SoundGroup::Effects;
    bool autoplay = true; // plays whenever the object is shown
    bool muted = false;   // plays without being heard

    // Plays its clip from the start.
    void play() { playLater(0); }
    void playLater(float seconds);
    void stop(); // stops its clip, not the others
    // Also pauses the other sounds of this source.
    void pause();
    void resume();
    // Whether its clip plays; false while paused.
    bool isPlaying() const;
    // The position in its clip in seconds; 0 while it doesn't play.
    float time() const;
    void setTime(float seconds);

    void playOnce(const Ref<SoundClip>& clip, float scale = 1);

    // Advances all sounds by real time. Called first in each frame.
    static void passTime();

protected:
    void enabled() override;
    void disabled() override;
    void shown() override;
    void hidden() override;

private:
    bool m_IsShown = false;

    DESCRIBED(SoundSource, Component)
};

// Scenes may have one, but it does nothing: sounds don't depend on a position.
class SoundListener : public Component {
    DESCRIBED(SoundListener, Component)
};
