#pragma once
#include "engine/render/renderer.h"

// Draws a canvas that stands in the scene, and each inner canvas that is drawn on its own. Canvases add it by
// themselves.
class UIWorldSheet : public Renderer {
public:
    Box bounds() override;
    void draw(DrawList& list) override;

private:
    DESCRIBED(UIWorldSheet, Renderer)
};
