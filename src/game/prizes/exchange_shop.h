#pragma once
#include "engine/event/event.h"
#include "game/account/resource_data.h"

enum class ShopPanelType { Pvp, Guild, Normal, PlayerRankShop, PlayerRankVipShop, StarWar };
ENUM_NAMES(ShopPanelType, Pvp, Guild, Normal, PlayerRankShop, PlayerRankVipShop, StarWar)

// What lies in an exchange shop: so much of something for so much of something else, once a day.
struct ShopGoods {
    int Id = 0;
    ResourceData Goods;
    std::vector<ResourceData> Costs; // all of them are taken; the first one is what people call the price
    int ReqGuildLevel = 0;
    bool IsLimited = false; // only while the event of the shop runs
    int Left = 0;           // so many are still there; 0 where nobody counts them

    const ResourceData& Price() const { return Costs.front(); }
};

// The six shops in which players exchange what they have earned. Any screen may sell from them:
//
//     const ExchangeShop shop(ShopPanelType::StarWar);
//     m_Goods->Fill<UIShopBuyItemSlot>(shop.Goods(), [&](auto& card, auto& goods) { card.SetupSlot(shop, goods); });
class ExchangeShop {
public:
    explicit ExchangeShop(ShopPanelType type) : m_Type(type) {}

    ShopPanelType Type() const { return m_Type; }
    std::vector<ShopGoods> Goods() const; // what can be seen there now
    // The items that one pays with here, as its goods ask for them. None in the daily shop, which takes money.
    std::vector<int> Currencies() const;

    bool IsBought(const ShopGoods& goods) const;     // today
    bool IsLocked(const ShopGoods& goods) const;     // until the guild has grown
    std::string Until(const ShopGoods& goods) const; // "gone on 3/14"; empty for what stays
    // Asks, pays and shows what has come. `bought` runs once the account is up to date.
    void Buy(const ShopGoods& goods, Callback<> bought = {}) const;

    int RefreshPrice() const; // in Pibo coins; 0 where there is nothing to refresh
    bool CanRefresh() const { return m_Type != ShopPanelType::StarWar; }
    void Refresh(bool isPaid, Callback<> refreshed) const;

private:
    ShopPanelType m_Type;
};
