/*
 * Gives the component an empty description; its walking flag isn't listed.
 */
#include "game/battle/effects/unit_foot_dust.h"

DESCRIBE(UnitFootDust) {}
