/*
 * Turns the rows of five different shops into one kind of offer and sells them. ExchangeShop holds
 * only its type; what differs between shops stands in the table behind rowOf. Buy first checks the
 * price and the purse, then asks the player, and only then starts the shop's buy task, which sends
 * the command and shows the goods. Without a server takeAlone does the bookkeeping instead. Offers
 * and records are read anew from the shared state and today's status on each call.
 */
#include "game/prizes/exchange_shop.h"

#include "game/account/alone.h"
#include "game/account/events/activity_records.h"
#include "game/account/guild/guild_records.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/server_clock.h"
#include "game/account/shop_records.h"
#include "game/net/commands/activity_shop_commands.h"
#include "game/net/guild_manager.h"
#include "game/net/sending.h"
#include "game/prizes/price_tag.h"
#include "game/tables/item_info.h"
#include "game/tables/static_res_manager.h"
#include "game/ui/framework/input_block.h"
#include "game/ui/framework/popup_panel.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

#include <algorithm>

using enum ResourceDataEnum;

// ---- each shop's rows, converted to ShopGoods

static std::vector<ResourceData> costsOf(const DayShopData& row)
{
    // Cash and Pibo coins can both be charged. A row that costs neither still gets a Pibo coin
    // entry, because ShopGoods::Price takes the front of Costs, which must not be empty.
    std::vector<ResourceData> costs;
    if (row.CostCash > 0) costs.push_back(ResourceData::of(CASH, 0, row.CostCash));
    if (row.CostPibocoin > 0 || costs.empty()) costs.push_back(ResourceData::of(PIBOCOIN, 0, row.CostPibocoin));
    return costs;
}
static std::vector<ResourceData> costsOf(const PvpShopData& row)
{
    return {ResourceData::of(ITEM, GameConfig::PVP_POINT_ITEMID, row.CostPvpCoin)};
}
// Serves the row types without an overload of their own; the two exact overloads above win over
// this template.
static std::vector<ResourceData> costsOf(const auto& row)
{
    return {ResourceData::of(ITEM, row.CostItemId, row.CostItemCount)};
}

template<class Rows>
static std::vector<ShopGoods> goodsOf(const Rows& rows)
{
    std::vector<ShopGoods> all;
    for (const auto& row : rows) {
        // The row itself is converted to the ResourceData that is sold, so every row type must
        // allow that.
        ShopGoods& goods = all.emplace_back(ShopGoods{row.Id, row, costsOf(row)});
        // Only some row types have these fields. For the others the defaults stay: no guild level,
        // not limited.
        if constexpr (requires { row.ReqGuildLevel; }) goods.ReqGuildLevel = row.ReqGuildLevel;
        if constexpr (requires { row.LimitIcon; }) goods.IsLimited = row.LimitIcon >= 1;
    }
    return all;
}

// By required guild level; within a level the newest first.
static std::vector<ShopGoods> guildGoods()
{
    std::vector<ShopGoods> goods = goodsOf(state().GuildShopDataList);
    // The id is negated to turn its order round: at the same level, offer 9 has the key -9 and
    // comes before offer 7 with -7.
    std::ranges::stable_sort(goods, {}, [](const ShopGoods& one) { return std::pair(one.ReqGuildLevel, -one.Id); });
    return goods;
}

// Offers that were bought today are gone.
static std::vector<ShopGoods> starWarGoods()
{
    std::vector<ShopGoods> goods = goodsOf(state().StarWarShopDataList);
    const auto& event = state().StarWarShopInfo;
    const std::optional<Date> start = event ? readServerDate(event->StartTime) : std::nullopt,
                              end = event ? readServerDate(event->EndTime) : std::nullopt;
    // A missing event or a missing date counts as not running. That removes the limited offers,
    // while permanent ones stay.
    const bool isOn = start && end && *start < serverTime() && serverTime() < *end;
    std::erase_if(goods, [isOn](const ShopGoods& one) {
        return (one.IsLimited && !isOn) || today().IsPurchasedStarWarShopRecord(one.Id);
    });
    return goods;
}

// ---- what is different about each shop

namespace {
// What rowOf knows about a shop. The pointers to members pick this shop's fields out of the day's
// status. refreshPrice and refresh are null for the star war shop, so CanRefresh has to be asked
// before either is used.
struct ShopRow {
    std::vector<ShopGoods> (*goods)();
    std::string NetDailyStatusInfo::*bought;
    bool (NetDailyStatusInfo::*isBought)(int) const;
    int NetDailyStatusInfo::*refreshPrice;
    Task (*buy)(ShopGoods goods, Callback<> bought, ShopPanelType shop);
    Task (*refresh)(bool isPaid, Callback<> refreshed);
};

// Declared ahead because buy calls it, while its body needs rowOf, whose table in turn needs buy.
void takeAlone(const ShopGoods& goods, ShopPanelType shop);

// The parameters are taken by value: the task outlives the call that starts it, and its frame must
// own the goods while it waits for the answer.
template<class Command>
Task buy(ShopGoods goods, Callback<> bought, ShopPanelType shop)
{
    Sending<Command> trade{{.ShopId = goods.Id}};
    const ShopGoods* wanted = &goods;
    // The references stay valid because the frame that holds trade and goods is suspended, not
    // gone, while send runs.
    co_await trade.send([&trade, wanted, shop] {
        takeAlone(*wanted, shop);
        trade.result().Resources = {wanted->Goods};
    });
    if (trade.refused()) co_return;
    // Runs before the pause, so the screen can already show the purchase while the notice is still
    // to come.
    bought();
    {
        // Holds off input until the closing brace, so the block has ended when the notice opens.
        const InputBlock blocked;
        co_await seconds(0.4); // the player sees it happen before he reads of it
    }
    popups().ConfirmBuyResources(trade.result().Resources);
}

// Waits for the answer before it calls `refreshed`, so the callback can read the new offers.
template<class Command>
Task refresh(bool isPaid, Callback<> refreshed)
{
    Sending<Command> ask{{.IsPayRefresh = isPaid}};
    co_await ask.send();
    if (isPaid ? !ask.refused() : !ask.failed())
        refreshed(); // the free refresh runs by itself, so its failure is not reported
}

using Today = NetDailyStatusInfo;
const ShopRow& rowOf(ShopPanelType type)
{
    // Built once, on the first call. The switch below picks rows by number, so a row that is moved
    // or inserted here means changing the numbers there.
    static const ShopRow ROWS[] = {
        {[] { return goodsOf(state().PvpShopDataList); }, &Today::PvpShopRecord, &Today::IsPurchasedPvpShopRecord,
         &Today::PvpShopRefreshReq, buy<CmdActivityBuyPvpShop>, refresh<CmdActivityRefreshPvpShop>},
        {guildGoods, &Today::GuildShopRecord, &Today::IsPurchasedGuildShopRecord, &Today::GuildShopRefreshReq,
         buy<CmdActivityBuyGuildShop>, refresh<CmdActivityRefreshGuildShop>},
        {[] { return goodsOf(state().DayShopDataList); }, &Today::DayShopRecord, &Today::IsPurchasedDayShopRecord,
         &Today::DayShopRefreshReq, buy<CmdActivityBuyDayShop>, refresh<CmdActivityRefreshDayShop>},
        {[] { return goodsOf(state().RankTitleShopDataList); }, &Today::RankTitleShopRecord,
         &Today::IsPurchasedRankTitleShopRecord, &Today::RankTitleShopRefreshReq, buy<CmdActivityBuyRankTitleShop>,
         refresh<CmdActivityRefreshRankTitleShop>},
        {starWarGoods, &Today::StarWarShopRecord, &Today::IsPurchasedStarWarShopRecord, nullptr,
         buy<CmdActivityBuyStarWarShop>, nullptr},
    };
    using enum ShopPanelType;
    switch (type) {
    case Pvp: return ROWS[0];
    case Guild: return ROWS[1];
    case Normal: return ROWS[2];
    case PlayerRankShop:
    case PlayerRankVipShop: return ROWS[3]; // both open the same shop
    case StarWar: break;
    }
    // Reached by StarWar, and by any value outside the enum.
    return ROWS[4];
}

// Offers of the star war shop can be bought again and again without a server.
void takeAlone(const ShopGoods& goods, ShopPanelType shop)
{
    // Takes off every cost without looking at what the player has; canPay has checked that before
    // the trade was confirmed.
    for (const ResourceData& cost : goods.Costs) {
        if (cost.GetTypeEnum() == ITEM) Alone::AddItem(cost.ResourceId, -cost.Qty);
        if (cost.GetTypeEnum() == CASH) player().Cash -= cost.Qty;
        if (cost.GetTypeEnum() == PIBOCOIN) player().Pibocoin -= cost.Qty;
    }
    // The record is a list of ids with commas: buying 3 and then 8 gives "3" and then "3,8".
    std::string& bought = today().*rowOf(shop).bought;
    if (shop != ShopPanelType::StarWar) bought += (bought.empty() ? "" : ",") + std::to_string(goods.Id);
    account().UpdateInventoryByResourceData(goods.Goods);
    player().infoUpdated();
}
}

// ---- the shelf

std::vector<ShopGoods> ExchangeShop::Goods() const { return rowOf(m_Type).goods(); }

// Currencies that the shop shows even when no current offer costs them.
static std::vector<int> alwaysTaken(ShopPanelType type)
{
    using enum ShopPanelType;
    // These come first in Currencies, in the order given here.
    switch (type) {
    case Pvp: return {GameConfig::PVP_POINT_ITEMID};
    case Guild: return {GameConfig::GUILD_COIN_ITEM_ID};
    case PlayerRankShop:
    case PlayerRankVipShop: return {GameConfig::PLAYER_RANK_HONOR_ID, GameConfig::PLAYER_RANK_MEDAL_ID};
    default: return {};
    }
}

std::vector<int> ExchangeShop::Currencies() const
{
    std::vector<int> currencies = alwaysTaken(m_Type);
    // The star war shop is read without the filter of starWarGoods. Otherwise a currency would
    // vanish from the display once its last offer was bought or its event had ended.
    for (const ShopGoods& goods : m_Type == ShopPanelType::StarWar ? goodsOf(state().StarWarShopDataList) : Goods())
        for (const ResourceData& cost : goods.Costs)
            if (cost.GetTypeEnum() == ITEM && cost.ResourceId && !std::ranges::count(currencies, cost.ResourceId))
                currencies.push_back(cost.ResourceId);
    return currencies;
}

// Calls the shop's own check on today's status, through the pointer to member in its table row.
bool ExchangeShop::IsBought(const ShopGoods& goods) const { return (today().*rowOf(m_Type).isBought)(goods.Id); }

bool ExchangeShop::IsLocked(const ShopGoods& goods) const
{
    // A player without a guild, or whose guild overview is not loaded, sees nothing as locked.
    const std::shared_ptr<GuildSlot>& guild = GuildManager::I()->MyGuild();
    return guild && guild->m_GuildOverview && guild->m_GuildOverview->Level < goods.ReqGuildLevel;
}

std::string ExchangeShop::Until(const ShopGoods& goods) const
{
    const auto& event = state().StarWarShopInfo;
    // Only limited offers get a date, and only while the end still lies ahead.
    const std::optional<Date> end = event && goods.IsLimited ? readServerDate(event->EndTime) : std::nullopt;
    return end && *end > serverTime() ? say(UIText::GOODS_UNTIL, end->month(), end->day()) : "";
}

// ---- buying

// Tells the player what he lacks.
static bool canPay(const ShopGoods& goods)
{
    // Stops at the first cost that the player can't meet, so he gets one popup even if he lacks
    // several things.
    for (const ResourceData& cost : goods.Costs) {
        const int id = cost.ResourceId;
        switch (cost.GetTypeEnum()) {
        case CASH:
            // This break leaves the switch, not the loop, and so goes on to the next cost.
            if (player().Cash >= cost.Qty) break;
            popups().ConfirmNotEnoughCash(say(PopupText::CASH_SHORT));
            return false;
        case PIBOCOIN:
            if (player().Pibocoin >= cost.Qty) break;
            popups().ConfirmNotEnoughPibo(say(PopupText::PIBO_SHORT));
            return false;
        // Whatever is neither cash nor Pibo coins is counted in the inventory by its id.
        default:
            if (account().GetItemQty(id) >= cost.Qty) break;
            popups().Confirm(id == GameConfig::PVP_POINT_ITEMID ? say(PopupText::ARENA_POINTS_SHORT)
                                                                : say(PopupText::ITEM_SHORT, cost.GetDisplayName()));
            return false;
        }
    }
    return true;
}

void ExchangeShop::Buy(const ShopGoods& goods, Callback<> bought) const
{
    // Must come before canPay, which would otherwise tell the player that he lacks an item the
    // tables don't know.
    if (goods.Price().GetTypeEnum() == ITEM && !goods.Price().GetItemInfo()) { // the tables have no such item yet
        if (m_Type == ShopPanelType::StarWar) popups().Confirm(say(PopupText::NOT_OPEN_YET));
        return;
    }
    if (!canPay(goods)) return;
    // Copies the goods: the offers may have changed when the player confirms.
    const auto trade = [type = m_Type, goods, bought = std::move(bought)] {
        // The popups run the task, and the lambda holds the shop's type instead of `this`, so the
        // ExchangeShop may be a short-lived local of the caller.
        popups().start(rowOf(type).buy(goods, bought, type));
    };
    // Nothing has been spent up to here; the trade starts only from this popup. The text names
    // just the first cost, though all of them are charged.
    popups().ConfirmChangeItem(say(PopupText::TRADE, amountOf(goods.Price()), amountOf(goods.Goods)),
                               {&popups(), trade});
}

// ---- other goods

int ExchangeShop::RefreshPrice() const { return CanRefresh() ? today().*rowOf(m_Type).refreshPrice : 0; }

void ExchangeShop::Refresh(bool isPaid, Callback<> refreshed) const
{
    // The check of CanRefresh also keeps the null refresh of the star war shop from being called.
    if (!GameConfig::EnableOnlineMode || !CanRefresh()) return;
    popups().start(rowOf(m_Type).refresh(isPaid, std::move(refreshed)));
}
