#include "engine/app/engine.h"
#include "engine/device/memory_device.h"
#include "engine/render/drawing.h"
#include "engine/render/graphics.h"
#include "engine/render/rehearsal.h"
#include "engine/scene/resources.h"
#include "engine/scene/scenes.h"
#include "game/account/inventory_net.h"
#include "game/account/roster/net_pilot_info.h"
#include "game/account/roster/net_unit_info.h"
#include "game/account/runtime_data_manager.h"
#include "game/battle/modes/battle_coop_manager.h"
#include "game/battle/modes/battle_manager.h"
#include "game/core/config/game_config.h"
#include "game/core/config/game_config_manager.h"
#include "game/core/config/scene_names.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "game/ui/framework/ui_middle_panel.h"

#include <benchmark/benchmark.h>

#include <chrono>
#include <ctime>

// The hub of a player who has everything, without a server.

namespace {

class Hub {
public:
    Hub()
    {
        GameConfig::EnableOnlineMode = false;
        InventoryNet::I();
        engine.scenes().open("Tarvex_MainScene");
        engine.run(3);
    }
    static UIMiddlePanel& screens() { return *UIMiddlePanel::Instance(); }

    MemoryDevice device;
    Engine engine{device};

private:
    const bool m_HasScenes = Resources::open("build/packs/alone/Resources.pack");
};

double secondsOf(auto&& work)
{
    const auto begin = std::chrono::steady_clock::now();
    work();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count();
}

}

// From the last press in the hub to the first step of a battle, at sixty pictures a second: less than a second.
static void HubToBattle(benchmark::State& state)
{
    Hub hub;
    for (auto _ : state) {
        RuntimeDataManager& battle = *RuntimeDataManager::I();
        battle.SetDefaultBattleInfo();
        battle.battleStageInfo = StaticResManager::GetInfoByID<StageInfo>(10103);
        hub.engine.scenes().open(SceneNames::Loading);
        double seconds = 0;
        while (seconds < 10 && !(BattleManager::I() && BattleManager::I()->m_GameState >= BattleState::STARTING))
            seconds += std::max(secondsOf([&] { hub.engine.step(1.0 / 60); }), 1.0 / 60);
        state.SetIterationTime(seconds);
        battle.battleStageInfo = nullptr;
        hub.engine.scenes().open("Tarvex_MainScene");
        hub.engine.run(2);
    }
}
BENCHMARK(HubToBattle)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(5);

namespace {
// A real fight with large skills.
class Fight : public Hub {
public:
    static constexpr int HARBOUR = 10210; // the place with most scenery
    static constexpr int DEFENCE = 99901; // in a room: turrets, and many enemies at once

    Fight(int stage, int width, int height)
    {
        constexpr int LEVEL = 50; // whoever has everything strikes with everything
        device.screen.width = width;
        device.screen.height = height;
        RuntimeDataManager& battle = *RuntimeDataManager::I();
        battle.SetDefaultBattleInfo();
        battle.battleStageInfo = StaticResManager::GetInfoByID<StageInfo>(stage);
        battle.battleUnitArray.clear();
        for (const int id : {1010, 1011, 1012}) {
            const auto machine = std::make_shared<NetUnitInfo>();
            machine->CharInfoId = id;
            machine->Level = LEVEL;
            battle.battleUnitArray.push_back({"", machine, nullptr});
        }
        if (stage == DEFENCE) BattleCoopManager::EnterAlone();
        GameConfigManager::I()->EnableAIPlay = 1;
        Drawing::setSwitchedOn(false);
        engine.scenes().open(SceneNames::Loading);
        while (!(BattleManager::I() && BattleManager::I()->m_GameState == BattleState::RUNNING)) engine.step(1.0 / 60);
    }
    void stepUnseen(int frames)
    {
        Drawing::setSwitchedOn(false);
        engine.run(frames / 60.0);
        Drawing::setSwitchedOn(true);
    }
};
}

// Half a minute of it: the device should be asked less than 100 times for each picture. Small pictures take as many
// steps.
static void LargeSkills(benchmark::State& state, int stage)
{
    Fight fight(stage, 320, 180);
    const std::unique_ptr<Graphics> graphics = Graphics::offscreen(320, 180);
    int most = 0;
    for (auto _ : state) {
        fight.stepUnseen(5);
        fight.engine.step(1.0 / 60);
        most = std::max(most, Drawing::steps());
    }
    state.SetLabel(std::to_string(most) + " of 100 steps");
}
BENCHMARK_CAPTURE(LargeSkills, OnAMap, Fight::HARBOUR)->Unit(benchmark::kMillisecond)->Iterations(300);
BENCHMARK_CAPTURE(LargeSkills, InADefence, Fight::DEFENCE)->Unit(benchmark::kMillisecond)->Iterations(600);

// The same as a player without a graphics card sees it. Counted is the work of the game's own thread, beside which the
// others paint the picture before: no frame should take more than 16 ms.
static void FightWithoutGraphicsCard(benchmark::State& state)
{
    Fight fight(Fight::HARBOUR, 1280, 720);
    const std::unique_ptr<Graphics> graphics = Graphics::offscreen(1280, 720, true);
    rehearseDrawing();
    std::vector<double> frames;
    for (auto _ : state) {
        fight.stepUnseen(2);
        const auto work = [] {
            timespec now;
            clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
            return double(now.tv_sec) * 1e3 + double(now.tv_nsec) * 1e-6;
        };
        const double begin = work();
        fight.engine.step(1.0 / 60);
        frames.push_back(work() - begin);
        state.SetIterationTime(frames.back() / 1e3);
    }
    std::sort(frames.begin(), frames.end());
    char label[80];
    std::snprintf(label, sizeof label, "median %.1f ms, slowest hundredth %.1f ms", frames[frames.size() / 2],
                  frames[frames.size() * 99 / 100]);
    state.SetLabel(label);
}
BENCHMARK(FightWithoutGraphicsCard)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(600);

// A second of a hub that nobody looks at, in one core: less than a tenth of it.
static void HubIdle(benchmark::State& state)
{
    Hub hub;
    for (auto _ : state) hub.engine.run(1);
}
BENCHMARK(HubIdle)->Unit(benchmark::kMillisecond);

// From the press to the first frame of each screen, but for what the device draws: less than 100 ms. The label names
// the slowest.
static void HubScreenOpens(benchmark::State& state)
{
    Hub hub;
    std::vector<std::string> names;
    for (UIFadePanel* panel : Hub::screens().object().getBelow<UIFadePanel>()) names.push_back(panel->object().name());
    double worst = 0;
    std::string slowest;
    size_t next = 0;
    for (auto _ : state) {
        const std::string& name = names[next++ % names.size()];
        const double seconds = secondsOf([&] {
            Hub::screens().ShowFadePanelByName(name);
            hub.engine.step(1.0 / 60);
        });
        state.SetIterationTime(seconds);
        if (seconds > worst) worst = seconds, slowest = name;
        hub.engine.run(1);
    }
    state.SetLabel(slowest + " " + std::to_string(int(worst * 1000)) + " ms");
}
BENCHMARK(HubScreenOpens)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(200);
