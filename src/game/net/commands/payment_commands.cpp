#include "game/net/commands/payment_commands.h"

#include "game/account/itemmall_records.h"
#include "game/account/runtime_data_manager.h"

bool CmdGetItemmall::ReadJsonResult(const Json& member)
{
    readRows(member["ItemmallInfo"], RuntimeDataManager::I()->ItemmallDataList);
    readRows(member["ItemmallGiftInfo"], RuntimeDataManager::I()->ItemmallGiftDataList);
    return true;
}

std::string CmdExchangePibo::MethodName() const
{
    constexpr const char* METHODS[] = {
        "piboCoinToCash",        "piboCoinToEnergy",          "piboCoinToSpeaker",          "goldCoinToPiboCoin",
        "piboCoinToEventEnergy", "piboCoinToWorldBossEnergy", "piboCoinToFactionWarEnergy", "piboCoinToCoopPlayCount",
    };
    const auto type = size_t(Data().RequestType);
    return type < std::size(METHODS) ? METHODS[type] : "";
}
