#include "engine/app/engine.h"
#include "engine/crypto/cipher.h"
#include "engine/crypto/rsa.h"
#include "engine/device/files.h"
#include "engine/scene/bundle.h"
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

// The bundle of the tables as it comes: signed and enciphered. A run of `packs` has made what is in it.
namespace {
struct SealedTables {
    SealedTables()
    {
        const std::string pack = readFile("build/packs/staticdata.pack").value();
        Bytes signedPack = *signer.sign(sha1(pack));
        signedPack.insert(signedPack.end(), pack.begin(), pack.end());
        writeFile(file, textOf(*encrypt(Cipher::Aes256, signedPack, key, vector)));
    }
    std::string open() const
    {
        const std::optional<std::string> sealed = readFile(file);
        const std::optional<Bytes> plain = decrypt(Cipher::Aes256, *sealed, key, vector);
        const std::string pack(plain->begin() + SIGNATURE, plain->end());
        return signer.verify(sha1(pack), {plain->data(), SIGNATURE}) ? pack : "";
    }
    static constexpr size_t SIGNATURE = 128;
    const std::string file = "/tmp/tarvex-bench-tables";
    const RsaKey signer = RsaKey::generate(1024);
    const Bytes key = randomBytes(32), vector = randomBytes(16);
};
}

static std::unique_ptr<Bundle> opened(std::string bytes)
{
    BundleOpening opening(std::move(bytes));
    while (!opening.done()) {
        device().workers.poll();
        BundleOpening::poll(1);
    }
    return opening.take();
}

// From the file to the last record; twice the time of reading it and checking its signature is allowed.
static void LoadingAllTables(benchmark::State& state)
{
    Engine engine;
    const SealedTables sealed;
    const std::unique_ptr<Bundle> sounds = opened(readFile("build/packs/sounds.pack").value()); // machines know theirs
    for (auto _ : state) {
        std::unique_ptr<Bundle> bundle = opened(sealed.open());
        auto& registry = SceneObject::make("tables").add<StaticResManager>();
        registry.useTables(*bundle->find<SceneObject>("StaticTables"));
        engine.step(0);
        engine.step(0);
        if (StaticResManager::GetInfoList<StageInfo>().empty()) state.SkipWithError("no tables");
        state.PauseTiming();
        registry.object().destroy();
        engine.step(0);
        bundle->close(Bundle::Loaded::DESTROY);
        state.ResumeTiming();
    }
}
BENCHMARK(LoadingAllTables);

static void LoadingAllTables_Limit(benchmark::State& state)
{
    const SealedTables sealed;
    for (auto _ : state) benchmark::DoNotOptimize(sealed.open());
}
BENCHMARK(LoadingAllTables_Limit);
