/*
 * Applies changes to the account on the device. Items and claims go through ChangeOrAdd, which
 * stores an edited copy, while cash is changed in the player object itself and then announced by
 * infoUpdated.
 */
#include "game/account/alone.h"

#include "game/account/inventory_net.h"

void Alone::AddItem(int itemId, int count)
{
    ChangeOrAdd(account().itemGroup, &NetItemInfo::ItemInfoId, itemId,
                [count](NetItemInfo& item) { item.Qty += count; });
}

void Alone::Pay(int cash)
{
    player().Cash -= cash;
    player().infoUpdated();
}

void Alone::MarkClaimed(Feature feature, int key)
{
    // Keys are joined by commas: "3" and then 7 gives "3,7". Each list is tested before its own
    // addition, so a key that is already marked there is not added to it.
    const auto add = [key](std::string& keys) { keys += (keys.empty() ? "" : ",") + std::to_string(key); };
    ChangeOrAdd(account().recordSimpleGroup, &NetRecordSimpleInfo::RecordId, int(feature),
                [&](NetRecordSimpleInfo& record) {
                    if (!record.IsRecordFlagMarked(key)) add(record.RecordFlag);
                    if (!record.IsRewardFlagMarked(key)) add(record.RewardedFlag);
                });
}
