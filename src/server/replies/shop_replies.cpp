#include "game/core/config/game_config.h"
#include "server/replies/replies.h"
#include "server/world/offers.h"
#include "texts/PopupText.h"

// The exchange shops. Each row in content/server/offers.yaml can be bought once a day; its last cells are the price.

namespace {
struct Shop {
    const char* section; // in the reply that lists the offers
    const char *record, *refreshPrice;
    bool hasOthers = true; // whoever pays finds new goods, not only what he has bought
};
constexpr Shop DAY_SHOP{"DayShop", "DayShopRecord", "DayShopRefreshReq"},
    ARENA_SHOP{"PvpShop", "PvpShopRecord", "PvpShopRefreshReq"},
    TITLE_SHOP{"RankTitleShop", "RankTitleShopRecord", "RankTitleShopRefreshReq"},
    GUILD_SHOP{"GuildShop", "GuildShopRecord", "GuildShopRefreshReq", false};
}

// ---- other goods each day, and for those who pay for it

static Reply refresh(const Shop& shop)
{
    return [&shop](Turn& turn) {
        if (!turn.data["IsPayRefresh"].flag())
            return offersFor(turn.realm, turn.me); // the game asks for this when a new day begins
        const Row& today = turn.me.about("PlayerDailyInfo");
        refuseUnless(shop.hasOthers || !today.text(shop.record).empty(), PopupText::SHELF_IS_FULL);
        turn.me.pay({"PIBOCOIN", 0, today.number(shop.refreshPrice)});
        turn.me.record("PlayerDailyInfo").set(shop.record, "");
        turn.me.notes.add(shop.section, 1);
        return turn.realm.shops(turn.me);
    };
}

// ---- buying

static Json sell(Turn& turn, const Row& row, const char* record)
{
    const Guild* guild = turn.realm.guildOf(turn.me);
    refuseUnless(!guild || guild->level >= row.number("ReqGuildLevel"), Refusal::LEVEL_TOO_LOW);
    const std::string id = row.text("Id"), bought = turn.me.about("PlayerDailyInfo").text(record);
    refuseUnless(("," + bought + ",").find("," + id + ",") == std::string::npos, PopupText::BOUGHT_ALL);
    payFor(turn, row);
    turn.me.record("PlayerDailyInfo").set(record, bought + (bought.empty() ? "" : ",") + id);
    return won(turn, {giftOf(row)});
}

// Sells any row of the shop, as the player's screen may still show yesterday's.
static Reply buy(const Shop& shop)
{
    return [&shop](Turn& turn) {
        return sell(turn, rowOf(goodsOf(shop.section), "Id", turn.number("ShopId")), shop.record);
    };
}

static Json buyStarWar(Turn& turn)
{
    const Json shop = turn.realm.activities()["StarWarShop"];
    const Row row = rowOf(shop["ItemList"], "Id", turn.number("ShopId"));
    const bool isOpen = turn.realm.isBetween(shop["Info"]["StartTime"].text(), shop["Info"]["EndTime"].text());
    refuseUnless(isOpen || row.number("LimitIcon") < 1, PopupText::CLOSED_NOW);
    return sell(turn, row, "StarWarShopRecord");
}

const Replies SHOP_REPLIES{
    {"Activity buyDayShop", buy(DAY_SHOP)},
    {"Activity buyPvpShop", buy(ARENA_SHOP)},
    {"Activity buyRankTitleShop", buy(TITLE_SHOP)},
    {"Activity buyGuildShop", buy(GUILD_SHOP)},
    {"Activity buyStarWarShop", buyStarWar},
    {"Activity refreshDayShopData", refresh(DAY_SHOP)},
    {"Activity refreshPvpShopData", refresh(ARENA_SHOP)},
    {"Activity refreshRankTitleShopData", refresh(TITLE_SHOP)},
    {"Activity refreshGuildShopData", refresh(GUILD_SHOP)},
};
