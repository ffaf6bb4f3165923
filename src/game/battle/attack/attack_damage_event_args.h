#pragma once
#include "game/battle/attack/attack_interfaces.h"
#include "game/tables/skills/attack_hit_info.h"
#include "game/tables/skills/skill_event.h"
#include "game/tables/skills/skill_info.h"

// Arguments of hit events. An attack on several targets reuses one object; its result is always that of the present
// target.
struct AttackDamageEventArgs {
    Ref<IAttacker> attacker; // null for traps
    Ref<SkillInfo> skillInfo;
    int skilllevel = 1;
    const SkillEvent* skillEvent = nullptr; // none for traps

    DamageResult damageResult = DamageResult::NOEFFECT;
    const AttackHitData* attackHitData = nullptr; // null if the target does not react
    Vector3 impactDirection{0, 0, 0};

    void SetResult(DamageResult result, const AttackHitData* hitData, const Vector3& direction)
    {
        damageResult = result;
        attackHitData = hitData;
        impactDirection = direction;
    }
};
