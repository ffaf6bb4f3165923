#pragma once

// Whoever a room of players talks about has one id on all their devices. Players have those below the first turret's,
// by their place in the room.
struct RoomIds {
    static constexpr int FIRST_TURRET = 25;
    static constexpr int FIRST_HELPER = 50;
    static constexpr int FIRST_ENEMY = 100;
};
