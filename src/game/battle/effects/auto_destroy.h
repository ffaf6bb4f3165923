#pragma once
#include "engine/object/scene_object.h"

// Destroys its object some time after its start.
class AutoDestroy : public Component {
public:
    float delayDestroyTime = 1;

protected:
    void started() override { object().destroy(double(delayDestroyTime)); }

    DESCRIBED(AutoDestroy, Component)
};
