/*
 * Calculates experience and refit costs of ships and what a captain adds to units and to the ship
 * skill. A captain's active effects take two ways: those up to EVADE go through
 * postToModifierVector into a unit's modifiers, while captainBonus sums those for the ship skill.
 * CalcCoolDown and GetSKillModifier build on that sum and find the captain by id in the player's
 * inventory. Costs share nextStep() as their index, so material, cash and unlock data belong to
 * the same step.
 */
#include "game/account/roster/net_ship_info.h"

#include "game/account/inventory_net.h"
#include "game/account/roster/passive_modifiers.h"
#include "game/tables/ships/ship_captain_info.h"
#include "game/tables/ships/ship_info.h"
#include "game/tables/units/unit_info.h"

#include <algorithm>

DESCRIBE(NetShipInfo) { FIELDS(ShipInfoId, Level, Exp, Quality, EquippedShipCaptainInfoId); }

DESCRIBE(NetShipCaptainInfo) { FIELDS(ShipCaptainInfoId, Star, ShardCount); }

// ---- ships

// By rarity: material for building the ship, then for each refit.
static constexpr int RareXQualityToMaterialArray[7][5] = {
    {10, 20, 40, 60, 80},    {10, 20, 40, 60, 80},     {20, 40, 60, 80, 100},    {20, 40, 60, 80, 100},
    {40, 80, 100, 120, 140}, {50, 100, 120, 140, 160}, {60, 120, 160, 200, 240},
};
// Indexed by nextStep() like a row above, but the same for every rarity.
static constexpr int QualityToCashArray[] = {10000, 20000, 40000, 70000, 100000};

// Experience needed to get from this level to the next. It grows with the square of the level,
// faster for rare 4 to 6. Level 10 needs 10 * (10 + 100) = 1100 at rare 0 and 10 * (40 + 100) =
// 1400 at rare 5.
int NetShipInfo::expOfLevel(int level) const
{
    const int rare = shipInfo() ? shipInfo()->rare : 0;
    const int steepness = rare == 4 ? 2 : rare == 5 ? 4 : rare == 6 ? 5 : 1;
    return level * (steepness * level + 100);
}

int NetShipInfo::GetCurLeveLToMaxLevelExp() const
{
    // Starts below zero because Exp is already earned within the current level. Rare 0, level 38
    // of 40 and Exp 500 give 5244 + 5421 - 500 = 10165.
    int sum = -Exp;
    for (int level = Level; level < MaxLevel(); ++level) sum += expOfLevel(level);
    return sum;
}

const ShipQualityUnlockInfo* NetShipInfo::GetQualityUpgradeInfo() const
{
    // Null without a static record or when no refit is left. The pointer leads into the static
    // record's list.
    return shipInfo() && nextStep() < shipInfo()->shipQualityUnlockList.size()
               ? &shipInfo()->shipQualityUnlockList[nextStep()]
               : nullptr;
}

int NetShipInfo::GetUpgradeMaterialCount() const
{
    // The clamp keeps the row valid for any rarity. A built ship of rare 4 and Quality 1 is at
    // step 2 and needs 100; at Quality 4 the step is 5, past the end, and the result is 0.
    const auto& steps = RareXQualityToMaterialArray[std::clamp(shipInfo() ? shipInfo()->rare : 0, 0, 6)];
    return shipInfo() && nextStep() < std::size(steps) ? steps[nextStep()] : 0;
}

int NetShipInfo::GetUpgradeCashCount() const
{
    return nextStep() < std::size(QualityToCashArray) ? QualityToCashArray[nextStep()] : 0;
}

// ---- captains

using Captain = ShipCaptainPassiveSkillInfo;

int NetShipCaptainInfo::nextStarShardCost() const
{
    return shipCaptainInfo() ? shipCaptainInfo()->GetStarUpgradeShardCost(Star) : 0;
}

static bool isFor(const Captain::PassiveSkillEffect& effect, const CharInfo& unit, const PilotInfo* pilot)
{
    switch (effect.targetType) {
    case Captain::TargetType::CHAR_INFO: return effect.targetId == unit.charInfoId;
    case Captain::TargetType::CHAR_ELEMENT: return effect.targetId + 1 == int(unit.defaultDamageElementType);
    case Captain::TargetType::CHAR_SERIES: return effect.targetId == unit.tarvexSeriesIndex;
    // Without a pilot, effects aimed at pilots do not apply.
    case Captain::TargetType::PILOT_INFO: return pilot && effect.targetId == pilot->pilotInfoId;
    case Captain::TargetType::PILOT_SERIES: return pilot && effect.targetId == pilot->pilotSeriesIndex;
    default: return true;
    }
}

void NetShipCaptainInfo::postToModifierVector(const CharInfo* charInfo, const PilotInfo* pilotInfo,
                                              SafeModVector& modifierVector) const
{
    if (!charInfo || !shipCaptainInfo()) return;
    // Unlike a pilot's skills, the amounts are not multiplied by a level; the star only decides
    // which effects ActiveEffects returns. The cast needs both enums to agree up to EVADE.
    for (const Captain::PassiveSkillEffect* effect : shipCaptainInfo()->ActiveEffects(Star))
        // The effects after EVADE are for the ship itself.
        if (effect->effectType <= Captain::EffectType::EVADE && isFor(*effect, *charInfo, pilotInfo))
            addPassiveEffect(modifierVector, PilotPassiveSkillInfo::EffectType(effect->effectType),
                             effect->effectParaType == Captain::EffectParaType::PLAIN, effect->effectPara);
}

// Sum of the captain's effects of this type on the ship.
static int captainBonus(const ShipInfo& ship, int shipCaptainInfoID, ShipCaptainPassiveSkillInfo::EffectType type)
{
    using Captain = ShipCaptainPassiveSkillInfo;
    InventoryNet* inventory = shipCaptainInfoID < 1 ? nullptr : InventoryNet::I();
    const auto held = inventory ? inventory->GetShipCaptainInfo(shipCaptainInfoID) : nullptr;
    const ShipCaptainInfo* captain = held ? held->shipCaptainInfo() : nullptr;
    if (!captain) return 0;

    int sum = 0;
    // An effect with target SHIP counts for that one ship, an effect with another target for every
    // ship.
    for (const Captain::PassiveSkillEffect* effect : captain->ActiveEffects(held->Star))
        if (effect->effectType == type &&
            (effect->targetType != Captain::TargetType::SHIP || effect->targetId == ship.shipInfoId))
            sum += effect->effectPara;
    return sum;
}

float CalcCoolDown(const ShipInfo& ship, int shipQuality, int shipCaptainInfoID)
{
    const int reduced = captainBonus(ship, shipCaptainInfoID, ShipCaptainPassiveSkillInfo::EffectType::SHIP_SKILL_CD);
    // Base 60, Quality 2 with 5 less per quality and a captain's 10 give 60 - 10 - 10 = 40. The
    // result never exceeds the base. The max keeps the upper limit from falling below 0, as
    // std::clamp requires.
    return float(std::clamp(ship.shipSkillBaseCooldown - shipQuality * ship.shipSkillQualityCooldownReduce - reduced, 0,
                            std::max(ship.shipSkillBaseCooldown, 0)));
}

std::array<int, 2> GetSKillModifier(const ShipInfo& ship, int shipCaptainInfoID)
{
    return {captainBonus(ship, shipCaptainInfoID, ShipCaptainPassiveSkillInfo::EffectType::SHIP_SKILL_DURATION),
            captainBonus(ship, shipCaptainInfoID, ShipCaptainPassiveSkillInfo::EffectType::SHIP_SKILL_DAMAGE)};
}
