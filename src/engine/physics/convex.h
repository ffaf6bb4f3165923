#pragma once
#include "engine/math/box.h"
#include "engine/math/triangles.h"

// A simple solid at its place in the world, and exact distances between two of them. Meshes are taken apart into
// triangles before they come here.
struct Convex {
    enum class Kind : uint8_t { Round, Box, Triangle };

    Kind kind = Kind::Round;
    float radius = 0; // Round
    // Round: both ends. Box: centre, half size. Triangle: corners.
    Vector3 points[3] = {Vector3(0), Vector3(0), Vector3(0)};
    Quaternion rotation = NO_ROTATION; // Box

    static Convex sphere(const Vector3& center, float radius) { return capsule(center, center, radius); }
    static Convex capsule(const Vector3& end, const Vector3& otherEnd, float radius);
    static Convex box(const Vector3& center, const Vector3& halfSize, const Quaternion& rotation);
    static Convex triangle(const Vector3& a, const Vector3& b, const Vector3& c);

    Box bounds() const;
    void move(const Vector3& way);
    // Closed, and a bit coarse where it is round.
    void addSurface(Triangles& triangles) const;
};

// How far one solid is from another: below 0 by how much they overlap.
struct Gap {
    float distance = 0;
    Vector3 normal{0, 1, 0}; // the shortest way out: from the other solid towards this one
    Vector3 point{0, 0, 0};  // where the other solid is nearest
};

// Depths of two boxes, or a box and a triangle, read as 0: nothing needs to know more about them.
Gap gapBetween(const Convex& solid, const Convex& other);

// Whether the solid is at most `reach` away. Cheaper than gapBetween(), for searches.
bool isInReach(const Vector3& point, float reach, const Convex& solid);

struct Touch {
    float fraction = 0; // of the way, 0 to 1
    Vector3 normal{0, 1, 0};
    Vector3 point{0, 0, 0};
};

// Moves `solid` along `way` until it touches the other one. What touches already is reported at 0 when the way leads
// deeper, and never when it leads out.
bool sweep(const Convex& solid, const Vector3& way, const Convex& other, Touch& touch);
