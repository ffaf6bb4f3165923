/*
 * Runs lists of actions at turning points of an effect's life and along a time line. started()
 * plays what is due at once and sets a timer; timerHandler() then runs the events that are due and
 * waits for the next. Times count from startTime, so moving that shifts the whole line.
 */
#include "game/battle/effects/particle_programme.h"

#include "engine/device/log.h"
#include "engine/math/numbers.h"
#include "engine/time/clocks.h"

DESCRIBE(ProgrammeEvent) { FIELDS(eventTime, actions); }

DESCRIBE(ParticleProgramme)
{
    FIELDS(deactiveChildrenAtAwake, startAction, timedEvents, destroyAction, enableAction, disableAction, looping);
    OPTIONAL_FIELDS(engineEventsNonParam);
    OPERATIONS(TimeWarp, timerHandler, Destroy);
}

void ProgrammeEvent::execute(ParticleProgramme& programme) const
{
    for (const ProgrammeAction& action : actions) action.execute(programme);
}

void ParticleProgramme::run(const Actions& actions)
{
    for (const ProgrammeAction& action : actions) action.execute(*this);
}

// ---- its life

static void switchOffBelow(SceneObject& object)
{
    // Works from the deepest objects upwards and leaves the one passed in switched on.
    for (SceneObject* child : object.children()) {
        switchOffBelow(*child);
        child->setOn(false);
    }
}

void ParticleProgramme::created()
{
    if (deactiveChildrenAtAwake) switchOffBelow(object());
}

void ParticleProgramme::started()
{
    startTime = clocks().game();
    nextEventTime = -1;
    run(startAction);
    // enabled() does nothing before this is set, so the first enableAction runs here, after
    // startAction.
    startActionDone = true;
    run(enableAction);
    nextEventTime = pass(-1, CurEventTime());
    if (nextEventTime < ::NEVER) wait(nextEventTime);
}

void ParticleProgramme::enabled()
{
    if (startActionDone) run(enableAction);
}

void ParticleProgramme::disabled()
{
    if (startActionDone) run(disableAction);
}

void ParticleProgramme::Destroy() { run(destroyAction); }

// ---- the time line

float ParticleProgramme::CurEventTime() const { return float(clocks().game() - startTime); }

// Runs the events from `minTime` to `maxTime` and answers the time of the next one.
float ParticleProgramme::pass(float minTime, float maxTime)
{
    float next = ::NEVER;
    for (const ProgrammeEvent& event : timedEvents) {
        // Both limits are included. With events at 0.5, 0.5 and 2, a pass from 0.5 to 0.6 runs the
        // first two in list order and answers 2.
        if (event.eventTime < minTime) continue;
        if (event.eventTime <= maxTime)
            event.execute(*this);
        else
            next = std::min(next, event.eventTime);
    }
    return next;
}

void ParticleProgramme::wait(float seconds)
{
    cancelCalls(&ParticleProgramme::timerHandler); // the call that waits is for a time before the jump
    callLater(&ParticleProgramme::timerHandler, double(seconds));
}

void ParticleProgramme::timerHandler()
{
    const float elapsed = CurEventTime();
    nextEventTime = pass(nextEventTime, elapsed);
    if (nextEventTime < ::NEVER) return wait(nextEventTime - elapsed);
    if (!looping) return;
    startTime = clocks().game();
    // The -1 lets events at 0 run again. The new round begins through the timer, not by a direct
    // call, so a line with all its events at 0 can't recurse without end.
    nextEventTime = -1;
    wait(0);
}

void ParticleProgramme::TimeWarp(float incTime)
{
    // An earlier start makes more time seem passed. Events in the skipped stretch still run, all
    // in this call.
    startTime -= double(incTime);
    timerHandler();
}

void ParticleProgramme::invokeEvent(size_t index)
{
    if (index < engineEventsNonParam.size()) return engineEventsNonParam[index]();
    // Complains once for each object, however often it is asked.
    if (!std::exchange(m_HasComplained, true))
        Log::warning("This effect has no event " + std::to_string(index), pathText());
}
