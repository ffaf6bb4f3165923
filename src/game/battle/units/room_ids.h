#pragma once

// Ids by which all clients of a room know the same unit. Ids below the first turret's are the players, by their
// place in the room.
struct RoomIds {
    static constexpr int FIRST_TURRET = 25;
    static constexpr int FIRST_HELPER = 50;
    static constexpr int FIRST_ENEMY = 100;
};
