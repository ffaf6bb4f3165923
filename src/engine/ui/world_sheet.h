#pragma once
#include "engine/render/renderer.h"

// Brings a canvas that stands in the scene before the cameras, and each one inside it that is drawn apart. Canvases add
// it by themselves.
class UIWorldSheet : public Renderer {
public:
    Box bounds() override;
    void draw(DrawList& list) override;

private:
    DESCRIBED(UIWorldSheet, Renderer)
};
