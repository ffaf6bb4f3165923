#pragma once
#include "game/battle/attack/attack_damage_event_args.h"

// The one road of every hit, from the event of a skill to the number over a head: units, bullets, bombs, ships and
// turrets differ only in what stands here.
struct HitDelivery {
    IAttacker* attacker; // on whose account; none once it is gone
    int sideId;
    const SceneObject& from;                                // a body, a bullet, a bomb
    const UnitBattleAttrib* attackerBattleAttrib = nullptr; // none: worked out when it lands
    int extraDamageAdd = 0;
    float bodyHeight = 0;               // sparks fly where half of this height meets the target
    float sparkMargin = 0;              // and so far inside it
    bool pushesAway = false;            // from `from`, unless the event says otherwise; else where it faces
    bool isBomb = false;                // silent, gives the buff of its level too, and a hit without effect is none
    double* lastHitSoundTime = nullptr; // one sound for all who are hit in one moment

    void operator()(IAttacked& target, AttackDamageEventArgs& args) const;

private:
    Vector3 push(const IAttacked& target, const SkillEvent& event, bool& isPushed) const;
    void spark(const IAttacked& target, const SkillEvent& event) const;
    void sound(const IAttacked& target, const SkillEvent& event) const;
};

// x to the right of where one looks, y up, z ahead.
Vector3 turnedAlong(const Vector3& vector, float eulerY);
