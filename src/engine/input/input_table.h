#pragma once
#include <map>
#include <string>
#include <vector>

// Gives names to what keys, buttons and sticks do; the game asks for the names only. Written in content/input.yaml.
struct InputTable {
    struct Axis {
        std::vector<std::string> less; // keys that push it to -1
        std::vector<std::string> more; // and to 1
        std::string stick;
        std::string pair;  // the other axis of the same stick
        std::string mouse; // "x" or "y": follows the mouse instead
    };

    std::map<std::string, Axis, std::less<>> axes;
    std::map<std::string, std::vector<std::string>, std::less<>> buttons;

    // Throws when the file is no such table.
    static InputTable read(const std::string& path);
};
