#pragma once
#include "engine/object/component.h"

// Goes on at its own speed while the battle stands still or runs slowly: in each frame it adds what the game's clock
// left out. Derived classes say to what.
class RealtimeComponent : public Component {
public:
    static constexpr float FIRST_DELTA = 0.033f;

    // Between the last frame and this one.
    static float deltaRealtime();
    // After a long absence an effect jumps by so much at most.
    static void setMaxDeltaRealtime(float seconds);
    static void pauseTimeScale();
    static void unpauseTimeScale();

    void WakeOnPlay() { setEnabled(true); }

    bool autoDisable = false; // switches itself off as soon as there is nothing to do

protected:
    void started() override {}
    void frame() override;
    // One frame's work; false when there was none.
    virtual bool updateComponentTime() { return false; }

    // What the game's clock did not cover of this frame.
    static float extraTime();

    DESCRIBED(RealtimeComponent, Component)
};

class RealtimeAnimation : public RealtimeComponent {
public:
    bool autoHold = false; // hides the object once its movement has ended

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
    float delayRemain = 0; // until it begins

    DESCRIBED(RealtimeParticleSystem, RealtimeComponent)
};
