#pragma once
#include "engine/render/renderer.h"

// Throws a round shadow along its forward axis onto solid things, but not onto figures with bones.
class BlobShadow : public Renderer {
public:
    float halfSize = 1;
    float reach = 10; // how far the shadow can fall
    float darkness = 0.5f;
    LayerMask falls = LayerMask::all(); // the layers that it falls on

    Box bounds() override;
    void draw(DrawList& list) override;

    DESCRIBED(BlobShadow, Renderer)
};
