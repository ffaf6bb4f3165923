#pragma once
#include "engine/event/event.h"
#include "game/account/resource_data.h"

enum class ShopPanelType { Pvp, Guild, Normal, PlayerRankShop, PlayerRankVipShop, StarWar };
ENUM_NAMES(ShopPanelType, Pvp, Guild, Normal, PlayerRankShop, PlayerRankVipShop, StarWar)

// One offer of an exchange shop. It can be bought once a day.
struct ShopGoods {
    int Id = 0;
    ResourceData Goods;
    std::vector<ResourceData> Costs; // all are paid; the card shows the first
    int ReqGuildLevel = 0;
    bool IsLimited = false; // only while the event of the shop runs
    int Left = 0;           // stock; 0 means unlimited

    const ResourceData& Price() const { return Costs.front(); }
};

// The shops that take earned currencies instead of money. Any screen can sell from them:
//
//     const ExchangeShop shop(ShopPanelType::StarWar);
//     m_Goods->Fill<UIShopBuyItemSlot>(shop.Goods(), [&](auto& card, auto& goods) { card.SetupSlot(shop, goods); });
class ExchangeShop {
public:
    explicit ExchangeShop(ShopPanelType type) : m_Type(type) {}

    ShopPanelType Type() const { return m_Type; }
    std::vector<ShopGoods> Goods() const; // in the order in which the shop shows them
    // Ids of the items that serve as money in this shop. Empty for the daily shop, which takes cash and Pibo coins.
    std::vector<int> Currencies() const;

    bool IsBought(const ShopGoods& goods) const;     // today
    bool IsLocked(const ShopGoods& goods) const;     // the guild's level is too low
    std::string Until(const ShopGoods& goods) const; // "gone on 3/14"; empty for permanent offers
    // Asks the player to confirm, buys and shows the goods. `bought` runs once the account is up to date.
    void Buy(const ShopGoods& goods, Callback<> bought = {}) const;

    int RefreshPrice() const; // in Pibo coins; 0 for a shop that can't be refreshed
    bool CanRefresh() const { return m_Type != ShopPanelType::StarWar; }
    void Refresh(bool isPaid, Callback<> refreshed) const;

private:
    ShopPanelType m_Type;
};
