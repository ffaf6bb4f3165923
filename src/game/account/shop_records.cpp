/*
 * Lists the fields of the shop records for reflection, and turns a downloaded offer into a gift of
 * the item mall. Each list names just the record's own fields; the base class with the goods is
 * named in its DESCRIBED line.
 */
#include "game/account/shop_records.h"

DESCRIBE(DayShopData) { FIELDS(Id, CostCash, CostPibocoin, OrderIndex); }
DESCRIBE(GuildShopData) { FIELDS(Id, CostItemId, CostItemCount, OrderIndex, ReqGuildLevel); }
DESCRIBE(PvpShopData) { FIELDS(Id, CostPvpCoin, OrderIndex); }
DESCRIBE(RankTitleShopData) { FIELDS(Id, CostItemId, CostItemCount, OrderIndex); }
DESCRIBE(StarWarShopData) { FIELDS(Id, CostItemId, CostItemCount, OrderIndex, LimitIcon); }
DESCRIBE(StarWarShopInfo) { FIELDS(StarWarShopGroupId, StartTime, EndTime); }
DESCRIBE(DownloadItemmallData) { FIELDS(ProductIdentifier, ImgUrl, GroupId, Index, PurchasedCount); }

DESCRIBE(ItemmallData)
{
    FIELDS(Id, Type, SortOrder, CostCash, CostPibocoin, CostGoldcoin, ProductIdentifier, Rmb, EnableDoubleGain, Name,
           OriginalCost, ReqVipLevel, LimitExchangeCount, AddVipExp, AvailableDay, BuildTargetBitFlag);
}
DESCRIBE(ItemmallRecordData) { FIELDS(ItemmallId, PurchasedCount); }
DESCRIBE(ItemmallGiftData) { FIELDS(ItemmallId, PurchasedCount); }
DESCRIBE(PaymentData)
{
    FIELDS(ProductIdentifier, DisplayMethodId, Method1, Discount1, Name1, Method2, Discount2, Name2, Method3, Discount3,
           Name3);
}

ItemmallGiftData ItemmallGiftData::ConvertFrom(int itemmallId, const DownloadItemmallData& downloadItemmallData)
{
    ItemmallGiftData gift;
    // Copies the goods alone. The cast is needed because the two types have nothing in common but
    // this base.
    static_cast<ResourceData&>(gift) = downloadItemmallData;
    // The downloaded row has no id of the item mall, so the caller supplies it. The row's
    // ProductIdentifier, ImgUrl, GroupId and Index are not carried over.
    gift.ItemmallId = itemmallId;
    gift.PurchasedCount = downloadItemmallData.PurchasedCount;
    return gift;
}
