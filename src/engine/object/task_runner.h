#pragma once
#include "engine/object/task.h"

#include <vector>

class Component;

// What a started task looks like to its owner, its handles and those who wait for its end.
struct RunningTask {
    Component* owner;
    size_t place; // in the runner's list, until it has ended
    bool ended = false;
    std::vector<std::shared_ptr<RunningTask>> waiters;
};

// Drives the tasks of all components, in the order in which they were started.
class TaskRunner {
public:
    TaskHandle start(Component& owner, Task task);
    void stop(const std::shared_ptr<RunningTask>& task);
    // Its owner is marked for destruction: the task takes no more steps, and ends with it.
    void rest(const RunningTask& task);

    enum class Pass { Frame, FixedStep, EndOfFrame };
    void run(Pass pass);

private:
    enum class State : uint8_t { Waits, Steps, LastStep, Rests, Stopped };

    // Small and side by side, since each pass looks at all of them.
    struct Entry {
        Task task;
        std::shared_ptr<RunningTask> running;
        double due = 0;     // on the clock that the wait names
        uint32_t since = 0; // the frame in which its wait began, or the pass when it may end within a frame
        Wait::For what = Wait::For::Frame;
        State state = State::Steps;
    };

    bool isOver(const Entry& entry, Pass pass) const;
    void step(size_t place);
    void ask(size_t place);
    void settle(size_t place, bool goesOn);
    void end(size_t place);
    void forgetEnded();

    std::vector<Entry> m_Tasks;
    uint32_t m_Pass = 0;
    bool m_SomeEnded = false;
};
