#include "game/account/alone.h"

#include "game/account/inventory_net.h"

void Alone::AddItem(int itemId, int count)
{
    const auto item = std::make_shared<NetItemInfo>();
    item->ItemInfoId = itemId;
    item->Qty = account().GetItemQty(itemId) + count;
    account().itemGroup.UpdateNetObject(item);
}

void Alone::Pay(int cash)
{
    player().Cash -= cash;
    player().infoUpdated();
}
