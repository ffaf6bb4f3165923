/*
 * Works out which passive skills of a captain are active at a number of stars, and puts their
 * effects into words. SkillLevel is the one place that ties stars to levels, and ActiveEffects
 * uses it to pick a row from each skill. For the text, the skill picks the row of the level, and
 * the row joins a target, an attribute and an amount. Many text ids are enumerator values plus an
 * offset, so the order of TargetType and EffectType is bound to the text tables.
 */
#include "game/tables/ships/ship_captain_info.h"

#include "engine/render/texture.h"
#include "engine/text/format.h"
#include "game/core/text/text_res_lang.h"
#include "game/tables/cost_groups.h"
#include "game/tables/units/passive_effect.h"
#include "texts/ShipCaptainPassiveSkillDetailText.h"

#include <algorithm>

DESCRIBE(ShipCaptainPassiveSkillInfo::PassiveSkillEffect)
{
    FIELDS(targetType, targetId, effectType, effectParaType, effectPara);
}

DESCRIBE(ShipCaptainPassiveSkillInfo) { FIELDS(shipCaptainPassiveSkillInfoId, skillNameId, passiveSkillInfo); }

DESCRIBE(ShipCaptainInfo)
{
    FIELDS(shipCaptainInfoId, shipCaptainUniqueNameId, initStar, maxStar, shipCaptainSeriesIndex, starShardCost,
           headIconRef, cardGraphicRef, passiveSkillInfo);
}

DESCRIBE(ShipCaptainInfoRes) { FIELDS(shipCaptainInfoArray); }

std::string ShipCaptainInfo::DisplayName() const
{
    return TextResLang::get(TextResGroupEnum::ShipCaptain, shipCaptainUniqueNameId);
}

int ShipCaptainInfo::GetStarUpgradeShardCost(int currentStar) const { return entryAt(starShardCost, currentStar); }

// With places counted from 0, a skill needs more stars than its place. At 2 stars the first two
// have level 1, at 3 all three have it, and at 5 they have level 3, or their last level if they
// have fewer. A missing skill or one without levels gives 0.
int ShipCaptainInfo::SkillLevel(size_t place, int star) const
{
    const ShipCaptainPassiveSkillInfo* skill =
        place < std::min(passiveSkillInfo.size(), size_t(3)) ? passiveSkillInfo[place].get() : nullptr;
    return skill && int(place) < star ? std::min(std::max(1, star - 2), int(skill->passiveSkillInfo.size())) : 0;
}

std::vector<const ShipCaptainPassiveSkillInfo::PassiveSkillEffect*> ShipCaptainInfo::ActiveEffects(int star) const
{
    std::vector<const ShipCaptainPassiveSkillInfo::PassiveSkillEffect*> effects;
    // A level other than 0 proves that the skill exists and has that row, so neither is tested
    // again. The pointers lead into the skill records and are valid no longer than these.
    for (size_t place = 0; place < passiveSkillInfo.size(); ++place)
        if (const int level = SkillLevel(place, star))
            effects.push_back(&passiveSkillInfo[place]->passiveSkillInfo[size_t(level) - 1]);
    return effects;
}

// ---- effect lines

static constexpr TextResGroupEnum CAPTAIN_DETAIL = TextResGroupEnum::ShipCaptainPassiveSkillDetail;

std::string ShipCaptainPassiveSkillInfo::GetEffectDesc(int level) const
{
    // Level 1 is row 0, so level 0 has to be stopped before the subtraction.
    return level >= 1 && size_t(level) <= passiveSkillInfo.size()
               ? passiveSkillInfo[size_t(level) - 1].GetEffectDesc(level)
               : std::string();
}

static std::string targetText(const ShipCaptainPassiveSkillInfo::PassiveSkillEffect& effect)
{
    using Target = ShipCaptainPassiveSkillInfo::TargetType;
    // The number of the target type is itself the text id, 0 to 15; the effect texts in this group
    // start after them at 16.
    const std::string& form = TextResLang::get(CAPTAIN_DETAIL, int(effect.targetType));
    switch (effect.targetType) {
    case Target::CHAR_ALL:
    case Target::CHAR_SKILLED:
    case Target::PILOT_ALL:
    case Target::ENEMY_ALL: return form;
    case Target::CHAR_INFO:
    case Target::ENEMY_INFO: return format(form, nameOfUnit(effect.targetId));
    case Target::PILOT_INFO: return format(form, nameOfPilot(effect.targetId));
    case Target::CHAR_ELEMENT:
    // As targetId holds the element less 1, a 0 asks for text 7.
    case Target::ENEMY_ELEMENT: return format(form, TextResLang::get(TextResGroupEnum::Attribute, effect.targetId + 7));
    case Target::CHAR_SERIES:
    case Target::PILOT_SERIES:
    case Target::ENEMY_SERIES: return format(form, TextResLang::get(TextResGroupEnum::TarvexSeries, effect.targetId));
    case Target::ENEMY_TYPE:
        return format(form, TextResLang::get(TextResGroupEnum::PilotPassiveSkillDetail, effect.targetId + 16));
    case Target::SHIP: return format(form, nameOfShip(effect.targetId));
    case Target::PILOT_ELEMENT:
    // These two get no wording, so the line shows just the attribute and the amount.
    case Target::PILOT_TYPE: break;
    }
    return {};
}

std::string ShipCaptainPassiveSkillInfo::PassiveSkillEffect::GetEffectDesc(int) const
{
    // The target is ignored for stage experience, and none of the ranges below adds a text to it.
    std::string line =
        effectType == EffectType::STAGE_EXP ? say(ShipCaptainPassiveSkillDetailText::STAGE_EXP) : targetText(*this);
    // HP to SP_DEF are 0 to 5 and become attribute texts 11 to 16. The other two ranges become
    // texts 16 to 21 and 27 to 31 of the captain's group.
    if (effectType >= EffectType::HP && effectType <= EffectType::SP_DEF)
        line += TextResLang::get(TextResGroupEnum::Attribute, int(effectType) + 11);
    else if (effectType >= EffectType::ALL_ATTRIB && effectType <= EffectType::MP_RECOVER)
        line += TextResLang::get(CAPTAIN_DETAIL, int(effectType) + 10);
    else if (effectType >= EffectType::MOVE_SPEED && effectType <= EffectType::SHIP_SKILL_DAMAGE)
        line += TextResLang::get(CAPTAIN_DETAIL, int(effectType) + 15);

    // The cool-down gets shorter by the amount, so it has the opposite sign.
    const bool plus = (effectPara >= 0) != (effectType == EffectType::SHIP_SKILL_CD);
    // An effectPara of 10 takes the PLUS text for HP and the SAVING text for SHIP_SKILL_CD; the
    // number follows as stored.
    return line +
           format("{0}{1}{2}",
                  say(plus ? ShipCaptainPassiveSkillDetailText::PLUS : ShipCaptainPassiveSkillDetailText::SAVING),
                  effectPara, effectParaType == EffectParaType::PERCENT ? "%" : "");
}

bool ShipCaptainPassiveSkillInfo::PassiveSkillEffect::IsEnemyMatch(int charInfoId, DamageElementType element,
                                                                   int seriesIndex, int enemyType) const
{
    return meansEnemy(*this, charInfoId, element, seriesIndex, enemyType);
}
