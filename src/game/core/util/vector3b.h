#pragma once
#include "engine/math/rotation.h"

// Vector maths for battles, which happen on the ground: functions that begin with H use x and z only. Headings are in
// degrees: 0 is along z, 90 along x.
struct Vector3B {
    // A vector whose squared length is not above this counts as zero.
    static constexpr float FLOAT_NORMALIZE_LIMIT_SQ = 1e-38f;

    static float HSqrMagnitude(const Vector3& d) { return d.x * d.x + d.z * d.z; }
    static float HMagnitude(const Vector3& d) { return std::sqrt(HSqrMagnitude(d)); }
    static float HSqrDistance(const Vector3& a, const Vector3& b) { return HSqrMagnitude(b - a); }
    static float HDistance(const Vector3& a, const Vector3& b) { return HMagnitude(b - a); }
    static Vector3 HDifference(const Vector3& a, const Vector3& b) { return {a.x - b.x, 0, a.z - b.z}; }
    static bool HEquals(const Vector3& a, const Vector3& b) { return a.x == b.x && a.z == b.z; }
    static float HDotProduct(const Vector3& a, const Vector3& b) { return a.x * b.x + a.z * b.z; }
    // Positive when b lies clockwise of a, seen from above.
    static float HCrossProduct(const Vector3& a, const Vector3& b) { return a.z * b.x - a.x * b.z; }

    static float EulerY(const Vector3& d) { return headingOf(d); }
    static float EulerY(const Vector3& a, const Vector3& b) { return headingOf(b - a); }
    // Answers curEulerY when the direction is shorter than minMagnitude.
    static float EulerY(const Vector3& d, float curEulerY, float minMagnitude)
    {
        return HSqrMagnitude(d) <= minMagnitude * minMagnitude ? curEulerY : headingOf(d);
    }
    static float EulerY(const Vector3& a, const Vector3& b, float curEulerY, float minMagnitude)
    {
        return EulerY(b - a, curEulerY, minMagnitude);
    }
    static Vector3 EulerYVector(float eulerY) { return {std::sin(radians(eulerY)), 0, std::cos(radians(eulerY))}; }
    static Quaternion EulerYQuaternion(float eulerY)
    {
        return {std::cos(radians(eulerY) / 2), 0, std::sin(radians(eulerY) / 2), 0};
    }

    // Length 1, with y = 0. A vector without a direction is returned unchanged, its y too.
    static Vector3 HNormalized(const Vector3& a)
    {
        return HSqrMagnitude(a) <= FLOAT_NORMALIZE_LIMIT_SQ ? a : Vector3(a.x / HMagnitude(a), 0, a.z / HMagnitude(a));
    }
    static Vector3 HNormalizedKeepY(const Vector3& a)
    {
        return HSqrMagnitude(a) <= FLOAT_NORMALIZE_LIMIT_SQ ? a
                                                            : Vector3(a.x / HMagnitude(a), a.y, a.z / HMagnitude(a));
    }
    // The same in place, but y always becomes 0.
    static void HNormalize(Vector3& a)
    {
        a.y = 0;
        a = HNormalized(a);
    }
    static void HNormalizeKeepY(Vector3& a) { a = HNormalizedKeepY(a); }

    static Vector3 Abs(const Vector3& a) { return {std::abs(a.x), std::abs(a.y), std::abs(a.z)}; }
    static bool LE(const Vector3& a, const Vector3& b) { return a.x <= b.x && a.y <= b.y && a.z <= b.z; }

private:
    static float radians(float degrees) { return degrees * 0.017453292f; }
};
