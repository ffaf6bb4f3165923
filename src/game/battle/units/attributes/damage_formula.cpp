/*
 * Turns one hit into a damage number with flags for critical and elemental effects, and computes
 * healing. A hit may miss first; then attack, defence and luck form a base, which element, battle
 * rule and critical multiply. Damage by the target's maximum HP joins after that, followed by the
 * general gains and the attacker's passive effects. The result depends on random rolls, so equal
 * input can give different damage.
 */
#include "game/battle/units/attributes/damage_formula.h"

#include "engine/math/numbers.h"
#include "engine/math/random.h"
#include "game/account/battles/boss_event_data.h"
#include "game/account/battles/client_battle_result.h"
#include "game/account/roster/passive_modifiers.h"
#include "game/account/runtime_data_manager.h"
#include "game/battle/units/attributes/char_attrib_cpn.h"
#include "game/battle/units/attributes/npc_attrib_cpn.h"
#include "game/battle/units/unit.h"
#include "game/tables/stages/battle_kind.h"
#include "game/tables/units/unit_info.h"

namespace {

using Effect = PilotPassiveSkillInfo;

constexpr int ALWAYS_MISSES = 10000;
constexpr int MOST_CRITICAL = 80; // per cent
constexpr int CRITICAL_BONUS = 50;
constexpr int ELEMENT_BONUS = 30;
constexpr float ATK_PER_DAMAGE = 4;
constexpr float MOST_DAMAGE = 999999;

// Sum of one kind of passive effect: per cent, and plain points.
struct Bonus {
    // on() returns a factor, not per cent: 20 per cent and 10 points on a base of 50 give 120 * 60
    // * 0.0001 = 0.72.
    int percent = 0;
    int plain = 0;
    float on(int base) const { return float((percent + 100) * (plain + base)) * 0.0001f; }
};

struct Passives {
    Bonus element, critical, damage;
};

const NPCAttribCPN* npcOf(const Unit* unit)
{
    return unit ? dynamic_cast<const NPCAttribCPN*>(unit->unitAttribComponent.get()) : nullptr;
}

// Sums stay at zero unless the attacker has a player's attributes and the defender a table entry.
Passives passivesOf(const Unit* attacker, const Unit* defender, DamageElementType defenderElement)
{
    Passives sums;
    const auto* own = attacker ? dynamic_cast<const CharAttribCPN*>(attacker->unitAttribComponent.get()) : nullptr;
    const CharBaseInfo* enemy = defender ? defender->charInfo() : nullptr;
    if (!own || !enemy) return sums;
    const NPCAttribCPN* npc = npcOf(defender);
    // A defender that is no NPC is matched as a boss.
    const int enemyType = int(npc ? npc->npcType() : NPCType::Boss);
    for (const BattlePasiveSkillInfo& skill : own->battlePassiveSkillList) {
        const auto& effect = skill.skillInfo;
        if (!effect.IsEnemyMatch(enemy->charInfoId, defenderElement, enemy->tarvexSeriesIndex, enemyType)) continue;
        Bonus* bonus = nullptr;
        switch (effect.effectType) {
        case Effect::EffectType::ELEMENT_MOD: bonus = &sums.element; break;
        case Effect::EffectType::CRI_DAMAGE: bonus = &sums.critical; break;
        case Effect::EffectType::DAMAGE_MOD: bonus = &sums.damage; break;
        default: continue;
        }
        (effect.effectParaType == Effect::EffectParaType::PERCENT ? bonus->percent : bonus->plain) +=
            effect.effectPara * skill.skillLevel;
    }
    return sums;
}

// Changes of the damage that depend on the kind of battle.
struct BattleRule {
    bool mirror = false; // the attacker strikes with the defender's own strength
    int gain = 0;        // per cent on top of the damage
    int scale = 0;       // per cent on top of the multipliers
};

// Gives the first entry for the attacker's kind of unit, or 0 without a running event or a match.
template<class Data>
int bonusOf(const std::shared_ptr<Data>& event, const Unit* attacker)
{
    const CharBaseInfo* info = attacker ? attacker->charInfo() : nullptr;
    if (event && event->Id > 0 && info)
        for (const auto& bonus : event->m_BonusUnitList)
            if (bonus.CharInfoId == info->charInfoId) return bonus.BonusDamage;
    return 0;
}

BattleRule ruleOfBattle(const Unit* attacker, const Unit* defender, DamageType damageType)
{
    using enum BattleKind::Strength;
    BattleRule rule;
    const RuntimeDataManager* data = RuntimeDataManager::I();
    if (!data) return rule;
    const BattleKind& kind = data->battleKind();
    const auto* front = kind.bonus == BattleKind::Bonus::GUILD_FRONT
                            ? dynamic_cast<const GuildBattleFrontResult*>(data->battleRecord.get())
                            : nullptr;
    // An attacking NPC takes its rules from the kind of battle. In a guild front the boss index
    // then replaces the scale: 0 to 2 give -10, 3 to 5 give 0, higher ones 30.
    if (const NPCAttribCPN* npc = npcOf(attacker)) {
        const NPCType type = npc->npcType();
        rule.mirror =
            kind.enemyStrength == OF_TARGET || (kind.enemyStrength == OF_TARGET_IF_BOSS && type == NPCType::Boss);
        if (rule.mirror) rule.gain = damageType == DamageType::SP_MELEE ? kind.enemySpecial : kind.enemyPhysical;
        rule.scale = type == NPCType::Boss ? kind.bossScale : type == NPCType::Normal ? kind.smallScale : 0;
        if (front) rule.scale = front->bossIndex < 3 ? -10 : front->bossIndex < 6 ? 0 : 30;
    }
    // The bonuses below count only against NPCs. A bonus of 0 from an event leaves the gain as it
    // was.
    if (!npcOf(defender)) return rule;
    switch (kind.bonus) {
    case BattleKind::Bonus::NONE: break;
    case BattleKind::Bonus::GUILD_FRONT:
        if (front) rule.gain = front->bonusDamage;
        break;
    case BattleKind::Bonus::SPECIAL_EVENT:
        if (const int bonus = bonusOf(data->SpecialEventStageData, attacker)) rule.gain = bonus;
        break;
    case BattleKind::Bonus::SERVER_BOSS:
        if (const int bonus = bonusOf(data->XServerBossEventData, attacker)) rule.gain = bonus;
        break;
    }
    return rule;
}

// 1 if the attacker's element is stronger, -1 if it is weaker, else 0.
int advantage(DamageElementType attacker, DamageElementType defender)
{
    if (attacker == DamageElementType::NONE || defender == DamageElementType::NONE) return 0;
    // The elements beat each other in a circle of three. Adding 3 keeps the remainder from going
    // negative: a difference of -2 becomes 1, which is stronger, and -1 becomes 2, which is
    // weaker.
    const int difference = (int(attacker) - int(defender) + 3) % 3;
    return difference == 1 ? 1 : difference == 2 ? -1 : 0;
}

}

DamageResult calcAttackDamage(IAttacker* attacker, DamageType attackerDamageType,
                              const UnitBattleAttrib& attackerBattleAttrib, const HitStrength& strength,
                              IAttacked* defender, const UnitBattleAttrib& defenderBattleAttrib, int defenderMaxHp)
{
    const auto* attackerUnit = dynamic_cast<Unit*>(attacker);
    const auto* defenderUnit = dynamic_cast<Unit*>(defender);
    const Passives passives = passivesOf(attackerUnit, defenderUnit, defenderBattleAttrib.damageElementType);

    // The lead of evasion over accuracy is a chance in ten thousandths: a lead of 2500 misses
    // about a quarter of the time. Equal or better accuracy skips the roll.
    if (const int doubt = defenderBattleAttrib.evade - attackerBattleAttrib.accuracy; doubt > 0)
        if (doubt >= ALWAYS_MISSES || chance().whole(0, ALWAYS_MISSES) < doubt) return DamageResult::MISS;

    const BattleRule rule = ruleOfBattle(attackerUnit, defenderUnit, attackerDamageType);
    // Mirroring borrows only the defender's attack and critical values. Accuracy, element and
    // extraBaseAtk remain the attacker's.
    const UnitBattleAttrib& source = rule.mirror ? defenderBattleAttrib : attackerBattleAttrib;
    // Damage of other types keeps these zeros, so it ignores defence and cannot be critical.
    int attack = 0, defence = 0, critical = 0;
    if (attackerDamageType == DamageType::PHY_MELEE || attackerDamageType == DamageType::SP_MELEE) {
        const bool isSpecial = attackerDamageType == DamageType::SP_MELEE;
        attack = isSpecial ? source.spAtk : source.phyAtk;
        defence = isSpecial ? defenderBattleAttrib.spDef : defenderBattleAttrib.phyDef;
        critical = source.critical;
    }

    const int luckSpread = chance().whole(80, 110);
    const int gain = strength.atkGain + 100;
    // The product is taken in 64 bits so that large values do not overflow. An attack of 1000 with
    // a gain of 50 and 200 added gives 1700; against a defence of 500 that leaves 1200 / 4 = 300.
    const float scaled = std::max(float(strength.atkAdd) + float(int64_t(attack) * gain) * 0.01f, 0.0f);
    const float fromAttack = std::max(0.0f, (scaled - float(defence)) / ATK_PER_DAMAGE);
    // This part bypasses defence, so it still counts when fromAttack is 0. An extraBaseAtk of 100
    // with a spread of 90 and a gain of 150 adds 135.
    const float fromLuck = attackerBattleAttrib.extraBaseAtk * float(luckSpread * std::max(gain, 0)) / 10000;
    const int spread = chance().whole(95, 105);
    const float base = (fromLuck + fromAttack) * float(spread) / 100;

    DamageResult flags = DamageResult::NOEFFECT;
    float factor = 1;
    if (const int side = advantage(attackerBattleAttrib.damageElementType, defenderBattleAttrib.damageElementType)) {
        flags |= side > 0 ? DamageResult::ENHANCED : DamageResult::BLOCKED;
        // Without passive effects the factor becomes 1.3 with the stronger element and 0.7 with
        // the weaker one, so the same passive that helps an advantage deepens a disadvantage.
        factor += float(side) * passives.element.on(ELEMENT_BONUS);
    }
    factor *= float(std::max(rule.scale + 100, 0)) * 0.01f;
    // However high the value, the chance is capped at 80. Without passive effects a critical hit
    // multiplies by 1.5.
    if (chance().whole(0, 100) < std::clamp(critical, 0, MOST_CRITICAL)) {
        flags |= DamageResult::CRITICAL;
        factor *= passives.critical.on(CRITICAL_BONUS) + 1;
    }

    // The share of maximum HP is not raised by element or critical, but the gains below apply to
    // it: 5 per cent of 20000 adds 1000 here.
    const float fromHp = float(strength.damageAdd) + float(int64_t(defenderMaxHp) * strength.damagePerHpMax) * 0.01f;
    // The two gains multiply: 20 and 50 give 120 * 150 * 0.0001 = 1.8. Each is held at zero or
    // more, so two negative ones cannot turn into a positive product.
    const int64_t share = int64_t(std::max(strength.damageGain + 100, 0)) * std::max(100 + rule.gain, 0);
    const float inner = (fromHp + base * factor) * (float(share) * 0.0001f);
    const float damage = float(passives.damage.percent + 100) * (float(passives.damage.plain) + inner) * 0.01f;
    // A hit that lands does at least 1 damage, however strong the defence.
    return flags | damageOf(roundToInt(double(std::clamp(damage, 1.0f, MOST_DAMAGE))));
}

int healAmount(int hpAdd, int hpPerMax, int hpMax)
{
    // Adding 50 and 10 per cent of 2000 HP heals 250. Fractions are cut off, and the result is at
    // least 1 even for negative input.
    return int(std::clamp(float(hpAdd) + float(hpPerMax) * float(hpMax) / 100, 1.0f, MOST_DAMAGE));
}
