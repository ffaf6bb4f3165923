/*
 * Makes rotations from angles, axes and directions, reads angles back from them and moves between
 * them. Directions are normalized first, and one too short for that leads to NO_ROTATION where a
 * rotation is built from it. The blends normalize their result, because inverse() and
 * angleBetween() use the conjugate and so count on length 1. turnTowards() measures the whole
 * angle and lets blendArc() go its share of the way.
 */
#include "engine/math/rotation.h"

#include "engine/math/numbers.h"

#include <cmath>
#include <glm/gtc/quaternion.hpp>

static float fullTurn(double radians)
{
    float angle = static_cast<float>(radians * (180 / M_PI));
    return wrap(angle, 360);
}

static Quaternion normalizedRotation(const Quaternion& rotation)
{
    float length = glm::length(rotation);
    return length > 0 ? rotation / length : NO_ROTATION;
}

Quaternion rotationAbout(const Vector3& axis, float angle)
{
    float half = angle * DEGREES_TO_RADIANS / 2;
    Vector3 direction = normalized(axis);
    if (direction == Vector3(0)) return NO_ROTATION;
    // A quaternion holds half the angle: 180 degrees give a w of 0 and the axis itself.
    return {std::cos(half), direction * std::sin(half)};
}

Quaternion rotationFromAngles(float x, float y, float z)
{
    return rotationAbout(UP, y) * rotationAbout(RIGHT, x) * rotationAbout(FORWARD, z);
}

Quaternion rotationFromAngles(const Vector3& angles) { return rotationFromAngles(angles.x, angles.y, angles.z); }

Vector3 anglesOf(const Quaternion& rotation)
{
    // In double precision, since near straight up and down heading and roll hang on tiny differences.
    glm::dquat q = glm::normalize(glm::dquat(rotation));
    glm::dmat3 axes = glm::mat3_cast(q);
    // The y row has length 1, so this is the cosine of the pitch; it vanishes when z points
    // straight up or down.
    double level = std::hypot(axes[0].y, axes[1].y);
    double pitch = std::atan2(-axes[2].y, level);
    // There heading and roll turn about the same line, so the heading takes the whole turn and
    // roll is 0.
    if (level < 1e-6) return {fullTurn(pitch), fullTurn(std::atan2(-axes[0].z, axes[0].x)), 0};
    return {fullTurn(pitch), fullTurn(std::atan2(axes[2].x, axes[2].z)), fullTurn(std::atan2(axes[0].y, axes[1].y))};
}

Quaternion lookRotation(const Vector3& forward, const Vector3& up)
{
    Vector3 ahead = normalized(forward);
    if (ahead == Vector3(0)) return NO_ROTATION;
    Vector3 right = normalized(glm::cross(up, ahead));
    // Looking along `up` leaves no axis to the side.
    if (right == Vector3(0)) return turnBetween(FORWARD, ahead);
    return glm::quat_cast(glm::mat3(right, glm::cross(ahead, right), ahead));
}

Quaternion turnBetween(const Vector3& from, const Vector3& to)
{
    Vector3 start = normalized(from), end = normalized(to);
    if (start == Vector3(0) || end == Vector3(0)) return NO_ROTATION;
    float cosine = glm::dot(start, end);
    // Normalizing halves the angle: at 90 degrees, 1 and a cross product of length 1 become the
    // cosine and sine of 45.
    if (cosine > -0.999999f) return normalizedRotation({1 + cosine, glm::cross(start, end)});
    // For opposite directions that sum nears zero, so it turns half around an axis square to
    // `start`.
    Vector3 across = std::abs(start.y) < 0.9f ? UP : RIGHT;
    return rotationAbout(glm::cross(start, across), 180);
}

Quaternion inverse(const Quaternion& rotation) { return glm::conjugate(rotation); }

float angleBetween(const Quaternion& a, const Quaternion& b)
{
    Quaternion turn = glm::conjugate(a) * b;
    float sine = glm::length(Vector3(turn.x, turn.y, turn.z));
    // q and -q are the same rotation; without the sign of w the shorter angle comes out.
    return 2 * std::atan2(sine, std::abs(turn.w)) * RADIANS_TO_DEGREES;
}

float angleBetween(const Vector3& a, const Vector3& b)
{
    return std::atan2(glm::length(glm::cross(a, b)), glm::dot(a, b)) * RADIANS_TO_DEGREES;
}

float headingOf(const Vector3& direction) { return std::atan2(direction.x, direction.z) * RADIANS_TO_DEGREES; }

Quaternion turnTowards(const Quaternion& rotation, const Quaternion& goal, float atMost)
{
    float angle = angleBetween(rotation, goal);
    return angle <= atMost ? goal : blendArc(rotation, goal, atMost / angle);
}

Quaternion blendArc(const Quaternion& from, const Quaternion& to, float factor)
{
    return normalizedRotation(glm::slerp(from, to, clamp01(factor)));
}

Quaternion blend(const Quaternion& from, const Quaternion& to, float factor)
{
    factor = clamp01(factor);
    Quaternion near = glm::dot(from, to) < 0 ? -to : to;
    return normalizedRotation(from * (1 - factor) + near * factor);
}
