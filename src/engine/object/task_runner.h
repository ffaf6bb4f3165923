#pragma once
#include "engine/object/task.h"

#include <vector>

class Component;

// A task that a component has started.
struct RunningTask {
    Task task;
    Component* owner;
    double due = 0;       // on the clock that the wait names
    uint64_t notBefore = 0; // the number of the pass that may resume it
    uint64_t frame = 0;     // in which it began to wait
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
    bool isDue(const RunningTask& running, Pass pass) const;
    void step(const std::shared_ptr<RunningTask>& running);
    void takeWait(const std::shared_ptr<RunningTask>& running);
    void end(RunningTask& running);

    std::vector<std::shared_ptr<RunningTask>> m_Tasks;
    uint64_t m_Pass = 1;
    int m_Walking = 0;
};
