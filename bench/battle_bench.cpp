/*
 * Lets two sides of 100 units fight with drawing switched off and times single engine steps of a
 * sixtieth of a second. The label compares the game time that passed with the time it took.
 */
#include "../tests/game/battle/recruits.h"

#include "engine/device/memory_device.h"
#include "engine/render/drawing.h"
#include "engine/scene/resources.h"
#include "engine/time/clocks.h"

#include <benchmark/benchmark.h>

#include <chrono>

// 200 machines that think and fight, one core, nothing drawn. The aim is five times as fast as game time, or faster.

static void BattleOf200(benchmark::State& state)
{
    constexpr int UNITS = 200;
    constexpr double STEP = 1.0 / 60;
    constexpr UnitAttrib TOUGH{
        .hpMax = 100'000'000, .phyAtk = 100, .spAtk = 100, .moveSpeed = 25}; // nobody falls while we measure

    MemoryDevice device;
    Engine engine{device};
    Resources::open("build/packs/alone/Resources.pack");
    Content content{std::vector<std::string>{"content", "build/made"}};
    Drawing::setSwitchedOn(false);
    Recruits recruits(engine, content);
    clocks().setFixedLength(STEP);
    for (int i = 0; i < UNITS; ++i) {
        // Twenty columns 6 apart and ten rows 8 apart: unit 0 stands at x -60, z -40 and unit 199
        // at x 54, z 32. Eight kinds take turns.
        Unit& unit = recruits.enemy(2001 + i % 8, {float(i % 20 - 10) * 6, 0, float(i / 20 - 5) * 8}, TOUGH);
        unit.ChangeSide(i % 2 ? Unit::PLAYER_SIDEID : Unit::HOSTILE_SIDEID, unit.object().layer());
    }
    // Five seconds of game time pass unmeasured.
    engine.run(5);
    using Clock = std::chrono::steady_clock;
    Clock::duration spent{};
    for (auto _ : state) {
        const Clock::time_point begin = Clock::now();
        engine.step(STEP);
        spent += Clock::now() - begin;
    }
    // For example, 600 steps are 10 seconds of game time; done in 2 seconds, they give 5.0.
    const double seconds = std::chrono::duration<double>(spent).count();
    char label[64];
    std::snprintf(label, sizeof label, "%.1f times as fast as game time", double(state.iterations()) * STEP / seconds);
    state.SetLabel(label);
}
BENCHMARK(BattleOf200)->Unit(benchmark::kMillisecond);
