#include "game/battle/modes/occupy_mode_data.h"

#include "game/battle/modes/battle_manager.h"

OccupyModeData::OccupyModeData(BattleManager& manager) : battleManager(&manager) {}

std::shared_ptr<OccupyModeData> BattleManager::CreateOccupyModeData() { return std::make_shared<OccupyModeData>(*this); }
void BattleManager::TryInitOccupyMode() {}
