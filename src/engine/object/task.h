#pragma once
#include "engine/object/pool.h"

#include <concepts>
#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <utility>

struct RunningTask;

// Names a started task: to wait for its end, to ask or to stop it. An empty handle counts as ended.
class TaskHandle {
public:
    TaskHandle() = default;
    explicit TaskHandle(std::shared_ptr<RunningTask> task) : m_Task(std::move(task)) {}
    bool done() const;
    const std::shared_ptr<RunningTask>& task() const { return m_Task; }

private:
    std::shared_ptr<RunningTask> m_Task;
};

// What a task waits for after a step. Its time is counted from when the runner receives it.
struct Wait {
    enum class For : uint8_t { Frame, GameTime, RealTime, FixedStep, EndOfFrame, Condition, TaskEnd };
    For what = For::Frame;
    double seconds = 0;
    std::function<bool()> condition;
    TaskHandle task;
};

// The most common wait, kept cheap.
struct FrameWait {
    operator Wait() const { return {}; }
};
inline FrameWait nextFrame() { return {}; }
inline Wait seconds(double gameSeconds) { return {Wait::For::GameTime, gameSeconds}; }
inline Wait realSeconds(double seconds) { return {Wait::For::RealTime, seconds}; }
inline Wait nextFixedStep() { return {Wait::For::FixedStep}; }
inline Wait endOfFrame() { return {Wait::For::EndOfFrame}; }
// Tested at once, then once a frame.
template<std::predicate F>
Wait until(F&& condition)
{
    static_assert(std::is_lvalue_reference_v<F> || std::is_trivially_destructible_v<F>,
                  "Name this condition on a line before: inside a co_await the compiler destroys what it holds twice");
    return {Wait::For::Condition, 0, std::forward<F>(condition)};
}

// Everything that takes time says when it is over: transfers, scenes, bundles.
template<class T>
concept Waitable = requires(const T& thing)
{
    {
        thing.done()
        } -> std::convertible_to<bool>;
};

// Work that goes on over many frames, written as one function:
//
//     Task UIFadePanel::CheckReadyToInteract()
//     {
//         while (!IsReadyFade()) co_await nextFrame();
//         co_await seconds(0.5);
//         Announce();
//     }
//
// Making one runs nothing. A component starts it (`start(CheckReadyToInteract())`), another task awaits it as a part of
// itself, or code steps it by hand. Parameters are copies or Refs, never plain references; a lambda with captures
// is no task, since its captures die first.
class [[nodiscard]] Task {
public:
    struct promise_type;
    using Coroutine = std::coroutine_handle<promise_type>;

    Task() = default;
    explicit Task(Coroutine coroutine) : m_Coroutine(coroutine) {}
    Task(Task&& other) noexcept : m_Coroutine(std::exchange(other.m_Coroutine, nullptr)) {}
    Task& operator=(Task&& other) noexcept
    {
        std::swap(m_Coroutine, other.m_Coroutine);
        return *this;
    }
    ~Task()
    {
        if (m_Coroutine) m_Coroutine.destroy();
    }

    // Runs up to the next wait or the end; true while there is more to do. Errors of the task come out here.
    bool step();
    bool finished() const { return !m_Coroutine || m_Coroutine.done(); }
    // Loads its memory into the processor's cache while other tasks still run.
    void foresee() const { __builtin_prefetch(m_Coroutine.address()); }
    bool waitsForFrame() const;
    // What the last step ended on.
    const Wait& wait() const;
    // For a wait on a condition: whether it is over. An error of the condition ends the wait and comes out of it.
    bool conditionHolds() const;

private:
    Coroutine m_Coroutine;
};

struct Task::promise_type {
    // Fields that every step uses stand first, to share a cache line.
    promise_type* root = this;
    promise_type* innermost = this; // of the root: the one that runs
    std::unique_ptr<Wait> wait;     // of the root: none for the next frame, so that thousands of tasks stay small
    promise_type* outer = nullptr;
    std::exception_ptr error;

    // Tasks that were started one after the other lie side by side.
    static void* operator new(size_t size) { return Pool::take(size); }
    static void operator delete(void* memory, size_t size) { Pool::give(memory, size); }

    Task get_return_object() { return Task(Coroutine::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    auto final_suspend() noexcept
    {
        if (outer) root->innermost = outer;
        return std::suspend_always();
    }
    void return_void() {}
    void unhandled_exception() { error = std::current_exception(); }

    struct Pause {
        promise_type* waiting;
        bool ready;
        bool await_ready() const { return ready; }
        void await_suspend(Coroutine) {}
        void await_resume()
        {
            if (waiting->root->error) std::rethrow_exception(std::exchange(waiting->root->error, nullptr));
        }
    };
    struct Inner {
        Task task;
        bool await_ready() const { return task.finished(); }
        void await_suspend(Coroutine waiting)
        {
            promise_type& inner = task.m_Coroutine.promise();
            promise_type* root = waiting.promise().root;
            root->innermost = inner.innermost;
            // It may have been stepped by hand before; then its parts still have another root.
            for (promise_type* at = inner.innermost; at; at = at->outer) at->root = root;
            inner.outer = &waiting.promise();
        }
        void await_resume()
        {
            if (task.m_Coroutine && task.m_Coroutine.promise().error)
                std::rethrow_exception(task.m_Coroutine.promise().error);
        }
    };

    Pause await_transform(Wait wanted)
    {
        if (wanted.what == Wait::For::Condition && wanted.condition()) return {this, true};
        if (wanted.what == Wait::For::TaskEnd && wanted.task.done()) return {this, true};
        root->wait = std::make_unique<Wait>(std::move(wanted));
        return {this, false};
    }
    std::suspend_always await_transform(FrameWait) { return {}; }
    Inner await_transform(Task inner) { return {std::move(inner)}; }
    Pause await_transform(const TaskHandle& task) { return await_transform(Wait{Wait::For::TaskEnd, 0, {}, task}); }
    // Handles are copied into the wait; what cannot be copied must outlive it.
    template<Waitable T>
    Pause await_transform(const T& thing)
    {
        if constexpr (std::copy_constructible<T>)
            return await_transform(Wait{Wait::For::Condition, 0, [thing] { return bool(thing.done()); }});
        else
            return await_transform(Wait{Wait::For::Condition, 0, [&thing] { return bool(thing.done()); }});
    }
};

inline bool Task::step()
{
    if (finished()) return false;
    const Coroutine coroutine = m_Coroutine; // the task may be moved meanwhile
    promise_type& root = coroutine.promise();
    if (root.wait) root.wait.reset();
    promise_type* steps;
    do {
        steps = root.innermost;
        Coroutine::from_promise(*steps).resume();
    } while (steps != root.innermost); // an inner task began or ended, without a wait
    if (!coroutine.done()) return true;
    if (root.error) std::rethrow_exception(std::exchange(root.error, nullptr));
    return false;
}

inline bool Task::waitsForFrame() const { return !m_Coroutine.promise().wait; }

inline const Wait& Task::wait() const
{
    static const Wait frame;
    const std::unique_ptr<Wait>& wait = m_Coroutine.promise().wait;
    return wait ? *wait : frame;
}

inline bool Task::conditionHolds() const
{
    promise_type& root = m_Coroutine.promise();
    try {
        return root.wait->condition();
    } catch (...) {
        root.error = std::current_exception();
        return true;
    }
}

// Runs a function when the task or block that holds it ends, however it ends: for busy flags, overlays, input blocks.
// An error of the function is logged, since nobody could catch it there.
class AtEnd {
public:
    explicit AtEnd(std::function<void()> function) : m_Function(std::move(function)) {}
    AtEnd(const AtEnd&) = delete;
    AtEnd& operator=(const AtEnd&) = delete;
    ~AtEnd();

private:
    std::function<void()> m_Function;
};
