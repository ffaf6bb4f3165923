/*
 * Lists the fields of the progress records for DESCRIBE and ties the records to the static tables.
 * A record refers to its static record by id, and the accessors look that id up at each call, so
 * no pointer is kept that could go stale. The resource names of chests and drops are turned into
 * kinds by ResourceData. Two checks work on the stored numbers themselves: whether a reward box is
 * still unclaimed, and whether a step of a main mission is complete.
 */
#include "game/account/progress_records.h"

#include "game/account/resource_data.h"
#include "game/tables/expedition_info.h"
#include "game/tables/item_info.h"
#include "game/tables/mission_info.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"

// The lists here are kept by hand: a field added to a struct stays undescribed until it is named
// in its list too.
DESCRIBE(NetItemInfo) { FIELDS(ItemInfoId, Qty); }
DESCRIBE(NetChapterInfo) { FIELDS(ChapterId, NormalRewardFlag, HardRewardFlag); }
DESCRIBE(NetStageInfo)
{
    FIELDS(StageId, StarOne, StarTwo, StarThree, PlayCount, WinCount, HardModeDayPlayCount, HardModeDayResetCount,
           ActHardModeDayWinCount, ActNormalModeDayWinCount);
}
DESCRIBE(NetChallengeMissionInfo)
{
    FIELDS(StageId, PlayCount, WinCount, StarOne, StarTwo, StarThree, DayPlayCount, DayResetCount, DayWinCount,
           DayPlayRemainCount);
}
DESCRIBE(NetChallengeUnitInfo) { FIELDS(CharInfoId, DayPlayCount, DayResetCount); }
DESCRIBE(NetChallengePilotInfo) { FIELDS(PilotInfoId, DayPlayCount, DayResetCount); }
DESCRIBE(NetChallengeChestInfo) { FIELDS(chestIndex, ResourceType, ResourceId, Qty); }
DESCRIBE(NetChallengeDropInfo) { FIELDS(Id, EventStageId, ResourceType, ResourceId, Qty); }
DESCRIBE(NetMainMissionInfo) { FIELDS(MissionGroupId, Progress); }
DESCRIBE(NetDailyMissionInfo) { FIELDS(MissionId, CurCount, Rewarded); }
DESCRIBE(NetNewbieDailyMissionInfo) { FIELDS(MissionId, CurCount, Rewarded); }
DESCRIBE(NetOldHandReturnMissionInfo) { FIELDS(MissionId, CurCount, Rewarded); }
DESCRIBE(NetExpeditionInfo)
{
    FIELDS(ExpeditionId, CharInfoIdA, CharInfoIdB, CharInfoIdC, PilotInfoIdA, PilotInfoIdB, PilotInfoIdC, ArriveTime,
           BattlePoint, HelperFriendCode, Progress, Robbed);
}

ItemInfo* NetItemInfo::itemInfo() const { return StaticResManager::GetInfoByID<ItemInfo>(ItemInfoId); }
ChapterInfo* NetChapterInfo::chapterInfo() const { return StaticResManager::GetInfoByID<ChapterInfo>(ChapterId); }
StageInfo* NetStageInfo::stageInfo() const { return StaticResManager::GetInfoByID<StageInfo>(StageId); }
StageInfo* NetChallengeMissionInfo::stageInfo() const { return StaticResManager::GetInfoByID<StageInfo>(StageId); }
CharInfo* NetChallengeUnitInfo::charInfo() const { return StaticResManager::GetInfoByID<CharInfo>(CharInfoId); }
PilotInfo* NetChallengePilotInfo::pilotInfo() const { return StaticResManager::GetInfoByID<PilotInfo>(PilotInfoId); }
MainMissionInfo* NetMainMissionInfo::mainMissionInfo() const
{
    return StaticResManager::GetInfoByID<MainMissionInfo>(MissionGroupId);
}
DailyMissionInfo* NetDailyMissionInfo::dailyMissionInfo() const
{
    return StaticResManager::GetInfoByID<DailyMissionInfo>(MissionId);
}
NewbieDailyMissionInfo* NetNewbieDailyMissionInfo::newbieDailyMissionInfo() const
{
    return StaticResManager::GetInfoByID<NewbieDailyMissionInfo>(MissionId);
}
ExpeditionInfo* NetExpeditionInfo::expeditionInfo() const
{
    return StaticResManager::GetInfoByID<ExpeditionInfo>(ExpeditionId);
}

// Chests and drops share the name lookup of ResourceData, so an unknown name gives NONE here as
// well.
ResourceDataEnum NetChallengeChestInfo::GetTypeEnum() const { return ResourceData::ResourceTypeOf(ResourceType); }
ResourceDataEnum NetChallengeDropInfo::GetTypeEnum() const { return ResourceData::ResourceTypeOf(ResourceType); }

bool NetChapterInfo::CanGetReward(int hardMode, int rewardIndex) const
{
    // Boxes are 0 to 2 and the mode is 0 or 1. Anything else counts as not claimable, which also
    // keeps the shift below within the three bits.
    if (rewardIndex < 0 || rewardIndex > 2 || hardMode < 0 || hardMode > 1) return false;
    // Reads bit rewardIndex of the mode's flag. With a NormalRewardFlag of 5 (binary 101), box 1
    // gives 5 >> 1 = 2 with a lowest bit of 0, so it is unclaimed; box 2 gives 1, so it is
    // claimed.
    return !((hardMode ? HardRewardFlag : NormalRewardFlag) >> rewardIndex & 1);
}

bool MissionSlotData::isClear() const
{
    // A slot without a mission or with an index outside its steps is not clear. The test for a
    // negative index has to come before the cast, which would turn it into a huge number.
    if (!m_MainInfo || m_SubInfoIndex < 0 || size_t(m_SubInfoIndex) >= m_MainInfo->subMissionInfo.size()) return false;
    return m_FinishCount >= m_MainInfo->GetReqCount(m_SubInfoIndex);
}
