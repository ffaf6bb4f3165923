#include "game/battle/stage/unit_trap_victim.h"

DESCRIBE(UnitTrapVictim) {}
