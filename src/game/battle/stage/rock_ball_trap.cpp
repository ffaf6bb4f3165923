/*
 * Pushes a body off once and then, in each fixed step, moves its speed across the ground towards a
 * curve over the time since the start. The push takes the curve's value at 0, so both phases
 * follow the same curve. Corrections act along the current direction of travel and leave the speed
 * of falling alone.
 */
#include "engine/math/curve.h"
#include "engine/math/random.h"
#include "engine/math/rotation.h"
#include "engine/math/vector.h"
#include "engine/object/component.h"
#include "engine/physics/body.h"
#include "engine/physics/physics_world.h"
#include "engine/time/clocks.h"

#include <algorithm>

// A rolling boulder. Its speed follows a curve, also after collisions.
class RockBallTrap : public Component {
public:
    bool initialSpeed = true;         // starts with a speed of its own
    Vector2 randomMoveDirAngle{0, 0}; // largest random deviation in degrees: vertical, horizontal
    bool maintainSpeed = true;
    Curve speedOverLife;
    float speedTolerance = 1;
    float maxAcceleration = 10;

protected:
    void started() override;
    void fixedStep() override;

private:
    float life = 0;

    DESCRIBED(RockBallTrap, Component)
};

DESCRIBE(RockBallTrap)
{
    FIELDS(initialSpeed, randomMoveDirAngle, maintainSpeed, speedOverLife, speedTolerance, maxAcceleration);
    NEEDS(Body);
}

void RockBallTrap::started()
{
    if (!initialSpeed) return;
    Vector3 way = FORWARD;
    if (randomMoveDirAngle != Vector2(0)) {
        const float pitch = randomMoveDirAngle.x * chance().real(-1, 1);
        way = rotationFromAngles(pitch, randomMoveDirAngle.y * chance().real(-1, 1), 0) * FORWARD;
    }
    get<Body>()->addVelocity(way * speedOverLife.at(0), Body::Axes::OWN);
}

void RockBallTrap::fixedStep()
{
    constexpr float STUCK = 0.1f;
    const float step = float(clocks().step());
    life += step;
    if (!maintainSpeed) return;
    Body& body = *get<Body>();
    const Vector3 down = physics().gravity();
    Vector3 rolling = body.velocity();
    // Removes the part of the velocity along gravity. Dividing by the squared length suits gravity
    // of any strength, and the test avoids dividing by zero.
    if (const float pull = glm::dot(down, down); pull > 0) rolling -= down * (glm::dot(rolling, down) / pull);
    const float speed = glm::length(rolling);
    const float missing = speedOverLife.at(life) - speed;
    // A ball at rest has no direction to divide out, so it is not pushed again.
    if (speed <= STUCK || std::abs(missing) <= speedTolerance) return;
    // With maxAcceleration 10 and a step of 0.02 s, a ball that lacks 3 gains only 0.2 now.
    body.addVelocity(rolling / speed * std::clamp(missing, -maxAcceleration * step, maxAcceleration * step));
}
