#pragma once
#include "engine/math/vector.h"
#include <span>
#include <vector>

// How far each bone of a skinned mesh has moved from where it stood when the mesh was built, as the device reads it.
struct BonePose {
    std::vector<Vector4> rows; // three for each bone
    int place = -1;            // in what a draw list sends
    int block = 0;             // and from where on the device sees it there

    void set(std::span<const Matrix4> moved);
};
