/*
 * Builds the matrices of lenses and reads from toClip where a view looks, whether it sees a box
 * and how large the box appears.
 */
#include "engine/render/view.h"

#include "engine/math/numbers.h"
#include <glm/ext/matrix_clip_space.hpp>

Matrix4 View::perspective(float fieldOfView, float aspect, float nearest, float farthest)
{
    return glm::perspectiveLH_NO(fieldOfView * DEGREES_TO_RADIANS, aspect, nearest, farthest);
}

Matrix4 View::orthographic(float halfHeight, float aspect, float nearest, float farthest)
{
    float halfWidth = halfHeight * aspect;
    return glm::orthoLH_NO(-halfWidth, halfWidth, -halfHeight, halfHeight, nearest, farthest);
}

View View::ofPixels(float width, float height)
{
    return {glm::orthoLH_NO(0.0f, width, 0.0f, height, -10000.0f, 10000.0f), {0, 0, 0}, {0, 0, width, height}};
}

Vector3 View::forward() const
{
    // Both kinds of lenses bring the depth there.
    return normalized(Vector3{toClip[0][2], toClip[1][2], toClip[2][2]});
}

bool View::sees(const Box& box) const
{
    Matrix4 rows = glm::transpose(toClip);
    for (int axis = 0; axis < 3; ++axis)
        for (float side : {1.0f, -1.0f}) {
            // Each sum or difference of rows is a plane with the inside on its positive side. A
            // box is out when even its farthest corner inwards lies behind one plane; some boxes
            // near the edges pass though nothing of them shows.
            Vector4 plane = rows[3] + rows[axis] * side;
            Vector3 inwards(plane);
            if (glm::dot(inwards, box.center) + plane.w + glm::dot(glm::abs(inwards), box.extents) < 0) return false;
        }
    return true;
}

float View::share(const Box& box) const
{
    const Vector3 upwards{toClip[0][1], toClip[1][1], toClip[2][1]};
    const float depth = (toClip * Vector4(box.center, 1)).w;
    // At a depth of almost 0 or behind the eye, the box counts as filling the view.
    return depth > 0.01f ? glm::length(box.extents) * glm::length(upwards) / depth : 1;
}
