#pragma once
#include "game/net/reply_reading.h"

// Activities: shops, gifts and draws. The server decides what comes out; the game names what the player wants.

struct CmdActivity : HttpCommandBase<"Activity", "getActivityData", LogonCommandData, NoData, ReadNothing> {};

// ---- exchange shops. ShopId is the row.
REQUEST(ActivityBuyShopData, ShopId);
struct CmdActivityBuyDayShop : HttpCommandBase<"Activity", "buyDayShop", ActivityBuyShopData, ResourcesResult, ReadResources> {};
struct CmdActivityBuyGuildShop : Renamed<CmdActivityBuyDayShop, "buyGuildShop"> {};
struct CmdActivityBuyStarWarShop : Renamed<CmdActivityBuyDayShop, "buyStarWarShop"> {};
struct CmdActivityBuyPvpShop : HttpCommandBase<"Activity", "buyPvpShop", ActivityBuyShopData, ResourcesResult, ReadResources> {};
struct CmdActivityBuyRankTitleShop : HttpCommandBase<"Activity", "buyRankTitleShop", ActivityBuyShopData, ResourcesResult, ReadResources> {};

struct ActivityRefreshShopData : LogonCommandData {
    bool IsPayRefresh = false; // false: the free one, when the countdown of the shop has run out
    WIRE(ActivityRefreshShopData, LogonCommandData, IsPayRefresh)
};
using ReadShop = ReadAll<ReadAccount, ReadActivities>;
struct CmdActivityRefreshDayShop : HttpCommandBase<"Activity", "refreshDayShopData", ActivityRefreshShopData, NoData, ReadShop> {};
struct CmdActivityRefreshPvpShop : HttpCommandBase<"Activity", "refreshPvpShopData", ActivityRefreshShopData, NoData, ReadShop> {};
struct CmdActivityRefreshRankTitleShop : HttpCommandBase<"Activity", "refreshRankTitleShopData", ActivityRefreshShopData, NoData, ReadShop> {};
struct CmdActivityRefreshGuildShop : HttpCommandBase<"Activity", "refreshGuildShopData", ActivityRefreshShopData, NoData, ReadAccount> {};

// ---- gifts that are bought. ReqLevel names the gift by the level that it asks for.
REQUEST(BuyComboGiftData, ComboGiftId);
struct CmdActivityBuyComboGift : HttpCommandBase<"Activity", "buyComboGift", BuyComboGiftData, ResourcesResult> {
    bool ReadJsonResult(const Json& member) override;
};
REQUEST(ActivityBuyEventGiftData, EventGiftId);
struct CmdActivityBuyEventGift : HttpCommandBase<"Activity", "buyEventGift", ActivityBuyEventGiftData, ResourcesResult, ReadResources> {};
REQUEST(ActivityPickNewbieGiftData, ReqLevel);
struct CmdActivityPickNewbieGift : HttpCommandBase<"Activity", "pickNewbieGift", ActivityPickNewbieGiftData, ResourcesResult, ReadResources> {};
struct CmdActivityBuyTimedGift : Renamed<CmdActivityPickNewbieGift, "buyTimedGift"> {};
struct CmdActivityPickDepositGift : Renamed<CmdActivityPickNewbieGift, "pickDepositGift"> {};
// Buys the plan whose gifts the command above picks.
struct CmdActivityUnlockDepositGift : HttpCommandBase<"Activity", "unlockDepositGift", LogonCommandData, NoData, ReadAccount> {};

// ---- gifts that are free
struct DayGiftResult {
    std::vector<ResourceData> m_Rewards;
};
using ReadDayGift = ReadAll<ReadAccount, ReadRows<"Reward", &DayGiftResult::m_Rewards>>;
REQUEST(ActivityPickDayGiftData, Day);
struct CmdActivityPickDayGift : HttpCommandBase<"Activity", "pickDayGift", ActivityPickDayGiftData, DayGiftResult, ReadDayGift> {};
// For a day that was missed.
struct CmdActivityPayPickDayGift : HttpCommandBase<"Activity", "payPickDayGift", LogonCommandData, DayGiftResult, ReadDayGift> {};
REQUEST(ActivityPickOnlinePresentData, ReqLevel); // stays 0
struct CmdActivityPickOnlinePresent
    : HttpCommandBase<"Activity", "pickOnlinePresent", ActivityPickOnlinePresentData, ResourcesResult, ReadResources> {};

// ---- draws
REQUEST(ActivityPickPibocoinTreasureData, EventId, RequirePibocoin);
struct CmdActivityPickPibocoinTreasure
    : HttpCommandBase<"Activity", "pickPibocoinTreasure", ActivityPickPibocoinTreasureData, ResourcesResult, ReadResources> {};

// Which prize was drawn comes in an object of its own.
struct ReadPrize {
    static bool read(const Json& member, auto& cmd)
    {
        return ReadAccount::read(member, cmd) && ReadRows<"Resources", &ResourcesResult::Resources>::read(member, cmd) &&
               ReadFields::read(needed(member, "PrizeInfo"), cmd);
    }
};
struct StartLuckRouletteResult : ResourcesResult {
    int PrizeId = 0;         // of the row that won
    int PrizeLevel = 0;      // its tier: where the wheel stops
    int PrizeMultiplier = 0;
    WIRE(StartLuckRouletteResult, void, PrizeId, PrizeLevel, PrizeMultiplier)
};
struct CmdActivityStartLuckyRoulette : HttpCommandBase<"Activity", "startLuckyRoulette", LogonCommandData, StartLuckRouletteResult, ReadPrize> {};
REQUEST(StartSupplyBoxData, SupplyBoxId);
struct StartSupplyBoxResult : ResourcesResult {
    int PrizeId = 0;
    WIRE(StartSupplyBoxResult, void, PrizeId)
};
struct CmdActivityStartSupplyBox : HttpCommandBase<"Activity", "startSupplyBox", StartSupplyBoxData, StartSupplyBoxResult, ReadPrize> {};

// ---- records that arrive as sections of the account
struct CmdGetServerRecordSimple : HttpCommandBase<"Activity", "getServerRecordSimple", LogonCommandData, NoData, ReadAccount> {};
struct CmdGetUnitStarRewardRecord : HttpCommandBase<"Activity", "GetUnitStarRewardRecord", LogonCommandData, NoData, ReadAccount> {};
