#pragma once
#include "engine/data/date.h"

#include <string_view>

// What one can play beside the story: from which level on, and whether something can be done there now.
struct GameMode {
    enum Kind { BATTLE, LADDER, EVENT_STAGE, STAR_WAR, FACTION_WAR, NETWORK, CHALLENGE, COUNT };

    int level = 0;
    bool (*waits)() = nullptr;
    bool glows = false; // it runs only for a while

    static const GameMode& of(Kind kind);
    bool isOpen() const;
    bool hasDot() const { return isOpen() && waits(); }
};
