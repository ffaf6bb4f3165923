#pragma once
#include "engine/math/color.h"
#include "engine/render/renderer.h"

// Paints an area along its forward axis onto whatever solid stands there, over slopes and steps, except skinned
// figures: a sector whose point is the object, or a rectangle around it. Its rim is seen on light ground and on dark.
class GroundMark : public Renderer {
public:
    static constexpr float ALL_ROUND = 180;

    Vector2 halfSize{1, 1}; // of the rectangle; the radius of a sector is its y
    float opening = 0;      // of a sector, in degrees to each side of the y axis; 0 is a rectangle
    float filled = 0;       // how much of it is painted over, from 0 to 1, beginning at the object
    float reach = 8;        // how far it can fall
    Color color;
    LayerMask falls = LayerMask::all(); // on things of these layers

    Box bounds() override;
    void draw(DrawList& list) override;

    DESCRIBED(GroundMark, Renderer)
};
