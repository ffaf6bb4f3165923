#pragma once
#include "engine/object/component.h"
#include "game/prizes/exchange_shop.h"

class RecordPicture;
class UIInvItemSlot;
class UILabel;

// The card of one offer in an exchange shop, with its price or the reason why it can't be bought.
class UIShopBuyItemSlot : public Component {
public:
    // `bought` runs after a purchase.
    void SetupSlot(const ExchangeShop& shop, const ShopGoods& goods, Callback<UIShopBuyItemSlot&> bought = {});
    void OnBuyButtonClicked();
    const ResourceData& Goods() const { return m_Goods.Goods; }
    const SceneObject& Place() const; // for effects that start at the goods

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
    Ref<SceneObject> m_BougthIcon, m_MaskObj; // cover the card and block its button
    Ref<UILabel> m_LevelLimit, m_LimitedEventEndTime;
    Ref<SceneObject> m_LimitedObj, m_LastItemObj;
    Ref<UILabel> m_LastItemCount;

    DESCRIBED(UIShopBuyItemSlot, Component)
};
