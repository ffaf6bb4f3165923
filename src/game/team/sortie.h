#pragma once
#include "engine/event/event.h"

// On the way into a battle of the player's own party:
//
//     if (!Sortie::prepare()) return;
//     Sortie::checkPilots({this, &X::Begin}, {this, &X::ShowTeamPanel});
struct Sortie {
    // Sets the battle up. False when there is nobody to send; then the player has been told, and begins anew.
    static bool prepare();
    // Goes on at once, or asks first when machines lack pilots that would be free.
    static void checkPilots(Callback<> go, Callback<> choose);
    static void begin(); // the loading scene leads on
};
