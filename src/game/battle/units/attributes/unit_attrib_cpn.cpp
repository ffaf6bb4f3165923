/*
 * Keeps the hit, skill and dash points of a unit and derives its strength from base values and
 * modifiers. Both inputs and the result are cached behind flags: a setter marks them outdated, and
 * the next CurAttrib recalculates what is needed. Attacks run from the damage formula through the
 * shields to sufferDamage and, at the end, setDead. onUpdate drops expired buffs and shields in
 * each step and regenerates once per second. onStart has to run, or initializeHpSp be called,
 * before damage and regeneration take effect.
 */
#include "game/battle/units/attributes/unit_attrib_cpn.h"

#include "engine/math/numbers.h"
#include "engine/math/random.h"
#include "engine/object/scene_object.h"
#include "engine/time/clocks.h"
#include "game/battle/units/attributes/damage_formula.h"
#include "game/battle/units/unit.h"
#include "game/tables/skills/buff_info.h"
#include "game/tables/skills/learn_skill.h"
#include "game/tables/skills/skill_info.h"
#include "game/tables/units/unit_info.h"

DESCRIBE(UnitAttribCPN) {}

using Modifier = UnitAttribModifierEnum;

namespace {

int firstSp() { return UnitAttribCPN::SP_INIT + chance().whole(1, 10); }

}

void UnitAttribCPN::created()
{
    m_Unit = get<Unit>();
    m_CurSp = firstSp();
}

void UnitAttribCPN::onStart()
{
    CurAttrib();
    // Values set earlier through initializeHpSp are kept; otherwise the unit starts with full hit
    // points.
    if (!m_HpInitialized) {
        setCurHpDec(hpMaxDec());
        setCurSp(firstSp());
        setCurDashPt(DASH_PT_INIT);
        m_HpInitialized = true;
    }
    m_LongFixedUpdateTime = clocks().game() + double(chance().real(0.1f, 0.9f)); // spreads the work over the steps
    if (CharBaseInfo* info = getCharInfo(); info && m_Unit) m_Unit->prepareModel(*info);
}

void UnitAttribCPN::onUpdate()
{
    const double now = clocks().game();
    if (now >= m_BuffRecheckTime) updateBuff();
    if (now >= m_DamageShieldRecheckTime) updateDamageShield();
    if (now < m_LongFixedUpdateTime) return;
    // Counts on from the due time, not from now, so the period does not drift: due at 10.4 and run
    // at 10.42, the next is due at 11.4. After a long gap, one overdue step is made up for in each
    // update.
    m_LongFixedUpdateTime += double(LONG_FIXED_UPDATE_PERIOD);
    longFixedUpdate();
}

void UnitAttribCPN::longFixedUpdate()
{
    if (!m_HpInitialized) return;
    // Also for a dead unit, so that its cached values stay current.
    CurAttrib();
    if (!m_IsDead) regenerate();
}

// One second's worth of all three kinds of points. An inactive object counts as being on the bench
// and gets the higher rates.
void UnitAttribCPN::regenerate()
{
    const bool onBench = !object().isActive();
    float hpAdd = float(getModifier(Modifier::HP_REGEN_ADD)), hpPerMax = float(getModifier(Modifier::HP_REGEN_PERMAX));
    if (onBench) {
        hpAdd += HP_REGEN_ADD_INACTIVE;
        hpPerMax += HP_REGEN_PERMAX_INACTIVE;
    }
    // In hundredths of a point. On the bench with hpMax 1000 and no modifiers: 2 + 0.5 * 1000 /
    // 100 = 7 points, stored as 700.
    const int64_t hp = int64_t((hpAdd + hpPerMax * float(CurAttrib().hpMax) / 100) * float(CUR_HP_SCALE));
    setCurHpDec(std::clamp(CurHpDec() + hp, int64_t(0), hpMaxDec()));

    const int spBase = onBench ? SP_REGEN_ADD_INACTIVE : SP_REGEN_ADD_ACTIVE;
    // A gain below -100 counts as -100, so it stops the regeneration but never reverses it. On the
    // bench with a gain of 50: 9 * 150 / 100 = 13, rounded down.
    const int sp =
        (getModifier(Modifier::SP_REGEN_ADD) + spBase) * std::max(getModifier(Modifier::SP_REGEN_GAIN) + 100, 0) / 100;
    setCurSp(std::clamp(CurSp() + sp, 0, SP_MAX));

    const int dash = (getCharInfo()->dashPtRegen + getModifier(Modifier::DP_REGEN_ADD) + DASH_PT_REGEN) *
                     std::max(getModifier(Modifier::DP_REGEN_GAIN) + 100, 0) / 100;
    setCurDashPt(std::clamp(CurDashPt() + dash, 0, DASH_PT_MAX));
    // Negative regeneration modifiers can drain the last hit points; such a death has no attacker.
    if (!m_IsDead && CurHpDec() <= 0) setDead(nullptr);
}

// ---- numbers

void UnitAttribCPN::setCurHpDec(int64_t value)
{
    // Stored without limits. Damage may bring it below zero for a moment, until setDead sets it to
    // 0.
    m_CurHpDec = value;
    onHpMpChange();
}

void UnitAttribCPN::setCurSp(int value)
{
    // Limits the upper end only; regenerate clamps at zero itself.
    m_CurSp = std::min(SP_MAX, value);
    onHpMpChange();
}

void UnitAttribCPN::setCurDashPt(int value)
{
    m_CurDashPt = std::min(DASH_PT_MAX, value);
    onHpMpChange();
}

void UnitAttribCPN::initializeHpSp(int newCurHp, int newCurSp, int newDashPt)
{
    setCurHpDec(newCurHp * CUR_HP_SCALE);
    setCurSp(newCurSp);
    setCurDashPt(newDashPt);
    // Keeps onStart from replacing these values with those of a fresh unit.
    m_HpInitialized = true;
}

void UnitAttribCPN::onHpMpChange() { hpMpChangedEvent(m_Unit.get()); }
void UnitAttribCPN::onBuffChanged() { buffChangedEvent(m_Unit.get()); }
void UnitAttribCPN::onDamageShieldChanged() { damageShieldChangedEvent(m_Unit.get()); }

// The current values depend on both the base values and the modifiers, so outdating either one
// outdates them too.
void UnitAttribCPN::setBaseAttribOutdate() { m_BaseAttribUpToDate = m_CurAttribUpToDate = false; }
void UnitAttribCPN::setModifierVectorOutdate() { m_ModifierVectorUpToDate = m_CurAttribUpToDate = false; }
void UnitAttribCPN::setCurAttribOutdate() { m_CurAttribUpToDate = false; }

const UnitAttrib& UnitAttribCPN::BaseAttrib()
{
    // recalcBaseAttrib sets the flag itself; without that, the values would be recalculated on
    // each call.
    if (!m_BaseAttribUpToDate) recalcBaseAttrib();
    return m_BaseAttrib;
}

const SafeModVector& UnitAttribCPN::modifiers()
{
    if (!m_ModifierVectorUpToDate) {
        m_ModifierVector.ClearModifier();
        postToModifierVector(m_ModifierVector);
    }
    return m_ModifierVector;
}

const UnitAttrib& UnitAttribCPN::CurAttrib()
{
    if (!m_CurAttribUpToDate) {
        m_CurAttrib.applyModifier(BaseAttrib(), modifiers());
        // Has to be set before hpMaxDec, which calls CurAttrib again and would otherwise recurse
        // without end.
        m_CurAttribUpToDate = true;
        // A lower maximum cuts the current hit points; a higher one does not add any.
        if (m_HpInitialized && m_CurHpDec > hpMaxDec()) setCurHpDec(hpMaxDec());
    }
    return m_CurAttrib;
}

void UnitAttribCPN::postToModifierVector(SafeModVector& modifierVector)
{
    for (const Buff& buff : m_BuffArray)
        if (buff.buffInfo) modifierVector.Add(buff.buffInfo->modifierType, buff.modifierValue);
    modifiersAskedEvent(modifierVector);
    m_ModifierVectorUpToDate = true;
}

int UnitAttribCPN::getModifier(UnitAttribModifierEnum modifier) { return modifiers()[modifier]; }

// Both modifiers are per cent and multiply: 20 added and a gain of 10 give 120 * 110 / 100 = 132.
// With 50 and 10 the result of 165 is cut to 150.
float UnitAttribCPN::CurAtkSpeed()
{
    constexpr float FASTEST = 150;
    return std::min(
        float((getModifier(Modifier::ATK_SPEED_ADD) + 100) * (getModifier(Modifier::ATK_SPEED_GAIN) + 100)) / 100,
        FASTEST);
}

int UnitAttribCPN::CurPainDef()
{
    const CharBaseInfo* info = getCharInfo();
    return (info ? info->painDef : 0) + getModifier(Modifier::PAIN_DEF_ADD);
}

DamageElementType UnitAttribCPN::damageElementType() const
{
    // The cast is needed because getCharInfo is not const.
    const CharBaseInfo* info = const_cast<UnitAttribCPN*>(this)->getCharInfo();
    return info ? info->defaultDamageElementType : DamageElementType::NONE;
}

UnitBattleAttrib UnitAttribCPN::calcBattleAttrib(DamageType attackerDamageType)
{
    // Called for its side effect: it brings the hit points within a changed maximum.
    CurAttrib();
    UnitBattleAttrib battle;
    // Starts from the base values, since CurAttrib already contains the modifiers and would count
    // them twice.
    battle.applyModifier(BaseAttrib(), modifiers(), attackerDamageType, attackerDamageType, damageElementType());
    return battle;
}

// ---- damage and help

DamageResult UnitAttribCPN::sufferAttackDamage(IAttacker* attacker, DamageType damageType,
                                               const UnitBattleAttrib& attackerBattleAttrib,
                                               const HitStrength& strength)
{
    if (m_IsDead) return DamageResult::NOEFFECT;
    const DamageResult struck = calcAttackDamage(attacker, damageType, attackerBattleAttrib, strength, m_Unit.get(),
                                                 calcBattleAttrib(damageType), CurAttrib().hpMax);
    // Has to be read before absorbByShields, which removes shields that are used up.
    const bool hadShield = !m_DamageShieldArray.empty();
    // Example: a hit of 500 on a single shield of 200 lets 300 through. The result is then BLOCKED
    // and carries 300, and the unit loses 300 points.
    const int amount = amountOf(struck), through = absorbByShields(amount);
    DamageResult result = DamageResult(uint32_t(struck) & ~uint32_t(DamageResult::HIT));
    if (through < amount) result |= DamageResult::BLOCKED;
    if (through > 0) {
        sufferDamage(attacker, through);
        result |= damageOf(through);
        if (m_IsDead) result |= DamageResult::KILL;
    }
    if (hadShield) onDamageShieldChanged();
    return result;
}

void UnitAttribCPN::sufferDamage(IAttacker* attacker, int damage)
{
    if (m_IsDead || !m_HpInitialized) return;
    // The unit can decide that its damage is settled elsewhere; the hit points here then stay as
    // they are.
    if (m_Unit && !m_Unit->suffersHere()) {
        m_Unit->sufferElsewhere(attacker, damage);
        return;
    }
    setCurHpDec(CurHpDec() - damage * CUR_HP_SCALE);
    // Less than one whole point left counts as dead, so 99 hundredths do not keep a unit alive.
    if (CurHp() < 1) setDead(attacker);
}

void UnitAttribCPN::setDead(IAttacker* attacker)
{
    if (m_IsDead) return;
    // Set before the events and messages below, so that a nested call returns at once and the unit
    // dies only once.
    m_IsDead = true;
    setCurHpDec(0);
    object().send("onDie", Ref<IAttacker>(attacker));
    // Buffs marked keepAtDead survive.
    clearBuff(true);
    if (attacker && attacker->UnitAttribComponent()) attacker->UnitAttribComponent()->absorbSpByKill();
}

DamageResult UnitAttribCPN::sufferHeal(IAttacker*, int hpAdd, int hpPerMax, bool raiseDead, bool realOrTest)
{
    constexpr float LEAST = 100, MOST = 9.99999e7f; // hundredths
    // Raising works only on the dead and healing only on the living.
    if (raiseDead != m_IsDead) return DamageResult::NOEFFECT;
    DamageResult flag = DamageResult::NOEFFECT;
    if (raiseDead) {
        // In the result of a raise, KILL means that the unit was, or in a test would be, brought
        // back.
        flag = DamageResult::KILL;
        if (realOrTest) {
            m_IsDead = false;
            setCurHpDec(CUR_HP_SCALE);
        }
    } else if (CurHp() >= CurAttrib().hpMax) {
        return DamageResult::MISS;
    }
    // Per cent times points is already hundredths: hpAdd 50 and 10 per cent of 2000 give 5000 +
    // 20000 = 25000, which is 250 points.
    const float wished = float(hpAdd) * float(CUR_HP_SCALE) + float(hpPerMax) * float(CurAttrib().hpMax);
    const int amount = int(std::clamp(wished, LEAST, MOST));
    if (realOrTest) setCurHpDec(std::min(CurHpDec() + amount, hpMaxDec()));
    // Reports the amount offered, even if the maximum cut off part of it.
    return flag | damageOf(int(amount / CUR_HP_SCALE));
}

bool UnitAttribCPN::revive(bool realOrTest)
{
    // With nothing added, the raise gives one point and the least heal another, so the unit
    // returns with two hit points if its maximum allows.
    const DamageResult result = sufferHeal(nullptr, 0, 0, true, realOrTest);
    if (has(result, DamageResult::KILL) && realOrTest && m_Unit) m_Unit->onRevive();
    return result != DamageResult::NOEFFECT && result != DamageResult::MISS;
}

DamageResult UnitAttribCPN::receiveSupplySp(IAttacker*, int spAdd, int spPerMax, bool realOrTest)
{
    constexpr int MOST = 999999;
    if (!m_IsDead && CurSp() >= SP_MAX) return DamageResult::MISS;
    // Example: 20 added and 10 per cent of 500 give 70. At least 1 is given, and setCurSp cuts
    // what exceeds SP_MAX, but the reported amount stays uncut.
    const int amount = std::clamp(spAdd + spPerMax * SP_MAX / 100, 1, MOST);
    if (realOrTest) setCurSp(CurSp() + amount);
    return damageOf(amount);
}

// ---- skills

int UnitAttribCPN::getSkilllevel(int charSkillId, SkillInfo*)
{
    const ILearnSkill* skill = usableSkill(charSkillId);
    return skill ? skill->skilllevel() : 0;
}

bool UnitAttribCPN::canPaySkillCost(int charSkillId, SkillInfo* skillInfo, int skilllevel)
{
    const SkillLevelInfo* level = skillInfo && skilllevel >= 1 ? skillInfo->levelInfo(skilllevel) : nullptr;
    if (!level || !getCharInfo()) return false;
    // A negative reqLifePerMax demands low hit points: -70 allows the skill at 30 per cent or
    // less. With hpMax 2000 the limit is 2000 * 30 = 60000 hundredths, or 600 points.
    if (level->reqLifePerMax < 0 && CurHpDec() > int64_t(CurAttrib().hpMax) * (100 + level->reqLifePerMax))
        return false;
    return getRemainUseSkillTime(charSkillId, skillInfo) <= 0;
}

// The only cost here is the cooldown. A skill without a slot has none.
void UnitAttribCPN::paySkillCost(int charSkillId, SkillInfo* skillInfo, int skilllevel)
{
    const SkillLevelInfo* level = skillInfo ? skillInfo->levelInfo(skilllevel) : nullptr;
    if (charSkillId < 0 || !level) return;
    const double now = clocks().game();
    // The slots are created at the first payment, all of them ready at once.
    if (m_NextUseSkillTime.empty())
        m_NextUseSkillTime.assign(getCharInfo()->skillAttacks.size() + EXTRA_SKILL_COUNT, now);
    if (size_t(charSkillId) < m_NextUseSkillTime.size())
        m_NextUseSkillTime[size_t(charSkillId)] = now + double(level->skillCoolDown);
}

float UnitAttribCPN::getRemainUseSkillTime(int charSkillId, SkillInfo*) const
{
    // No slot, or no skill used so far, means ready.
    if (charSkillId < 0 || size_t(charSkillId) >= m_NextUseSkillTime.size()) return 0;
    return float(m_NextUseSkillTime[size_t(charSkillId)] - clocks().game());
}

void UnitAttribCPN::clearAllSkillCoolDownTime()
{
    constexpr double JUST_READY = 0.001;
    // Leaves the extra slot at the end running: with four attacks there are five slots, and 0 to 3
    // are reset.
    for (size_t slot = 0; slot + EXTRA_SKILL_COUNT < m_NextUseSkillTime.size(); ++slot)
        m_NextUseSkillTime[slot] = clocks().game() - JUST_READY;
}
