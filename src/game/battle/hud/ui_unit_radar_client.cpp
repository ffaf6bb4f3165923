#include "game/battle/hud/ui_unit_radar_client.h"

DESCRIBE(UIUnitRadarClient) {}
