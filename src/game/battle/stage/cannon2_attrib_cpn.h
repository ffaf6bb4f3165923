#pragma once
#include "engine/event/event.h"
#include "engine/object/component.h"
#include "game/battle/attack/plain_attrib.h"
#include "game/battle/attack/unit_battle_attrib.h"
#include "game/tables/units/unit_attrib.h"

class Cannon2;
class NPCAiInfo;

// Attributes of a turret that can be captured. In a cooperative battle only the client that owns it subtracts hit
// points.
class Cannon2AttribCPN : public Component, public PlainAttrib {
public:
    // ---- authored
    Ref<NPCAiInfo> npcAiInfo;
    float bodyRadius = 1;
    float bodyHeight = 2;
    UnitAttrib baseAttrib;

    Ref<Cannon2> cannonComponent;
    Event<Cannon2*> hpMpChangedEvent;

    void onStart();                // called when the turret starts
    const UnitAttrib& CurAttrib(); // also limits the hit points to the maximum
    int CurHp() const { return curHpDec; }
    void setCurHpDec(int value);
    void initializeHpSp(int newCurHp);
    void setDead(IAttacker* attacker);
    void sufferDamage(IAttacker* attacker, int damage);
    // Repairs a turret or revives a destroyed one. With `realOrTest` false it only tells whether it would work.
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
