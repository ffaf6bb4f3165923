/*
 * Packs a thousand made-up assets in memory and times opening them as a bundle, once plain and
 * once enclosed. thousandAssets() and enclosed() make their bytes at the first call and keep them,
 * so the benchmarks share the same data. The limits are adding up the plain bytes, and decrypting
 * and hashing the enclosed ones.
 */
#include "engine/app/engine.h"
#include "engine/crypto/cipher.h"
#include "engine/device/files.h"
#include "engine/device/settings.h"
#include "engine/scene/bundle.h"
#include "engine/scene/packer.h"
#include "game/assets/bundles/enclosed_bundle.h"

#include <benchmark/benchmark.h>
#include <numeric>

// A bundle as the game has them: mostly tables, texts and sounds of some kilobytes, and a few dozen templates.
static const std::string& thousandAssets()
{
    static const std::string bytes = [] {
        Content content("");
        std::string tree = "children:\n";
        for (int i = 0; i < 20; ++i)
            tree += "  - {name: Part" + std::to_string(i) + ", tag: part, place: {at: [1, 2, 3]}}\n";
        for (int i = 0; i < 1000; ++i) {
            std::string path = "all/asset" + std::to_string(i);
            // Each twentieth asset is a template with 20 children, which makes 50 of them. The
            // other 950 are runs of one letter, from 4016 bytes for asset 1 to 19984 for asset
            // 999.
            if (i % 20)
                content.put(path + ".bytes", std::string(size_t(4000 + i * 16), char('a' + i % 26)));
            else
                content.put(path + ".yaml", tree);
        }
        // Puts the folder "all" into a bundle of the same name, which is the name asked for below.
        content.put("bundles.yaml", "all: [all]\n");
        Packer packer(content);
        packer.pack();
        return packer.bytes("all");
    }();
    return bytes;
}

// Drives an opening to its end without an engine step, so it polls the workers and the opening
// itself. The result can be null.
static std::unique_ptr<Bundle> open(std::string bytes)
{
    BundleOpening opening(std::move(bytes));
    while (!opening.done()) {
        device().workers.poll();
        BundleOpening::poll(1);
    }
    return opening.take();
}

static void OpeningABundle(benchmark::State& state)
{
    Engine engine;
    for (auto _ : state) {
        state.PauseTiming();
        // Opening takes the bytes over, so each pass needs a copy, made while the clock is paused.
        std::string bytes = thousandAssets();
        state.ResumeTiming();
        std::unique_ptr<Bundle> bundle = open(std::move(bytes));
        if (!bundle) state.SkipWithError("no bundle");
        state.PauseTiming();
        if (bundle) bundle->close(Bundle::Loaded::DESTROY);
        state.ResumeTiming();
    }
}
BENCHMARK(OpeningABundle);

static void OpeningABundle_Limit(benchmark::State& state)
{
    for (auto _ : state) {
        state.PauseTiming();
        const std::string bytes = thousandAssets();
        state.ResumeTiming();
        uint64_t sum = 0;
        // Reads eight bytes at a time; up to seven at the end are left out. memcpy is used because
        // the characters need not be aligned for a 64-bit number.
        for (size_t i = 0; i + 8 <= bytes.size(); i += 8) {
            uint64_t word;
            std::memcpy(&word, &bytes[i], 8);
            sum += word;
        }
        benchmark::DoNotOptimize(sum);
    }
}
BENCHMARK(OpeningABundle_Limit);

static const Bytes& enclosed()
{
    static const Bytes payload = [] {
        Settings keys;
        keys.read("content/development-keys.yaml");
        return encloseAssetBundle(thousandAssets(), *RsaKey::fromPrivateText(keys.text("encrypt_asym_private_key")));
    }();
    return payload;
}

static void OpeningAnEnclosedBundle(benchmark::State& state)
{
    Engine engine;
    for (auto _ : state) {
        std::unique_ptr<Bundle> bundle = open(DecryptAssetBundle(enclosed(), "all").value());
        state.PauseTiming();
        if (bundle) bundle->close(Bundle::Loaded::DESTROY);
        state.ResumeTiming();
    }
}
BENCHMARK(OpeningAnEnclosedBundle);

// The crypto library alone.
static void OpeningAnEnclosedBundle_Limit(benchmark::State& state)
{
    // Read ahead of the loop, so that looking up settings is not timed.
    const Bytes key = settings().bytes("encrypt_key"), vector = settings().bytes("encrypt_iv");
    for (auto _ : state) benchmark::DoNotOptimize(sha1(*decrypt(Cipher::Aes256, enclosed(), key, vector)));
}
BENCHMARK(OpeningAnEnclosedBundle_Limit);
