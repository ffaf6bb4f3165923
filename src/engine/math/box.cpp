/*
 * Builds, joins and transforms boxes, mostly by way of their lowest and highest corners.
 */
#include "engine/math/box.h"

#include "engine/math/placement.h"

Box Box::between(const Vector3& lowest, const Vector3& highest)
{
    return {(lowest + highest) * 0.5f, (highest - lowest) * 0.5f};
}

// Clamping leaves a point unchanged only if it is inside; the sides count as inside.
bool Box::contains(const Vector3& point) const { return nearestPoint(point) == point; }

Vector3 Box::nearestPoint(const Vector3& point) const { return glm::clamp(point, lowest(), highest()); }

Box Box::with(const Box& other) const
{
    return between(glm::min(lowest(), other.lowest()), glm::max(highest(), other.highest()));
}

Box Box::placed(const Placement& placement) const
{
    Matrix4 matrix = placement.matrix();
    Vector3 reach{0, 0, 0};
    // Absolute values keep turned axes from cancelling out: extents (2, 1, 0) turned by 90 degrees
    // around z become (1, 2, 0).
    for (int axis = 0; axis < 3; ++axis) reach += glm::abs(Vector3(matrix[axis])) * extents[axis];
    return {placement.pointToWorld(center), reach};
}
