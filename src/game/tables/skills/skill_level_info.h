#pragma once
#include "engine/math/vector.h"
#include "engine/reflect/type.h"

struct SkillEvent;

// One level of a skill: what it costs and what it adds to the events of the skill.
struct SkillLevelInfo {
    int lifeCost = 0;
    int spCost = 0;
    int dashPtCost = 0;
    int reqLifePerMax = 0; // -60: only at or below 40 percent of the hit points
    float skillCoolDown = 0;
    int damagePara1 = 0;
    int damagePara2 = 0;
    int damagePara3 = 0;
    float rangeAdd = 0;
    float durationAdd = 0; // seconds

    // ---- an event's numbers at this level. Per cents compound, others add up.
    Vector3 adjustDamageRect(const SkillEvent& event) const;
    Vector3 adjustDamageEulerAngles(const SkillEvent& event) const;
    int adjustDamagePara1(const SkillEvent& event) const;
    int adjustDamagePara2(const SkillEvent& event) const;
    int adjustDamagePara3(const SkillEvent& event) const;
    int adjustAddPara1(const SkillEvent& event) const;
    int adjustAddPara2(const SkillEvent& event) const;

    DESCRIBED(SkillLevelInfo)
};
