/*
 * Fills the request that starts a battle with the player's own line-up, and reads what a won stage
 * or a row of swept ones has brought.
 */
#include "game/net/commands/stage_commands.h"

#include "game/account/inventory_net.h"
#include "game/core/config/game_config_manager.h"

void StartStageData::enlist()
{
    // Without a current party the two lists stay as they are, while the ship is still set.
    if (const auto party = account().GetCurrentPartyInfo()) {
        const auto units = party->EnumCharInfoId(), pilots = party->EnumPilotInfoId();
        CharInfoIds.assign(units.begin(), units.end());
        PilotInfoIds.assign(pilots.begin(), pilots.end());
    }
    ShipInfoId = GameConfigManager::I()->TeamShipId;
}

// Reads one win from the object that holds it: the whole reply for CmdWinStage, a single entry of
// the array for readSweep.
void WinStageResult::ReadJsonResult(const Json& json)
{
    RewardCash = neededNumber(json, "RewardCash");
    RewardExp = neededNumber(json, "RewardExp");
    readRows(json["RewardItemArray"], RewardItemArray);
    readRows(json["FirstPassRewardItemArray"], FirstPassRewardItemArray);
}

bool CmdWinStage::ReadJsonResult(const Json& member)
{
    // The result is emptied after this, so no reward of an earlier reply remains.
    ReadAccount::read(member, *this);
    (Result() = {}).ReadJsonResult(member);
    return true;
}

std::vector<WinStageResult> readSweep(const Json& runs)
{
    std::vector<WinStageResult> results;
    if (!runs.isArray()) return results;
    // Keeps the order of the runs: three entries give three results, each filled in place.
    for (const Json& run : runs) results.emplace_back().ReadJsonResult(run);
    return results;
}
