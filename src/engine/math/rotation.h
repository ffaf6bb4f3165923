#pragma once
#include "engine/math/vector.h"

// Rotations. `a * b` turns by b first, then by a; `rotation * vector` turns the vector. Angles are in degrees.

// Turns about z first, then x, then y: y is the heading, and (90, heading, 0) looks straight down.
Quaternion rotationFromAngles(const Vector3& angles);
Quaternion rotationFromAngles(float x, float y, float z);
Quaternion rotationAbout(const Vector3& axis, float angle);
// Each from 0 to 360; a small turn upwards reads as 359. See signedAngle().
Vector3 anglesOf(const Quaternion& rotation);

// z along `forward`, y as near to `up` as it can be. A zero vector gives no rotation.
Quaternion lookRotation(const Vector3& forward, const Vector3& up = UP);
// The shortest turn that brings one direction to the other.
Quaternion turnBetween(const Vector3& from, const Vector3& to);
Quaternion inverse(const Quaternion& rotation);

float angleBetween(const Quaternion& a, const Quaternion& b);
float angleBetween(const Vector3& a, const Vector3& b);
// 0 along z, 90 along x.
float headingOf(const Vector3& direction);

// All three take the shorter way.
Quaternion turnTowards(const Quaternion& rotation, const Quaternion& goal, float atMost);
Quaternion blendArc(const Quaternion& from, const Quaternion& to, float factor); // at an even speed
Quaternion blend(const Quaternion& from, const Quaternion& to, float factor);    // cheaper, nearly even
