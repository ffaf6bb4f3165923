// Draws one layout alone: layout screens/Stage [WIDTHxHEIGHT] [picture.png]
#include "engine/app/engine.h"
#include "engine/app/layout_view.h"
#include "engine/device/log.h"
#include "engine/device/memory_device.h"
#include "engine/render/graphics.h"
#include "engine/scene/content.h"

#include <cstdio>

int main(int argc, char** argv)
{
    if (argc < 2) {
        std::puts("layout PATH [WIDTHxHEIGHT] [PICTURE.png]   draws content/PATH.yaml alone, 1280x720 into layout.png");
        return 2;
    }
    try {
        MemoryDevice device;
        if (argc > 2 && std::sscanf(argv[2], "%dx%d", &device.screen.width, &device.screen.height) != 2)
            throw std::runtime_error("a size is written as 1280x720");
        const std::unique_ptr<Graphics> graphics = Graphics::offscreen(device.screen.width, device.screen.height);
        Engine engine(device);
        Content content(std::vector<std::string>{"content", "build/made"});
        content.make("managers/TextResLang"); // the words of the game
        return saveLayoutPicture(engine, content, argv[1], argc > 3 ? argv[3] : "layout.png") ? 0 : 1;
    } catch (const std::exception& error) {
        Log::error(error.what());
        return 1;
    }
}
