/*
 * Points an object along its body's velocity late in the frame, once a first physics step has run.
 */
#include "engine/math/rotation.h"
#include "engine/object/component.h"
#include "engine/physics/body.h"

// Turns falling things, such as arrows, along their flight.
class RotateAlongVelocity : public Component {
protected:
    void fixedStep() override { needLateUpdate = true; }
    void lateFrame() override;

private:
    bool needLateUpdate = false;

    DESCRIBED(RotateAlongVelocity, Component)
};

DESCRIBE(RotateAlongVelocity) {}

void RotateAlongVelocity::lateFrame()
{
    // At lower speeds the direction says little, so the object keeps its last rotation, for
    // instance after landing.
    constexpr float STANDS_STILL = 0.1f;
    const auto* body = get<Body>();
    if (needLateUpdate && body && glm::length(body->velocity()) > STANDS_STILL)
        object().setRotation(lookRotation(body->velocity()));
}
