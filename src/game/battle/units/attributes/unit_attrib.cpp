/*
 * Lists the eight numbers of a unit's attributes for reflection.
 */
#include "game/battle/units/attributes/unit_attrib.h"

DESCRIBE(UnitAttrib)
{
    FIELDS(hpMax, luck, phyAtk, phyDef, spAtk, spDef, moveSpeed, orderSpeed);
}
