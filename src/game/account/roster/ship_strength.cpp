/*
 * Works out how a captain changes a ship's skill. Both public functions go through captainBonus(),
 * which adds up one type of effect, and they differ in the type they ask for. The captain's stars
 * come from the account, the effects from his static record.
 */
#include "game/account/roster/ship_strength.h"

#include "game/account/inventory_net.h"
#include "game/tables/ships/ship_captain_info.h"
#include "game/tables/ships/ship_info.h"

#include <algorithm>

// The sum of what the captain's habits add to one side of this ship's skill.
static int captainBonus(const ShipInfo& ship, int shipCaptainInfoID, ShipCaptainPassiveSkillInfo::EffectType type)
{
    using Captain = ShipCaptainPassiveSkillInfo;
    // An id below 1, no account, a captain who is not held and one without a static record all
    // lead to a bonus of 0.
    InventoryNet* inventory = shipCaptainInfoID < 1 ? nullptr : InventoryNet::I();
    const auto held = inventory ? inventory->GetShipCaptainInfo(shipCaptainInfoID) : nullptr;
    const ShipCaptainInfo* captain = held ? held->shipCaptainInfo() : nullptr;
    if (!captain) return 0;

    int sum = 0;
    // The stars decide which effects are active. An effect aimed at a ship counts only for that
    // ship's id; one with another kind of target counts for every ship.
    for (const Captain::PassiveSkillEffect* effect : captain->ActiveEffects(held->Star))
        if (effect->effectType == type &&
            (effect->targetType != Captain::TargetType::SHIP || effect->targetId == ship.shipInfoId))
            sum += effect->effectPara;
    return sum;
}

float CalcCoolDown(const ShipInfo& ship, int shipQuality, int shipCaptainInfoID)
{
    const int reduced = captainBonus(ship, shipCaptainInfoID, ShipCaptainPassiveSkillInfo::EffectType::SHIP_SKILL_CD);
    // With a base of 60, 2 less per quality, quality 5 and 8 from the captain, this is 60 - 10 - 8
    // = 42. The result never exceeds the base, even if the captain's sum is negative. The inner
    // max keeps the upper bound from falling below 0, for which std::clamp is undefined.
    return float(std::clamp(ship.shipSkillBaseCooldown - shipQuality * ship.shipSkillQualityCooldownReduce - reduced, 0,
                            std::max(ship.shipSkillBaseCooldown, 0)));
}

std::array<int, 2> GetSKillModifier(const ShipInfo& ship, int shipCaptainInfoID)
{
    return {captainBonus(ship, shipCaptainInfoID, ShipCaptainPassiveSkillInfo::EffectType::SHIP_SKILL_DURATION),
            captainBonus(ship, shipCaptainInfoID, ShipCaptainPassiveSkillInfo::EffectType::SHIP_SKILL_DAMAGE)};
}
