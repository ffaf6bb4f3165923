#pragma once
#include <glm/ext/quaternion_float.hpp>
#include <glm/mat4x4.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>

// The value types of space. x is right, y up, z forward; a quaternion's parts are x, y, z, w.
using Vector2 = glm::vec2;
using Vector3 = glm::vec3;
using Vector4 = glm::vec4;
using Quaternion = glm::quat;
using Matrix4 = glm::mat4;

inline constexpr Quaternion NO_ROTATION{1, 0, 0, 0};
