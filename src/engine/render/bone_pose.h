#pragma once
#include "engine/math/vector.h"
#include <span>
#include <vector>

// The present placement of each bone relative to the one in which the mesh was built, in the device's format.
struct BonePose {
    std::vector<Vector4> rows; // three for each bone
    int place = -1;            // the first row in the draw list's buffer
    int block = 0;             // the start of the part that shaders see

    void set(std::span<const Matrix4> moved);
};
