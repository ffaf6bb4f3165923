/*
 * Estimates a skill's reach from the first damage event in its list, whose time becomes the attack
 * delay; without one, both are 0.
 */
#include "game/battle/skills/attack_range.h"

#include "game/tables/skills/skill_event_info.h"

float calcAttackRange(const SkillEventInfo& skillEventInfo, bool& isBulletRange, float& attackDelay)
{
    isBulletRange = false;
    attackDelay = 0;
    for (const SkillEvent& event : skillEventInfo.events) {
        if (event.skillEventType != SkillEventEnum::DAMAGE_SINGLE && event.skillEventType != SkillEventEnum::DAMAGE_MULTIPLE) continue;
        attackDelay = event.eventTime;
        const float way = skillEventInfo.locomotionEnable ? skillEventInfo.locomotionZ.at(event.eventTime) : 0;
        // With z values of 2 and 3 and 1.5 moved by then, it reaches 4.5.
        return std::max(event.paraEulerAngles.z, event.paraPos.z) + way;
    }
    return 0;
}
