#include "game/battle/stage/item_on_floor.h"

#include "game/tables/skills/skill_info.h"

DESCRIBE(ItemOnFloor)
{
    OPTIONAL_FIELDS(PrizeSkillInfo, PrizeSkilllevel);
}
