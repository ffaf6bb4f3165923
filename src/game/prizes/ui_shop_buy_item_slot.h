#pragma once
#include "engine/object/component.h"
#include "game/prizes/exchange_shop.h"

class RecordPicture;
class UIInvItemSlot;
class UILabel;

// A card on the shelf of an exchange shop: the goods, their price, and why one cannot have them just now.
class UIShopBuyItemSlot : public Component {
public:
    // `bought` runs when the player has taken them off the shelf.
    void SetupSlot(const ExchangeShop& shop, const ShopGoods& goods, Callback<UIShopBuyItemSlot&> bought = {});
    void OnBuyButtonClicked();
    const ResourceData& Goods() const { return m_Goods.Goods; }
    const SceneObject& Place() const; // where they lie

private:
    void ShowPrice(const ResourceData& price);
    void ShowBought();

    ExchangeShop m_Shop{ShopPanelType::Normal};
    ShopGoods m_Goods;
    Callback<UIShopBuyItemSlot&> m_Bought;
    Ref<UIInvItemSlot> m_Item;
    Ref<UILabel> m_ItemName, m_PriceText;
    Ref<RecordPicture> m_PriceIcon;
    Ref<SceneObject> m_CashIcon, m_PiboIcon;
    Ref<SceneObject> m_BougthIcon, m_MaskObj; // while the card is covered nobody can buy it
    Ref<UILabel> m_LevelLimit, m_LimitedEventEndTime;
    Ref<SceneObject> m_LimitedObj, m_LastItemObj;
    Ref<UILabel> m_LastItemCount;

    DESCRIBED(UIShopBuyItemSlot, Component)
};
