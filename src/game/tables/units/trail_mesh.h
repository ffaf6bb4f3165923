#pragma once
#include "engine/math/color.h"
#include "engine/object/component.h"

// The ribbon that something fast leaves behind.
class TrailMesh : public Component {
public:
    // Colours of a unit's own.
    struct SampleCustomization {
        bool customizeColor = false;
        Color startColor;
        Color endColor;

        DESCRIBED(SampleCustomization)
    };

    DESCRIBED(TrailMesh, Component)
};
