#include "game/battle/hud/radar_object_host.h"

DESCRIBE(RadarObjectHost) {}
