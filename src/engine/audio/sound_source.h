#pragma once
#include "engine/audio/sound_clip.h"
#include "engine/audio/sound_mixer.h"
#include "engine/object/component.h"

// Plays a clip of its own and, over it, any number of others once. Sound runs on real time and goes on while the battle
// stands still; it ends when its object is hidden.
class SoundSource : public Component {
public:
    Ref<SoundClip> clip;
    bool loop = false;
    float volume = 1; // past 1 is louder
    float pitch = 1;
    SoundGroup group = SoundGroup::Effects;
    bool autoplay = true; // whenever the object is shown
    bool muted = false;   // goes on unheard

    // The clip from its beginning.
    void play() { playLater(0); }
    void playLater(float seconds);
    void stop(); // the clip only
    // What pauses is held with everything that sounds over it.
    void pause();
    void resume();
    // Of its own clip; not while it is paused.
    bool isPlaying() const;
    // Where in its clip it is, in seconds; 0 while it does not play.
    float time() const;
    void setTime(float seconds);

    void playOnce(const Ref<SoundClip>& clip, float scale = 1);

    // Lets real time pass; the frame loop calls it first in each frame.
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

// There for scenes that have one: sound is the same everywhere.
class SoundListener : public Component {
    DESCRIBED(SoundListener, Component)
};
