#pragma once
#include "engine/object/component.h"

// Turns falling things, such as arrows, along their flight.
class RotateAlongVelocity : public Component {
protected:
    void fixedStep() override { needLateUpdate = true; }
    void lateFrame() override;

private:
    bool needLateUpdate = false;

    DESCRIBED(RotateAlongVelocity, Component)
};
