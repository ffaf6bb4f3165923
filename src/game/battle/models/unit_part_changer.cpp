/*
 * Registers the component's type; there are no fields to describe.
 */
#include "game/battle/models/unit_part_changer.h"

DESCRIBE(UnitPartChanger) {}
