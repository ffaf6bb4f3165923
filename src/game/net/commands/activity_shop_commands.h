#pragma once
#include "game/net/reply_reading.h"

// Activities: shops, gifts and draws. The server decides what comes out; the game names what the player wants.

template<FixedText METHOD, class D, class R = NoData, class... READING>
using ActivityCommand = HttpCommandBase<"Activity", METHOD, D, R, READING...>;
template<FixedText METHOD, class D>
using ActivityGift = ActivityCommand<METHOD, D, ResourcesResult, ReadResources>;

struct CmdActivity : ActivityCommand<"getActivityData", LogonCommandData, NoData, ReadNothing> {};

// ---- exchange shops. ShopId is the row.
REQUEST(ActivityBuyShopData, ShopId);
struct CmdActivityBuyDayShop : ActivityGift<"buyDayShop", ActivityBuyShopData> {};
struct CmdActivityBuyGuildShop : Renamed<CmdActivityBuyDayShop, "buyGuildShop"> {};
struct CmdActivityBuyStarWarShop : Renamed<CmdActivityBuyDayShop, "buyStarWarShop"> {};
struct CmdActivityBuyPvpShop : ActivityGift<"buyPvpShop", ActivityBuyShopData> {};
struct CmdActivityBuyRankTitleShop : ActivityGift<"buyRankTitleShop", ActivityBuyShopData> {};

struct ActivityRefreshShopData : LogonCommandData {
    bool IsPayRefresh = false; // false: the free one, when the countdown of the shop has run out
    WIRE(ActivityRefreshShopData, LogonCommandData, IsPayRefresh)
};
using ReadShop = ReadAll<ReadAccount, ReadActivities>;
struct CmdActivityRefreshDayShop : ActivityCommand<"refreshDayShopData", ActivityRefreshShopData, NoData, ReadShop> {};
struct CmdActivityRefreshPvpShop : ActivityCommand<"refreshPvpShopData", ActivityRefreshShopData, NoData, ReadShop> {};
struct CmdActivityRefreshRankTitleShop
    : ActivityCommand<"refreshRankTitleShopData", ActivityRefreshShopData, NoData, ReadShop> {};
struct CmdActivityRefreshGuildShop
    : ActivityCommand<"refreshGuildShopData", ActivityRefreshShopData, NoData, ReadAccount> {};

// ---- gifts that are bought. ReqLevel names the gift by the level that it asks for.
REQUEST(BuyComboGiftData, ComboGiftId);
struct CmdActivityBuyComboGift
    : ActivityCommand<"buyComboGift", BuyComboGiftData, ResourcesResult, ReadAccount,
                      ReadRows<"Resources", &ResourcesResult::Resources>, Needs<"ComboGiftRecord">> {};
REQUEST(ActivityBuyEventGiftData, EventGiftId);
struct CmdActivityBuyEventGift : ActivityGift<"buyEventGift", ActivityBuyEventGiftData> {};
REQUEST(ActivityPickNewbieGiftData, ReqLevel);
struct CmdActivityPickNewbieGift : ActivityGift<"pickNewbieGift", ActivityPickNewbieGiftData> {};
struct CmdActivityBuyTimedGift : Renamed<CmdActivityPickNewbieGift, "buyTimedGift"> {};
struct CmdActivityPickDepositGift : Renamed<CmdActivityPickNewbieGift, "pickDepositGift"> {};
// Buys the plan whose gifts the command above picks.
struct CmdActivityUnlockDepositGift : ActivityCommand<"unlockDepositGift", LogonCommandData, NoData, ReadAccount> {};

// ---- gifts that are free
struct DayGiftResult {
    std::vector<ResourceData> m_Rewards;
};
using ReadDayGift = ReadAll<ReadAccount, ReadRows<"Reward", &DayGiftResult::m_Rewards>>;
REQUEST(ActivityPickDayGiftData, Day);
struct CmdActivityPickDayGift : ActivityCommand<"pickDayGift", ActivityPickDayGiftData, DayGiftResult, ReadDayGift> {};
// For a day that was missed.
struct CmdActivityPayPickDayGift : ActivityCommand<"payPickDayGift", LogonCommandData, DayGiftResult, ReadDayGift> {};
REQUEST(ActivityPickOnlinePresentData, ReqLevel); // stays 0
struct CmdActivityPickOnlinePresent : ActivityGift<"pickOnlinePresent", ActivityPickOnlinePresentData> {};

// ---- draws
REQUEST(ActivityPickPibocoinTreasureData, EventId, RequirePibocoin);
struct CmdActivityPickPibocoinTreasure
    : ActivityCommand<"pickPibocoinTreasure", ActivityPickPibocoinTreasureData, ResourcesResult, ReadResources> {};

// Which prize was drawn comes in an object of its own.
struct ReadPrize {
    static bool read(const Json& member, auto& cmd)
    {
        return ReadAccount::read(member, cmd) &&
               ReadRows<"Resources", &ResourcesResult::Resources>::read(member, cmd) &&
               ReadFields::read(needed(member, "PrizeInfo"), cmd);
    }
};
struct StartLuckRouletteResult : ResourcesResult {
    int PrizeId = 0;    // of the row that won
    int PrizeLevel = 0; // its tier: where the wheel stops
    int PrizeMultiplier = 0;
    WIRE(StartLuckRouletteResult, void, PrizeId, PrizeLevel, PrizeMultiplier)
};
struct CmdActivityStartLuckyRoulette
    : ActivityCommand<"startLuckyRoulette", LogonCommandData, StartLuckRouletteResult, ReadPrize> {};
REQUEST(StartSupplyBoxData, SupplyBoxId);
struct StartSupplyBoxResult : ResourcesResult {
    int PrizeId = 0;
    WIRE(StartSupplyBoxResult, void, PrizeId)
};
struct CmdActivityStartSupplyBox
    : ActivityCommand<"startSupplyBox", StartSupplyBoxData, StartSupplyBoxResult, ReadPrize> {};

// ---- records that arrive as sections of the account
struct CmdGetServerRecordSimple : ActivityCommand<"getServerRecordSimple", LogonCommandData, NoData, ReadAccount> {};
struct CmdGetUnitStarRewardRecord : ActivityCommand<"GetUnitStarRewardRecord", LogonCommandData, NoData, ReadAccount> {
};
