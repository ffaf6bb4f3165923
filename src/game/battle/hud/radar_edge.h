#pragma once
#include "engine/math/vector.h"

#include <optional>

class Camera;

// Where on the edge of a camera's picture the sign of somebody out of sight stands: x and y from -1 to 1, one of them
// at an end, and z the depth as a fraction of what the camera sees. None for whoever is in view; `radius` is how far
// one may leave the view before that counts.
std::optional<Vector3> radarEdge(const Camera& camera, const Vector3& position, float radius);
