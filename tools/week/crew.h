#pragma once
#include "game/account/inventory_net.h"

#include <map>
#include <vector>

class StageInfo;

inline const InventoryNet& mine() { return *InventoryNet::I(); }
inline const NetPlayerInfo& me() { return mine().playerInfo; }

// Whom the player upgrades: the three machines that would be strongest at his own level, and the rarest pilots.
// For a stage, those whose element beats the boss come first.
std::vector<std::shared_ptr<NetUnitInfo>> bestMachines(const StageInfo* stage = nullptr);
std::vector<std::shared_ptr<NetPilotInfo>> bestPilots();

std::map<int, int> refitStock(const NetUnitInfo& unit); // what its next refit takes, by item
std::map<int, int> missingStock();                      // for the next refits of the best machines
