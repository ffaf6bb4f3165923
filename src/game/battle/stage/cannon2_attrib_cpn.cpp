/*
 * Keeps the hit points of a turret and decides when it dies or comes back. A hit goes from
 * sufferAttackDamage(), which computes the result, to sufferDamage(), which subtracts it on the
 * owner only, and on to setDead(), which informs the turret. Changes of the points go through
 * setCurHpDec(), so that listeners hear of them. The reference to the turret must be set before
 * onStart().
 */
#include "game/battle/stage/cannon2_attrib_cpn.h"

#include "engine/object/scene_object.h"
#include "game/battle/stage/cannon2.h"
#include "game/battle/units/attributes/damage_formula.h"
#include "game/tables/units/npc_ai_info.h"
#include "game/tables/units/safe_mod_vector.h"

#include <algorithm>

DESCRIBE(Cannon2AttribCPN)
{
    FIELDS(bodyRadius, bodyHeight, baseAttrib);
    OPTIONAL_FIELDS(npcAiInfo);
}

void Cannon2AttribCPN::onStart()
{
    // A report from the room may already have set the points, and then they must stay.
    if (!hpInitialized) initializeHpSp(CurAttrib().hpMax);
}

const UnitAttrib& Cannon2AttribCPN::CurAttrib()
{
    curAttrib.applyModifier(baseAttrib, SafeModVector());
    // The value is stored before the event is raised, so a listener that calls CurAttrib() again
    // finds it within the limit and the call doesn't repeat itself.
    if (hpInitialized && curHpDec > curAttrib.hpMax) setCurHpDec(curAttrib.hpMax);
    return curAttrib;
}

void Cannon2AttribCPN::setCurHpDec(int value)
{
    curHpDec = value;
    hpMpChangedEvent(cannonComponent.get());
}

void Cannon2AttribCPN::initializeHpSp(int newCurHp)
{
    setCurHpDec(newCurHp);
    hpInitialized = true;
}

UnitBattleAttrib Cannon2AttribCPN::calcBattleAttrib(DamageType attackerDamageType)
{
    UnitBattleAttrib battle;
    battle.applyModifier(baseAttrib, SafeModVector(), attackerDamageType, attackerDamageType, damageElementType());
    return battle;
}

DamageResult Cannon2AttribCPN::sufferAttackDamage(IAttacker* attacker, DamageType attackerDamageType,
                                                  const UnitBattleAttrib& attackerBattleAttrib,
                                                  const HitStrength& strength)
{
    if (isDead) return DamageResult::NOEFFECT;
    const DamageResult result =
        calcAttackDamage(attacker, attackerDamageType, attackerBattleAttrib, strength, cannonComponent.get(),
                         calcBattleAttrib(attackerDamageType), CurAttrib().hpMax);
    // Other clients get the computed result for display but lose no points, so KILL is added only
    // where this hit really destroyed the turret.
    sufferDamage(attacker, amountOf(result));
    return isDead ? result | DamageResult::KILL : result;
}

void Cannon2AttribCPN::sufferDamage(IAttacker* attacker, int damage)
{
    if (isDead || !hpInitialized || !cannonComponent->IsNetworkOwner()) return;
    setCurHpDec(curHpDec - damage);
    // With 5 points and a damage of 8 the value is -3 until setDead() puts it to 0.
    if (curHpDec < 1) setDead(attacker);
}

void Cannon2AttribCPN::setDead(IAttacker* attacker)
{
    if (isDead) return;
    // Set before the message, because Cannon2::onDie() asks IsDead(). It also stops a second
    // death.
    isDead = true;
    setCurHpDec(0);
    object().send("onDie", Ref<IAttacker>(attacker));
    if (attacker && attacker->UnitAttribComponent()) attacker->UnitAttribComponent()->absorbSpByKill();
}

DamageResult Cannon2AttribCPN::sufferHeal(IAttacker*, int hpAdd, int hpPerMax, bool raiseDead, bool realOrTest)
{
    // A revival works only on a destroyed turret and a repair only on a standing one.
    if (raiseDead != isDead) return DamageResult::NOEFFECT;
    const int hpMax = CurAttrib().hpMax;
    if (!isDead && curHpDec >= hpMax) return DamageResult::MISS;
    const int amount = healAmount(hpAdd, hpPerMax, hpMax);
    if (realOrTest) {
        // Revival starts from 1 point: an amount of 30 gives 31, limited to the maximum.
        if (isDead) setCurHpDec(1);
        isDead = false;
        setCurHpDec(std::min(curHpDec + amount, hpMax));
    }
    // Here KILL marks a revival; revive() looks for it before it calls onRevive().
    return damageOf(amount) | (raiseDead ? DamageResult::KILL : DamageResult::NOEFFECT);
}

bool Cannon2AttribCPN::revive(bool realOrTest)
{
    const DamageResult result = sufferHeal(nullptr, 0, 0, true, realOrTest);
    if (has(result, DamageResult::KILL) && realOrTest) cannonComponent->onRevive();
    return result != DamageResult::NOEFFECT && result != DamageResult::MISS;
}
