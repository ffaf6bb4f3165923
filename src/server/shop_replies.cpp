/*
 * Deals the goods of four exchange shops and answers requests to buy and refresh there;
 * StarWarShop takes its rows from the activities instead. Realm::shops() picks a stretch of each
 * goods list by the player's days and paid refreshes, and sell() takes the payment and adds the
 * row's Id to a list in PlayerDailyInfo. In the four shops an Id is the position in the goods
 * list, so a purchase finds its row whichever deal showed it.
 */
#include "game/core/config/game_config.h"
#include "replies.h"
#include "texts/PopupText.h"

// The exchange shops. Each row is sold once a day, for what its last cells say; an item at the counter of the arena
// costs arena points, and so on.

namespace {
struct Shop {
    const char* section; // of the activities
    const char *record, *refreshPrice;
    const char* costs;
    size_t shown;                   // so many at a time
    // Each text holds type, id and amount, then a cell for each column named in costs, in that
    // order. The position becomes the row's Id, so moving a text changes what a recorded Id means.
    std::vector<std::string> goods; // the first ones are there on the first day
};

const Shop SHOPS[] = {
    {"DayShop",
     "DayShopRecord",
     "DayShopRefreshReq",
     "CostCash CostPibocoin",
     12,
     {"ITEM 3001 10 8000 0",      "ITEM 3006 10 8000 0",      "ITEM 3011 10 8000 0",  "ITEM 3016 20 12000 0",
      "CHAR_SHARD 1004 10 0 80",  "PILOT_SHARD 2001 10 0 80", "ENERGY 0 60 0 50",     "ITEM 3033 1 0 250",
      "ITEM 3104 10 20000 0",     "ITEM 3074 50 0 40",        "ITEM 3100 5 30000 0",  "ITEM 3021 5 0 30",
      "ITEM 3002 5 12000 0",      "ITEM 3007 5 12000 0",      "ITEM 3012 5 12000 0",  "CHAR_SHARD 1009 10 0 80",
      "PILOT_SHARD 2004 10 0 80", "ITEM 3022 5 0 30",         "ITEM 3027 20 20000 0", "ITEM 3105 5 40000 0",
      "CHAR_SHARD 1021 10 0 100", "ITEM 3017 10 12000 0",     "ITEM 3031 3 0 100",    "ITEM 3075 1 0 120",
      "ITEM 3003 5 20000 0",      "ITEM 3008 5 20000 0",      "ITEM 3013 5 20000 0",  "ITEM 3016 20 12000 0",
      "ITEM 3023 5 0 30",         "ITEM 3056 2 0 50",         "ITEM 3101 5 40000 0",  "CHAR_SHARD 1003 10 0 80",
      "PILOT_SHARD 2003 10 0 80", "ITEM 3106 5 80000 0",      "ITEM 3073 5 0 20",     "ITEM 3024 5 0 30",
      "ITEM 3004 5 40000 0",      "ITEM 3009 5 40000 0",      "ITEM 3014 5 40000 0",  "ITEM 3017 10 12000 0",
      "ITEM 3025 5 0 30",         "ITEM 3057 1 0 50",         "ITEM 3102 5 50000 0",  "ITEM 3026 5 0 30",
      "ITEM 3058 1 0 100",        "ITEM 3107 2 100000 0",     "ITEM 3103 5 60000 0",  "ITEM 3027 20 20000 0"}},
    {"PvpShop",
     "PvpShopRecord",
     "PvpShopRefreshReq",
     "CostPvpCoin",
     9,
     {"CHAR_SHARD 1003 10 200", "CHAR_SHARD 1009 10 200", "PILOT_SHARD 2003 10 150", "ITEM 3002 5 100",
      "ITEM 3007 5 100",        "ITEM 3012 5 100",        "CASH 0 20000 50",         "ITEM 3075 1 400",
      "ITEM 3032 1 120",        "CHAR_SHARD 1004 10 200", "PILOT_SHARD 2001 10 150", "ITEM 3003 3 120",
      "ITEM 3008 3 120",        "ITEM 3074 50 80",        "ITEM 3039 1 200",         "ITEM 3044 1 200",
      "ITEM 3049 1 200",        "ITEM 3116 3 100",        "ITEM 3117 3 100",         "ITEM 3118 3 100",
      "ITEM 3004 3 150",        "ITEM 3009 3 150",        "ITEM 3014 3 150",         "ITEM 3040 1 300",
      "ITEM 3045 1 300",        "ITEM 3050 1 300",        "ITEM 3119 3 100",         "ITEM 3120 3 100",
      "ITEM 3121 3 100",        "ITEM 3005 2 200",        "ITEM 3010 2 200",         "ITEM 3015 2 200",
      "ITEM 3051 1 400",        "ITEM 3052 1 400",        "ITEM 3053 1 400",         "CHAR_SHARD 1009 10 200"}},
    {"RankTitleShop",
     "RankTitleShopRecord",
     "RankTitleShopRefreshReq",
     "CostItemId CostItemCount",
     8,
     {"CHAR_SHARD 1021 10 3114 20", "CHAR_SHARD 1031 10 3114 20", "ITEM 3003 5 3113 100", "ITEM 3008 5 3113 100",
      "ITEM 3013 5 3113 100", "ITEM 3054 1 3114 60", "ITEM 3033 1 3113 300", "PIBOCOIN 0 50 3114 15",
      "PILOT_SHARD 2107 10 3114 25", "ITEM 3018 3 3113 120", "CASH 0 60000 3113 80"}},
    // The game keeps the rows of this one until the next sign-in, so it always has the same. Each guild level opens as
    // many as its card says.
    {"GuildShop",
     "GuildShopRecord",
     "GuildShopRefreshReq",
     "CostItemId CostItemCount ReqGuildLevel",
     14,
     {"CHAR_SHARD 1032 10 3035 200 1", "ITEM 3036 1 3035 200 1", "ITEM 3041 1 3035 200 1", "ITEM 3046 1 3035 200 1",
      "ITEM 3002 5 3035 80 2", "ITEM 3017 5 3035 80 3", "PILOT_SHARD 2004 10 3035 200 4", "ITEM 3101 3 3035 120 5",
      "ITEM 3075 1 3035 300 6", "ITEM 3018 3 3035 160 7", "CHAR_SHARD 1062 10 3035 400 8", "ITEM 3008 3 3035 120 9",
      "ITEM 3013 3 3035 120 10", "ITEM 3105 5 3035 200 10"}},
};

// What lies there on this deal: the next ones of the goods, round and round. A row keeps its number whenever it comes.
Json dealt(const Shop& shop, size_t deal)
{
    std::vector<std::string> rows;
    for (size_t place = 0; place < shop.shown; ++place) {
        // RankTitleShop has 11 goods and shows 8. On deal 1, place 0 gives (8 + 0) % 11 = 8, so Id
        // 9 lies first; place 3 gives 11 % 11 = 0, so Id 1 follows Id 11, with OrderIndex 4.
        const size_t goods = (deal * shop.shown + place) % shop.goods.size();
        rows.push_back(std::to_string(goods + 1) + " " + shop.goods[goods] + " " + std::to_string(place + 1));
    }
    return lines("Id ResourceType ResourceId Qty " + std::string(shop.costs) + " OrderIndex", rows);
}
Json allOf(const Shop& shop)
{
    // Deal 0 with everything shown gives each of the goods its usual Id. The copy is needed
    // because the shop is const.
    Shop whole = shop;
    whole.shown = shop.goods.size();
    return dealt(whole, 0);
}
}

// ---- other goods each day, and for those who pay for it

Json Realm::shops(const Account& account) const
{
    Json all = object();
    for (const Shop& shop : SHOPS) {
        // With ResetCount 1 and no paid refresh this is deal 0. With ResetCount 3 and one paid
        // refresh it is deal 3, which in DayShop means Ids 37 to 48. A negative sum would wrap to
        // a huge size_t, hence the max.
        const int days = account.about("PlayerDailyInfo").number("ResetCount") - 1;
        all.add(shop.section, dealt(shop, size_t(std::max(days + account.notes.number(shop.section), 0))));
    }
    return all;
}

static Reply refresh(const Shop& shop)
{
    // The reply keeps a reference to its shop, so the shop must live as long as the reply does;
    // the elements of SHOPS do.
    return [&shop](Turn& turn) {
        if (!turn.data["IsPayRefresh"].flag()) return offersFor(turn.realm, turn.me); // a new day
        // pay() throws when he has too little, before anything else has changed. Then the list of
        // bought rows is emptied, so that Ids which come again can be bought again, and the note
        // moves the deal on by one.
        turn.me.pay({"PIBOCOIN", 0, turn.me.about("PlayerDailyInfo").number(shop.refreshPrice)});
        turn.me.record("PlayerDailyInfo").set(shop.record, "");
        turn.me.notes.add(shop.section, 1);
        return turn.realm.shops(turn.me);
    };
}

// ---- buying

static Json sell(Turn& turn, const Row& row, const char* record)
{
    const Guild* guild = turn.realm.guildOf(turn.me);
    // Rows without ReqGuildLevel read as 0, so shops that lack this column let everybody pass
    // here.
    refuseUnless(!guild || guild->level >= row.number("ReqGuildLevel"), Refusal::LEVEL_TOO_LOW);
    const std::string id = row.text("Id"), bought = turn.me.about("PlayerDailyInfo").text(record);
    // The commas around both keep Id 1 from being found in "11,12": ",1," does not occur in
    // ",11,12,".
    refuseUnless(("," + bought + ",").find("," + id + ",") == std::string::npos, PopupText::BOUGHT_ALL);
    // Payment comes before the row is recorded as bought, so a refusal there leaves it for sale.
    payFor(turn, row);
    turn.me.record("PlayerDailyInfo").set(record, bought + (bought.empty() ? "" : ",") + id);
    return won(turn, {giftOf(row)});
}

// Also what lay there until a moment ago: the player still sees it, with its price.
static Reply buy(const Shop& shop)
{
    return [&shop](Turn& turn) { return sell(turn, rowOf(allOf(shop), "Id", turn.number("ShopId")), shop.record); };
}

static Json buyStarWar(Turn& turn)
{
    const Json shop = turn.realm.activities()["StarWarShop"];
    const Row row = rowOf(shop["ItemList"], "Id", turn.number("ShopId"));
    const bool isOpen = turn.realm.isBetween(shop["Info"]["StartTime"].text(), shop["Info"]["EndTime"].text());
    // Rows with a LimitIcon of 1 or more are sold between the two times, the rest at any time.
    refuseUnless(isOpen || row.number("LimitIcon") < 1, PopupText::CLOSED_NOW);
    return sell(turn, row, "StarWarShopRecord");
}

// The indices follow the order of SHOPS; whoever inserts a shop there must move them too.
const Replies SHOP_REPLIES{
    {"Activity buyDayShop", buy(SHOPS[0])},
    {"Activity buyPvpShop", buy(SHOPS[1])},
    {"Activity buyRankTitleShop", buy(SHOPS[2])},
    {"Activity buyGuildShop", buy(SHOPS[3])},
    {"Activity buyStarWarShop", buyStarWar},
    {"Activity refreshDayShopData", refresh(SHOPS[0])},
    {"Activity refreshPvpShopData", refresh(SHOPS[1])},
    {"Activity refreshRankTitleShopData", refresh(SHOPS[2])},
    {"Activity refreshGuildShopData", refresh(SHOPS[3])},
};
