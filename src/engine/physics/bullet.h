#pragma once
#include "engine/math/vector.h"

#include <LinearMath/btTransform.h>

// Between the game's value types and the physics library's; for the sources of this folder only.
inline btVector3 toBullet(const Vector3& v) { return {v.x, v.y, v.z}; }
inline btQuaternion toBullet(const Quaternion& q) { return {q.x, q.y, q.z, q.w}; }
inline Vector3 fromBullet(const btVector3& v) { return {v.x(), v.y(), v.z()}; }
inline Quaternion fromBullet(const btQuaternion& q) { return {q.w(), q.x(), q.y(), q.z()}; }
