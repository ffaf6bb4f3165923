#pragma once
#include "game/account/net_object_group.h"
#include "game/core/text/say.h"
#include "game/net/sending.h"

// What all screens that improve somebody do. They ask the server; without one they work out here what it would have changed.
namespace Improving {
// Says so, unless the player has been told already.
void TellRefusal();
template<class Command>
bool IsRefused(const Sending<Command>& sent)
{
    if (sent.failed() && sent.code()) TellRefusal();
    return sent.failed();
}

// ---- without a server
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
