/*
 * Fills the bubble for one resource with its name, description, icon and owned amount, then places
 * it beside the cell. Display() accepts a request only if CanDisplay() does, and reads the amount
 * from the account through GetItemCount(). One icon slot is made in created() and refilled for
 * each request.
 */
#include "game/ui/framework/ui_item_info_popup.h"

#include "engine/text/format.h"
#include "engine/ui/label.h"
#include "engine/ui/rect.h"
#include "game/account/inventory_net.h"
#include "game/ui/widgets/ui_inv_item_slot.h"
#include "texts/UIText.h"

DESCRIBE(UIItemInfoPopup) { FIELDS(m_ItemName, m_ItemCount, m_ItemInfo, m_ItemIconPos, m_ItemIconPrefab, m_PopupRect); }

void UIItemInfoPopup::created()
{
    if (m_ItemIcon) return;
    m_ItemIcon = &SceneObject::copy(*m_ItemIconPrefab, *m_ItemIconPos);
    m_ItemIcon->m_UIType = ItemSlotUIType::Main;
}

bool UIItemInfoPopup::CanDisplay(const PopupInfo& popupInfo) const
{
    // The cast gives null for requests of another kind, which is what makes the static_cast in
    // Display() valid. While a bubble is shown, further requests are refused.
    return !IsDisplay() && dynamic_cast<const ItemInfoPopupInfo*>(&popupInfo);
}

void UIItemInfoPopup::Display(const PopupInfo& popupInfo)
{
    if (!CanDisplay(popupInfo)) return;
    const auto& request = static_cast<const ItemInfoPopupInfo&>(popupInfo);
    object().setOn(true);
    m_ItemName->setText(request.ItemData.GetDisplayName());
    m_ItemInfo->setText(request.ItemData.GetDisplayDetail());
    m_ItemIcon->SetItemInfo(&request.ItemData, false);
    const std::string& owned = say(UIText::OWNED);
    m_ItemCount->setText(format("{0}<color=cyan>{1}</color>", owned, GetItemCount(request.ItemData)));
    SetPos(request.ItemPos, request.IconSize);
}

int UIItemInfoPopup::GetItemCount(const ResourceData& itemData)
{
    const NetPlayerInfo& player = account().playerInfo;
    // A unit the player has no record of counts as 0. CHAR, PILOT and SHIP_CAPTAIN also give the
    // number of shards, not of units.
    const auto shards = [](const auto& record) { return record ? record->ShardCount : 0; };
    switch (itemData.GetTypeEnum()) {
    case ResourceDataEnum::CASH: return player.Cash;
    case ResourceDataEnum::GOLDCOIN: return player.Goldcoin;
    case ResourceDataEnum::PIBOCOIN: return player.Pibocoin;
    case ResourceDataEnum::EXP: return player.Exp;
    case ResourceDataEnum::ENERGY: return player.DisplayEnergy();
    case ResourceDataEnum::CHAR:
    case ResourceDataEnum::CHAR_SHARD: return shards(account().GetUnitInfo(itemData.ResourceId));
    case ResourceDataEnum::PILOT:
    case ResourceDataEnum::PILOT_SHARD: return shards(account().GetPilotInfo(itemData.ResourceId));
    case ResourceDataEnum::SHIP_CAPTAIN:
    case ResourceDataEnum::CAP_SHARD: return shards(account().GetShipCaptainInfo(itemData.ResourceId));
    case ResourceDataEnum::ITEM: return account().GetItemQty(itemData.ResourceId);
    default: return 0;
    }
}

// Towards the middle of the screen, so that it always has room.
void UIItemInfoPopup::SetPos(const Vector2& ItemPos, const Vector2& IconSize)
{
    // For a bubble of 300 x 200 and a cell of 80 x 80 at (200, -100), half is (150, 100) and aside
    // is 150 + 40 = 190. So x = 200 - 190 = 10 and y = -100 + 100 + 10 = 10. At y = 100 it would
    // be 100 - 100 + 40 = 40. A position of exactly 0 goes right and down.
    const Vector2 half = m_PopupRect->size() / 2.0f;
    constexpr float GAP = 10;
    const float aside = half.x + IconSize.x / 2;
    m_PopupRect->setAnchoredPosition({ItemPos.x > 0 ? ItemPos.x - aside : ItemPos.x + aside,
                                      ItemPos.y < 0 ? ItemPos.y + half.y + GAP : ItemPos.y - half.y + IconSize.y / 2});
}
