/*
 * Reads the reply to a combo gift purchase: account and resources first, then the gift's record,
 * which replaces any old one with the same ComboGiftId.
 */
#include "game/net/commands/activity_shop_commands.h"

#include "game/account/runtime_data_manager.h"
#include "game/ui/events/event_records.h"

bool CmdActivityBuyComboGift::ReadJsonResult(const Json& member)
{
    ReadAccount::read(member, *this);
    ReadRows<"Resources", &ResourcesResult::Resources>::read(member, *this);

    ComboGiftRecord record;
    readRecord(needed(member, "ComboGiftRecord"), record);
    // Without a positive id there is no record to store, yet the reply counts as read.
    if (record.ComboGiftId <= 0) return true;
    std::vector<ComboGiftRecord>& records = RuntimeDataManager::I()->ComboGiftRecordList;
    std::erase_if(records, [&](const ComboGiftRecord& old) { return old.ComboGiftId == record.ComboGiftId; });
    records.push_back(record);
    return true;
}
