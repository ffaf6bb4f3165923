#pragma once
#include "engine/math/box.h"
#include "engine/math/color.h"
#include "engine/math/rectangle.h"
#include "engine/render/sight.h"
#include <array>
#include <optional>
#include <vector>

// What a camera clears before it draws.
enum class Clearing { Color, Depth, Nothing };

// The place and lens from which a picture is taken.
struct View {
    Matrix4 toClip{1}; // from the world into the cube from -1 to 1 that is drawn
    Vector3 eye{0, 0, 0};
    Rectangle area; // in pixels of the target, from its bottom left
    Clearing clearing = Clearing::Nothing;
    Color background{0, 0, 0, 0};
    std::optional<Rectangle> clip; // nothing is drawn outside of it
    Sight sight;
    float nearest = 0; // what is nearer is not drawn

    // Through a lens that opens by `fieldOfView` degrees from bottom to top, or one without perspective.
    static Matrix4 perspective(float fieldOfView, float aspect, float nearest, float farthest);
    static Matrix4 orthographic(float halfHeight, float aspect, float nearest, float farthest);
    // One unit is a pixel, from the bottom left.
    static View ofPixels(float width, float height);

    // The direction in which depth grows.
    Vector3 forward() const;
    // The part of the area that is drawn.
    Rectangle seen() const { return clip ? common(area, *clip) : area; }
    // Boxes of size zero count as points.
    bool sees(const Box& box) const;
    // The box's approximate height as a share of the picture's.
    float share(const Box& box) const;
};

// Distant things take on the colour of the fog.
struct Fog {
    bool enabled = false;
    Color color{0.6f, 0.7f, 0.8f, 1};
    float start = 50;
    float end = 300;

    bool operator==(const Fog&) const = default;
};

// Light with the same strength everywhere: parallel rays, or from all sides.
struct LightSource {
    bool ambient = false;
    Vector3 direction{0, -1, 0};
    Color color;
    LayerMask layers = LayerMask::all();
    float shadows = 0; // up to this distance from the camera; only one light can have them
};
