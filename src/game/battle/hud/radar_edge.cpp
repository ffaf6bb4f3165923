/*
 * Turns a position into camera space, tests it against the picture widened by the radius and, if
 * it lies outside, stretches its direction until it meets the border.
 */
#include "game/battle/hud/radar_edge.h"

#include "engine/math/numbers.h"
#include "engine/math/rotation.h"
#include "engine/object/scene_object.h"
#include "engine/render/camera.h"

std::optional<Vector3> radarEdge(const Camera& camera, const Vector3& position, float radius)
{
    constexpr float ON_AXIS = 1048576; // right behind the camera there is no direction
    const SceneObject& eye = camera.object();
    // The absolute depth keeps the picture's size positive behind the camera, so left and right
    // don't swap there.
    const Vector3 seen = inverse(eye.rotation()) * (position - eye.position()), away = glm::abs(seen);
    const float halfHeight =
        camera.orthographic ? camera.halfHeight : away.z * std::tan(camera.fieldOfView * DEGREES_TO_RADIANS / 2);
    const float halfWidth = halfHeight * camera.aspect();
    if (seen.z >= camera.nearest && away.x <= halfWidth + radius && away.y <= halfHeight + radius) return {};
    if (away.y * ON_AXIS <= halfHeight && away.x * ON_AXIS <= halfWidth) return {};

    Vector3 edge{0, 0, (seen.z - camera.nearest) / (camera.farthest - camera.nearest)};
    // Compares both overshoots without dividing. With half sizes 2 by 1 and a point at (2, 3), 6 >
    // 2 picks the top edge, at x = 2 * 1 / 2 / 3 = 0.33.
    if (away.y * halfWidth > away.x * halfHeight) {
        edge.x = seen.x * halfHeight / halfWidth / away.y;
        edge.y = sign(seen.y);
    } else {
        edge.x = sign(seen.x);
        edge.y = seen.y * halfWidth / halfHeight / away.x;
    }
    return edge;
}
