/*
 * Gives passive targets common answers to the attack interfaces, so that a derived class overrides
 * only what differs. Damage is accepted from any attacker, while healing, receiveSupplySp and
 * impacts have no effect. The object is also its own attribute component, through PlainAttrib.
 */
#pragma once
#include "engine/object/component.h"
#include "game/battle/attack/attack_interfaces.h"
#include "game/battle/attack/plain_attrib.h"
#include "game/battle/attack/unit_battle_attrib.h"

// Base of things that can be attacked but don't attack: chests, barrels, gates. The collider is the body.
class StandingTarget : public Component, public IAttacked, public PlainAttrib {
public:
    SceneObject& object() const override { return Component::object(); }
    // The interface asks for a changeable pointer from a const method, hence the cast.
    IUnitAttribCPN* UnitAttribComponent() const override { return const_cast<StandingTarget*>(this); }
    // A dead target can no longer be aimed at, even while its object still exists.
    bool Targetable() const override { return !IsDead(); }
    bool IsGuestTarget() const override { return false; }
    bool isPlayer() const override { return false; }
    // Hands out the member list itself, so callers change it directly and must not keep the
    // reference beyond the target's life.
    Attackers& TargetByList() override { return targetByList; }
    Referers& RefererList() override { return refererList; }
    bool canSufferDamage(IAttacker*, int) override { return true; }
    bool execBeforeHitEvent(AttackDamageEventArgs&) override { return false; }
    Vector3 getAimPosition(const Vector3&) const override;
    bool inUnitSearchArea(const Searcher& searcher, const SearchArea& area) const override;
    Vector3 ClosestPointOnBounds(const Vector3& position) const override;
    DamageResult receiveHeal(IAttacker*, SkillInfo*, int, const SkillEvent&) override { return DamageResult::NOEFFECT; }
    DamageResult receiveSupplySp(IAttacker*, SkillInfo*, int, const SkillEvent&) override
    {
        return DamageResult::NOEFFECT;
    }
    void onSufferDamage(AttackDamageEventArgs&) override {}
    void addImpact(const Vector3&) override {}
    UnitBattleAttrib calcBattleAttrib(DamageType) override { return {}; }

protected:
    // A derived class that overrides started or destroyed must call these versions too, or the
    // target is never registered or stays listed after its end.
    void started() override;
    void destroyed() override;

    Attackers targetByList;
    Referers refererList;

    DESCRIBED(StandingTarget, Component)
};
