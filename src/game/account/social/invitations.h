#pragma once
#include "game/account/resource_data.h"

// How players find and invite each other.

inline constexpr int FIRST_FRIEND_CODE = 100'000'000; // friend codes have nine digits

inline constexpr int LAST_INVITED_LEVEL = 15; // up to it a player can enter the code of whoever has invited him
inline std::vector<ResourceData> giftsForInvited()
{
    return {{"CASH", 0, 50000}, {"ENERGY", 0, 120}, {"ITEM", 3074, 1000}, {"CHAR_SHARD", 1164, 25}};
}
