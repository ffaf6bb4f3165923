/*
 * Moves animations and particles on by the difference between real time and the game's step. All
 * components share one measurement per frame, taken by whichever asks first. The base class calls
 * updateComponentTime each frame, and with autoDisable a false result switches the component off
 * until WakeOnPlay.
 */
#include "game/battle/effects/realtime_component.h"

#include "engine/animation/clip_player.h"
#include "engine/device/log.h"
#include "engine/object/static.h"
#include "engine/particles/particles.h"
#include "engine/time/clocks.h"

DESCRIBE(RealtimeComponent)
{
    FIELDS(autoDisable);
    OPERATIONS(WakeOnPlay);
}

DESCRIBE(RealtimeAnimation) { FIELDS(autoHold); }

DESCRIBE(RealtimeParticleSystem) { OPERATIONS(Play, Stop, Pause); }

namespace {

// Measured once a frame for all of them.
struct Measured {
    uint64_t lastFrameCount = 0;
    double lastRealtime = 0;
    float curDeltaRealtime = RealtimeComponent::FIRST_DELTA;
    float maxDeltaRealtime = 1;
};

Measured& measured()
{
    static Static<Measured> s_Realtime;
    return *s_Realtime;
}

}

float RealtimeComponent::deltaRealtime()
{
    Measured& last = measured();
    const uint64_t frame = clocks().frame();
    if (frame == last.lastFrameCount) return last.curDeltaRealtime;
    const double now = clocks().real();
    // Only consecutive frames are measured. If nobody asked for a while, the difference would span
    // many frames, so the old value serves once more: after calls in frames 100 and 200, frame 201
    // is the next one measured.
    if (frame == last.lastFrameCount + 1)
        last.curDeltaRealtime = std::min(float(now - last.lastRealtime), last.maxDeltaRealtime);
    last.lastFrameCount = frame;
    last.lastRealtime = now;
    return last.curDeltaRealtime;
}

void RealtimeComponent::setMaxDeltaRealtime(float seconds) { measured().maxDeltaRealtime = seconds; }
void RealtimeComponent::pauseTimeScale() { clocks().setScale(0); }
// Sets 1, not the scale from before the pause; slow motion must be set again.
void RealtimeComponent::unpauseTimeScale() { clocks().setScale(1); }

// With 0.02 real seconds and a step of 0.01 this gives 0.01; it is negative when the game runs
// faster than real time.
float RealtimeComponent::extraTime() { return deltaRealtime() - float(clocks().step()); }

void RealtimeComponent::frame()
{
    if (!updateComponentTime() && autoDisable) setEnabled(false);
}

// ---- movements

bool RealtimeAnimation::updateComponentTime()
{
    auto* player = get<ClipPlayer>();
    if (!player) {
        Log::warning("There is nothing here that could move", pathText());
        // Switches off even without autoDisable, so the warning isn't repeated every frame.
        setEnabled(false);
        return false;
    }
    if (!player->isPlaying()) {
        if (autoHold) object().setOn(false);
        return false;
    }
    if (clocks().scale() == 1) return false;
    const float extra = extraTime();
    for (const std::shared_ptr<ClipPlayer::State>& state : player->states())
        if (state->enabled) state->time += extra * state->speed;
    // When the game's clock stands still, the shifted times are put into the pose here.
    if (clocks().step() == 0) player->sample();
    return true;
}

// ---- particles

void RealtimeParticleSystem::started()
{
    if (auto* system = get<ParticleSystem>()) delayRemain = system->startDelay;
}

bool RealtimeParticleSystem::updateComponentTime()
{
    constexpr float WORTH_IT = 0.05f; // smaller differences, as a part of the frame, are ignored
    auto* system = get<ParticleSystem>();
    if (!system || clocks().scale() == 1) return false;
    const float extra = extraTime();
    // Of a 0.02 second frame, up to 0.001 is ignored, as is a negative difference. True keeps
    // autoDisable from ending the component.
    if (extra <= WORTH_IT * deltaRealtime()) return true;
    if (delayRemain > 0)
        delayRemain -= extra;
    else
        system->advance(extra);
    return true;
}

void RealtimeParticleSystem::Play()
{
    if (auto* system = get<ParticleSystem>()) system->play();
}

void RealtimeParticleSystem::Stop()
{
    if (auto* system = get<ParticleSystem>()) system->stop();
}

void RealtimeParticleSystem::Pause()
{
    if (auto* system = get<ParticleSystem>()) system->pause();
}
