#pragma once
#include "engine/math/vector.h"
#include "engine/reflect/has_form.h"

#include <algorithm>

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

// What two rectangles have in common; of size zero when they lie apart.
inline Rectangle common(const Rectangle& a, const Rectangle& b)
{
    const float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
    const float right = std::min(a.x + a.width, b.x + b.width), top = std::min(a.y + a.height, b.y + b.height);
    return {x, y, std::max(right - x, 0.0f), std::max(top - y, 0.0f)};
}

HAS_FORM(Rectangle)
