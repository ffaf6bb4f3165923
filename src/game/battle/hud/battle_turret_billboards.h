#pragma once
#include "game/battle/hud/battle_base_billboard.h"

class AttackableStaticObject;
class Cannon2;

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
