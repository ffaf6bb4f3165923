/*
 * Writes changes straight into the local account data, and turns a refusal into a popup.
 */
#include "game/roster/improving.h"

#include "game/account/inventory_net.h"
#include "game/ui/framework/popup_panel.h"
#include "texts/PopupText.h"

void Improving::TellRefusal() { popups().Confirm(say(PopupText::CANT_DO_THAT)); }

void Improving::AddItem(int itemId, int count)
{
    const auto item = std::make_shared<NetItemInfo>();
    item->ItemInfoId = itemId;
    // The record carries the new total, not the difference: owning 5 with a count of -2 stores 3.
    item->Qty = account().GetItemQty(itemId) + count;
    account().itemGroup.UpdateNetObject(item);
}

void Improving::Pay(int cash)
{
    NetPlayerInfo& player = account().playerInfo;
    player.Cash -= cash;
    player.infoUpdated();
}
