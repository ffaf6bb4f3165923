/*
 * Describes the damage number's component, which has no fields to list.
 */
#include "game/battle/hud/damage_text.h"

DESCRIBE(DamageText) {}
