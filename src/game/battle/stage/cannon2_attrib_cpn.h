#pragma once
#include "engine/event/event.h"
#include "engine/object/component.h"
#include "game/battle/attack/plain_attrib.h"
#include "game/battle/attack/unit_battle_attrib.h"
#include "game/tables/units/unit_attrib.h"

class Cannon2;
class NPCAiInfo;

// The numbers of a turret that can fall and be won. In a fight together only the machine that owns it takes hit points
// off.
class Cannon2AttribCPN : public Component, public PlainAttrib {
public:
    // ---- authored
    Ref<NPCAiInfo> npcAiInfo;
    float bodyRadius = 1;
    float bodyHeight = 2;
    UnitAttrib baseAttrib;

    Ref<Cannon2> cannonComponent;
    Event<Cannon2*> hpMpChangedEvent;

    void onStart();                // from the turret's start
    const UnitAttrib& CurAttrib(); // hit points above its maximum are gone
    int CurHp() const { return curHpDec; }
    void setCurHpDec(int value);
    void initializeHpSp(int newCurHp);
    void setDead(IAttacker* attacker);
    void sufferDamage(IAttacker* attacker, int damage);
    // Mends a standing turret, or raises a fallen one. With `realOrTest` false it only answers.
    DamageResult sufferHeal(IAttacker* attacker, int hpAdd, int hpPerMax, bool raiseDead, bool realOrTest);
    bool revive(bool realOrTest);

    bool IsDead() const override { return isDead; }
    int CurPainDef() override { return 5; }
    UnitBattleAttrib calcBattleAttrib(DamageType attackerDamageType) override;
    DamageResult sufferAttackDamage(IAttacker* attacker, DamageType attackerDamageType,
                                    const UnitBattleAttrib& attackerBattleAttrib, const HitStrength& strength) override;

private:
    UnitAttrib curAttrib;
    bool hpInitialized = false;
    bool isDead = false;
    int curHpDec = 1;

    DESCRIBED(Cannon2AttribCPN, Component)
};
