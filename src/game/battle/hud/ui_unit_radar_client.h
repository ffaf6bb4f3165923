#pragma once
#include "engine/object/component.h"

// The sign of a unit at the edge of the view while it is out of sight.
class UIUnitRadarClient : public Component {
public:
    void Init(bool isBoss) { (void)isBoss; }

    DESCRIBED(UIUnitRadarClient, Component)
};
