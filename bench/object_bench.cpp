/*
 * Sets the engine's basic services against plain C++ that does the same work: frame callbacks,
 * waiting tasks, events and references. The measures of copying differ, as both sides use the
 * engine and compare a template's copy with building by hand. Both sides of a pair use the same
 * number of objects, since only then does their quotient mean anything. Turner is the component
 * used wherever one is needed, and its counter gives the calls and reads something to touch.
 */
#include "engine/app/engine.h"
#include "engine/time/clocks.h"

#include <benchmark/benchmark.h>

// Each measure beside its limit; tools/bench.sh prints the quotient.

namespace {
class Turner : public Component {
public:
    int turns = 0;

protected:
    void frame() override { ++turns; }
    DESCRIBED(Turner, Component)
};
DESCRIBE(Turner) { FIELDS(turns); }

// A virtual call on an object as large as a Turner, without the engine around it.
struct BareTurner {
    virtual ~BareTurner() = default;
    [[gnu::noinline]] virtual void frame() { ++turns; } // or the compiler guesses it and makes no call
    // Fills the object up to the size of a Turner, so that both crowds spread over memory alike.
    // With 8-byte pointers and a Turner of 96 bytes: 8 for the virtual table, 80 here and 4 for
    // turns make 92, which alignment rounds up to 96.
    char whereAComponentHasItsOwn[sizeof(Turner) - 16];
    int turns = 0;
};
}

static void FrameCallbacks(benchmark::State& state)
{
    Engine engine;
    for (int i = 0; i < 10'000; ++i) SceneObject::make("turner").add<Turner>();
    // One whole step before the timing, so that the first step of new components is not measured.
    // The loop then runs the frame callbacks alone.
    engine.step(0.001);
    for (auto _ : state) engine.world().runSteps(FRAME);
}
BENCHMARK(FrameCallbacks);

static void FrameCallbacks_Limit(benchmark::State& state)
{
    std::vector<std::unique_ptr<BareTurner>> turners;
    for (int i = 0; i < 10'000; ++i) turners.push_back(std::make_unique<BareTurner>());
    for (auto _ : state)
        for (const auto& turner : turners) {
            // A copy that DoNotOptimize may treat as changed, so the compiler can't know which
            // object it is and has to go through the virtual table.
            BareTurner* bare = turner.get();
            benchmark::DoNotOptimize(bare);
            bare->frame();
        }
}
BENCHMARK(FrameCallbacks_Limit);

// Never ends: each time it is resumed it adds one and waits again. The count is only pointed to,
// so it must live as long as the task is resumed.
static Task forever(int* count)
{
    for (;;) {
        co_await nextFrame();
        ++*count;
    }
}

static void WaitingTasks(benchmark::State& state)
{
    Engine engine;
    int count = 0;
    Turner& owner = SceneObject::make("turner").add<Turner>();
    for (int i = 0; i < 10'000; ++i) owner.start(forever(&count));
    for (auto _ : state) {
        // Just the two parts of a step that waiting needs, a new frame on the clock and the pass
        // over the tasks.
        clocks().beginFrame(0.001);
        engine.world().tasks().run(TaskRunner::Pass::Frame);
    }
}
BENCHMARK(WaitingTasks);

static void WaitingTasks_Limit(benchmark::State& state)
{
    // The smallest type that a coroutine can return. It starts suspended, so the first resume only
    // reaches the wait and each later one adds one: three resumes add two. It has no destructor,
    // so whoever takes the handle must destroy it.
    struct Bare {
        struct promise_type {
            Bare get_return_object() { return {std::coroutine_handle<promise_type>::from_promise(*this)}; }
            std::suspend_always initial_suspend() { return {}; }
            std::suspend_always final_suspend() noexcept { return {}; }
            void return_void() {}
            void unhandled_exception() {}
        };
        std::coroutine_handle<promise_type> handle;
    };
    static const auto bare = [](int* count) -> Bare {
        for (;;) {
            co_await std::suspend_always();
            ++*count;
        }
    };
    int count = 0;
    std::vector<std::coroutine_handle<>> handles;
    for (int i = 0; i < 10'000; ++i) handles.push_back(bare(&count).handle);
    for (auto _ : state)
        for (auto handle : handles) handle.resume();
    // These coroutines never finish, so their frames would stay in memory. Destroying them is
    // allowed because each is suspended at its wait.
    for (auto handle : handles) handle.destroy();
}
BENCHMARK(WaitingTasks_Limit);

static void EventHandlers(benchmark::State& state)
{
    Event<int> event;
    int sum = 0;
    for (int i = 0; i < 1'000; ++i) event.add([&sum](int by) { sum += by; });
    for (auto _ : state) event(1);
    // Makes the sum count as used, or the compiler could drop the additions.
    benchmark::DoNotOptimize(sum);
}
BENCHMARK(EventHandlers);

static void EventHandlers_Limit(benchmark::State& state)
{
    std::vector<std::function<void(int)>> handlers;
    int sum = 0;
    for (int i = 0; i < 1'000; ++i) handlers.push_back([&sum](int by) { sum += by; });
    for (auto _ : state)
        for (const auto& handler : handlers) handler(1);
    benchmark::DoNotOptimize(sum);
}
BENCHMARK(EventHandlers_Limit);

static void ReadingThroughRef(benchmark::State& state)
{
    Engine engine;
    std::vector<Ref<Turner>> refs;
    for (int i = 0; i < 1'000; ++i) refs.push_back(&SceneObject::make("turner").add<Turner>());
    int sum = 0;
    // Handing over the sum after each addition keeps the compiler from joining the reads, so every
    // one goes through its Ref. The limit does the same with plain pointers.
    for (auto _ : state)
        for (const auto& ref : refs) benchmark::DoNotOptimize(sum += ref->turns);
}
BENCHMARK(ReadingThroughRef);

static void ReadingThroughRef_Limit(benchmark::State& state)
{
    Engine engine;
    std::vector<Turner*> pointers;
    for (int i = 0; i < 1'000; ++i) pointers.push_back(&SceneObject::make("turner").add<Turner>());
    int sum = 0;
    for (auto _ : state)
        for (Turner* pointer : pointers) benchmark::DoNotOptimize(sum += pointer->turns);
}
BENCHMARK(ReadingThroughRef_Limit);

// 50 objects with 100 components: as a copy of a template, and the same ones by hand.
static void CopyingATemplate(benchmark::State& state)
{
    Engine engine;
    SceneObject& source = SceneObject::makeTemplate("ship");
    for (int i = 0; i < 49; ++i) SceneObject::makeTemplate("part", &source);
    for (SceneObject* part : source.children()) {
        part->add<Turner>();
        part->add<Turner>();
    }
    source.add<Turner>();
    source.add<Turner>();
    for (auto _ : state) {
        // The copy and the call of destroy are timed, the engine step after them is not. The limit
        // draws the line in the same place.
        SceneObject::copy(source).destroy();
        state.PauseTiming();
        engine.step(0.001);
        state.ResumeTiming();
    }
    source.destroy();
}
BENCHMARK(CopyingATemplate);

static void CopyingATemplate_Limit(benchmark::State& state)
{
    Engine engine;
    for (auto _ : state) {
        SceneObject& ship = SceneObject::make("ship");
        ship.add<Turner>().turns = 1;
        ship.add<Turner>().turns = 2;
        for (int i = 0; i < 49; ++i) {
            SceneObject& part = SceneObject::make("part", &ship);
            part.add<Turner>().turns = 3;
            part.add<Turner>().turns = 4;
        }
        ship.destroy();
        state.PauseTiming();
        engine.step(0.001);
        state.ResumeTiming();
    }
}
BENCHMARK(CopyingATemplate_Limit);
