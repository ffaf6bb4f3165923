/*
 * Finds the outward direction of each vertex in two passes. The first adds the facing of each
 * triangle to its three corners. The second sorts the vertex numbers by position, so that vertices
 * at one place form a run, and gives the whole run its normalized sum. The positions themselves
 * are never reordered.
 */
#include "engine/render/outline.h"

#include "engine/math/rotation.h"

#include <algorithm>
#include <numeric>
#include <tuple>

std::vector<Vector3> outwardDirections(const std::vector<Vector3>& positions, const std::vector<uint32_t>& triangles)
{
    std::vector<Vector3> ways(positions.size(), Vector3(0));
    for (size_t i = 0; i + 2 < triangles.size(); i += 3) {
        const uint32_t* corners = &triangles[i];
        const Vector3 sides[] = {positions[corners[1]] - positions[corners[0]],
                                 positions[corners[2]] - positions[corners[1]],
                                 positions[corners[0]] - positions[corners[2]]};
        // The cross product of the sides that leave corner 0, so the order of the corners decides
        // which way is out.
        const Vector3 facing = normalized(glm::cross(sides[0], -sides[2]));
        // Weighted by the angle at the corner, so that it doesn't matter how a surface is divided into triangles.
        for (int corner = 0; corner < 3; ++corner)
            ways[corners[corner]] += facing * angleBetween(sides[corner], -sides[(corner + 2) % 3]);
    }

    // Vertices at the same position get the same direction.
    std::vector<uint32_t> order(positions.size());
    std::iota(order.begin(), order.end(), 0u);
    const auto place = [&](uint32_t corner) {
        const Vector3& at = positions[corner];
        return std::tuple(at.x, at.y, at.z);
    };
    // Positions are compared exactly: vertices that differ in the last digit stay apart.
    std::ranges::sort(order, {}, place);
    for (size_t first = 0, end = 0; first < order.size(); first = end) {
        Vector3 sum(0);
        for (end = first; end < order.size() && place(order[end]) == place(order[first]); ++end)
            sum += ways[order[end]];
        for (size_t i = first; i < end; ++i) ways[order[i]] = normalized(sum);
    }
    return ways;
}
