#pragma once
#include "engine/object/component.h"

// Points from the player's unit to enemies out of sight.
class EnemyArrow : public Component {
public:
    void show(bool shown) { setEnabled(shown); }

    DESCRIBED(EnemyArrow, Component)
};
