#pragma once
#include "engine/math/vector.h"

#include <cstdint>
#include <vector>

// For each corner of a closed solid the way out of it: the middle of what the surfaces that meet there face, also where
// each of them has a corner of its own. Zero for corners without a surface.
std::vector<Vector3> outwardDirections(const std::vector<Vector3>& positions, const std::vector<uint32_t>& triangles);
