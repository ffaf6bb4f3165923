#include "game/account/mission_progress.h"

#include "game/account/inventory_net.h"
#include "game/account/server_clock.h"
#include "game/tables/mission_info.h"

#include <algorithm>

template<class T, class Counts>
static int countRecords(const NetObjectGroup<T>& group, Counts counts)
{
    const auto& records = group.GetNetObjectList();
    return int(std::count_if(records.begin(), records.end(),
                             [&](const std::shared_ptr<T>& record) { return record && counts(*record); }));
}

int GetCurrentCount(const MainMissionInfo& mission, int progress)
{
    if (progress < 0 || size_t(progress) >= mission.subMissionInfo.size()) return 0;
    InventoryNet* account = InventoryNet::I();
    if (!account) return 0;

    const int grade = mission.missionTypePara;
    using MainMissionType = MainMissionInfo::MainMissionType;
    switch (mission.missionType) {
    case MainMissionType::STAGE_FINISH: {
        const auto stage = account->GetStageHistory(mission.subMissionInfo[size_t(progress)].reqCount);
        return stage && stage->WinCount > 0;
    }
    case MainMissionType::PLAYER_LEVEL: return account->playerInfo.Level;
    case MainMissionType::CHAR_UNLOCK_COUNT:
        return countRecords(account->unitGroup, [](const NetUnitInfo& unit) { return unit.isUnlocked(); });
    // Locked ones count here as well.
    case MainMissionType::CHAR_STAR_COUNT:
        return countRecords(account->unitGroup, [&](const NetUnitInfo& unit) { return unit.Star >= grade; });
    case MainMissionType::CHAR_QUALITY_COUNT:
        return countRecords(account->unitGroup, [&](const NetUnitInfo& unit) { return unit.Quality >= grade; });
    case MainMissionType::PILOT_UNLOCK_COUNT:
        return countRecords(account->pilotGroup, [](const NetPilotInfo& pilot) { return pilot.isUnlocked(); });
    case MainMissionType::PILOT_STAR_COUNT:
        return countRecords(account->pilotGroup, [&](const NetPilotInfo& pilot) { return pilot.Star >= grade; });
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
    return step < int(mission.subMissionInfo.size()) && GetCurrentCount(mission, step) >= mission.GetReqCount(step);
}

// ---- every day, and for the next title

int GetCurrentCount(const DailyMissionInfo& mission)
{
    const auto record = account().dailyMissionGroup.GetNetObject(mission.missionId);
    return record ? record->CurCount : 0;
}

bool isClaimed(const DailyMissionInfo& mission)
{
    const auto record = account().dailyMissionGroup.GetNetObject(mission.missionId);
    return record && record->Rewarded > 0;
}

bool canClaim(const DailyMissionInfo& mission)
{
    if (isClaimed(mission)) return false;
    if (mission.missionType == DailyMissionType::ENERGY_CHECK_IN) {
        const CheckInTime time = checkInTime(mission.reqCount);
        return time.begin <= serverTime() && serverTime() < time.end;
    }
    return account().dailyMissionGroup.GetNetObject(mission.missionId) &&
           GetCurrentCount(mission) >= mission.reqCount &&
           (mission.minRankExpReq < 1 || player().RankExp >= mission.minRankExpReq);
}

CheckInTime checkInTime(int meal)
{
    constexpr int HOURS = 6;
    const Date midnight = serverTime().midnight();
    if (meal < 1 || meal > 3) return {midnight, midnight};
    return {midnight + Span::ofHours(HOURS * meal), midnight + Span::ofHours(HOURS * (meal + 1))};
}

// ---- in the first week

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
    if (mission.missionType != PLAYER_LEVEL && !account().newbieDailyMissionGroup.GetNetObject(mission.missionId))
        return false;
    return GetCurrentCount(mission) >= mission.reqCount;
}

// ---- without a server

template<class Record, class Edit>
static void change(NetObjectGroup<Record>& group, int Record::*key, int id, const Edit& edit)
{
    const auto known = group.GetNetObject(id);
    const auto record = known ? std::make_shared<Record>(*known) : std::make_shared<Record>();
    (*record).*key = id;
    edit(*record, !known);
    group.UpdateNetObject(record);
}

void markClaimed(const MainMissionInfo& mission)
{
    change(account().mainMissionGroup, &NetMainMissionInfo::MissionGroupId, mission.missionGroupId,
           [](NetMainMissionInfo& record, bool) { ++record.Progress; });
}

void markClaimed(const DailyMissionInfo& mission)
{
    change(account().dailyMissionGroup, &NetDailyMissionInfo::MissionId, mission.missionId,
           [&](NetDailyMissionInfo& record, bool isNew) {
               if (isNew) record.CurCount = mission.reqCount;
               ++record.Rewarded;
           });
}

void markClaimed(const NewbieDailyMissionInfo& mission)
{
    change(account().newbieDailyMissionGroup, &NetNewbieDailyMissionInfo::MissionId, mission.missionId,
           [](NetNewbieDailyMissionInfo& record, bool) { record.CurCount = record.Rewarded = 1; });
}
