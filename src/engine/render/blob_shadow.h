#pragma once
#include "engine/render/renderer.h"

// Throws a round dark spot along its forward axis onto whatever solid stands there, except skinned figures.
class BlobShadow : public Renderer {
public:
    float halfSize = 1;
    float reach = 10; // how far the spot can fall
    float darkness = 0.5f;
    LayerMask falls = LayerMask::all(); // on things of these layers

    Box bounds() override;
    void draw(DrawList& list) override;

    DESCRIBED(BlobShadow, Renderer)
};
