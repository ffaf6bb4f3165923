/*
 * Reads the mall's goods and gifts into ShopState, and picks the server method for an exchange of
 * currencies.
 */
#include "game/net/commands/payment_commands.h"

#include "game/account/shop_records.h"
#include "game/account/shop_state.h"

bool CmdGetItemmall::ReadJsonResult(const Json& member)
{
    readRows(member["ItemmallInfo"], ShopState::I()->ItemmallDataList);
    readRows(member["ItemmallGiftInfo"], ShopState::I()->ItemmallGiftDataList);
    return true;
}

std::string CmdExchangePibo::MethodName() const
{
    // The order must match ExchangeType, whose value is the index: SPEAKER is 2 and gives
    // piboCoinToSpeaker.
    constexpr const char* METHODS[] = {
        "piboCoinToCash",        "piboCoinToEnergy",          "piboCoinToSpeaker",          "goldCoinToPiboCoin",
        "piboCoinToEventEnergy", "piboCoinToWorldBossEnergy", "piboCoinToFactionWarEnergy", "piboCoinToCoopPlayCount",
    };
    // As size_t a negative value becomes huge, so one comparison catches both ends.
    const auto type = size_t(Data().RequestType);
    return type < std::size(METHODS) ? METHODS[type] : "";
}
