/*
 * Takes the price of a draw, lets the realm's dice choose and gives the player what came out. Eggs
 * go through payDraw() and then egg() once for each draw, with counters in the player's rows
 * deciding which draws are lucky. The wheel and the supply boxes share spin(), which reads the
 * ticket and the prizes from the activities. The treasure pays out one of the amounts listed for
 * its price.
 */
#include "engine/math/random.h"
#include "game/account/events/eggs.h"
#include "game/core/config/game_config.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"
#include "server/replies/replies.h"
#include "server/world/contests.h"
#include "server/world/seasons.h"

// Prizes that are drawn: eggs, the lucky wheel, supply boxes and the treasure.

using enum Feature;

// ---- eggs

// Draws one prize: items, shards, or with luck a whole machine or pilot; rare ones are less likely. `machine` is the
// one that the event promotes (0: none); half of the machines drawn are this one.
static Gift egg(Random& dice, bool isPibo, bool isLucky, int machine)
{
    static constexpr int STOCK[] = {3001, 3006, 3011, 3016, 3021, 3022, 3023, 3024};
    // The dice leave out the upper bound: luck is 0 to 99, or 90 to 99 for a lucky draw. A lucky
    // draw is thus above the limit for items and, with pibo, always above the one for a whole
    // prize.
    const int luck = isLucky ? dice.whole(90, 100) : dice.whole(0, 100), mostRare = isPibo ? 6 : 3;
    if (luck < (isPibo ? 20 : 50)) return {"ITEM", STOCK[dice.whole(0, std::size(STOCK))], dice.whole(2, 8)};
    // Ten numbers in a hundred give a whole prize with pibo, and two with cash.
    const bool isWhole = luck >= (isPibo ? 90 : 98);
    const auto pick = [&](const auto& infos, const char* whole, const char* shard) {
        // Entries that do not fit are thrown back and drawn again. After 50 misses, or with an
        // empty list, the prize is cash, so the draw always ends.
        for (int round = 0; round < 50 && !infos.empty(); ++round) {
            const auto& info = infos[size_t(dice.whole(0, int(infos.size())))];
            // The last test draws from 0 to rare and keeps 0 and 1. Rarity 0 and 1 always pass,
            // rarity 3 passes in 2 of 4 cases and rarity 6 in 2 of 7.
            if (!info || !info->showEggDraw || info->rare > mostRare || dice.whole(0, info->rare + 1) > 1) continue;
            return Gift{isWhole ? whole : shard, info->InfoId(), isWhole ? 1 : dice.whole(3, 16)};
        }
        return Gift{"CASH", 0, 5000};
    };
    // Uses the same luck again: of the numbers 90 to 99, the four that 3 divides give a pilot.
    if (luck % 3 == 0) return pick(StaticResManager::GetInfoList<PilotInfo>(), "PILOT", "PILOT_SHARD");
    // The promoted machine skips the tests in pick(), so it comes up even if it is rarer than the
    // others may be or is not shown among the eggs.
    if (machine && dice.whole(0, 2)) return {isWhole ? "CHAR" : "CHAR_SHARD", machine, isWhole ? 1 : dice.whole(3, 16)};
    return pick(StaticResManager::GetInfoList<CharInfo>(), "CHAR", "CHAR_SHARD");
}

static bool isCashDrawDue(const Turn& turn, const Row& today)
{
    const Date last = Date::parse(today.text("LastDrawEggCashTime"), Date());
    // The wait does not apply while none of the day's free draws is used up.
    return today.number("DrawEggCashRemainCount") >= Eggs::FREE_FOR_CASH ||
           last + Span::ofMinutes(Eggs::REST) <= turn.realm.clock();
}

static void payDraw(Turn& turn, bool isPibo, int count)
{
    Row& today = turn.me.record("PlayerDailyInfo");
    if (turn.data["IsFreeDraw"].flag()) {
        const char* left = isPibo ? "DrawEggPibocoinRemainCount" : "DrawEggCashRemainCount";
        // A free draw is a single one. Only the cash egg makes the player wait between two of
        // them.
        refuseUnless(count == 1 && today.number(left) > 0 && (isPibo || isCashDrawDue(turn, today)));
        today.add(left, -1);
    } else if (turn.data["IsTicketDraw"].flag())
        turn.me.pay({"ITEM", isPibo ? GameConfig::PiboCoinTicket_ItemID : GameConfig::GCoinTicket_ItemID, count});
    else
        turn.me.pay({isPibo ? "PIBOCOIN" : "CASH", 0, Eggs::priceOf(isPibo, count)});
    // Noted for paid draws and tickets as well, so a paid cash draw also starts the wait for the
    // next free one again.
    today.set(isPibo ? "LastDrawEggPibocoinTime" : "LastDrawEggCashTime", turn.realm.date());
}

// The machine that the season's draws promote.
static int machineOf(Turn& turn)
{
    const Json seasons = turn.realm.activities()["TimedDrawEgg"]["Infos"];
    return rowOf(seasons, "TimedDrawEggId", turn.number("TimedDrawEggId")).number("PromoteCharInfoId");
}

static Json draw(Turn& turn)
{
    // A draw of the season is always a pibo draw, whatever DrawType says.
    const bool isTimed = turn.method == "drawTimedDrawEgg", isPibo = isTimed || turn.text("DrawType") == "pibocoin";
    const int count = turn.number("DrawCount");
    refuseUnless(count == 1 || count == 10);
    if (isTimed) refuseUnlessOpen(turn, "TimedDrawEgg");
    const int machine = isTimed ? machineOf(turn) : 0;
    payDraw(turn, isPibo, count);
    Row& status = turn.me.record("PlayerStatusInfo");
    std::vector<Gift> drawn;
    for (int place = 0; place < count; ++place) {
        // The stored count is raised only after the loop, so place is added to give each egg its
        // own number: from a count of 27, ten draws ask for 27 to 36.
        const bool isLucky = isPibo && Eggs::isLucky(status.number("PibocoinDrawEggCount") + place);
        drawn.push_back(egg(turn.realm.dice, isPibo, isLucky, machine));
    }
    if (isPibo) {
        status.add("PibocoinDrawEggCount", count);
        turn.me.did("PIBO_DRAWEGG_COUNT", count);
    }
    if (isTimed) {
        // Draws of the season count here in addition to the common pibo count above.
        status.add("PibocoinTimedDrawEggCount", count);
        turn.me.noted(TIMED_DRAW_EGG).add("RecordCounter", count);
        payForDraws(turn.realm);
    }
    turn.me.did("DRAWEGG_COUNT", count);
    return won(turn, drawn);
}

// ---- the wheel, the boxes and the treasure

// Spends a ticket and draws a prize by its `Probability`, or evenly without that column. On the wheel one spin in
// ten pays double and one triple, by chance.
static Reply spin(const char* section, const char* ticket)
{
    return [=](Turn& turn) {
        refuseUnlessOpen(turn, section);
        const Json activity = turn.realm.activities()[section];
        turn.me.pay({"ITEM", activity["Info"][ticket].as<int>().value_or(0), 1});
        // Each prize goes in as many times as its weight: weights of 5, 3 and 2 make ten lots, and
        // the first prize has 5 of them. A weight of 0 or none still gets one lot.
        std::vector<int> lots;
        for (const Row& row : rowsOf(activity["Prizes"]))
            lots.insert(lots.end(), size_t(std::max(row.number("Probability"), 1)), row.number("Id"));
        Random& dice = turn.realm.dice;
        const int prize = lots[size_t(dice.whole(0, int(lots.size())))];
        // Follows from the prize's id alone and is only reported; it does not change what is
        // given.
        const int level = prize == 7 ? 3 : prize == 8 ? 2 : 1;
        const bool isWheel = std::string_view(section) == "LuckyRoulette";
        // On the wheel 0 pays triple and 1 pays double; the other eight numbers pay once.
        const int luck = dice.whole(0, 10);
        const int times = !isWheel ? 1 : luck == 0 ? 3 : luck == 1 ? 2 : 1;
        Gift gift = giftOf(rowOf(activity["Prizes"], "Id", prize));
        gift.qty *= times;
        Json reply = won(turn, {gift});
        reply.add("PrizeInfo", object({{"PrizeId", prize}, {"PrizeLevel", level}, {"PrizeMultiplier", times}}));
        return reply;
    };
}

static Json treasure(Turn& turn)
{
    refuseUnlessOpen(turn, "EventPibocoinTreasure");
    const int price = turn.number("RequirePibocoin");
    // The price comes from the request, but only one that has rows in the activity is accepted.
    const std::vector<Row> rewards =
        rowsOf(turn.realm.activities()["EventCenterExtra"]["EventPibocoinTreasure"], "RequirePibocoin", price);
    refuseUnless(!rewards.empty());
    // Checked here because the claim is marked before the price is paid.
    refuseUnless(turn.me.holds("PIBOCOIN") >= price, Refusal::NOT_ENOUGH);
    turn.me.mark(PIBOCOIN_TREASURE, "RewardedFlag", price); // refuses the second time
    turn.me.pay({"PIBOCOIN", 0, price});
    // The rows of this price are equally likely, and one of them decides the amount.
    const Row& pile = rewards[size_t(turn.realm.dice.whole(0, int(rewards.size())))];
    return won(turn, {{"PIBOCOIN", 0, pile.number("RewardPibocoin")}});
}

const Replies DRAW_REPLIES{
    {"DrawEgg draw", draw},
    {"DrawEgg drawTimedDrawEgg", draw},
    {"Activity getServerRecordSimple",
     [](Turn& turn) {
         payForDraws(turn.realm); // so that who sees a goal reached has its prize
         return object({{"ServerRecordSimpleInfo", turn.realm.records()}});
     }},
    {"Activity startLuckyRoulette", spin("LuckyRoulette", "ReqLuckyTicketItemId")},
    {"Activity startSupplyBox", spin("SupplyBox", "ReqTicketItemId")},
    {"Activity pickPibocoinTreasure", treasure},
};
