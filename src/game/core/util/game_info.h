#pragma once
#include <string>

// The platform on which the game runs; nobody sets it yet.
struct GameInfo {
    static GameInfo& GetInstance();

    std::string Platform = "unknow";
    bool inited = false;
};
