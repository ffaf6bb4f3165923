#pragma once
#include "engine/object/component.h"

// The glow of a unit's gems.
class UnitGemFXEffect : public Component {
    DESCRIBED(UnitGemFXEffect, Component)
};
