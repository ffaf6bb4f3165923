#include "game/account/mission_progress.h"

#include "game/account/inventory_net.h"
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
