/*
 * Settles the level once, at construction: the maximum, or 0 without a skill or the requirement.
 */
#include "game/battle/units/attributes/unit_learn_skill.h"

#include "game/tables/skills/skill_info.h"

UnitLearnSkill::UnitLearnSkill(SkillInfo* skillInfo, bool reachRequirement)
    : m_SkillInfo(skillInfo), m_Skilllevel(skillInfo && reachRequirement ? skillInfo->MaxSkilllevel() : 0)
{
}
