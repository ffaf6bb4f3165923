#pragma once
#include "engine/object/component.h"

// Hides its object when the object starts and shows it a moment later.
class Delay : public Component {
public:
    float delayTime = 1; // seconds of game time

protected:
    void started() override;

private:
    void DelayFunc();

    DESCRIBED(Delay, Component)
};
