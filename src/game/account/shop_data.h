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

struct DownloadItemmallData : ResourceData {
    std::string ProductIdentifier;
    std::string ImgUrl;
    int GroupId = 0;
    int Index = 0;
    int PurchasedCount = 0;
    DESCRIBED(DownloadItemmallData, ResourceData)
};
