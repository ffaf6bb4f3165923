#pragma once
#include "game/battle/attack/attack_interfaces.h"
#include "game/tables/skills/attack_hit_info.h"
#include "game/tables/skills/skill_event.h"
#include "game/tables/skills/skill_info.h"

// One hit, as its victim and everybody who listens sees it. An attack on several uses one record; what became of it is
// always told of the present victim.
struct AttackDamageEventArgs {
    Ref<IAttacker> attacker; // none for traps
    Ref<SkillInfo> skillInfo;
    int skilllevel = 1;
    const SkillEvent* skillEvent = nullptr; // none for traps

    DamageResult damageResult = DamageResult::NOEFFECT;
    const AttackHitData* attackHitData = nullptr; // none: it shrugs it off
    Vector3 impactDirection{0, 0, 0};

    void SetResult(DamageResult result, const AttackHitData* hitData, const Vector3& direction)
    {
        damageResult = result;
        attackHitData = hitData;
        impactDirection = direction;
    }
};
