#pragma once
#include "engine/object/component.h"

class SafeModVector;

// What traps do to a unit.
class UnitTrapVictim : public Component {
public:
    void postToModifierVector(SafeModVector&) {}

    DESCRIBED(UnitTrapVictim, Component)
};
