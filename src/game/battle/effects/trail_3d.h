#pragma once
#include "engine/object/component.h"

// The light that the edge of a weapon leaves in the air.
class Trail3D : public Component {
public:
    bool isTakingSample = false;

    DESCRIBED(Trail3D, Component)
};
