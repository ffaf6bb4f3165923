#include "engine/app/engine.h"
#include "engine/device/device.h"
#include "engine/device/files.h"
#include "engine/scene/bundle.h"
#include "engine/scene/content.h"
#include "engine/scene/text_asset.h"
#include "game/assets/bundles/enclosed_bundle.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"

#include <benchmark/benchmark.h>
#include <malloc.h>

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

// The tables lie on a phone in an envelope, enciphered and signed; a run of `packs` has made it.
namespace {
std::unique_ptr<Bundle> opened(BundleOpening opening)
{
    while (!opening.done()) {
        device().workers.poll();
        BundleOpening::poll(1);
    }
    return opening.take();
}

class SealedTables {
public:
    // The bundle in the envelope.
    std::string open() const
    {
        const std::unique_ptr<Bundle> envelope = opened(BundleOpening("file:" + m_File, m_Version));
        std::string inner = DecryptAssetBundle(envelope->find<TextAsset>("staticdata")->text(), "staticdata").value();
        envelope->close(Bundle::Loaded::DESTROY);
        return inner;
    }

private:
    const std::string m_File = "build/packs/AssetBundle/staticdata.bytes", m_Bytes = readFile(m_File).value();
    const BundleVersion m_Version{"staticdata", md5(m_Bytes), crc32(m_Bytes)};
};

// All that the game does with them, from the file to the last record and back.
struct TablesRun {
    void load(std::string bytes)
    {
        bundle = opened(BundleOpening(std::move(bytes)));
        registry = &SceneObject::make("tables").add<StaticResManager>();
        registry->useTables(*bundle->find<SceneObject>("StaticTables"));
        engine.step(0);
    }
    void drop()
    {
        registry->object().destroy();
        engine.step(0);
        bundle->close(Bundle::Loaded::DESTROY);
        malloc_trim(0); // tables come once, right after the start: into fresh memory
    }
    Engine engine;
    const SealedTables sealed;
    // Machines know theirs.
    const std::unique_ptr<Bundle> sounds = opened(BundleOpening(readFile("build/packs/sounds.pack").value()));
    std::unique_ptr<Bundle> bundle;
    StaticResManager* registry = nullptr;
};
}

// Twice the time of reading the file and checking its signature is allowed.
static void LoadingAllTables(benchmark::State& state)
{
    TablesRun run;
    for (auto _ : state) {
        run.load(run.sealed.open());
        if (StaticResManager::GetInfoList<StageInfo>().empty()) state.SkipWithError("no tables");
        state.PauseTiming();
        run.drop();
        state.ResumeTiming();
    }
}
BENCHMARK(LoadingAllTables);

static void LoadingAllTables_Limit(benchmark::State& state)
{
    TablesRun run;
    for (auto _ : state) {
        std::string bytes = run.sealed.open();
        state.PauseTiming();
        run.load(std::move(bytes)); // so that both find memory and processor alike
        run.drop();
        state.ResumeTiming();
    }
}
BENCHMARK(LoadingAllTables_Limit);
