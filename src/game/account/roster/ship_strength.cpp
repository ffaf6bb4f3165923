#include "game/account/inventory_net.h"
#include "game/tables/ships/ship_captain_info.h"
#include "game/tables/ships/ship_info.h"

#include <algorithm>

// The sum of what the captain's habits add to one side of this ship's skill.
static int captainBonus(const ShipInfo& ship, int shipCaptainInfoID, ShipCaptainPassiveSkillInfo::EffectType type)
{
    using Captain = ShipCaptainPassiveSkillInfo;
    InventoryNet* inventory = shipCaptainInfoID < 1 ? nullptr : InventoryNet::I();
    const auto held = inventory ? inventory->GetShipCaptainInfo(shipCaptainInfoID) : nullptr;
    const ShipCaptainInfo* captain = held ? held->shipCaptainInfo() : nullptr;
    if (!captain) return 0;

    int sum = 0;
    for (const Captain::PassiveSkillEffect* effect : captain->ActiveEffects(held->Star))
        if (effect->effectType == type && (effect->targetType != Captain::TargetType::SHIP || effect->targetId == ship.shipInfoId))
            sum += effect->effectPara;
    return sum;
}

float ShipInfo::CalcCoolDown(int, int shipQuality, int shipCaptainInfoID) const
{
    const int reduced = captainBonus(*this, shipCaptainInfoID, ShipCaptainPassiveSkillInfo::EffectType::SHIP_SKILL_CD);
    return float(std::clamp(shipSkillBaseCooldown - shipQuality * shipSkillQualityCooldownReduce - reduced, 0, std::max(shipSkillBaseCooldown, 0)));
}

std::array<int, 2> ShipInfo::GetSKillModifier(int, int, int shipCaptainInfoID) const
{
    return {captainBonus(*this, shipCaptainInfoID, ShipCaptainPassiveSkillInfo::EffectType::SHIP_SKILL_DURATION),
            captainBonus(*this, shipCaptainInfoID, ShipCaptainPassiveSkillInfo::EffectType::SHIP_SKILL_DAMAGE)};
}
