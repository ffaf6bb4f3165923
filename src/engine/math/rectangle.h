#pragma once
#include "engine/math/vector.h"
#include "engine/reflect/has_form.h"

// A rectangle from its corner with the smallest x and y.
struct Rectangle {
    float x = 0, y = 0, width = 0, height = 0;

    Vector2 center() const { return {x + width / 2, y + height / 2}; }
    bool contains(const Vector2& point) const
    {
        return point.x >= x && point.y >= y && point.x < x + width && point.y < y + height;
    }

    bool operator==(const Rectangle&) const = default;
};

HAS_FORM(Rectangle)
