/*
 * Looks up the unit on its own object once, at creation, and keeps it.
 */
#include "game/battle/control/unit_controller_base.h"

#include "game/battle/units/unit.h"
#include "game/tables/skills/skill_info.h"

DESCRIBE(UnitControllerBase)
{
    OPTIONAL_FIELDS(stepSkillInfo);
}

void UnitControllerBase::created() { unitComponent = get<Unit>(); }
