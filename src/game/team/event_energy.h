#pragma once
#include "engine/event/event.h"

// Energy for the special event, of which a fight takes one. Without any the next one is offered for Pibo coins; a game
// without a server then goes on as if it had some.
struct EventEnergy {
    static int price(); // of the next one
    static bool check(Callback<> bought = {});
};
