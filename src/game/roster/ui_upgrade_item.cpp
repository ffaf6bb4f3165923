/*
 * Shows an item's icon with a count, and offers the button for its sources only while there are
 * too few.
 */
#include "game/roster/ui_upgrade_item.h"

#include "engine/text/format.h"
#include "engine/ui/label.h"
#include "game/account/resource_data.h"
#include "game/tables/item_info.h"
#include "game/ui/widgets/ui_inv_item_slot.h"

DESCRIBE(UIUpgradeItem)
{
    FIELDS(m_ItemIcon, m_ItemCount, m_dropListBtn);
    OPERATIONS(OnDropInfoBtnPress);
}

void UIUpgradeItem::SetByItemInfo(const ItemInfo& itemInfo)
{
    // The quantity of 1 serves the icon only; the real count goes to its own label.
    const ResourceData item = ResourceData::of(ResourceDataEnum::ITEM, itemInfo.itemInfoId, 1);
    m_ItemIcon->m_UIType = ItemSlotUIType::Main;
    m_ItemIcon->SetItemInfo(&item, false);
}

void UIUpgradeItem::SetItemCount(int curCount, int maxCount)
{
    // A count of 2 of 5 is red with the button on; 5 of 5 is lime with it off.
    const bool isShort = curCount < maxCount;
    m_ItemCount->setText(format("<color={0}>{1}</color>/{2}", isShort ? "red" : "lime", curCount, maxCount));
    m_dropListBtn->setOn(isShort);
}

void UIUpgradeItem::SetItemCount(int count)
{
    // Without a needed amount, one item is enough.
    m_ItemCount->setText(count < 1 ? format("<color=red>{0}</color>", count) : std::to_string(count));
    m_dropListBtn->setOn(count < 1);
}
