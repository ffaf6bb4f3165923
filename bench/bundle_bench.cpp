#include "engine/app/engine.h"
#include "engine/scene/bundle.h"
#include "engine/scene/packer.h"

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
            if (i % 20)
                content.put(path + ".bytes", std::string(size_t(4000 + i * 16), char('a' + i % 26)));
            else
                content.put(path + ".yaml", tree);
        }
        content.put("bundles.yaml", "all: [all]\n");
        Packer packer(content);
        packer.pack();
        return packer.bytes("all");
    }();
    return bytes;
}

static void OpeningABundle(benchmark::State& state)
{
    Engine engine;
    for (auto _ : state) {
        state.PauseTiming();
        std::string bytes = thousandAssets();
        state.ResumeTiming();
        BundleOpening opening(std::move(bytes));
        while (!opening.done()) {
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
BENCHMARK(OpeningABundle);

static void OpeningABundle_Limit(benchmark::State& state)
{
    for (auto _ : state) {
        state.PauseTiming();
        const std::string bytes = thousandAssets();
        state.ResumeTiming();
        uint64_t sum = 0;
        for (size_t i = 0; i + 8 <= bytes.size(); i += 8) {
            uint64_t word;
            std::memcpy(&word, &bytes[i], 8);
            sum += word;
        }
        benchmark::DoNotOptimize(sum);
    }
}
BENCHMARK(OpeningABundle_Limit);
