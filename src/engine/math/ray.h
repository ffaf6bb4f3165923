#pragma once
#include "engine/math/vector.h"

// A half line. The direction has length 1.
struct Ray {
    Vector3 origin{0, 0, 0};
    Vector3 direction{0, 0, 1};

    Vector3 at(float distance) const { return origin + direction * distance; }
};
