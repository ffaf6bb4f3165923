#pragma once
#include "engine/math/vector.h"
#include "engine/reflect/has_form.h"

#include <glm/common.hpp>

struct Placement;

// A box along the axes. Its extents reach from the centre to the sides: half its size.
struct Box {
    Vector3 center{0, 0, 0};
    Vector3 extents{0, 0, 0};

    static Box between(const Vector3& lowest, const Vector3& highest);

    Vector3 lowest() const { return center - extents; }
    Vector3 highest() const { return center + extents; }
    bool contains(const Vector3& point) const;
    bool touches(const Box& other) const
    {
        Vector3 apart = glm::abs(center - other.center) - extents - other.extents;
        return apart.x <= 0 && apart.y <= 0 && apart.z <= 0;
    }
    // The point itself when it is inside.
    Vector3 nearestPoint(const Vector3& point) const;
    // The smallest box around both.
    Box with(const Box& other) const;
    // The smallest box around all places that this one passes on its way.
    Box along(const Vector3& way) const { return with({center + way, extents}); }
    // The smallest box around this one after it was moved, turned and scaled.
    Box placed(const Placement& placement) const;

    bool operator==(const Box&) const = default;
};

HAS_FORM(Box)
