// packer [FOLDER OF PACKS [CONTENT ...]]: turns content/ and what other tools have made into the packs that the game
// loads.
#include "engine/device/memory_device.h"
#include "engine/scene/packer.h"
#include "game/assets/bundles/bundle_location.h"

#include <cstdio>

int main(int argc, char** argv)
{
    const std::string output = argc > 1 ? argv[1] : "build/packs";
    std::vector<std::string> content(argv + std::min(argc, 2), argv + argc);
    if (content.empty()) content = {"content", "build/made"};
    MemoryDevice device;
    std::vector<Problem> problems;
    try {
        if (Packer::run(content, output, problems)) {
            writeLocations(output);
            return 0;
        }
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
    }
    for (const Problem& problem : problems) std::fprintf(stderr, "%s\n", problem.full().c_str());
    return 1;
}
