#pragma once
#include "engine/math/color.h"
#include "engine/render/renderer.h"

// Cracks that run out from its place along its forward axis into whatever solid stands there, over slopes and steps,
// except skinned figures. They look different in each place.
class GroundCrack : public Renderer {
public:
    float halfSize = 1;
    float reach = 8; // how far it can fall
    float seen = 1;  // from 0 to 1
    Color color;
    LayerMask falls = LayerMask::all(); // on things of these layers

    Box bounds() override;
    void draw(DrawList& list) override;

    DESCRIBED(GroundCrack, Renderer)
};
