/*
 * Describes a ship to the player and names what must be loaded for it. CalcSkillLevel turns the
 * ship's level into the level of a skill, and a skill level, counted from 1, picks the row in
 * levelInfoArray for the cool-down and the effect text. ShipQualityUnlockQuest words one condition
 * according to its type. A skill, stage, unit or pilot that is not found leads to an empty text or
 * is skipped.
 */
#include "game/tables/ships/ship_info.h"

#include "engine/render/texture.h"
#include "engine/text/format.h"
#include "game/core/text/text_res_lang.h"
#include "game/tables/item_info.h"
#include "game/tables/skills/skill_info.h"
#include "game/tables/skills/skill_patterns.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"

DESCRIBE(ShipSkillInfo)
{
    FIELDS(m_SkillInfo, m_learnSkillPattern, shipSkillDescId, level1Info, level2Info, level3Info, spawnPosition);
}

DESCRIBE(ShipQualityUnlockQuest) { FIELDS(questType, questReqId, questReqQty); }

DESCRIBE(ShipQualityUnlockInfo)
{
    FIELDS(questInfoList, reqQty);
    OPTIONAL_FIELDS(materialInfo);
}

DESCRIBE(ShipInfo)
{
    FIELDS(shipInfoId, shipUniqueNameId, shipSkillNameId, rare, shipSeriesIndex, initQuality, shipSkillBaseCooldown,
           shipSkillQualityCooldownReduce, ShipSkillLevelupText_1, ShipSkillLevelupText_2, shipSkillInfo,
           shipQualityUnlockList, headIconRef, cardGraphicRef);
}

DESCRIBE(ShipInfoRes) { FIELDS(shipInfoArray); }

// ---- one of its skills

int ShipSkillInfo::CalcSkillLevel(int shipLevel) const
{
    // Without a pattern the skill stays at level 1. A missing skill gives 1 too, so callers must
    // test m_SkillInfo before they use the level as an index.
    return m_SkillInfo && m_learnSkillPattern
               ? m_learnSkillPattern->getSkilllevel(shipLevel, m_SkillInfo->MaxSkilllevel())
               : 1;
}

float ShipSkillInfo::CalcCoolDown(int skillLevel, int shipQuality) const
{
    if (!m_SkillInfo || skillLevel < 1 || skillLevel > m_SkillInfo->MaxSkilllevel()) return 0;
    // Each step of quality takes off a tenth of the cool-down in level1Info, not of the row's own:
    // a row of 30, a level1Info of 10 and quality 2 give 30 - 2 = 28.
    return m_SkillInfo->levelInfoArray[size_t(skillLevel) - 1].skillCoolDown -
           float(shipQuality) * level1Info.skillCoolDown / 10;
}

void ShipSkillInfo::CalcLevelInfoWeight(int skillLevel, int& level1Weight, int& level2Weight, int& level3Weight)
{
    // Integer division makes exactly one weight 1: levels 1, 2 and 3 give 1 0 0, 0 1 0 and 0 0 1.
    // This holds for those levels alone; 4 would give -1 1 1.
    level1Weight = 1 - skillLevel / 2;
    level2Weight = (skillLevel - 1) % 2;
    level3Weight = (skillLevel - 1) / 2;
}

// ---- a condition of a refit

std::string ShipQualityUnlockQuest::Desc() const
{
    // The type doubles as the text id, so one outside the range is stopped before the look-up.
    if (questType < ShipUnlockQuestType::PLAYER_LEVEL || questType > ShipUnlockQuestType::PILOT_LEVEL) return {};
    const std::string& form = TextResLang::get(TextResGroupEnum::ShipDetail, int(questType));
    // "{rarity} {name} must reach {amount}"; nothing for somebody whom the tables do not know.
    const auto about = [&](const auto* info) {
        // Serves CharInfo and PilotInfo alike, as both have rare and DisplayName. A rare of 1 asks
        // for text 19.
        return info ? format(form, TextResLang::get(TextResGroupEnum::Attribute, info->rare + 18), info->DisplayName(),
                             questReqQty)
                    : "";
    };
    switch (questType) {
    case ShipUnlockQuestType::STAGE_FINISH: {
        const StageInfo* stage = StaticResManager::GetInfoByID<StageInfo>(questReqId);
        return stage ? format(form, stage->DisplayName()) : "";
    }
    case ShipUnlockQuestType::CHAR_STAR:
    case ShipUnlockQuestType::CHAR_QUALITY:
    case ShipUnlockQuestType::CHAR_LEVEL: return about(StaticResManager::GetInfoByID<CharInfo>(questReqId));
    case ShipUnlockQuestType::PILOT_STAR:
    case ShipUnlockQuestType::PILOT_LEVEL: return about(StaticResManager::GetInfoByID<PilotInfo>(questReqId));
    // The other types in the range look up no record and show just the amount.
    default: return format(form, questReqQty);
    }
}

// ---- the ship

std::string ShipInfo::DisplayName() const { return TextResLang::get(TextResGroupEnum::Ship, shipUniqueNameId); }
std::string ShipInfo::SkillDisplayName() const
{
    return TextResLang::get(TextResGroupEnum::ShipDetail, shipSkillNameId);
}

std::string ShipInfo::GetSkillEffectDesc(int curLevel) const
{
    std::string text;
    for (const ShipSkillInfo& skill : shipSkillInfo) {
        // The 0 marks a missing skill, which the next line skips before it reads m_SkillInfo.
        const int level = skill.m_SkillInfo ? skill.CalcSkillLevel(curLevel) : 0;
        if (level <= 0 || level > skill.m_SkillInfo->MaxSkilllevel()) continue;
        const SkillLevelInfo& row = skill.m_SkillInfo->levelInfoArray[size_t(level) - 1];
        text += format(TextResLang::get(TextResGroupEnum::ShipDetail, skill.shipSkillDescId), row.damagePara1,
                       row.damagePara2, row.damagePara3, row.durationAdd);
    }
    return text;
}

std::string ShipInfo::GetLevelupEffectInfo(int level) const
{
    // Odd and even levels take turns: level 4 shows the second text, level 5 the first.
    return TextResLang::get(TextResGroupEnum::ShipSkillLevelupInfo,
                            level % 2 ? ShipSkillLevelupText_1 : ShipSkillLevelupText_2);
}

ShipInfo::Members ShipInfo::resRefToLoad()
{
    Members members{&headIconRef, &cardGraphicRef};
    for (const ShipSkillInfo& skill : shipSkillInfo) {
        if (!skill.m_SkillInfo) continue;
        // The skill itself comes first, then the units it summons. Nothing is filtered, so a
        // record shared by two skills is listed twice.
        members.push_back(skill.m_SkillInfo.get());
        for (IStoreAssetPath* unit : skill.m_SkillInfo->SummonNPCResRefToLoad()) members.push_back(unit);
    }
    return members;
}
