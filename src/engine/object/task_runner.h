#pragma once
#include "engine/object/task.h"

#include <vector>

class Component;

// A task that a component has started.
struct RunningTask : std::enable_shared_from_this<RunningTask> {
    RunningTask(Task task, Component* owner) : task(std::move(task)), owner(owner) {}

    Task task;
    Component* owner;
    Wait::For what = Wait::For::Frame; // it waits for
    double due = 0;         // on the clock that the wait names
    uint32_t notBefore = 0; // the number of the pass that may resume it
    uint32_t frame = 0;     // in which it began to wait
    bool ended = false;
    bool stepping = false;
    bool stopped = false; // by somebody else than itself
    std::vector<std::shared_ptr<RunningTask>> waiters;
};

// Drives the tasks of all components, in the order in which they were started.
class TaskRunner {
public:
    TaskHandle start(Component& owner, Task task);
    void stop(const std::shared_ptr<RunningTask>& task);

    enum class Pass { Frame, FixedStep, EndOfFrame };
    void run(Pass pass);

private:
    bool isDue(RunningTask& running, Pass pass) const;
    void step(RunningTask& running);
    void takeWait(RunningTask& running);
    void end(RunningTask& running);

    std::vector<std::shared_ptr<RunningTask>> m_Tasks;
    uint32_t m_Pass = 1;
    int m_Walking = 0;
};
