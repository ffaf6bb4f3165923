#pragma once
#include "engine/object/component.h"

// Keeps a sign at the edge of the view for a unit that is out of sight.
class RadarObjectHost : public Component {
    DESCRIBED(RadarObjectHost, Component)
};
