/*
 * Runs clouds of particles along a timeline with a delay, a duration and bursts, or by a plain
 * switch. A frame's step ends in `pass`, which ages the living particles, moves the time on and
 * then emits for the part of the step inside the duration. Two flags, for emitting and paused, and
 * two times decide what a step does; `begin` either resumes them or starts them anew.
 */
#include "engine/math/numbers.h"
#include "engine/object/scene_object.h"
#include "engine/particles/particles.h"

DESCRIBE(ParticleSystem)
{
    FIELDS(duration, loop, startDelay, playbackSpeed, autoplay);
    OPERATIONS(play, stop, pause, clear);
}
DESCRIBE(ParticleEmitter) { FIELDS(emitting); }

void ParticleSystem::begin()
{
    if (m_Paused)
        m_Paused = false;
    else if (!m_Emitting)
        m_Time = 0, m_Bursts = -1e-6f; // slightly below 0, so that a burst at 0 is still to come
    m_Emitting = true;
}

void ParticleSystem::play()
{
    for (ParticleSystem* system : object().getBelow<ParticleSystem>())
        if (system->object().isActive()) system->begin();
}

void ParticleSystem::stop()
{
    for (ParticleSystem* system : object().getBelow<ParticleSystem>()) system->m_Emitting = system->m_Paused = false;
}

void ParticleSystem::pause()
{
    for (ParticleSystem* system : object().getBelow<ParticleSystem>())
        if (system->isPlaying()) system->m_Paused = true;
}

void ParticleSystem::clear()
{
    for (ParticleSystem* system : object().getBelow<ParticleSystem>()) system->clearAll();
}

void ParticleSystem::shown()
{
    Particles::shown();
    if (autoplay && !m_Emitting) begin();
}

void ParticleSystem::hidden()
{
    Particles::hidden();
    m_Emitting = m_Paused = false;
}

float ParticleSystem::time() const
{
    const float time = std::max(m_Time - startDelay, 0.0f);
    return loop ? wrap(time, duration) : std::min(time, duration);
}

void ParticleSystem::setTime(float seconds)
{
    m_Time = startDelay + seconds;
    // Bursts up to and including this moment count as done.
    m_Bursts = seconds;
}

void ParticleSystem::advance(float seconds)
{
    if (m_Emitting) m_Time = std::max(m_Time, startDelay);
    for (ParticleSystem* system : object().getBelow<ParticleSystem>()) system->pass(seconds);
}

void ParticleSystem::step(float seconds)
{
    if (!m_Paused) pass(seconds * playbackSpeed);
}

void ParticleSystem::pass(float seconds)
{
    // This comes first because `emit` gives new particles their age itself; they would age twice
    // otherwise.
    age(seconds);
    if (!m_Emitting) return;
    // A step across the end of the delay counts from there: delay 1, time 0.9 and a step of 0.3
    // emit for 0.2.
    const float before = std::max(m_Time - startDelay, 0.0f);
    m_Time += seconds;
    const float now = m_Time - startDelay;
    if (now < 0) return;
    emit((loop ? now : std::min(now, duration)) - before);
    for (const ParticleBurst& one : bursts) {
        // Once in each round.
        const float length = std::max(duration, 1e-3f);
        // With a length of 5 and a burst at 1, a step from 5.9 to 6.1 gives 1 for both first and
        // last, so it fires once.
        const float first = std::max(std::floor((m_Bursts - one.time) / length) + 1, 0.0f);
        const float last = std::floor((now - one.time) / length);
        for (float round = first; round <= (loop ? last : std::min(last, 0.0f)); ++round) burst(one.count);
    }
    m_Bursts = now;
    if (!loop && now >= duration) m_Emitting = false;
}

void ParticleEmitter::step(float seconds)
{
    age(seconds);
    if (emitting) emit(seconds);
}
