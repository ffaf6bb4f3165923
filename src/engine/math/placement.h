#pragma once
#include "engine/math/vector.h"

// Where something stands: position, rotation and scale as one value, with or without an object.
struct Placement {
    Vector3 position{0, 0, 0};
    Quaternion rotation = NO_ROTATION;
    Vector3 scale{1, 1, 1};

    // This placement taken as a frame: where a thing that stands at `local` inside it stands outside.
    Placement operator*(const Placement& local) const
    {
        return {pointToWorld(local.position), rotation * local.rotation, scale * local.scale};
    }
    // A scale of 0 maps to 0 on that axis, never to infinity.
    Placement inverse() const;

    Vector3 pointToWorld(const Vector3& point) const { return position + rotation * (scale * point); }
    Vector3 pointToLocal(const Vector3& point) const;
    Vector3 directionToWorld(const Vector3& direction) const { return rotation * direction; }
    Vector3 directionToLocal(const Vector3& direction) const;
    Matrix4 matrix() const;
};
