#pragma once
#include <map>
#include <string>
#include <vector>

// The names of buttons and axes with the keys for each, read from content/input.yaml.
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

    // Throws an error if the file is wrong.
    static InputTable read(const std::string& path);
};
