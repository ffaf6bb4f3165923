#pragma once
#include "game/account/resource_data.h"

// Offers of the shops, as the server sends them. The ResourceData is what the player gets.

struct DayShopData : ResourceData {
    int Id = 0;
    int CostCash = 0; // 0: not sold for this currency
    int CostPibocoin = 0;
    int OrderIndex = 0;
    DESCRIBED(DayShopData, ResourceData)
};

struct GuildShopData : ResourceData {
    int Id = 0;
    int CostItemId = 0;
    int CostItemCount = 0;
    int OrderIndex = 0;
    int ReqGuildLevel = 0;
    DESCRIBED(GuildShopData, ResourceData)
};

struct PvpShopData : ResourceData {
    int Id = 0;
    int CostPvpCoin = 0;
    int OrderIndex = 0;
    DESCRIBED(PvpShopData, ResourceData)
};

struct RankTitleShopData : ResourceData {
    int Id = 0;
    int CostItemId = 0;
    int CostItemCount = 0;
    int OrderIndex = 0;
    DESCRIBED(RankTitleShopData, ResourceData)
};

struct StarWarShopData : ResourceData {
    int Id = 0;
    int CostItemId = 0;
    int CostItemCount = 0;
    int OrderIndex = 0;
    int LimitIcon = 0; // above 0: sold only while StarWarShopInfo runs
    DESCRIBED(StarWarShopData, ResourceData)
};

struct StarWarShopInfo {
    int StarWarShopGroupId = 0;
    std::string StartTime;
    std::string EndTime;
    DESCRIBED(StarWarShopInfo)
};

struct DownloadItemmallData : ResourceData {
    std::string ProductIdentifier;
    std::string ImgUrl;
    int GroupId = 0;
    int Index = 0;
    int PurchasedCount = 0;
    DESCRIBED(DownloadItemmallData, ResourceData)
};

// A product of the item mall.
struct ItemmallData : ResourceData {
    int Id = 0;
    std::string Type; // pay, exchange, monthCard, permanentCard, vipRights, combogift or oldHandReturn
    int SortOrder = 0;
    int CostCash = 0; // 0: not sold for this currency; the next two, too
    int CostPibocoin = 0;
    int CostGoldcoin = 0;
    std::string ProductIdentifier; // id of the product at the store
    int Rmb = 0;                   // real money, in hundredths
    bool EnableDoubleGain = false; // the first purchase gives twice as much
    std::string Name;
    int OriginalCost = 0; // before the discount, in hundredths
    int ReqVipLevel = 0;
    static constexpr int NO_LIMIT = -1;
    int LimitExchangeCount = 0; // how often one may buy it
    int AddVipExp = 0;
    int AvailableDay = 0;
    int BuildTargetBitFlag = 0;

    DESCRIBED(ItemmallData, ResourceData)
};

// How often the player has bought a product.
struct ItemmallRecordData {
    int ItemmallId = 0;
    int PurchasedCount = 0;

    DESCRIBED(ItemmallRecordData)
};

// Goods that come with a product of the item mall.
struct ItemmallGiftData : ResourceData {
    int ItemmallId = 0;
    int PurchasedCount = 0;

    static ItemmallGiftData ConvertFrom(int itemmallId, const DownloadItemmallData& downloadItemmallData);

    DESCRIBED(ItemmallGiftData, ResourceData)
};

// Up to three ways to pay for a product; -1: none. The price is multiplied by the discount.
struct PaymentData {
    std::string ProductIdentifier;
    int DisplayMethodId = 0;
    int Method1 = -1;
    float Discount1 = 1;
    std::string Name1;
    int Method2 = -1;
    float Discount2 = 1;
    std::string Name2;
    int Method3 = -1;
    float Discount3 = 0;
    std::string Name3;

    DESCRIBED(PaymentData)
};
