#pragma once
#include "engine/math/vector.h"

#include <optional>

class Camera;

// Where the sign of somebody out of sight stands on the edge of a camera's picture: x and y run from -1 to 1, z is the
// depth as a fraction of the camera's range. None for whoever is in view; `radius` widens the view by so many metres.
std::optional<Vector3> radarEdge(const Camera& camera, const Vector3& position, float radius);
