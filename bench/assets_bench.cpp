/*
 * Times the way from the bytes of the staticdata pack to an open bundle, beside decrypting and
 * hashing as much data. Copying the bytes and closing the bundle happen while the clock is paused.
 */
#include "engine/app/engine.h"
#include "engine/device/files.h"
#include "engine/scene/bundle.h"
#include "engine/scene/packer.h"
#include "engine/crypto/cipher.h"

#include <benchmark/benchmark.h>
static const std::string& data() { static std::string bytes = readFile("build/packs/staticdata.pack").value(); return bytes; }
static void OpenTables(benchmark::State& state)
{
    Engine engine;
    for (auto _ : state) {
        state.PauseTiming();
        std::string bytes = data();
        state.ResumeTiming();
        BundleOpening opening(std::move(bytes));
        while (!opening.done()) {
            // No engine step runs here, so the loop itself has to poll the workers and the
            // opening.
            device().workers.poll();
            BundleOpening::poll(1);
        }
        std::unique_ptr<Bundle> bundle = opening.take();
        if (!bundle) state.SkipWithError("no bundle");
        state.PauseTiming();
        if (bundle) bundle->close(Bundle::Loaded::DESTROY);
        state.ResumeTiming();
    }
}
BENCHMARK(OpenTables);
static void OpenTables_Limit(benchmark::State& state)
{
    Bytes key(32, 1), iv(16, 2);
    // Encrypted ahead of the loop, so that just decryption and digest are timed.
    auto secret = *encrypt(Cipher::Aes256, data(), key, iv);
    for (auto _ : state) {
        auto plain = *decrypt(Cipher::Aes256, secret, key, iv);
        benchmark::DoNotOptimize(sha1(plain));
    }
}
BENCHMARK(OpenTables_Limit);
