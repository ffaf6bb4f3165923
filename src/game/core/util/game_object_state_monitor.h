#pragma once
#include "engine/object/component.h"

// Tells others when its object is shown, hidden or destroyed.
class GameObjectStateMonitor : public Component {
public:
    Event<> activeEvent;
    Event<> inactiveEvent;
    Event<> destroyEvent; // once, even if the object was never shown

protected:
    void enabled() override { activeEvent(); }
    void disabled() override { inactiveEvent(); }
    void destroyed() override { destroyEvent.takeAndRaise(); }

    DESCRIBED(GameObjectStateMonitor, Component)
};
