#include "game/battle/effects/foot_dust_area.h"

DESCRIBE(FootDustArea)
{
    FIELDS(spaceGround);
}
