#include "engine/object/task_runner.h"

#include "engine/device/log.h"
#include "engine/object/world.h"
#include "engine/time/clocks.h"

bool TaskHandle::done() const { return !m_Task || m_Task->ended; }

TaskHandle TaskRunner::start(Component& owner, Task task)
{
    auto running = std::make_shared<RunningTask>(std::move(task), &owner);
    if (!owner.object().isActive() || owner.isMarked()) {
        Log::warning("A task was started on an inactive object", owner.pathText());
        running->ended = true;
        return TaskHandle(running);
    }
    m_Tasks.push_back(running);
    owner.m_Tasks.push_back(running);
    step(*running);
    return TaskHandle(running);
}

void TaskRunner::stop(const std::shared_ptr<RunningTask>& running)
{
    if (running->ended) return;
    if (running->stepping) { // its step runs on to the next wait
        running->stopped = true;
        return;
    }
    running->stopped = true;
    end(*running);
}

// The list keeps the task until the walk over it has ended.
void TaskRunner::step(RunningTask& running)
{
    running.stepping = true;
    try {
        running.task.step();
    } catch (const std::exception& error) {
        Log::error(std::string("A task failed: ") + error.what(), running.owner->pathText());
    }
    running.stepping = false;
    if (running.stopped || running.task.finished())
        end(running);
    else
        takeWait(running);
}

void TaskRunner::takeWait(RunningTask& running)
{
    running.notBefore = m_Pass + (m_Walking ? 1 : 0);
    running.frame = uint32_t(clocks().frame());
    const Wait& wait = running.task.wait();
    running.what = wait.what;
    if (wait.what == Wait::For::GameTime) running.due = clocks().game() + wait.seconds;
    if (wait.what == Wait::For::RealTime) running.due = clocks().real() + wait.seconds;
    // A task that ended meanwhile is noticed in the next pass.
    if (wait.what == Wait::For::TaskEnd && !wait.task.done()) wait.task.task()->waiters.push_back(running.shared_from_this());
}

void TaskRunner::end(RunningTask& running)
{
    running.ended = true;
    { // The locals go while the owner still stands.
        Task ending = std::move(running.task);
    }
    std::erase_if(running.owner->m_Tasks, [&](const auto& task) { return task.get() == &running; });
    // Waiters go on at once after an ordinary end, and in the next task pass when the task was stopped.
    for (const auto& waiter : std::exchange(running.waiters, {}))
        if (!running.stopped && !waiter->ended && !waiter->owner->isMarked()) step(*waiter);
}

inline bool TaskRunner::isDue(RunningTask& running, Pass pass) const
{
    if (running.what == Wait::For::FixedStep) return pass == Pass::FixedStep;
    if (running.what == Wait::For::EndOfFrame) return pass == Pass::EndOfFrame;
    if (pass != Pass::Frame) return false;
    if (running.what == Wait::For::Condition) return running.task.wait().condition();
    if (running.what == Wait::For::TaskEnd) return running.task.wait().task.done();
    if (running.frame == uint32_t(clocks().frame())) return false; // each of these gives up at least one frame
    if (running.what == Wait::For::GameTime) return running.due <= clocks().game();
    return running.what != Wait::For::RealTime || running.due <= clocks().real();
}

void TaskRunner::run(Pass pass)
{
    ++m_Pass;
    ++m_Walking;
    constexpr size_t AHEAD = 8;
    // Tasks started during the walk have had their step and wait for the next one.
    for (size_t i = 0, count = m_Tasks.size(); i < count; ++i) {
        if (i + 2 * AHEAD < count) {
            __builtin_prefetch(m_Tasks[i + 2 * AHEAD].get());
            m_Tasks[i + AHEAD]->task.foresee();
        }
        RunningTask& running = *m_Tasks[i];
        if (running.ended || running.stepping || running.notBefore > m_Pass || running.owner->isMarked()) continue;
        if (isDue(running, pass)) step(running);
    }
    if (--m_Walking == 0) std::erase_if(m_Tasks, [](const auto& running) { return running->ended; });
}
