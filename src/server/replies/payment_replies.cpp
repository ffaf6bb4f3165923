/*
 * Handles purchases from the item mall and exchanges between currencies. A purchase with an order
 * passes through order, which stores it in the account's payments, and is credited later by paid
 * or allPaid, both through credit; exchangeItemmall gives goods that need no real money at once.
 * The number of purchases in ItemmallRecord drives both the limit and the doubled first purchase,
 * and bought is where it goes up. The currency exchanges check the request, take the price and
 * answer with what was won.
 */
#include "engine/data/date.h"
#include "game/account/battles/boss_event_data.h"
#include "game/account/pibo_exchange.h"
#include "game/core/config/game_config.h"
#include "game/tables/gift_info.h"
#include "server/replies/replies.h"
#include "server/world/contests.h"
#include "server/world/seasons.h"
#include "texts/PopupText.h"

// ---- money. An order stands until it is paid for, and is credited once; whoever asks again hears that all is well.

static void refuseBeyondLimit(Turn& turn, const Row& product)
{
    const Row* record = turn.me.find("ItemmallRecord", product.number("Id"));
    const int limit = product.number("LimitExchangeCount");
    // A negative limit means none, and without a record nothing has been bought yet. With a limit
    // of 1, a count of 0 passes and a count of 1 is refused.
    refuseUnless(limit < 0 || !record || record->number("PurchasedCount") < limit, PopupText::BOUGHT_ALL);
}

// A product, and after it the gifts that come with it.
static std::vector<Row> offerOf(const Turn& turn, int id)
{
    // The product has to come first: callers read price, type and limit from offer[0], and bought
    // doubles the first gift alone.
    std::vector<Row> offer{rowOf(turn.realm.itemmall(), "Id", id)};
    std::ranges::copy(rowsOf(turn.realm.itemmallGifts(), "ItemmallId", id), std::back_inserter(offer));
    return offer;
}

static Json order(Turn& turn)
{
    const std::vector<Row> offer = offerOf(turn, turn.number("ItemmallId"));
    const Row& product = offer[0];
    const int rmb = product.number("Rmb"), coins = product.number("CostGoldcoin");
    const bool isPack = product.text("Type") == "combogift" || product.text("Type") == "oldHandReturn";
    // Products without a price in real money can be ordered only if they are one of the two pack
    // types; the others go through exchangeItemmall.
    refuseUnless(rmb > 0 || isPack);
    refuseBeyondLimit(turn, product); // before the player pays
    // Only looks whether the coins are there. They are taken by payFor when the order is credited.
    refuseUnless(turn.me.holds("GOLDCOIN") >= coins, PopupText::GOLD_SHORT);
    const std::string id = product.text("Id") + "-" + turn.realm.anyNumber();
    // Gold coins need no store. ForcePurchased is sent by games without a store.
    const bool isPaid = rmb == 0 || turn.number("ForcePurchased") > 0;
    // An order for real money keeps a copy of its offer, so a later change of the mall doesn't
    // alter what the player gets. Other orders keep none, and credit looks the product up again.
    // While isPaid is false, paid refuses the order and allPaid passes over it.
    turn.me.payments[id] = {product.number("Id"), isPaid, false, rmb ? offer : std::vector<Row>()};
    return object(
        {{"OrderId", id}, {"PurchasedNeedValidate", int(isPaid)}, {"OrderExtraData", std::to_string(rmb) + ";1"}});
}

static std::vector<Gift> bought(Turn& turn, const std::vector<Row>& offer)
{
    Row& record = turn.me.row("ItemmallRecord", offer[0].number("Id"));
    std::vector<Gift> gifts = giftsOf(offer);
    // Has to come before the count goes up, since 0 marks the first purchase. A product of 60
    // gives 120 the first time and 60 after that; the gifts that come with it aren't doubled.
    if (offer[0].number("EnableDoubleGain") && record.number("PurchasedCount") == 0) gifts[0].qty *= 2;
    record.add("PurchasedCount", 1);
    return gifts;
}

static void countPayment(Turn& turn, int rmb)
{
    turn.me.did("PAYMENT", rmb);
    if (!turn.me.rows("PlayerOldHandReturnMissionInfo").empty())
        turn.me.record("PlayerOldHandStatusInfo").add("PaymentCount", rmb);
    // Each payment gets a row of its own, numbered one above the present number of rows: 1, 2, 3.
    // This relies on rows not being removed singly, or a number would come up twice and overwrite
    // an entry.
    Row& recharge =
        turn.me.row("DayShiftedGoldcoinRechargeList", int(turn.me.rows("DayShiftedGoldcoinRechargeList").size()) + 1);
    recharge.set("Createon", turn.realm.date());
    recharge.set("Rmb", rmb);
}

// Credits an order. Purchases with real money are credited as they were ordered, even beyond the limit.
static std::vector<Gift> credit(Turn& turn, Account::Order& order)
{
    // A copy in either case, so product stays valid when order.offer is cleared below.
    const std::vector<Row> offer = order.offer.empty() ? offerOf(turn, order.product) : order.offer;
    const Row& product = offer[0];
    // Checked again because several orders for the same limited product may have been opened
    // before the first was credited.
    if (!product.number("Rmb")) refuseBeyondLimit(turn, product);
    payFor(turn, product);
    order.isCredited = true;
    order.offer.clear();
    const std::vector<Gift> gifts = bought(turn, offer);
    if (const int rmb = product.number("Rmb")) countPayment(turn, rmb);
    if (product.text("ResourceType") == "GOLDCOIN")
        turn.me.record("PlayerInfo").add("AccumulateGoldcoin", product.number("Qty"));
    // Comes last, when the payment and the accumulated gold coins have been recorded.
    turn.realm.grantVip(turn.me);
    return gifts;
}

static Json credited(Turn& turn, const std::vector<Gift>& gifts)
{
    // The recharge record is worked out after credit has added its rows, since callers pass in the
    // finished gifts; the answer therefore includes the payment just made.
    return object(
        {{"Rewards", turn.me.give(gifts)}, {"DayContinueRechargeRecord", daysOfRecharge(turn.realm, turn.me)}});
}

static Json paid(Turn& turn)
{
    // An unknown or unpaid order is refused, a paid one is credited, and one already credited gets
    // an empty answer without a second reward.
    const auto found = turn.me.payments.find(turn.text("OrderId"));
    refuseUnless(found != turn.me.payments.end() && found->second.isPaid);
    if (found->second.isCredited) { // the game has missed the answer, and what was in it
        turn.me.tellEverything();
        return object();
    }
    return credited(turn, credit(turn, found->second));
}

// Credits all paid orders, for games that missed the store's answer.
static Json allPaid(Turn& turn)
{
    // Collects the gifts of all orders, so that the game gets a single answer; it may be empty.
    std::vector<Gift> gifts;
    for (auto& [id, order] : turn.me.payments) {
        if (!order.isPaid || order.isCredited) continue;
        // Orders of older versions don't say what was offered: they wait until it is sold again.
        const std::vector<Row> product = rowsOf(turn.realm.itemmall(), "Id", order.product);
        // Also passes over orders for products without a price in real money, as these keep no
        // offer. They are credited through paid alone.
        if (order.offer.empty() && (product.empty() || product[0].number("Rmb") == 0)) continue;
        const std::vector<Gift> more = credit(turn, order);
        gifts.insert(gifts.end(), more.begin(), more.end());
    }
    return credited(turn, gifts);
}

// A further card begins when the present one ends.
static std::string monthFrom(const Turn& turn)
{
    // A missing or unreadable date falls back on the default Date. With 10 days left the new card
    // runs to 40 days from now; with an expired one, to 30.
    const Date end = Date::parse(turn.me.about("PlayerStatusInfo").text("MonthCardAvailableTime"), Date());
    return (std::max(turn.realm.clock(), end) + Span::ofDays(30)).text();
}

static Json exchangeItemmall(Turn& turn)
{
    const std::vector<Row> offer = offerOf(turn, turn.number("ItemmallId"));
    const Row& product = offer[0];
    // Anything with a price in real money is refused here and has to go through order.
    refuseUnless(product.number("Rmb") == 0);
    refuseUnless(turn.me.own("VipLevel") >= product.number("ReqVipLevel"), Refusal::LEVEL_TOO_LOW);
    refuseBeyondLimit(turn, product);
    payFor(turn, product);
    // The two card types change the player's status on top of the gifts; every other type gives
    // just the gifts.
    if (product.text("Type") == "monthCard")
        turn.me.record("PlayerStatusInfo").set("MonthCardAvailableTime", monthFrom(turn));
    if (product.text("Type") == "permanentCard") turn.me.record("PlayerStatusInfo").set("IsPermanentCardAvailable", 1);
    return object({{"Rewards", turn.me.give(bought(turn, offer))}});
}

// ---- exchanges of currencies

static Json toCash(Turn& turn)
{
    const int count = turn.number("ExchangeCount");
    Row& today = turn.me.record("PlayerDailyInfo");
    // The count must be positive, since a negative one would turn the price round and raise the
    // remainder. It is also held to what is left today and to MOST_CASH at once.
    refuseUnless(count > 0 && count <= std::min(today.number("ExchangeCashRemainCount"), PiboExchange::MOST_CASH));
    turn.me.pay({"PIBOCOIN", 0, PiboExchange::CASH_PRICE * count});
    today.add("ExchangeCashRemainCount", -count);
    turn.me.did("PIBO_EXCHANGE_CASH_COUNT", count);
    std::vector<Gift> gifts;
    // Each exchange rolls its own dice, so a count of 3 gives three separate gifts of CASH that
    // may differ.
    for (int one = 0; one < count; ++one)
        gifts.push_back({"CASH", 0, PiboExchange::cashOf(turn.realm.dice.whole(0, 100))});
    return won(turn, gifts);
}

static Json toEnergy(Turn& turn)
{
    Row& today = turn.me.record("PlayerDailyInfo");
    const auto* rights = StaticResManager::GetInfoByID<VIPInfo>(turn.me.own("VipLevel"));
    refuseUnless(rights && today.number("ExchangeEnergyRemainCount") > 0);
    // The price depends on the exchanges already made today, found from what remains: a limit of 5
    // with 3 remaining gives 2. It must be worked out before the remainder goes down.
    const int used = rights->piboToEnergyDailyLimit - today.number("ExchangeEnergyRemainCount");
    turn.me.pay({"PIBOCOIN", 0, PiboExchange::energyPrice(used)});
    today.add("ExchangeEnergyRemainCount", -1);
    turn.me.did("PIBO_EXCHANGE_ENERGY_COUNT");
    return won(turn, {{"ENERGY", 0, PiboExchange::ENERGY}});
}

static Json toEventEnergy(Turn& turn)
{
    Row& today = turn.me.record("PlayerDailyInfo");
    // Priced by the count before this purchase, so the increase has to stay below the payment.
    turn.me.pay({"PIBOCOIN", 0, GameConfig::GetEventEnergyCost(today.number("ExchangeEventEnergyCount"))});
    today.add("ExchangeEventEnergyCount", 1);
    return won(turn, {{"EVENT_ENERGY", 0, 1}});
}

static Reply exchange(const char* pay, int price, Gift unit)
{
    // Captures by value because the lambda is stored in the table of replies and outlives this
    // call.
    return [=](Turn& turn) {
        const int count = turn.number("ExchangeCount");
        // The upper bound keeps price * count within an int for prices up to 2147, and the lower
        // one keeps a negative count from paying the player.
        refuseUnless(count > 0 && count <= 1'000'000);
        turn.me.pay({pay, 0, price * count});
        return won(turn, {{unit.type, unit.id, unit.qty * count}});
    };
}

const Replies PAYMENT_REPLIES{
    {"Itemmall getItemmallData",
     [](Turn& turn) {
         return object({{"ItemmallInfo", turn.realm.itemmall()}, {"ItemmallGiftInfo", turn.realm.itemmallGifts()}});
     }},
    {"Itemmall orderPayment", order},
    {"Itemmall validatePayment", paid},
    {"Itemmall checkPayment", allPaid},
    {"Itemmall applePayValidate",
     [](Turn& turn) {
         turn.me.mark(Feature::APPLE_RECEIPT, "RewardedFlag",
                      int(std::hash<std::string>()(turn.text("Receipt")) % 1'000'000));
         return object({{"FinishedTransactionIds", list({turn.text("Receipt")})},
                        {"Rewards", turn.me.give({{"GOLDCOIN", 0, 60}})}});
     }},
    {"Itemmall exchangeItemmall", exchangeItemmall},
    {"PiboExchange piboCoinToCash", toCash},
    {"PiboExchange piboCoinToEnergy", toEnergy},
    {"PiboExchange piboCoinToSpeaker",
     exchange("PIBOCOIN", PiboExchange::SPEAKER_PRICE, {"ITEM", GameConfig::WORLD_SPEAKER_ITEMID, 1})},
    {"PiboExchange goldCoinToPiboCoin", exchange("GOLDCOIN", 1, {"PIBOCOIN", 0, 1})},
    {"PiboExchange piboCoinToEventEnergy", toEventEnergy},
    {"PiboExchange piboCoinToWorldBossEnergy",
     exchange("PIBOCOIN", GameConfig::PIBO_TO_WORLDBOSS_ENERGY_COST, {"WORLDBOSS_ENERGY", 0, 1})},
    {"PiboExchange piboCoinToFactionWarEnergy",
     [](Turn& turn) {
         turn.me.pay({"PIBOCOIN", 0, GameConfig::FACTION_WAR_BUY_ENERGY_COST});
         // The purchase is an additional try in the contest and not a gift, which is why the
         // answer lists no rewards.
         addTry(turn, contestOf("FactionWar"));
         return won(turn, {});
     }},
    {"PiboExchange piboCoinToCoopPlayCount",
     [](Turn& turn) {
         // Uses the recharge count before it goes up two lines below; otherwise the player would
         // pay the price of the following purchase.
         turn.me.pay({"PIBOCOIN", 0, coopPlayPrice(turn.me.about("PlayerDailyInfo").number("CoopPlayRechargeCount"))});
         turn.me.record("PlayerDailyInfo").add("CoopPlayRemainCount", 1);
         turn.me.record("PlayerDailyInfo").add("CoopPlayRechargeCount", 1);
         return won(turn, {});
     }},
};
