#include "crew.h"

#include "game/tables/units/pilot_info.h"

static int promiseOf(const NetUnitInfo& unit)
{
    NetUnitInfo grown = unit;
    grown.Level = me().Level;
    return grown.GetBattlePoint();
}

std::vector<std::shared_ptr<NetUnitInfo>> bestMachines()
{
    std::vector<std::shared_ptr<NetUnitInfo>> machines;
    for (const auto& unit : mine().unitGroup.GetNetObjectList())
        if (unit->isUnlocked()) machines.push_back(unit);
    std::ranges::stable_sort(machines, std::greater(), [](const auto& unit) { return promiseOf(*unit); });
    machines.resize(std::min<size_t>(machines.size(), 3));
    return machines;
}

std::vector<std::shared_ptr<NetPilotInfo>> bestPilots()
{
    std::vector<std::shared_ptr<NetPilotInfo>> pilots;
    for (const auto& pilot : mine().pilotGroup.GetNetObjectList())
        if (pilot->isUnlocked()) pilots.push_back(pilot);
    std::ranges::stable_sort(pilots, std::greater(),
                             [](const auto& pilot) { return 100 * pilot->pilotInfo()->rare + pilot->Star; });
    pilots.resize(std::min<size_t>(pilots.size(), 3));
    return pilots;
}
