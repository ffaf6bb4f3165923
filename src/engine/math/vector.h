#pragma once
#include "engine/reflect/has_form.h"

#include <glm/ext/quaternion_float.hpp>
#include <glm/geometric.hpp>
#include <glm/mat4x4.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>

// The value types of space. x is right, y up, z forward; a quaternion's parts are x, y, z, w.
// Products, dot, cross, length, distance, min and max come with the types.
using Vector2 = glm::vec2;
using Vector3 = glm::vec3;
using Vector4 = glm::vec4;
using Quaternion = glm::quat;
using Matrix4 = glm::mat4;

inline constexpr Quaternion NO_ROTATION{1, 0, 0, 0};
inline constexpr Vector3 RIGHT{1, 0, 0};
inline constexpr Vector3 UP{0, 1, 0};
inline constexpr Vector3 FORWARD{0, 0, 1};

// Length 1, or zero for a vector too short to point anywhere.
Vector3 normalized(const Vector3& vector);
Vector2 normalized(const Vector2& vector);
Vector3 limitLength(const Vector3& vector, float longest);
Vector2 limitLength(const Vector2& vector, float longest);
// Lands exactly on the goal and never passes it.
Vector3 moveTowards(const Vector3& position, const Vector3& goal, float atMost);
Vector2 moveTowards(const Vector2& position, const Vector2& goal, float atMost);
// What is left of the vector in the plane across `normal`.
Vector3 inPlane(const Vector3& vector, const Vector3& normal);

// Factors outside 0..1 count as the nearer end.
Vector3 blend(const Vector3& from, const Vector3& to, float factor);
Vector2 blend(const Vector2& from, const Vector2& to, float factor);
// Swings around the origin, direction and distance each evenly.
Vector3 blendArc(const Vector3& from, const Vector3& to, float factor);

HAS_FORM(Vector2)
HAS_FORM(Vector3)
HAS_FORM(Vector4)
HAS_FORM(Quaternion)
HAS_FORM(Matrix4)
