/*
 * Describes the fields of both components; the floor's height is that of the area's own object.
 */
#include "game/battle/effects/foot_dust_area.h"

#include "engine/object/scene_object.h"
#include "engine/particles/particles.h"

DESCRIBE(FootDustArea)
{
    FIELDS(dustPosType, spaceGround);
    OPTIONAL_FIELDS(particlePrefab);
}

DESCRIBE(FootEffect) { FIELDS(effect); }

float FootDustArea::FloorY() const { return object().position().y; }
