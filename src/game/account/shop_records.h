#pragma once
#include "game/account/resource_data.h"

// Rows of the shops, as the server sends them; each is what one buys.

struct DayShopData : ResourceData {
    int Id = 0;
    int CostCash = 0; // 0: not for this currency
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
    int LimitIcon = 0; // from 1 on: only while the shop's event runs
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

// One thing that the item mall sells.
struct ItemmallData : ResourceData {
    int Id = 0;
    std::string Type; // pay, exchange, monthCard, permanentCard, vipRights, combogift or oldHandReturn
    int SortOrder = 0;
    int CostCash = 0; // 0: not for this currency; so are the next two
    int CostPibocoin = 0;
    int CostGoldcoin = 0;
    std::string ProductIdentifier; // what the store calls it
    int Rmb = 0;                   // real money, in hundredths
    bool EnableDoubleGain = false; // the first purchase gives twice as much
    std::string Name;
    int OriginalCost = 0; // before the discount, in hundredths
    int ReqVipLevel = 0;
    int LimitExchangeCount = 0; // -1: as often as one likes
    int AddVipExp = 0;
    int AvailableDay = 0;
    int BuildTargetBitFlag = 0;

    DESCRIBED(ItemmallData, ResourceData)
};

// How often the player has bought it.
struct ItemmallRecordData {
    int ItemmallId = 0;
    int PurchasedCount = 0;

    DESCRIBED(ItemmallRecordData)
};

// What comes along with it.
struct ItemmallGiftData : ResourceData {
    int ItemmallId = 0;
    int PurchasedCount = 0;

    static ItemmallGiftData ConvertFrom(int itemmallId, const DownloadItemmallData& downloadItemmallData);

    DESCRIBED(ItemmallGiftData, ResourceData)
};

// Ways to pay for a product: -1 is none, a discount is a factor of the price.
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
