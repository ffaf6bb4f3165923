#include "engine/app/engine.h"
#include "engine/device/memory_device.h"
#include "engine/scene/resources.h"
#include "engine/scene/scenes.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/battle/modes/battle_manager.h"
#include "game/core/config/game_config.h"
#include "game/core/config/scene_names.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "game/ui/framework/ui_middle_panel.h"

#include <benchmark/benchmark.h>

#include <chrono>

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
