#pragma once
#include "game/account/net_object_group.h"

enum class Feature;

// What a screen changes in the account when there is no server that does it; see `Sending`.
namespace Alone {
void AddItem(int itemId, int count); // below 0: takes some away
void Pay(int cash);
void MarkClaimed(Feature feature, int key); // the prize of this key is taken; earlier ones stay

// Edits a copy of the record and puts it into the account. One that the account has never had is new.
template<class Record, class Edit>
void ChangeOrAdd(NetObjectGroup<Record>& group, int Record::*key, int id, const Edit& edit)
{
    const std::shared_ptr<Record> record = group.GetNetObject(id);
    const auto changed = record ? std::make_shared<Record>(*record) : std::make_shared<Record>();
    (*changed).*key = id;
    edit(*changed);
    group.UpdateNetObject(changed);
}
// The same, but nothing for a record that the account does not have.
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
