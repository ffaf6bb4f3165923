/*
 * A target-keeping attacker that is no unit: it brings its own side and base attributes. It can
 * strike but not be hurt, as blows on it report no effect and it never counts as dead.
 */
#pragma once
#include "game/battle/attack/plain_attrib.h"
#include "game/battle/attack/unit_battle_attrib.h"
#include "game/battle/units/skills/skill_playback.h"

class SkillPlayback::SelfAttacker : public Component, public IAttacker, public PlainAttrib {
public:
    int sideId = 0;
    UnitAttrib baseAttrib;

    SceneObject& object() const override { return Component::object(); }
    /* The component is its own attribute holder, and this const method must hand it out
       changeable, hence the cast. */
    IUnitAttribCPN* UnitAttribComponent() const override { return const_cast<SelfAttacker*>(this); }
    bool isPlayer() const override { return false; }
    int SideId() const override { return sideId; }
    void setTarget(IAttacked* newTarget) override;
    IAttacked* getTarget() const override { return m_CurTarget.get(); }
    void replaceTarget(IAttacked* oldTarget, IAttacked* newTarget) override;
    void onTargetLost(IAttacked* lostTarget) override;
    void onTargetSideChange(IAttacked* changedTarget) override;
    void onMakeDamage(IAttacked*, int) override {}
    void onKill(IAttacked*) override {}

    bool IsDead() const override { return false; }
    UnitBattleAttrib calcBattleAttrib(DamageType skillDamageType) override;
    DamageResult sufferAttackDamage(IAttacker*, DamageType, const UnitBattleAttrib&, const HitStrength&) override
    {
        return DamageResult::NOEFFECT;
    }

protected:
    /* Lets go of the target by the same way as any change of target, not by emptying m_CurTarget
       directly. */
    void destroyed() override { setTarget(nullptr); }

private:
    Ref<IAttacked> m_CurTarget;

    DESCRIBED(SelfAttacker, Component)
};
