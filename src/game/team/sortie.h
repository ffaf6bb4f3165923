#pragma once
#include "engine/event/event.h"

// On the way into a battle of the player's own party:
//
//     if (!Sortie::prepare()) return;
//     Sortie::checkPilots({this, &X::Begin}, {this, &X::ShowTeamPanel});
struct Sortie {
    // Sets the battle up. False when the party is empty; then a popup says so and restarts the game.
    static bool prepare();
    // Calls `go`, or asks first when a machine has no pilot although one is free.
    static void checkPilots(Callback<> go, Callback<> choose);
    static void begin(); // opens the loading scene, which opens the battle
};
