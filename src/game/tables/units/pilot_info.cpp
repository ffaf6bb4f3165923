/*
 * Turns pilot and passive skill records into names, upgrade costs and descriptions. A skill's
 * description joins one line for each effect, made from a target phrase, an effect name and an
 * amount that grows with the level. The phrases come from text groups whose ids follow the order
 * of the enums, so an enum value plus a fixed offset finds the text. Inserting an enumerator or a
 * text in the middle would shift the ones after it.
 */
#include "game/tables/units/pilot_info.h"

#include "engine/render/texture.h"
#include "engine/text/format.h"
#include "game/core/text/text_res_lang.h"
#include "game/tables/cost_groups.h"
#include "game/tables/units/passive_effect.h"
#include "game/tables/units/unit_info.h"
#include "texts/PilotPassiveSkillDetailText.h"

DESCRIBE(PilotPassiveSkillInfo::PassiveSkillEffect)
{
    FIELDS(targetType, targetId, effectType, effectParaType, effectPara);
}

DESCRIBE(PilotPassiveSkillInfo) { FIELDS(pilotPassiveSkillInfoId, skillNameId, skillCostType, passiveSkillInfo); }

DESCRIBE(PilotSkilledInfo) { FIELDS(targetChar, displayPercent, incUnitAttrib); }

DESCRIBE(PilotInfo)
{
    FIELDS(pilotInfoId, pilotUniqueNameId, pilotSkillMsgId, rare, rareForDrawEgg, pilotSeriesIndex, initStar, maxStar,
           starShardCost, levelUpCostGroup, initUnitAttrib, headIconRef, cardGraphicRef, skilledInfo, passiveSkillInfo,
           sortOrderOverride, showMission, showEggDraw, showGift, showShop, showPvpShop, showStarWarShop, showCoop);
}

DESCRIBE(PilotInfoRes) { FIELDS(pilotInfoArray); }

std::string PilotInfo::DisplayName() const { return TextResLang::get(TextResGroupEnum::Pilot, pilotUniqueNameId); }
std::string PilotInfo::SkillMsg() const { return TextResLang::get(TextResGroupEnum::PilotSkillMsg, pilotSkillMsgId); }

// GetShardUnlockCost comes here too, with initStar - 1: a pilot that starts at 3 stars is unlocked
// for the entry of star 2.
int PilotInfo::GetStarUpgradeShardCost(int currentStar) const { return entryAt(starShardCost, currentStar); }

int PilotInfo::GetLevelUpCashCost(int currentLevel) const
{
    return levelUpCostGroup ? levelUpCostGroup->GetLevelUpCost(currentLevel) : 0;
}

// ---- passive skills

// From each level to the next; the first column is never asked for.
const int PilotPassiveSkillInfo::SKILL_POINT_COST[3][20] = {
    {0, 2, 15, 30, 38, 45, 53, 60, 60, 75, 75, 90, 90, 105, 105, 120, 120, 135, 135, 150},
    {0, 4, 36, 72, 90, 108, 126, 144, 144, 180, 180, 216, 216, 252, 252, 288, 288, 324, 324, 360},
    {0, 9, 90, 180, 225, 270, 315, 360, 360, 450, 450, 540, 540, 630, 630, 720, 720, 810, 810, 900},
};

std::string PilotPassiveSkillInfo::DisplayName() const
{
    return TextResLang::get(TextResGroupEnum::PilotPassiveSkill, skillNameId);
}

std::string PilotPassiveSkillInfo::GetEffectDesc(int level) const
{
    std::string lines;
    // Each line ends in a newline, the last one too, and a skill without effects gives an empty
    // string.
    for (const PassiveSkillEffect& effect : passiveSkillInfo) (lines += effect.GetEffectDesc(level)) += '\n';
    return lines;
}

int PilotPassiveSkillInfo::GetLevelUpSkillPointCost(int currentLevel) const
{
    // The cast turns a negative cost type into a huge number, so one comparison rejects both ends.
    // Level 19 is the last with a next level. A MID skill at level 2 costs 36.
    if (currentLevel < 1 || currentLevel > 19 || size_t(skillCostType) >= std::size(SKILL_POINT_COST)) return 0;
    return SKILL_POINT_COST[size_t(skillCostType)][currentLevel];
}

static constexpr TextResGroupEnum DETAIL = TextResGroupEnum::PilotPassiveSkillDetail;

static std::string targetText(const PilotPassiveSkillInfo::PassiveSkillEffect& effect)
{
    using Target = PilotPassiveSkillInfo::TargetType;
    // The forms have the ids 0 to 9, the same as the target types, so no offset is needed.
    const std::string& form = TextResLang::get(DETAIL, int(effect.targetType));
    switch (effect.targetType) {
    case Target::CHAR_ALL:
    case Target::CHAR_SKILLED:
    case Target::ENEMY_ALL: return form;
    case Target::CHAR_INFO:
    case Target::ENEMY_INFO: return format(form, nameOfUnit(effect.targetId));
    case Target::CHAR_ELEMENT:
    // targetId is the element minus 1, so PAPER is stored as 0 and reads text 7.
    case Target::ENEMY_ELEMENT: return format(form, TextResLang::get(TextResGroupEnum::Attribute, effect.targetId + 7));
    case Target::CHAR_SERIES:
    case Target::ENEMY_SERIES: return format(form, TextResLang::get(TextResGroupEnum::TarvexSeries, effect.targetId));
    // Kinds of enemy begin at text 16, after the effect names that end at 15.
    case Target::ENEMY_TYPE: return format(form, TextResLang::get(DETAIL, effect.targetId + 16));
    }
    return {};
}

static std::string effectName(PilotPassiveSkillInfo::EffectType type)
{
    using Effect = PilotPassiveSkillInfo::EffectType;
    // The three ranges depend on the order of EffectType. These six names are shared with the unit
    // attributes: HP (0) reads text 11 and SP_DEF (5) reads 16.
    if (type >= Effect::HP && type <= Effect::SP_DEF)
        return TextResLang::get(TextResGroupEnum::Attribute, int(type) + 11);
    // ALL_ATTRIB (6) reads text 10, right after the ten target forms, and MP_RECOVER (11) reads
    // 15.
    if (type >= Effect::ALL_ATTRIB && type <= Effect::MP_RECOVER) return TextResLang::get(DETAIL, int(type) + 4);
    // The larger offset steps over the enemy kinds and the two texts at 19 and 20: MOVE_SPEED (12)
    // reads 21.
    if (type >= Effect::MOVE_SPEED && type <= Effect::SP_COST_DOWN) return TextResLang::get(DETAIL, int(type) + 9);
    return {};
}

std::string PilotPassiveSkillInfo::PassiveSkillEffect::GetEffectDesc(int level) const
{
    // Grows in a straight line: 5 for each level makes 15 at level 3, and level 0 gives 0.
    const int amount = level * effectPara;
    const char* unit = effectParaType == EffectParaType::PERCENT ? "%" : "";
    // This effect has a whole phrase of its own with the amount inside, so it must leave before
    // the name and amount are put together below.
    if (effectType == EffectType::FREE_MP_CHANCE)
        return targetText(*this) + say(PilotPassiveSkillDetailText::FREE_ENERGY_CHANCE, amount, unit);
    return targetText(*this) + effectName(effectType) +
           format("{0}{1}{2}", TextResLang::get(DETAIL, effectPara >= 0 ? 19 : 20), amount, unit);
}

bool PilotPassiveSkillInfo::PassiveSkillEffect::IsEnemyMatch(int charInfoId, DamageElementType element, int seriesIndex,
                                                             int enemyType) const
{
    // Targets among the player's units and ENEMY_ALL take the default case there and match every
    // enemy; only the four narrower enemy targets can give false.
    return meansEnemy(*this, charInfoId, element, seriesIndex, enemyType);
}
