/*
 * Describes the fields of stages, stars and chapters, and turns their numbers into what the player
 * reads. The texts for stars come from language tables, chosen by the number of the star type and
 * filled with the star's parameter or element. The chapter methods search the groups of a chapter
 * by difficulty and hand out pointers to data that the chapter or its stages still own.
 */
#include "game/tables/stages/stage_info.h"

#include "engine/object/scene_object.h"
#include "engine/text/format.h"
#include "game/assets/references/dyn_loaded_res.h"
#include "game/core/serial/csv_field_attribute.h"
#include "game/core/text/text_res_lang.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"
#include "texts/UIText.h"

DESCRIBE(StageStarInfo) { FIELDS(starType, para, targetElementType); }

DESCRIBE(StageInfo)
{
    FIELDS(stageType, stageId, stageButtonIconType, chapterNameId, chapterStageNumber, hardMode, energyCost,
           autoTicketItemId, autoTicketCost, timeLimit, hour, levelName, levelRef, battleWaveName,
           spawnProgrammeGameObjectName, spawnProgrammeRef, reqKingLevel, reqChapterId, reqStageId, oneTimeStage,
           reqQuickPlayLimit, rewardExp, rewardCash, firstPassRewardItems, rewardRandomItems, stageStarArray,
           bossElement, recommandBattlePoint, bossMaxHP, bossPhyDef, bossSpDef, minReqSecond, bossAppearDialogId,
           eventStageIconIndex);
    OPTIONAL_FIELDS(cameraParticleEffectPrefab, bossModelInfo, bossPilotInfo);
}

static const CSVKeyFieldAttribute s_StageKey(StageInfo::type, "stageId");

DESCRIBE(StageInfoRes) { FIELDS(firstStageId, stageInfoArray); }

DESCRIBE(ChapterInfo::ChapterModeGroup) { FIELDS(hardMode, stageInfoArray, stageIconPosType, starRewardItems); }

DESCRIBE(ChapterInfo) { FIELDS(chapterId, chapterNameId, stageModeArray); }

DESCRIBE(ChapterInfoRes) { FIELDS(firstChapterId, chapterInfoArray); }

std::string StageInfo::DisplayName() const
{
    // Comes first, because a shard stage shows neither its chapter nor its difficulty.
    if (stageType == StageType::CharShardStage) return say(UIText::SHARD_RUN);
    // Chapter 3, stage 5 reads "3 - 5". From hardMode 1 on, the word for night follows the same
    // numbers.
    if (hardMode < 1) return format("{0} - {1}", chapterNameId, chapterStageNumber);
    return format("{0} - {1} {2}", chapterNameId, chapterStageNumber, say(UIText::NIGHT));
}

Color32 StageInfo::DisplayColor() const
{
    return hardMode < 1 ? Color32{255, 255, 255, 255} : Color32{250, 113, 3, 255};
}

// The level is a separate object behind a reference, while the reference to the spawn programme is
// part of this stage. The second pointer is therefore good only as long as the stage lives.
StageInfo::Members StageInfo::loadResMembers() { return {levelRef.get(), &spawnProgrammeRef}; }

std::string StageStarInfo::DisplayName() const
{
    // The number of the enumerator selects the text, which may still contain a placeholder.
    const std::string& quest = TextResLang::get(TextResGroupEnum::StageQuestDesc, int(starType));
    switch (starType) {
    case StarTypeEnum::UNIT_ALIVE:
    case StarTypeEnum::PARTY_SIZE_GE:
    case StarTypeEnum::PARTY_SIZE_LE:
    case StarTypeEnum::UNIT_LEVEL_LIMIT_LE:
    case StarTypeEnum::BOSS_CHAIN_DAMAGE:
    case StarTypeEnum::TIME_USED:
    case StarTypeEnum::DASH_TIME_LE:
    case StarTypeEnum::UNIT_HURT_LE:
    case StarTypeEnum::UNIT_SWITCH_LE:
    case StarTypeEnum::UNIT_STAR_CONTAIN_GE:
    case StarTypeEnum::UNIT_STAR_LIMIT_GE: return format(quest, para);
    case StarTypeEnum::UNIT_TYPE_LIMIT:
    case StarTypeEnum::UNIT_TYPE_CONTAIN:
        // Names of elements begin at an offset of 6 in this group of texts: an element with the
        // number 2 reads entry 8.
        return format(quest, TextResLang::get(TextResGroupEnum::Attribute, int(targetElementType) + 6));
    case StarTypeEnum::UNIT_RARE_CONTAIN_LE:
    case StarTypeEnum::UNIT_RARE_LIMIT_LE:
        // Rarities share the group with the elements but begin at 18, so para 3 reads entry 21.
        return format(quest, TextResLang::get(TextResGroupEnum::Attribute, para + 18));
    // These conditions have no number to show, so the text is returned unfilled.
    default: return quest;
    }
}

std::vector<const StageInfo*> ChapterInfo::stagesEasierThan(int hardMode) const
{
    std::vector<const StageInfo*> stages;
    // The comparison is strict: 1 collects the groups with hardMode 0, and 0 collects none of
    // those. Empty references are left out, so callers need not test the pointers.
    for (const ChapterModeGroup& mode : stageModeArray)
        for (const Ref<StageInfo>& stage : mode.stageInfoArray)
            if (mode.hardMode < hardMode && stage) stages.push_back(stage.get());
    return stages;
}

const RewardItemRec* ChapterInfo::GetRewardItem(int hardMode, int rewardIndex) const
{
    // The index counts from 0 within one group: with three rewards, 0 to 2 are found, and -1 or 3
    // give null. The result points into the vector and is lost when that changes.
    for (const ChapterModeGroup& group : stageModeArray)
        if (group.hardMode == hardMode && rewardIndex >= 0 && size_t(rewardIndex) < group.starRewardItems.size())
            return &group.starRewardItems[size_t(rewardIndex)];
    return nullptr;
}
