#pragma once
#include "game/account/net_object_group.h"

enum class Feature;

// Changes that screens make to the account themselves when there is no server; see `Sending`.
namespace Alone {
void AddItem(int itemId, int count); // a negative count takes items away
void Pay(int cash);
void MarkClaimed(Feature feature, int key); // adds the key to the claimed ones

// Stores an edited copy of the record, so that whoever holds the old one keeps it. Adds the record if it is missing.
template<class Record, class Edit>
void ChangeOrAdd(NetObjectGroup<Record>& group, int Record::*key, int id, const Edit& edit)
{
    const std::shared_ptr<Record> record = group.GetNetObject(id);
    const auto changed = record ? std::make_shared<Record>(*record) : std::make_shared<Record>();
    (*changed).*key = id;
    edit(*changed);
    group.UpdateNetObject(changed);
}
// Does nothing when the record is missing.
template<class Record, class Edit>
void Change(NetObjectGroup<Record>& group, int id, const Edit& edit)
{
    const std::shared_ptr<Record> record = group.GetNetObject(id);
    if (!record) return;
    const auto changed = std::make_shared<Record>(*record);
    edit(*changed);
    group.UpdateNetObject(changed);
}
}
