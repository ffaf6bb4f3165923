/*
 * Tells how far the player has come in main, daily and first-week missions and which prizes can be
 * claimed now, and records claims in a game without a server. Records are looked up in the account
 * by the mission's key. For main missions the record holds only how many steps were claimed, and
 * progress towards the step is measured on the current account; the other kinds mostly read a
 * stored count. The canClaim functions join count, requirement and claim state, and markClaimed
 * changes the same records, so the next query sees the claim.
 */
#include "game/account/mission_progress.h"

#include "game/account/alone.h"
#include "game/account/inventory_net.h"
#include "game/account/server_clock.h"
#include "game/tables/mission_info.h"

int GetCurrentCount(const MainMissionInfo& mission, int progress)
{
    // With three steps, 0 to 2 are valid. After the last claim currentStep gives 3, which ends
    // here before the list is indexed below.
    if (progress < 0 || size_t(progress) >= mission.subMissionInfo.size()) return 0;
    InventoryNet* account = InventoryNet::I();
    if (!account) return 0;

    // The lowest star or quality that counts, for the kinds that have one: with 3, units of 3 and
    // above are counted.
    const int grade = mission.missionTypePara;
    using MainMissionType = MainMissionInfo::MainMissionType;
    switch (mission.missionType) {
    // The only kind whose result depends on the step, as its reqCount selects the stage. The
    // others give the same count for every step.
    case MainMissionType::STAGE_FINISH: return account->IsStageWon(mission.subMissionInfo[size_t(progress)].reqCount);
    case MainMissionType::PLAYER_LEVEL: return account->playerInfo.Level;
    case MainMissionType::CHAR_UNLOCK_COUNT: return account->unitGroup.CountIf(&NetUnitInfo::isUnlocked);
    // Locked units count here, too.
    case MainMissionType::CHAR_STAR_COUNT:
        return account->unitGroup.CountIf([&](const NetUnitInfo& unit) { return unit.Star >= grade; });
    case MainMissionType::CHAR_QUALITY_COUNT:
        return account->unitGroup.CountIf([&](const NetUnitInfo& unit) { return unit.Quality >= grade; });
    case MainMissionType::PILOT_UNLOCK_COUNT: return account->pilotGroup.CountIf(&NetPilotInfo::isUnlocked);
    case MainMissionType::PILOT_STAR_COUNT:
        return account->pilotGroup.CountIf([&](const NetPilotInfo& pilot) { return pilot.Star >= grade; });
    case MainMissionType::PLAYER_RANK_TITLE: return account->playerInfo.RankTitle();
    }
    return 0;
}

int currentStep(const MainMissionInfo& mission)
{
    const auto record = account().mainMissionGroup.GetNetObject(mission.missionGroupId);
    return record ? record->Progress : 0;
}

bool canClaim(const MainMissionInfo& mission)
{
    const int step = currentStep(mission);
    // The size test comes first so that GetReqCount is not asked for a step past the end once
    // everything is claimed.
    return step < int(mission.subMissionInfo.size()) && GetCurrentCount(mission, step) >= mission.GetReqCount(step);
}

// ---- daily missions, and those for the next title

int GetCurrentCount(const DailyMissionInfo& mission)
{
    const auto record = account().dailyMissionGroup.GetNetObject(mission.missionId);
    return record ? record->CurCount : 0;
}

bool isDone(const DailyMissionInfo& mission)
{
    // The record itself is required, because a missing one reads as 0 and would meet a reqCount of
    // 0.
    return account().dailyMissionGroup.GetNetObject(mission.missionId) && GetCurrentCount(mission) >= mission.reqCount;
}

bool isClaimed(const DailyMissionInfo& mission)
{
    const auto record = account().dailyMissionGroup.GetNetObject(mission.missionId);
    return record && record->Rewarded > 0;
}

bool canClaim(const DailyMissionInfo& mission)
{
    if (isClaimed(mission)) return false;
    // Here reqCount is the number of the meal, not an amount. The clock alone decides; neither a
    // record nor the rank is needed.
    if (mission.missionType == DailyMissionType::ENERGY_CHECK_IN)
        return checkInTime(mission.reqCount, serverTime()).has(serverTime());
    return isDone(mission) && (mission.minRankExpReq < 1 || player().RankExp >= mission.minRankExpReq);
}

CheckInTime checkInTime(int meal, Date now)
{
    constexpr int HOURS = 6;
    const Date midnight = now.midnight();
    if (meal < 1 || meal > 3) return {midnight, midnight};
    // Meal 1 runs from 6:00 to 12:00, meal 2 from 12:00 to 18:00, meal 3 from 18:00 to midnight.
    // The end is exclusive, so 12:00 belongs to meal 2 only, and the equal times above contain no
    // moment at all.
    return {midnight + Span::ofHours(HOURS * meal), midnight + Span::ofHours(HOURS * (meal + 1))};
}

// ---- missions of the first week

using enum NewbieDailyMissionInfo::NewbieDailyMissionType;

int GetCurrentCount(const NewbieDailyMissionInfo& mission)
{
    if (mission.missionType == LOGIN_BONUS) return today().ResetCount;
    if (mission.missionType == PLAYER_LEVEL) return player().Level;
    const auto record = account().newbieDailyMissionGroup.GetNetObject(mission.missionId);
    return record ? record->CurCount : 0;
}

bool isClaimed(const NewbieDailyMissionInfo& mission)
{
    const auto record = account().newbieDailyMissionGroup.GetNetObject(mission.missionId);
    return record && record->Rewarded > 0;
}

bool canClaim(const NewbieDailyMissionInfo& mission)
{
    if (mission.dayGroup != today().ResetCount || isClaimed(mission)) return false;
    if (mission.missionType == LOGIN_BONUS) return true;
    // A level mission needs no record, since its count comes from the player. The others do, or a
    // reqCount of 0 would pass without one.
    if (mission.missionType != PLAYER_LEVEL && !account().newbieDailyMissionGroup.GetNetObject(mission.missionId))
        return false;
    return GetCurrentCount(mission) >= mission.reqCount;
}

// ---- without a server

void markClaimed(const MainMissionInfo& mission)
{
    // Progress doubles as the index of the first unclaimed step, so going from 0 to 1 makes step 1
    // current. Nothing is checked here: each call moves on by one step.
    Alone::ChangeOrAdd(account().mainMissionGroup, &NetMainMissionInfo::MissionGroupId, mission.missionGroupId,
                       [](NetMainMissionInfo& record) { ++record.Progress; });
}

void markClaimed(const DailyMissionInfo& mission)
{
    // Must be asked before ChangeOrAdd, which adds the missing record.
    const bool isNew = !account().dailyMissionGroup.GetNetObject(mission.missionId);
    Alone::ChangeOrAdd(account().dailyMissionGroup, &NetDailyMissionInfo::MissionId, mission.missionId,
                       [&](NetDailyMissionInfo& record) {
                           // Gives a new record the full count, so that isDone holds for a claimed
                           // mission. An existing record keeps its count.
                           if (isNew) record.CurCount = mission.reqCount;
                           ++record.Rewarded;
                       });
}

void markClaimed(const NewbieDailyMissionInfo& mission)
{
    // isClaimed looks only at Rewarded, so 1 is enough to rule out a second claim.
    Alone::ChangeOrAdd(account().newbieDailyMissionGroup, &NetNewbieDailyMissionInfo::MissionId, mission.missionId,
                       [](NetNewbieDailyMissionInfo& record) { record.CurCount = record.Rewarded = 1; });
}
