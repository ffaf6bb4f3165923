#pragma once
#include "engine/object/component.h"

// Exchanges head, body and legs of a model.
class UnitPartChanger : public Component {
    DESCRIBED(UnitPartChanger, Component)
};
