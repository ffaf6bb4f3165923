#pragma once
#include "engine/object/component.h"

// Turns what flies by its own weight along its way: arrows, thrown things.
class RotateAlongVelocity : public Component {
protected:
    void fixedStep() override { needLateUpdate = true; }
    void lateFrame() override;

private:
    bool needLateUpdate = false;

    DESCRIBED(RotateAlongVelocity, Component)
};
