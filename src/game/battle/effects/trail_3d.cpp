#include "game/battle/effects/trail_3d.h"

DESCRIBE(Trail3D) {}
