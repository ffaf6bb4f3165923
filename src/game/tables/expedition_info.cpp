/*
 * Registers the expedition table, fetches its texts in the player's language and finds chapters by
 * number.
 */
#include "game/tables/expedition_info.h"

#include "game/core/text/text_res_lang.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/unit_info.h"

DESCRIBE(ExpeditionInfo)
{
    FIELDS(expeditionId, expeditionNameId, expeditionDescNameId, timeCost, reqElement1, reqElement2, reqElement3,
           rewardExp, rewardCash, rewardItem, referenceBattlePoint, reqChapterId, reqStageId);
    // An expedition may have no boss, so readers must expect null.
    OPTIONAL_FIELDS(bossModelInfo);
}

DESCRIBE(ExpeditionInfoRes) { FIELDS(infoArray); }

std::string ExpeditionInfo::DisplayTitle() const
{
    return TextResLang::get(TextResGroupEnum::ExpeditionTitle, expeditionNameId);
}
std::string ExpeditionInfo::DisplayDesc() const
{
    return TextResLang::get(TextResGroupEnum::ExpeditionDesc, expeditionDescNameId);
}

// Numbers count from 1, ids from FIRST_CHAPTER_ID: if that were 100, chapter 3 would have id 102.
const ChapterInfo* chapterOf(int number)
{
    return StaticResManager::GetInfoByID<ChapterInfo>(ChapterInfoRes::FIRST_CHAPTER_ID + number - 1);
}
