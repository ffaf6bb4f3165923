/*
 * Builds the mission texts and works out how far a step of a main mission has to go. The text of a
 * daily or newbie mission is a pattern filled with reqCount, while that of a main step is returned
 * as it stands. GetReqCount takes the index of a step and keeps three cases apart: no such step, a
 * stage to win, and a count.
 */
#include "game/tables/mission_info.h"

#include "engine/text/format.h"
#include "game/core/text/text_res_lang.h"

#include <algorithm>

DESCRIBE(MainMissionInfo::SubMissionInfo) { FIELDS(descNameId, reqCount, rewardItem); }

DESCRIBE(MainMissionInfo) { FIELDS(missionGroupId, missionType, missionTypePara, subMissionInfo, sortOrder); }

DESCRIBE(MainMissionInfoRes) { FIELDS(mainMissionInfoArray); }

DESCRIBE(DailyMissionInfo)
{
    FIELDS(missionId, missionResetType, missionType, descNameId, reqCount, rewardItemArray, minRankExpReq,
           rankExpFailDecay, sortOrder);
}

DESCRIBE(DailyMissionInfoRes) { FIELDS(missionInfoArray); }

DESCRIBE(NewbieDailyMissionInfo)
{
    FIELDS(missionId, dayGroup, missionType, descNameId, reqCount, rewardItemArray, sortOrder);
}

DESCRIBE(NewbieDailyMissionInfoRes) { FIELDS(newbieMissionInfoArray); }

std::string MainMissionInfo::SubMissionInfo::DisplayName() const
{
    return TextResLang::get(TextResGroupEnum::MissionDesc, descNameId);
}
std::string DailyMissionInfo::DisplayName() const
{
    return format(TextResLang::get(TextResGroupEnum::MissionDesc, descNameId), reqCount);
}
std::string NewbieDailyMissionInfo::DisplayName() const
{
    return format(TextResLang::get(TextResGroupEnum::MissionDesc, descNameId), reqCount);
}

int MainMissionInfo::GetReqCount(int progress) const
{
    // The test for a negative value comes first, as the cast would turn -1 into a huge index. With
    // two steps, progress 2 gives 0.
    if (progress < 0 || size_t(progress) >= subMissionInfo.size()) return 0;
    // Winning the stage counts once; reqCount names the stage here and must not serve as an
    // amount.
    if (missionType == MainMissionType::STAGE_FINISH) return 1;
    const int reqCount = subMissionInfo[size_t(progress)].reqCount;
    // A type added after PLAYER_RANK_TITLE counts as unknown until this bound is moved.
    const bool isKnown =
        missionType > MainMissionType::STAGE_FINISH && missionType <= MainMissionType::PLAYER_RANK_TITLE;
    return isKnown ? reqCount : std::max(reqCount, 1); // nothing counts towards an unknown one, so it is never done
}
