/*
 * Undoes a placement in the reverse order of pointToWorld(), taking off position, rotation and
 * then scale, or writes it out as a matrix.
 */
#include "engine/math/placement.h"

#include <glm/gtc/matrix_transform.hpp>
#include <glm/gtc/quaternion.hpp>

static float reciprocal(float x) { return x == 0 ? 0 : 1 / x; }

static Vector3 reciprocal(const Vector3& v) { return {reciprocal(v.x), reciprocal(v.y), reciprocal(v.z)}; }

Placement Placement::inverse() const
{
    Placement inverted;
    // The conjugate undoes a rotation only if its length is 1.
    inverted.rotation = glm::conjugate(rotation);
    inverted.scale = reciprocal(scale);
    inverted.position = inverted.scale * (inverted.rotation * -position);
    return inverted;
}

Vector3 Placement::pointToLocal(const Vector3& point) const
{
    return reciprocal(scale) * (glm::conjugate(rotation) * (point - position));
}

Vector3 Placement::directionToLocal(const Vector3& direction) const { return glm::conjugate(rotation) * direction; }

Matrix4 Placement::matrix() const
{
    // Scaling the columns of the rotation makes the scale act first, as in pointToWorld().
    Matrix4 turned = glm::mat4_cast(rotation);
    turned[0] *= scale.x;
    turned[1] *= scale.y;
    turned[2] *= scale.z;
    turned[3] = Vector4(position, 1);
    return turned;
}
