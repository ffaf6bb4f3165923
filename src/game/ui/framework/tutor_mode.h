#pragma once
#include "engine/object/static.h"

// What the rest of the game asks about the lessons.
struct UITutorSystem {
    static Static<bool> InTutorMode; // one is being given
};
