#pragma once
#include "engine/math/curve.h"
#include "engine/math/vector.h"
#include "engine/object/component.h"

class Body;

// Keeps a boulder rolling as fast as its curve says, whatever it bumps into.
class RockBallTrap : public Component {
public:
    bool initialSpeed = true;         // it starts by itself
    Vector2 randomMoveDirAngle{0, 0}; // at most so far up or down, and to the sides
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
