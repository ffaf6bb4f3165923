#pragma once
#include "engine/object/component.h"

// Plays an effect in real time, also while the battle stands still or runs slowly: each frame it adds the time that the
// game's clock has left out. Derived classes apply it.
class RealtimeComponent : public Component {
public:
    static constexpr float FIRST_DELTA = 0.033f;

    // Real seconds since the last frame.
    static float deltaRealtime();
    // The longest of these, for instance after the game was in the background.
    static void setMaxDeltaRealtime(float seconds);
    static void pauseTimeScale();
    static void unpauseTimeScale();

    void WakeOnPlay() { setEnabled(true); }

    bool autoDisable = false; // disables this component once the effect has ended

protected:
    void started() override {}
    void frame() override;
    // Advances the effect; false when it has ended or needs no help.
    virtual bool updateComponentTime() { return false; }

    // What the game's clock has left out of this frame.
    static float extraTime();

    DESCRIBED(RealtimeComponent, Component)
};

class RealtimeAnimation : public RealtimeComponent {
public:
    bool autoHold = false; // hides the object when its animation has ended

protected:
    bool updateComponentTime() override;

    DESCRIBED(RealtimeAnimation, RealtimeComponent)
};

class RealtimeParticleSystem : public RealtimeComponent {
public:
    void Play();
    void Stop();
    void Pause();

protected:
    void started() override;
    bool updateComponentTime() override;

private:
    float delayRemain = 0; // seconds until the particles start

    DESCRIBED(RealtimeParticleSystem, RealtimeComponent)
};
