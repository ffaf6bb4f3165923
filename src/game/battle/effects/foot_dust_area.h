#pragma once
#include "engine/object/component.h"

// What rises from the ground under running feet.
class FootDustArea : public Component {
public:
    bool spaceGround = false; // no ground at all: whoever is here flies

    DESCRIBED(FootDustArea, Component)
};
