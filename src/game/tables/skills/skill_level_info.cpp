/*
 * Combines the numbers of a skill event with the bonuses of one skill level and leaves the event
 * itself unchanged.
 */
#include "game/tables/skills/skill_level_info.h"

#include "game/tables/skills/skill_event.h"

DESCRIBE(SkillLevelInfo)
{
    FIELDS(lifeCost, spCost, dashPtCost, reqLifePerMax, skillCoolDown, damagePara1, damagePara2, damagePara3, rangeAdd,
           durationAdd);
}

// Only z holds the distance, so x and y pass through untouched.
static Vector3 further(const Vector3& reach, float rangeAdd) { return {reach.x, reach.y, reach.z + rangeAdd}; }
static int compound(int percent, int bonus)
{
    // Both are gains on top of 100: an event's 50 with a bonus of 20 gives 120 * 150 / 100 - 100 =
    // 80, not 70. Dividing last keeps the rounding loss below one per cent.
    return bonus == 0 ? percent : (bonus + 100) * (percent + 100) / 100 - 100;
}

Vector3 SkillLevelInfo::adjustDamageRect(const SkillEvent& event) const { return further(event.paraPos, rangeAdd); }
Vector3 SkillLevelInfo::adjustDamageEulerAngles(const SkillEvent& event) const
{
    return further(event.paraEulerAngles, rangeAdd);
}
int SkillLevelInfo::adjustDamagePara1(const SkillEvent& event) const { return compound(event.para1, damagePara1); }
int SkillLevelInfo::adjustDamagePara2(const SkillEvent& event) const { return event.para2 + damagePara2; }
int SkillLevelInfo::adjustDamagePara3(const SkillEvent& event) const { return compound(event.para3, damagePara3); }
// Uses the same level field as adjustDamagePara1 but as a plain sum: 50 and 20 give 70.
int SkillLevelInfo::adjustAddPara1(const SkillEvent& event) const { return event.para1 + damagePara1; }
int SkillLevelInfo::adjustAddPara2(const SkillEvent& event) const { return event.para2 + damagePara2; }
