/*
 * Fills one card of an exchange shop and sends its purchase. SetupSlot copies the shop and the
 * goods into the card, and the lock check, the button and the purchase all work from these copies.
 * Once a purchase has gone through, ShowBought redraws the card before the caller's callback runs.
 */
#include "game/prizes/ui_shop_buy_item_slot.h"

#include "game/account/inventory_net.h"
#include "game/tables/item_info.h"
#include "game/ui/framework/record_picture.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_inv_item_slot.h"
#include "texts/UIText.h"

DESCRIBE(UIShopBuyItemSlot)
{
    FIELDS(m_Item, m_ItemName, m_PriceText, m_PriceIcon, m_CashIcon, m_PiboIcon, m_BougthIcon, m_MaskObj, m_LevelLimit,
           m_LimitedObj, m_LimitedEventEndTime, m_LastItemObj, m_LastItemCount);
    OPERATIONS(OnBuyButtonClicked);
}

// Sets every part: the card is reused and may have shown another shop before.
void UIShopBuyItemSlot::SetupSlot(const ExchangeShop& shop, const ShopGoods& goods, Callback<UIShopBuyItemSlot&> bought)
{
    m_Shop = shop;
    m_Goods = goods;
    m_Bought = std::move(bought);
    m_Item->SetItemInfo(&goods.Goods, true);
    write(m_ItemName, goods.Goods.GetDisplayName());
    ShowPrice(goods.Price());
    const std::string until = shop.Until(goods);
    show(m_LimitedObj, !until.empty());
    write(m_LimitedEventEndTime, until);
    show(m_LastItemObj, goods.Left > 0);
    write(m_LastItemCount, goods.Left);
    ShowBought();
}

void UIShopBuyItemSlot::ShowPrice(const ResourceData& price)
{
    using enum ResourceDataEnum;
    const ResourceDataEnum kind = price.GetTypeEnum();
    const ItemInfo* item = price.GetItemInfo();
    show(m_CashIcon, kind == CASH);
    show(m_PiboIcon, kind == PIBOCOIN);
    show(m_PriceIcon, item);
    if (item) m_PriceIcon->Show(item->iconTextureRef);
    // The two currencies are counted on the player and every other price in the inventory. Holding
    // exactly the price is enough: 100 against 100 reads "body", 99 reads "bad".
    const int held = kind == CASH       ? player().Cash
                     : kind == PIBOCOIN ? player().Pibocoin
                                        : account().GetItemQty(price.ResourceId);
    m_PriceText->setStyle(held < price.Qty ? "bad" : "body");
    write(m_PriceText, price.Qty);
}

void UIShopBuyItemSlot::ShowBought()
{
    // The lock wins over a purchase, so the mark for bought goods and the guild level never show
    // together.
    const bool isLocked = m_Shop.IsLocked(m_Goods), isBought = !isLocked && m_Shop.IsBought(m_Goods);
    show(m_MaskObj, isLocked || isBought);
    show(m_BougthIcon, isBought);
    show(m_LevelLimit, isLocked);
    write(m_LevelLimit, say(UIText::GOODS_AT_GUILD_LEVEL, m_Goods.ReqGuildLevel));
}

const SceneObject& UIShopBuyItemSlot::Place() const { return m_Item->object(); }

void UIShopBuyItemSlot::OnBuyButtonClicked()
{
    // The mask doubles as the button's block, so ShowBought must have run for the current goods.
    if (m_Goods.Costs.empty() || m_MaskObj->isOn()) return;
    // The answer can arrive after SetupSlot has given the card other goods. The id and type are
    // therefore captured by value and compared with what the card holds then; if they differ,
    // m_Bought belongs to the newer offer and is not called.
    const auto mark = [this, id = m_Goods.Id, type = m_Shop.Type()] {
        if (m_Goods.Id != id || m_Shop.Type() != type) return; // the card shows something else by now
        ShowBought();
        m_Bought(*this);
    };
    m_Shop.Buy(m_Goods, {this, mark});
}
