/*
 * Lists the fields that three kinds of shop rows add to ResourceData, for reflection.
 */
#include "game/account/shop_data.h"

DESCRIBE(DayShopData) { FIELDS(Id, CostCash, CostPibocoin, OrderIndex); }
DESCRIBE(GuildShopData) { FIELDS(Id, CostItemId, CostItemCount, OrderIndex, ReqGuildLevel); }
DESCRIBE(DownloadItemmallData) { FIELDS(ProductIdentifier, ImgUrl, GroupId, Index, PurchasedCount); }
