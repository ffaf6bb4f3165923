/*
 * Works out what a pilot contributes to a unit. GetUnitAttrib builds six attribute values from
 * level, star, rarity and training; postToModifierVector starts from those values and then walks
 * the pilot's passive skills. isFor drops effects meant for other units, and the rest are either
 * added to the modifiers or handed back for the fight. Without a static pilot record the results
 * are zero or empty.
 */
#include "game/account/roster/net_pilot_info.h"

#include "game/account/roster/passive_modifiers.h"
#include "game/tables/units/safe_mod_vector.h"
#include "game/tables/units/unit_info.h"

#include <algorithm>

using Passive = PilotPassiveSkillInfo;

DESCRIBE(NetPilotInfo)
{
    FIELDS(PilotInfoId, Level, Star, ShardCount, SkillLevel1, SkillMaxLevel1, SkillLevel2, SkillMaxLevel2, SkillLevel3,
           SkillMaxLevel3, SkillLevel4, SkillMaxLevel4);
}

// Added to each attribute: by rarity, then by star from 1 on.
static constexpr int RareXStarAbilityArray[7][6] = {
    {0, 50, 100, 150, 200, 250},   {0, 50, 150, 250, 350, 450},  {0, 100, 200, 300, 400, 500},
    {0, 100, 250, 400, 550, 700},  {0, 150, 300, 450, 600, 750}, {0, 150, 350, 550, 750, 950},
    {0, 200, 400, 600, 800, 1000},
};

int NetPilotInfo::nextLevelCashCost() const { return pilotInfo() ? pilotInfo()->GetLevelUpCashCost(Level) : 0; }
int NetPilotInfo::nextStarShardCost() const { return pilotInfo() ? pilotInfo()->GetStarUpgradeShardCost(Star) : 0; }

// First entry that names this unit, or null. The check of unit keeps a null unit from matching an
// entry whose targetChar is null. The result points into the pilot's own list.
static const PilotSkilledInfo* trainingWith(const PilotInfo& pilot, const CharInfo* unit)
{
    const auto found = std::ranges::find_if(
        pilot.skilledInfo, [&](const PilotSkilledInfo& skilled) { return unit && skilled.targetChar == unit; });
    return found == pilot.skilledInfo.end() ? nullptr : &*found;
}

UnitAttrib NetPilotInfo::GetUnitAttrib(const CharInfo* charInfo) const
{
    UnitAttrib result;
    const PilotInfo* pilot = pilotInfo();
    if (!pilot) return result;
    // The inner clamp keeps the limit within the six columns of the table, so star - 1 is a valid
    // index. Star 0 counts as star 1. With rare 4 and Star 3 the bonus is 300.
    const int star = std::clamp(Star, 1, std::clamp(pilot->maxStar, 1, 6));
    const int bonus = RareXStarAbilityArray[std::clamp(pilot->rare, 0, 6)][star - 1];
    const PilotSkilledInfo* training = trainingWith(*pilot, charInfo);
    for (int UnitAttrib::*attribute : UnitAttrib::SIX) {
        // Level 1 gives the initial value, and each further level adds a fifth of it. An initial
        // 100 at level 11 with bonus 300 gives 100 * 15 / 5 + 300 = 600.
        int value = pilot->initUnitAttrib.*attribute * (Level + 4) / 5 + bonus;
        // Half of displayPercent counts, and the star bonus is included: 600 with 20 percent gains
        // 60.
        if (training) value += value * training->displayPercent / 200;
        result.*attribute = value;
    }
    return result;
}

static bool isFor(const Passive::PassiveSkillEffect& effect, const PilotInfo& pilot, const CharInfo& unit)
{
    switch (effect.targetType) {
    case Passive::TargetType::CHAR_INFO: return effect.targetId == unit.charInfoId;
    // targetId is one lower than the enum: 0 stands for the element with value 1.
    case Passive::TargetType::CHAR_ELEMENT: return effect.targetId + 1 == int(unit.defaultDamageElementType);
    case Passive::TargetType::CHAR_SERIES: return effect.targetId == unit.tarvexSeriesIndex;
    case Passive::TargetType::CHAR_SKILLED: return trainingWith(pilot, &unit);
    default: return true; // effects on enemies are checked during the fight
    }
}

std::vector<BattlePasiveSkillInfo> NetPilotInfo::postToModifierVector(const CharInfo* charInfo,
                                                                      SafeModVector& modifierVector) const
{
    std::vector<BattlePasiveSkillInfo> inBattle;
    const PilotInfo* pilot = pilotInfo();
    if (!charInfo || !pilot) return inBattle;

    const UnitAttrib own = GetUnitAttrib(charInfo);
    // Needs SIX in the same order as the enum, since entry i goes to modifier 2 * i.
    for (size_t i = 0; i < std::size(UnitAttrib::SIX); ++i)
        modifierVector.Add(UnitAttribModifierEnum(2 * i),
                           own.*UnitAttrib::SIX[i]); // the enum alternates between ADD and GAIN

    const int levels[] = {SkillLevel1, SkillLevel2, SkillLevel3, SkillLevel4};
    // Skill levels are paired with skills by position; a skill beyond the fourth has no level and
    // is left out.
    for (size_t i = 0; i < std::min(std::size(levels), pilot->passiveSkillInfo.size()); ++i) {
        const Passive* skill = pilot->passiveSkillInfo[i].get();
        if (!skill) continue;
        for (const Passive::PassiveSkillEffect& effect : skill->passiveSkillInfo) {
            if (!isFor(effect, *pilot, *charInfo)) continue;
            using enum Passive::EffectType;
            // These three types keep the skill level and a copy of the effect side by side. All
            // others are multiplied out here: level 3 with effectPara 5 adds 15.
            if (effect.effectType == DAMAGE_MOD || effect.effectType == CRI_DAMAGE || effect.effectType == ELEMENT_MOD)
                inBattle.push_back({levels[i], effect});
            else
                addPassiveEffect(modifierVector, effect.effectType,
                                 effect.effectParaType == Passive::EffectParaType::PLAIN,
                                 levels[i] * effect.effectPara);
        }
    }
    return inBattle;
}
