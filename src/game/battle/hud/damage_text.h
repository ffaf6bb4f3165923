#pragma once
#include "engine/object/component.h"
#include "game/battle/attack/damage_result.h"

// The number that rises from whoever was hit.
class DamageText : public Component {
public:
    void SetDamage(DamageResult, int) {}

    DESCRIBED(DamageText, Component)
};
