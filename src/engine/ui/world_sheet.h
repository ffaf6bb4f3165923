#pragma once
#include "engine/render/renderer.h"

// Brings a canvas that stands in the scene before the cameras. The canvas adds it by itself.
class UIWorldSheet : public Renderer {
public:
    Box bounds() override;
    void draw(DrawList& list) override;

private:
    DESCRIBED(UIWorldSheet, Renderer)
};
