#pragma once
#include "engine/math/vector.h"

#include <cstdint>
#include <vector>

// For each vertex of a closed mesh the outward direction: the average of the surfaces that meet at its position, even
// if each has a vertex of its own there. Zero for vertices without a surface.
std::vector<Vector3> outwardDirections(const std::vector<Vector3>& positions, const std::vector<uint32_t>& triangles);
