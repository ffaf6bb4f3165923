/*
 * Puts together what a player is offered and sells the packages in it. activitiesFor takes the
 * realm's activities, drops stages beyond the player's level through stagesFor and adds his own
 * purchases; offersFor puts his war team, the faction war and the shops on top. The number of
 * packages bought lives in the account's notes under "ComboGift" and the id, written by comboGift
 * and read back by activitiesFor, so both must build that key alike.
 */
#include "game/account/events/event_records.h"
#include "game/tables/stages/stage_info.h"
#include "server/replies/replies.h"
#include "server/world/contests.h"
#include "server/world/seasons.h"

// What is on offer for a player, and the packages among it.

// Leaves out star war stages above the player's level: the game would send him to any that is listed.
static Json stagesFor(const Account& account, const Json& windows)
{
    Json open = Json::array();
    for (size_t row = 0; row < windows.size(); ++row) {
        // A first cell that isn't a number is read as 0, and a row whose id finds no stage is
        // kept. Only star war stages are held to the level: one that needs 30 is dropped at level
        // 29 and listed at 30.
        const auto* stage =
            StaticResManager::GetInfoByID<StageInfo>(readNumber<int>(windows[row][0].text()).value_or(0));
        if (!stage || stage->stageType != StageType::StarWarStage || stage->reqKingLevel <= account.own("Level"))
            open.append(windows[row]);
    }
    return open;
}

// With the player's purchases.
static Json activitiesFor(const Realm& realm, const Account& account)
{
    const Json offers = realm.activities();
    Json all = object();
    for (size_t i = 0; i < offers.size(); ++i)
        all.add(offers.key(i), offers.key(i) == "EventStage" ? stagesFor(account, offers[i]) : offers[i]);
    const Json packages = all["ComboGift"]["Infos"];
    Json records = all["ComboGift"]["Records"];
    // Starts at 1 because row 0 holds the column names.
    for (size_t row = 1; row < packages.size(); ++row) {
        // An empty note means the package was never bought, and it gets no record. Two purchases
        // of package 5 give the record 5, 2, 2, 2.
        const std::string id = packages[row][0].text(), count = account.notes.text("ComboGift" + id);
        if (!count.empty()) records.append(list({id, count, count, count}));
    }
    if (Json recharges = all["DayContinueRecharge"]) recharges.add("Record", daysOfRecharge(realm, account));
    return all;
}

Json offersFor(const Realm& realm, const Account& account)
{
    // Starts from the activities as this player sees them, and addAll then puts the shops on the
    // same level, beside the activities and not inside one of them.
    Json offers = activitiesFor(realm, account);
    offers.add("XServerGuildWarTeam", realm.guildWarTeam(account));
    offers.add("FactionWar", factionWarOffer(realm, &account));
    addAll(offers, realm.shops(account));
    return offers;
}

// ---- packages

static Json comboGift(Turn& turn)
{
    // Added to the player's own count to make the server's total, both in the check and in the
    // reply; the two must agree, or the game would show a different remainder than the one
    // enforced.
    constexpr int BOUGHT_BY_OTHERS = 12;
    refuseUnlessOpen(turn, "ComboGift");
    const Json gifts = turn.realm.activities()["ComboGift"];
    const int id = turn.number("ComboGiftId");
    const Row package = rowOf(gifts["Infos"], "ComboGiftId", id);
    const std::string bought = "ComboGift" + std::to_string(id);
    // The check works with the count before this purchase and the reply with the count after it:
    // when one was bought before, IsLeft gets 13, 1, 1 and the reply says 14, 2, 2.
    const int before = turn.me.notes.number(bought), count = before + 1;
    refuseUnless(as<ComboGiftData>(package).IsLeft({id, BOUGHT_BY_OTHERS + before, before, before}), Refusal::TAKEN);
    turn.me.pay({"PIBOCOIN", 0, package.number("RealPibocoinCost")});
    turn.me.notes.set(bought, count);
    Json reply = won(turn, giftsOf(rowsOf(gifts["Prizes"], "ComboGiftId", id)));
    reply.add("ComboGiftRecord", object({{"ComboGiftId", id},
                                         {"ServerBuyQty", BOUGHT_BY_OTHERS + count},
                                         {"PlayerBuyQty", count},
                                         {"PlayerBuyQtyDaily", count}}));
    return reply;
}

static Json eventGift(Turn& turn)
{
    const Json all = turn.realm.activities();
    const Row bag = rowOf(all["EventGift"], "EventGiftId", turn.number("EventGiftId"));
    turn.me.pay({"PIBOCOIN", 0, bag.number("RealPiboCost")});
    // A bag names two groups of the same item table. Everything in the first is given; from the
    // second, MayGetItemCount gifts are drawn with the realm's dice and added to the same reward.
    std::vector<Gift> gifts = giftsOf(rowsOf(all["EventGiftItem"], "ItemGroupId", bag.number("MustGetItemGroupId")));
    const std::vector<Gift> others =
        giftsOf(rowsOf(all["EventGiftItem"], "ItemGroupId", bag.number("MayGetItemGroupId")));
    for (const Gift& more : someOf(turn.realm.dice, others, size_t(bag.number("MayGetItemCount"))))
        gifts.push_back(more);
    return won(turn, gifts);
}

const Replies OFFER_REPLIES{
    {"Activity getActivityData", [](Turn& turn) { return activitiesFor(turn.realm, turn.me); }},
    {"Activity buyComboGift", comboGift},
    {"Activity buyEventGift", eventGift},
};
