#pragma once
#include "engine/object/scene_object.h"

// Removes its object some time after it has started.
class AutoDestroy : public Component {
public:
    float delayDestroyTime = 1;

protected:
    void started() override { object().destroy(double(delayDestroyTime)); }

    DESCRIBED(AutoDestroy, Component)
};
