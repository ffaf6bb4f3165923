/*
 * Connects the common billboard to two kinds of target that aren't machines: turrets that change
 * sides and destructible things on the map. Each class finds its target above itself, supplies its
 * hit points and forwards the target's change events to BattleBaseBillboard. attachTarget and
 * detachTarget must mirror each other, so that what one subscribes the other removes.
 */
#include "game/battle/hud/battle_base_billboard.h"
#include "game/battle/stage/attackable_static_object.h"
#include "game/battle/stage/cannon2.h"
#include "game/battle/stage/cannon2_attrib_cpn.h"
#include "game/battle/units/unit.h"
#include "game/ui/widgets/parts.h"

// The billboard of a turret that both sides can take, with a sign for hostile ones and one for friendly ones.
class BattleCannon2Billboard : public BattleBaseBillboard {
protected:
    void created() override;
    bool isTargetAvailable() const override { return bool(m_TargetObject); }
    bool isTargetInited() const override { return true; }
    int CurHp() override;
    int MaxHp() override;
    bool ReportBossChainDamage() const override { return false; }
    void attachTarget() override;
    void detachTarget() override;

private:
    void OnUnitHPMPChanged(Cannon2* targetObject);
    void OnUnitChangeSide();

    Ref<Cannon2> m_TargetObject;
    Ref<SceneObject> m_ProtectIcon;

    DESCRIBED(BattleCannon2Billboard, BattleBaseBillboard)
};

// The billboard of a thing on the map that can be destroyed.
class BattleAttackableStaticObjectBillboard : public BattleBaseBillboard {
protected:
    void created() override;
    bool isTargetAvailable() const override { return bool(m_TargetObject); }
    bool isTargetInited() const override { return true; }
    int CurHp() override;
    int MaxHp() override;
    bool ReportBossChainDamage() const override { return reportBossChainDamage; }
    void attachTarget() override;
    void detachTarget() override;

private:
    void OnUnitHPMPChanged(AttackableStaticObject* targetObject);

    Ref<AttackableStaticObject> m_TargetObject;
    bool reportIsBoss = false;
    bool reportBossChainDamage = false;

    DESCRIBED(BattleAttackableStaticObjectBillboard, BattleBaseBillboard)
};

// ---- turrets

DESCRIBE(BattleCannon2Billboard) { OPTIONAL_FIELDS(m_TargetObject, m_ProtectIcon); }

void BattleCannon2Billboard::created()
{
    // A turret set in the layout wins; otherwise one is looked for above this object.
    if (!m_TargetObject) m_TargetObject = object().getAbove<Cannon2>();
}

// Both getters use the target unchecked, so isTargetAvailable must hold before they are called.
int BattleCannon2Billboard::CurHp() { return m_TargetObject->attribComponent->CurHp(); }
int BattleCannon2Billboard::MaxHp() { return m_TargetObject->attribComponent->CurAttrib().hpMax; }

void BattleCannon2Billboard::attachTarget()
{
    m_TargetObject->attribComponent->hpMpChangedEvent.add(this, &BattleCannon2Billboard::OnUnitHPMPChanged);
    m_TargetObject->changeSideEvent.add(this, &BattleCannon2Billboard::OnUnitChangeSide);
    m_IsBoss = true; // like a boss it always shows its name and damage
    show(m_UnitName, true);
    // The handler is called by hand once, because the icons must match the present side before any
    // change is reported.
    OnUnitChangeSide();
}

void BattleCannon2Billboard::detachTarget()
{
    if (!m_TargetObject) return;
    // The attribute component is checked separately from the turret; without it its event is
    // skipped, but the side event is still removed.
    if (m_TargetObject->attribComponent)
        m_TargetObject->attribComponent->hpMpChangedEvent.remove(this, &BattleCannon2Billboard::OnUnitHPMPChanged);
    m_TargetObject->changeSideEvent.remove(this, &BattleCannon2Billboard::OnUnitChangeSide);
}

void BattleCannon2Billboard::OnUnitHPMPChanged(Cannon2*) { BattleBaseBillboard::OnUnitHPMPChanged(); }

void BattleCannon2Billboard::OnUnitChangeSide()
{
    // Hostility is judged against the player's side, and the two icons get opposite values, so
    // they never show together.
    const bool isHostile = Unit::isHostileSide(m_TargetObject->SideId(), Unit::PLAYER_SIDEID);
    show(m_BossIcon, isHostile);
    show(m_ProtectIcon, !isHostile);
    // The missing hit points are passed on: with 1000 at most and 250 left, that is 750.
    endChain(MaxHp() - CurHp()); // whoever takes it mends it at once
}

// ---- things

DESCRIBE(BattleAttackableStaticObjectBillboard)
{
    OPTIONAL_FIELDS(m_TargetObject);
    FIELDS(reportIsBoss, reportBossChainDamage);
}

void BattleAttackableStaticObjectBillboard::created()
{
    if (!m_TargetObject) m_TargetObject = object().getAbove<AttackableStaticObject>();
}

int BattleAttackableStaticObjectBillboard::CurHp() { return m_TargetObject->CurHp(); }
int BattleAttackableStaticObjectBillboard::MaxHp() { return m_TargetObject->maxHp; }

void BattleAttackableStaticObjectBillboard::attachTarget()
{
    m_TargetObject->hpMpChangedEvent.add(this, &BattleAttackableStaticObjectBillboard::OnUnitHPMPChanged);
    // Whether it counts as a boss comes from the layout field reportIsBoss, and the name is shown
    // on the same condition; a turret sets both regardless.
    m_IsBoss = reportIsBoss;
    show(m_UnitName, m_IsBoss);
}

void BattleAttackableStaticObjectBillboard::detachTarget()
{
    // Hit points and event both belong to the target itself, so a single check of the reference is
    // enough.
    if (m_TargetObject)
        m_TargetObject->hpMpChangedEvent.remove(this, &BattleAttackableStaticObjectBillboard::OnUnitHPMPChanged);
}

void BattleAttackableStaticObjectBillboard::OnUnitHPMPChanged(AttackableStaticObject*)
{
    BattleBaseBillboard::OnUnitHPMPChanged();
}
