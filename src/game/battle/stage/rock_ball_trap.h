#pragma once
#include "engine/math/curve.h"
#include "engine/math/vector.h"
#include "engine/object/component.h"

class Body;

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
