#pragma once
#include "game/account/net_object_group.h"

// What a screen changes in the account when there is no server that does it; see `Sending`.
namespace Alone {
void AddItem(int itemId, int count); // below 0: takes some away
void Pay(int cash);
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
