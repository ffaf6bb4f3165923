#pragma once
#include <string>

// Where the game runs, as far as anybody has said.
struct GameInfo {
    static GameInfo& GetInstance();

    std::string Platform = "unknow";
    bool inited = false;
};
