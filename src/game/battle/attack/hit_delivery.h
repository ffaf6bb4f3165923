#pragma once
#include "game/battle/attack/attack_damage_event_args.h"

// Carries out a hit: damage, buffs, push, sparks, sound and the shown number. Units, bullets, bombs, ships and turrets
// differ only in these values.
struct HitDelivery {
    IAttacker* attacker; // null if it no longer exists
    int sideId;
    const SceneObject& from;                                // unit, bullet or bomb
    const UnitBattleAttrib* attackerBattleAttrib = nullptr; // null: calculated at the hit
    int extraDamageAdd = 0;
    float bodyHeight = 0;               // sparks appear on the target at half of this height
    float sparkMargin = 0;              // and this far inside it
    bool pushesAway = false;            // pushes away from `from`, not along its direction; the event may override it
    bool isBomb = false;                // no sound; also gives the buff of its level; hits without effect are ignored
    double* lastHitSoundTime = nullptr; // several hits at the same time make one sound

    void operator()(IAttacked& target, AttackDamageEventArgs& args) const;

private:
    Vector3 push(const IAttacked& target, const SkillEvent& event, bool& isPushed) const;
    void spark(const IAttacked& target, const SkillEvent& event) const;
    void sound(const IAttacked& target, const SkillEvent& event) const;
};

// x to the right, y up, z forwards.
Vector3 turnedAlong(const Vector3& vector, float eulerY);
