#pragma once
#include "engine/object/component.h"

// Hides its object at the start and shows it after `delayTime`.
class Delay : public Component {
public:
    float delayTime = 1; // seconds of game time

protected:
    void started() override;

private:
    void DelayFunc();

    DESCRIBED(Delay, Component)
};
