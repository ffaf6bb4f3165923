#pragma once
#include "engine/device/device.h"

#include <optional>
#include <string>

// What the command line asks for; `./play --help` explains it.
struct Options {
    std::optional<std::string> pictures; // folder for one picture a second
    long frames = -1;                    // -1 = until the player leaves
    std::string scene = "Tarvex_StartScene";
    std::optional<std::string> layout; // shown alone, without the game around it
    std::optional<Device::Screen> size;
    std::string packs; // all that came with the program

    static Options read(int argc, const char* const* argv);
    static bool hasDisplay();
};
