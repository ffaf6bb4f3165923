#include "engine/object/task_runner.h"

#include "engine/device/log.h"
#include "engine/object/guard.h"
#include "engine/object/world.h"
#include "engine/time/clocks.h"

bool TaskHandle::done() const { return !m_Task || m_Task->ended; }

AtEnd::~AtEnd()
{
    try {
        m_Function();
    } catch (...) {
        Log::exception({}, "the end of a task");
    }
}

TaskHandle TaskRunner::start(Component& owner, Task task)
{
    auto running = std::make_shared<RunningTask>(&owner, m_Tasks.size());
    if (!owner.object().isActive() || owner.isMarked()) {
        Log::warning("A task was started on an inactive object", owner.pathText());
        running->ended = true;
        return TaskHandle(running);
    }
    m_Tasks.push_back({std::move(task), running});
    owner.m_Tasks.push_back(running);
    step(running->place);
    return TaskHandle(running);
}

void TaskRunner::stop(const std::shared_ptr<RunningTask>& running)
{
    if (!running || running->ended) return;
    State& state = m_Tasks[running->place].state;
    const bool waits = state == State::Waits || state == State::Rests; // else it runs on to its next wait
    state = State::Stopped;
    if (waits) end(running->place);
}

void TaskRunner::rest(const RunningTask& running)
{
    if (running.ended) return;
    State& state = m_Tasks[running.place].state;
    if (state == State::Steps) state = State::LastStep;
    if (state == State::Waits) state = State::Rests;
}

// These waits may end in the frame in which they began; all others last until the next frame at least.
static bool endsWithinFrame(Wait::For what)
{
    return what == Wait::For::FixedStep || what == Wait::For::EndOfFrame || what == Wait::For::Condition ||
           what == Wait::For::TaskEnd;
}

// Inlined and short, since thousands of tasks wait for the next frame; everything rarer is in other functions.
[[gnu::always_inline]] inline void TaskRunner::step(size_t place)
{
    bool goesOn = false;
    m_Tasks[place].state = State::Steps;
    try {
        goesOn = m_Tasks[place].task.step();
    } catch (...) {
        reportError(*m_Tasks[place].running->owner, "a task");
    }
    Entry& entry = m_Tasks[place]; // the list may have grown
    if (!goesOn || entry.state != State::Steps || !entry.task.waitsForFrame()) return settle(place, goesOn);
    entry.state = State::Waits;
    entry.what = Wait::For::Frame;
    entry.since = uint32_t(clocks().frame());
}

// After a step: what the task waits for, unless somebody has ended it meanwhile.
void TaskRunner::settle(size_t place, bool goesOn)
{
    Entry& entry = m_Tasks[place];
    if (!goesOn || entry.state == State::Stopped) return end(place);
    entry.state = entry.state == State::LastStep ? State::Rests : State::Waits;
    const Wait& wait = entry.task.wait();
    entry.what = wait.what;
    entry.since = endsWithinFrame(wait.what) ? m_Pass : uint32_t(clocks().frame());
    if (wait.what == Wait::For::GameTime) entry.due = clocks().game() + wait.seconds;
    if (wait.what == Wait::For::RealTime) entry.due = clocks().real() + wait.seconds;
    if (wait.what == Wait::For::TaskEnd && !wait.task.done()) wait.task.task()->waiters.push_back(entry.running);
}

void TaskRunner::ask(size_t place)
{
    m_Tasks[place].state = State::Steps; // the condition may end its own task
    if (m_Tasks[place].task.conditionHolds() && m_Tasks[place].state == State::Steps)
        step(place);
    else
        settle(place, true);
}

void TaskRunner::end(size_t place)
{
    const std::shared_ptr<RunningTask> running = m_Tasks[place].running;
    const bool stopped = m_Tasks[place].state == State::Stopped;
    m_Tasks[place].state = State::Stopped;
    running->ended = m_SomeEnded = true;
    { // The locals go while the owner still stands.
        Task ending = std::move(m_Tasks[place].task);
    }
    std::erase(running->owner->m_Tasks, running);
    // Waiters go on at once after an ordinary end, and in the next task pass when the task was stopped.
    for (const auto& waiter : std::exchange(running->waiters, {})) {
        if (waiter->ended || m_Tasks[waiter->place].state != State::Waits) continue;
        if (stopped)
            m_Tasks[waiter->place].since = m_Pass;
        else
            step(waiter->place);
    }
}

bool TaskRunner::isOver(const Entry& entry, Pass pass) const
{
    const Pass wanted = entry.what == Wait::For::FixedStep    ? Pass::FixedStep
                        : entry.what == Wait::For::EndOfFrame ? Pass::EndOfFrame
                                                              : Pass::Frame;
    if (pass != wanted || entry.since == (endsWithinFrame(entry.what) ? m_Pass : uint32_t(clocks().frame())))
        return false;
    switch (entry.what) {
    case Wait::For::GameTime: return entry.due <= clocks().game();
    case Wait::For::RealTime: return entry.due <= clocks().real();
    case Wait::For::TaskEnd: return entry.task.wait().task.done();
    default: return true; // a condition is asked
    }
}

void TaskRunner::run(Pass pass)
{
    ++m_Pass;
    const uint32_t frame = uint32_t(clocks().frame());
    constexpr size_t AHEAD = 8;
    // Tasks started during the walk have had their step and wait for the next one.
    for (size_t i = 0, count = m_Tasks.size(); i < count; ++i) {
        if (i + AHEAD < count) m_Tasks[i + AHEAD].task.foresee();
        const Entry& entry = m_Tasks[i];
        if (entry.state != State::Waits) continue;
        if (entry.what == Wait::For::Frame) {
            if (pass == Pass::Frame && entry.since != frame) step(i);
        } else if (isOver(entry, pass)) {
            if (entry.what == Wait::For::Condition)
                ask(i);
            else
                step(i);
        }
    }
    if (m_SomeEnded) forgetEnded();
}

void TaskRunner::forgetEnded()
{
    m_SomeEnded = false;
    std::erase_if(m_Tasks, [](const Entry& entry) { return entry.running->ended; });
    for (size_t i = 0; i < m_Tasks.size(); ++i) m_Tasks[i].running->place = i;
}
