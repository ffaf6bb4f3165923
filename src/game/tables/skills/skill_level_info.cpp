#include "game/tables/skills/skill_level_info.h"

DESCRIBE(SkillLevelInfo)
{
    FIELDS(lifeCost, spCost, dashPtCost, reqLifePerMax, skillCoolDown, damagePara1, damagePara2, damagePara3, rangeAdd, durationAdd);
}
