/*
 * Turns the command line into Options, taking each option together with the value behind it, and
 * throws at the first thing it cannot use; main logs that and ends with 1. The packs folder is
 * worked out before the loop, so that --packs can replace it. Whether there is a display comes
 * from the environment instead.
 */
#include "options.h"

#include "game/core/config/game_config.h"

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <stdexcept>

static constexpr const char* HELP = R"(./play [--alone | --online] [options]
  --alone          without servers: an account that has everything, to look around; nothing is kept
  --online         a well-stocked world for trying things, which ends with the game; docs/server.md
  --pictures DIR   draws into images and writes one each second of game time
  --frames N       stops after N frames
  --size WxH       size of the screen in pixels, 1280x720 unless given
  --scene NAME     opens another scene first
  --layout NAME    shows one file of content/ alone; with --pictures it writes one picture and ends
  --packs DIR      takes everything from there, instead of the folder "packs" beside the program's own
  --set KEY=VALUE  overrides one value of content/settings.yaml, such as language=ENG, CHS or CHT
)";

static Device::Screen screenOf(const char* text)
{
    Device::Screen screen;
    // Both numbers must be found: "1280" alone yields one and is refused, as is a side below 16
    // pixels.
    if (std::sscanf(text, "%dx%d", &screen.width, &screen.height) != 2 || screen.width < 16 || screen.height < 16)
        throw std::runtime_error("--size takes a width and a height, such as 1280x720");
    return screen;
}

Options Options::read(int argc, const char* const* argv)
{
    Options options;
    // Linux links this path to the running program, so the working folder does not matter:
    // /game/bin/play gives /game/packs.
    options.packs = std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path() / "packs";
    for (int i = 1; i < argc; ++i) {
        const std::string option = argv[i];
        if (option == "--help") {
            std::fputs(HELP, stdout);
            std::exit(0);
        }
        // Comes before the search for a value, because these two take none and would get a
        // misleading message.
        if (option == "--alone" || option == "--online")
            throw std::runtime_error(option + " stands before all other options; see ./play --help");
        // "--pictures --frames 5" fails here instead of naming a folder "--frames". A --set only
        // has its value skipped, since main hands the same arguments to settings().
        if (++i == argc || std::string_view(argv[i]).starts_with("--"))
            throw std::runtime_error(option + " needs a value; see ./play --help");
        if (option == "--pictures")
            options.pictures = argv[i];
        else if (option == "--frames")
            options.frames = std::atol(argv[i]);
        else if (option == "--size")
            options.size = screenOf(argv[i]);
        else if (option == "--scene")
            options.scene = argv[i];
        else if (option == "--packs")
            options.packs = argv[i];
        else if (option == "--layout")
            options.layout = argv[i];
        else if (option != "--set")
            throw std::runtime_error("There is no option " + option + "; see ./play --help");
    }
    return options;
}

bool Options::hasDisplay() { return std::getenv("DISPLAY") || std::getenv("WAYLAND_DISPLAY"); }
