/*
 * Gives the component an empty description, with no fields listed.
 */
#include "game/battle/effects/unit_gem_fx_effect.h"

DESCRIBE(UnitGemFXEffect) {}
