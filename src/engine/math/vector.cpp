/*
 * Normalizes, limits, moves and blends vectors, with shared templates where two and three
 * dimensions work alike. A vector too short to have a direction becomes zero when normalized.
 * blendArc() treats direction and length apart, and takes the straight blend when either end has
 * no direction.
 */
#include "engine/math/vector.h"

#include "engine/math/numbers.h"
#include "engine/math/rotation.h"

// Used by both normalizedVector() and blendArc(), so what blendArc() passes on to turnBetween()
// can be normalized there.
static constexpr float SHORTEST_DIRECTION = 1e-5f;

template<typename Vector>
static Vector normalizedVector(const Vector& vector)
{
    float length = glm::length(vector);
    return length > SHORTEST_DIRECTION ? vector / length : Vector(0);
}

template<typename Vector>
static Vector limited(const Vector& vector, float longest)
{
    float length = glm::length(vector);
    // (6, 8) has length 10 and is limited to 5 as (3, 4).
    return length > longest ? vector * (longest / length) : vector;
}

template<typename Vector>
static Vector movedTowards(const Vector& position, const Vector& goal, float atMost)
{
    Vector way = goal - position;
    float length = glm::length(way);
    // The test for 0 matters when `atMost` is negative, as the division would otherwise be by 0.
    return length <= atMost || length == 0 ? goal : position + way * (atMost / length);
}

Vector3 normalized(const Vector3& vector) { return normalizedVector(vector); }
Vector2 normalized(const Vector2& vector) { return normalizedVector(vector); }

Vector3 limitLength(const Vector3& vector, float longest) { return limited(vector, longest); }
Vector2 limitLength(const Vector2& vector, float longest) { return limited(vector, longest); }

Vector3 moveTowards(const Vector3& position, const Vector3& goal, float atMost)
{
    return movedTowards(position, goal, atMost);
}
Vector2 moveTowards(const Vector2& position, const Vector2& goal, float atMost)
{
    return movedTowards(position, goal, atMost);
}

Vector3 inPlane(const Vector3& vector, const Vector3& normal)
{
    float square = glm::dot(normal, normal);
    // Dividing by the square lets the normal have any length: (1, 2, 3) with normal (0, 2, 0)
    // gives (1, 0, 3).
    return square > 0 ? vector - normal * (glm::dot(vector, normal) / square) : vector;
}

Vector3 blend(const Vector3& from, const Vector3& to, float factor) { return glm::mix(from, to, clamp01(factor)); }
Vector2 blend(const Vector2& from, const Vector2& to, float factor) { return glm::mix(from, to, clamp01(factor)); }

Vector3 blendArc(const Vector3& from, const Vector3& to, float factor)
{
    factor = clamp01(factor);
    float fromLength = glm::length(from), toLength = glm::length(to);
    if (fromLength <= SHORTEST_DIRECTION || toLength <= SHORTEST_DIRECTION) return blend(from, to, factor);
    Quaternion turn = blendArc(NO_ROTATION, turnBetween(from, to), factor);
    // Halfway from (2, 0, 0) to (0, 0, 4) this points 45 degrees between them with length 3.
    return turn * (from / fromLength) * blend(fromLength, toLength, factor);
}
