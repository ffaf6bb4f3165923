/*
 * Holds the one room pointer that current reads and enter replaces.
 */
#include "game/battle/stage/turret_room.h"

#include "engine/object/static.h"

static Static<ITurretRoom*> s_Current{nullptr};

ITurretRoom* ITurretRoom::current() { return *s_Current; }
void ITurretRoom::enter(ITurretRoom* room) { s_Current = room; }
