#include "game/battle/effects/rotate_along_velocity.h"

#include "engine/math/rotation.h"
#include "engine/physics/body.h"

DESCRIBE(RotateAlongVelocity) {}

void RotateAlongVelocity::lateFrame()
{
    constexpr float STANDS_STILL = 0.1f;
    const auto* body = get<Body>();
    if (needLateUpdate && body && glm::length(body->velocity()) > STANDS_STILL)
        object().setRotation(lookRotation(body->velocity()));
}
