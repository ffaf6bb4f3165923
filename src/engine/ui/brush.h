#pragma once
#include "engine/math/color.h"
#include "engine/math/rectangle.h"
#include "engine/math/vector.h"
#include "engine/render/shapes.h"

class Sprite;

// What an element draws with: its own plane, seen by the canvas.
class UIBrush {
public:
    // The element's rectangle around its pivot, moved to whole pixels of the screen.
    Rectangle area;

    // Stretches a part of a texture, given in fractions, over a part of the element.
    void quad(const Ref<Texture>& texture, const Rectangle& area, const Rectangle& place, const Color& color);
    // Corners go round, each with its point in the texture.
    void quad(const Ref<Texture>& texture, const std::array<Vector2, 4>& corners, const std::array<Vector2, 4>& places,
              const Color& color);
    // Corners keep their size, the rest is stretched.
    void nineParts(const Sprite& sprite, const Rectangle& area, const Color& color, bool withMiddle = true);

    // For texts.
    Shapes& shapes;
    Matrix4 placement{1}; // from the element's plane to that of the shapes, whose unit is a pixel
    float alpha = 1;      // of all groups above
};
