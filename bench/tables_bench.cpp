#include "engine/app/engine.h"
#include "engine/scene/content.h"
#include "game/core/tables/stage_info.h"
#include "game/core/tables/static_res_manager.h"

#include <benchmark/benchmark.h>

// A record by its id; the limit is one look-up in a plain hash map, and three of them are allowed.
static void StaticRecordById(benchmark::State& state)
{
    Engine engine;
    Content content("build/made");
    SceneObject::make("tables").add<StaticResManager>().useTables(*content.object("StaticTables"));
    engine.run(0.1);
    std::vector<int> ids;
    for (const Ref<StageInfo>& stage : StaticResManager::GetInfoList<StageInfo>()) ids.push_back(stage->stageId);
    for (auto _ : state)
        for (int id : ids) benchmark::DoNotOptimize(StaticResManager::GetInfoByID<StageInfo>(id));
}
BENCHMARK(StaticRecordById);

static void StaticRecordById_Limit(benchmark::State& state)
{
    std::unordered_map<int, const int*> records;
    std::vector<int> ids;
    for (int chapter = 100; chapter < 126; ++chapter)
        for (int number = 1; number <= 10; ++number) records[ids.emplace_back(100 * chapter + number)] = nullptr;
    for (auto _ : state)
        for (int id : ids) benchmark::DoNotOptimize(records.find(id));
}
BENCHMARK(StaticRecordById_Limit);
