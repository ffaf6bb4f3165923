/*
 * Enters a key as done and as claimed in a feature's record, creating the record if there is none.
 * The change is made on a copy, which UpdateNetObject then hands to the group.
 */
#include "game/account/claims.h"

#include "game/account/inventory_net.h"

void markClaimed(Feature feature, int key)
{
    auto& records = account().recordSimpleGroup;
    const auto known = records.GetNetObject(int(feature));
    const auto record = known ? std::make_shared<NetRecordSimpleInfo>(*known) : std::make_shared<NetRecordSimpleInfo>();
    record->RecordId = int(feature);
    const auto add = [&](std::string& keys) { keys += (keys.empty() ? "" : ",") + std::to_string(key); };
    // Each list is tested by itself, so no key is entered twice: "1,3" and 7 give "1,3,7".
    if (!record->IsRecordFlagMarked(key)) add(record->RecordFlag);
    if (!record->IsRewardFlagMarked(key)) add(record->RewardedFlag);
    records.UpdateNetObject(record);
}
