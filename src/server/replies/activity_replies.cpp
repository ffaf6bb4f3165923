/*
 * Answers what players ask of events: claims, the calendar, draws, packages, red packets, star
 * prizes and gifts for those who come back. The table at the end ties requests to functions that
 * take a Turn; where several requests share one function, it looks at `turn.method`. What is on
 * offer comes mostly from `turn.realm.activities()`, while what a player has taken stands in rows
 * and notes of the account. A request that is not allowed ends with a thrown refusal; `won` hands
 * out the gifts and makes the reply.
 */
#include "engine/math/numbers.h"
#include "engine/math/random.h"
#include "game/core/config/game_config.h"
#include "game/tables/gift_info.h"
#include "game/tables/item_info.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"
#include "server/replies/replies.h"
#include "server/world/contests.h"
#include "server/world/seasons.h"

using enum Feature;

// ---- claims

// Each flag holds a group, shifted by 16 bits, and how often it was claimed in the low bits.
static Json collect(Turn& turn)
{
    refuseUnlessOpen(turn, "EventCollect");
    const int group = turn.number("GroupId");
    const std::vector<Row> rows = rowsOf(turn.realm.activities()["EventCenterExtra"]["EventCollect"], "GroupId", group);
    refuseUnless(!rows.empty());
    Row& note = turn.me.noted(COLLECT);
    int times = 0;
    std::string others;
    // Group 3 claimed twice is 3 << 16 | 2 = 196610: shifted back it gives 3, and its low eight
    // bits give 2, so limits up to 255 fit. Flags of other groups are kept as they are, each with
    // a comma before it, to follow the new flag; zeros and unreadable ones are dropped.
    for (const std::string& text : split(note.text("RewardedFlag"), ",")) {
        const int flag = readNumber<int>(text).value_or(0);
        if (flag >> 16 == group)
            times = flag & 255;
        else if (flag)
            others += "," + text;
    }
    Gift prize;
    // A group mixes what is handed in with what is won: rows of type Collect are paid, any other
    // row holds the limit and the prize. Of several prize rows only the last is given.
    for (const Row& row : rows) {
        if (row.text("Type") == "Collect") {
            turn.me.pay(giftOf(row));
            continue;
        }
        refuseUnless(times < row.number("RewardLimitCount"), Refusal::TAKEN);
        prize = giftOf(row);
    }
    note.set("RewardedFlag", std::to_string(group << 16 | (times + 1)) + others);
    return won(turn, {prize});
}

// Names the row and the column of an account that tell how far the player has come. It holds bare
// pointers that live on in the replies, so it must be filled with literals.
struct Progress {
    const char *record, *count;
};

// Makes a reply that gives the rewards of one static record. `field` is the part of the request
// that names the record, and the record's id is also the goal: record 20 asks for a progress of at
// least 20. `rewards` points to the member with the list of gifts, so that tables of different
// types can share this.
template<class Info>
static Reply claimFromTable(Feature feature, const char* field, auto rewards, Progress progress)
{
    return [=](Turn& turn) {
        const Info& info = infoOf<Info>(turn, field);
        refuseUnless(turn.me.about(progress.record).number(progress.count) >= info.InfoId(), Refusal::LEVEL_TOO_LOW);
        std::vector<Gift> gifts;
        for (const auto& reward : info.*rewards) {
            // Only tables whose rows have ReqVipLevel are asked for it; for the others this test
            // is not even compiled. A reward above the player's VIP level is left out, but the
            // record is marked as claimed all the same.
            if constexpr (requires { reward.ReqVipLevel; })
                if (turn.me.own("VipLevel") < reward.ReqVipLevel) continue;
            gifts.push_back({nameOf(reward.ResourceType), reward.ResourceId, reward.Qty});
        }
        turn.me.mark(feature, "RewardedFlag", info.InfoId());
        return won(turn, gifts);
    };
}

static const Progress LEVEL{"PlayerInfo", "Level"};

static Json timedGift(Turn& turn)
{
    // An unknown ReqLevel is refused by `infoOf`, before a price is known or paid.
    turn.me.pay({"PIBOCOIN", 0, infoOf<TimedGiftInfo>(turn, "ReqLevel").piboCost});
    return claimFromTable<TimedGiftInfo>(TIMED_GIFT, "ReqLevel", &TimedGiftInfo::rewardItemArray, LEVEL)(turn);
}

static Json depositGift(Turn& turn)
{
    // The plan counts as bought once unlockDepositGift has put something into RecordFlag; without
    // a noted row there is no plan at all.
    const Row* plan = turn.me.findNoted(DEPOSIT_GIFT);
    refuseUnless(plan && !plan->text("RecordFlag").empty());
    return claimFromTable<DepositGiftInfo>(DEPOSIT_GIFT, "ReqLevel", &DepositGiftInfo::rewardItemArray, LEVEL)(turn);
}

static Json vipGift(Turn& turn)
{
    const int level = turn.number("VipLevel");
    const Json gifts = claimFromTable<VIPInfo>(DAILY_VIP_GIFT, "VipLevel", &VIPInfo::dailyRewardItemArray,
                                               {"PlayerDailyInfo", "DailyVipLevel"})(turn);
    // Lower levels may be claimed too, but only the claim of the present daily level sets the
    // count. With DailyVipLevel 3, claiming 1 or 2 leaves it alone.
    if (level == turn.me.about("PlayerDailyInfo").number("DailyVipLevel"))
        turn.me.record("PlayerDailyInfo").set("DailyVipLevelRewardCount", 1);
    return gifts;
}

// ---- the calendar: the next day that is not taken, once a day; the others cost more each time

static Json dayGift(Turn& turn)
{
    Row& status = turn.me.record("PlayerStatusInfo");
    const int day = status.number("DayGiftPickCount") + 1;
    const Date today = turn.realm.clock().midnight();
    // Without a readable date the fallback stands in for the last pick.
    const Date picked = Date::parse(status.text("DayGiftPickDate"), Date()).midnight();
    if (turn.method == "payPickDayGift") {
        // Bought days may catch up with the calendar but not pass it: on the 10th, with eight
        // taken, day 9 can be bought. The price goes 100, 200, 300. The pick date is left alone
        // here, so that more can be bought on the same day.
        refuseUnless(day <= today.day() && picked == today); // only after the day's free gift
        turn.me.pay({"PIBOCOIN", 0, 100 * (status.number("PayDayGiftPickCount") + 1)});
        status.add("PayDayGiftPickCount", 1);
    } else {
        // The game must name the very day that comes next, so a request sent twice cannot take two
        // days.
        refuseUnless(day == turn.number("Day") && picked < today, Refusal::TAKEN);
        status.set("DayGiftPickDate", turn.realm.date());
    }
    status.set("DayGiftPickCount", day);
    const Row row = rowOf(turn.realm.activities()["DayGift"], "Day", day);
    Gift gift = giftOf(row);
    // A VipLevelDouble of 0 means that nobody gets double.
    if (row.number("VipLevelDouble") && turn.me.own("VipLevel") >= row.number("VipLevelDouble")) gift.qty *= 2;
    return object({{"Reward", turn.me.give({gift})}});
}

// The wait grows with each present; after the last one they start again the next day.
static Json onlinePresent(Turn& turn)
{
    static constexpr int MINUTES[] = {3, 7, 15, 30};
    Row& today = turn.me.record("PlayerDailyInfo");
    refuseUnless(turn.realm.hasCome(today.text("OnlinePresentNextTime")));
    // An id of 0 reads like 1: nothing taken yet. Id 1 brings a wait of 3 minutes and id 4 one of
    // 30; from id 5 on the next present waits for the daily reset. Dividing by 60.0 keeps the
    // fraction of an hour, 3 minutes being 0.05.
    const size_t taken = size_t(std::max(today.number("OnlinePresentId"), 1)) - 1;
    today.set("OnlinePresentNextTime",
              taken < std::size(MINUTES) ? turn.realm.date(MINUTES[taken] / 60.0) : today.text("NextResetTime"));
    today.add("OnlinePresentId", 1);
    return won(turn, {{"CASH", 0, 2000}, {"ITEM", 3016, 2}});
}

// ---- draws

// Draws one prize: items, shards, or with luck a whole machine or pilot; rare ones are less likely. `machine` is the
// one that the event promotes (0: none); half of the machines drawn are this one.
static Gift egg(Random& dice, bool isPibo, bool isLucky, int machine)
{
    static constexpr int STOCK[] = {3001, 3006, 3011, 3016, 3021, 3022, 3023, 3024};
    // One roll from 0 to 99 decides most of it. For pibocoins, below 20 gives items, 20 to 89
    // shards and from 90 on something whole; for cash the bounds are 50 and 98. A lucky pibocoin
    // draw rolls 90 to 99, and so is past both bounds.
    const int luck = isLucky ? dice.whole(90, 100) : dice.whole(0, 100), mostRare = isPibo ? 6 : 3;
    if (luck < (isPibo ? 20 : 50)) return {"ITEM", STOCK[dice.whole(0, std::size(STOCK))], dice.whole(2, 8)};
    const bool isWhole = luck >= (isPibo ? 90 : 98);
    const auto pick = [&](const auto& infos, const char* whole, const char* shard) {
        // Tries entries at random until one fits. The last roll passes when it is 0 or 1 out of
        // `rare` + 1 numbers: rarity 1 passes each time, rarity 3 in 2 of 4 cases, rarity 6 in 2
        // of 7. After 50 misses, or with an empty list, there is cash instead, so the draw ends in
        // any case.
        for (int round = 0; round < 50 && !infos.empty(); ++round) {
            const auto& info = infos[size_t(dice.whole(0, int(infos.size())))];
            if (!info || !info->showEggDraw || info->rare > mostRare || dice.whole(0, info->rare + 1) > 1) continue;
            return Gift{isWhole ? whole : shard, info->InfoId(), isWhole ? 1 : dice.whole(3, 16)};
        }
        return Gift{"CASH", 0, 5000};
    };
    // The same roll picks the kind: multiples of 3 are pilots. Among the whole prizes for
    // pibocoins these are 90, 93, 96 and 99, so four of ten.
    if (luck % 3 == 0) return pick(StaticResManager::GetInfoList<PilotInfo>(), "PILOT", "PILOT_SHARD");
    if (machine && dice.whole(0, 2)) return {isWhole ? "CHAR" : "CHAR_SHARD", machine, isWhole ? 1 : dice.whole(3, 16)};
    return pick(StaticResManager::GetInfoList<CharInfo>(), "CHAR", "CHAR_SHARD");
}

// Free draws are ten minutes apart, but for the first of a day.
static bool isCashDrawDue(const Turn& turn, const Row& today)
{
    const Date last = Date::parse(today.text("LastDrawEggCashTime"), Date());
    // Five or more left is read as none used yet today, and then the last time does not matter.
    return today.number("DrawEggCashRemainCount") >= 5 || last + Span::ofMinutes(10) <= turn.realm.clock();
}

static void payDraw(Turn& turn, bool isPibo, int count)
{
    Row& today = turn.me.record("PlayerDailyInfo");
    // A draw is paid in one of three ways: with a free try, with tickets, one for each prize, or
    // with coins. Ten at once cost 2700 pibocoins or 450000 cash.
    if (turn.data["IsFreeDraw"].flag()) {
        const char* left = isPibo ? "DrawEggPibocoinRemainCount" : "DrawEggCashRemainCount";
        // A free try is good for a single prize only; the wait between two of them holds for cash
        // alone.
        refuseUnless(count == 1 && today.number(left) > 0 && (isPibo || isCashDrawDue(turn, today)));
        today.add(left, -1);
    } else if (turn.data["IsTicketDraw"].flag())
        turn.me.pay({"ITEM", isPibo ? GameConfig::PiboCoinTicket_ItemID : GameConfig::GCoinTicket_ItemID, count});
    else // ten for the price of nine
        turn.me.pay({isPibo ? "PIBOCOIN" : "CASH", 0, (isPibo ? 300 : 50000) * (count == 10 ? 9 : 1)});
    // The time is noted however the draw was paid, so a paid cash draw also starts the ten minutes
    // anew.
    today.set(isPibo ? "LastDrawEggPibocoinTime" : "LastDrawEggCashTime", turn.realm.date());
}

// Mails the prizes for draw counts: for the player's own draws and, to all who have drawn, for everybody's together.
static void payForDraws(Realm& realm)
{
    const Json goals = realm.activities()["TimedDrawEgg"]["Bonus"];
    for (const Account* one : realm.players()) {
        const Row* drawn = one->findNoted(TIMED_DRAW_EGG);
        if (!drawn) continue;
        // The list gives accounts for reading only. Asking the realm for one to write to counts as
        // a visit, which makes the next save look at it; so this is done just for those who have
        // drawn.
        Account& player = *realm.account(one->id);
        // Group 1 of the goals is measured by the player's own draws, group 2 by those of the
        // whole realm. Each has a key of its own, TimedDrawEgg1 and TimedDrawEgg2, so that they
        // are kept apart.
        for (const auto& [group, draws] : {std::pair(1, drawn->number("RecordCounter")), {2, realm.timedDraws}})
            keepUpWithGoals(realm, player, words("限时扭蛋的次数到了！", "So many eggs of the season are open!"),
                            rowsOf(goals, "GroupId", group), "DrawCount", "TimedDrawEgg" + std::to_string(group),
                            draws);
    }
}

// The machine that the season's draws promote.
static int machineOf(Turn& turn)
{
    const Json seasons = turn.realm.activities()["TimedDrawEgg"]["Infos"];
    return rowOf(seasons, "TimedDrawEggId", turn.number("TimedDrawEggId")).number("PromoteCharInfoId");
}

static Json draw(Turn& turn)
{
    // Draws of the season count as pibocoin draws in price, luck and counters.
    const bool isTimed = turn.method == "drawTimedDrawEgg", isPibo = isTimed || turn.text("DrawType") == "pibocoin";
    const int count = turn.number("DrawCount");
    refuseUnless(count == 1 || count == 10);
    if (isTimed) refuseUnlessOpen(turn, "TimedDrawEgg");
    // This comes before the payment, so that an unknown season is refused while nothing is paid
    // yet.
    const int machine = isTimed ? machineOf(turn) : 0;
    payDraw(turn, isPibo, count);
    Row& status = turn.me.record("PlayerStatusInfo");
    // The seed comes from the player and the prizes he has drawn so far: player 7 after 30 prizes
    // starts from 7030. As the count goes up with each prize, the next draw starts from another
    // seed.
    Random dice(uint64_t(turn.me.id) * 1000 + uint64_t(turn.me.notes.number("Draws")));
    std::vector<Gift> drawn;
    for (int place = 0; place < count; ++place) {
        turn.me.notes.add("Draws", 1);
        // Every tenth pibocoin prize is a lucky one. The counter goes up only after the loop,
        // hence `place`: with 7 drawn before, the prize at place 2 is the tenth. A draw of ten
        // thus holds exactly one.
        drawn.push_back(
            egg(dice, isPibo, isPibo && (status.number("PibocoinDrawEggCount") + place) % 10 == 9, machine));
    }
    if (isPibo)
        for (const char* counter : {"PibocoinDrawEggCount", "ActPibocoinDrawEggCount"}) status.add(counter, count);
    if (isTimed) {
        status.add("PibocoinTimedDrawEggCount", count);
        turn.me.noted(TIMED_DRAW_EGG).add("RecordCounter", count);
        // Both counts must be raised before the goals are looked at, or this very draw would be
        // missing from them.
        turn.realm.timedDraws += count;
        payForDraws(turn.realm);
    }
    turn.me.did("DRAWEGG_COUNT", count);
    return won(turn, drawn);
}

// Spends a ticket and draws a prize by its `Probability`, or evenly without that column. On the wheel every fifth spin
// pays double and every tenth triple.
static Reply spin(const char* section, const char* ticket)
{
    return [=](Turn& turn) {
        refuseUnlessOpen(turn, section);
        const Json activity = turn.realm.activities()[section];
        turn.me.pay({"ITEM", activity["Info"][ticket].as<int>().value_or(0), 1});
        turn.me.notes.add("Spins", 1);
        const int spins = turn.me.notes.number("Spins");
        // Each prize is put in as often as its weight: weights 3 and 1 give four lots, three of
        // them for the first. A weight below 1 counts as 1, so that no listed prize is out of
        // reach.
        std::vector<int> lots;
        for (const Row& row : rowsOf(activity["Prizes"]))
            lots.insert(lots.end(), size_t(std::max(row.number("Probability"), 1)), row.number("Id"));
        Random dice(uint64_t(turn.me.id) * 7919 + uint64_t(spins));
        const int prize = lots[size_t(dice.whole(0, int(lots.size())))];
        const int level = prize == 7 ? 3 : prize == 8 ? 2 : 1;
        const bool isWheel = std::string_view(section) == "LuckyRoulette";
        // Ten is asked before five, since each tenth spin is also a fifth: spin 15 pays double,
        // spin 20 triple.
        const int times = !isWheel ? 1 : spins % 10 == 0 ? 3 : spins % 5 == 0 ? 2 : 1;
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
    const std::vector<Row> rewards =
        rowsOf(turn.realm.activities()["EventCenterExtra"]["EventPibocoinTreasure"], "RequirePibocoin", price);
    refuseUnless(!rewards.empty());
    // Asked before the mark is set, so that a player who is short of coins does not use up his one
    // claim.
    refuseUnless(turn.me.holds("PIBOCOIN") >= price, Refusal::NOT_ENOUGH);
    turn.me.mark(PIBOCOIN_TREASURE, "RewardedFlag", price); // refuses the second time
    turn.me.pay({"PIBOCOIN", 0, price});
    // No dice here: player and price settle the row. Player 7 with a price of 300 and four rows
    // gets (7 + 3) % 4, row 2. The check for an empty list above also keeps this from dividing by
    // zero.
    return won(turn,
               {{"PIBOCOIN", 0, rewards[size_t(turn.me.id + price / 100) % rewards.size()].number("RewardPibocoin")}});
}

// ---- packages

// Leaves out star war stages above the player's level: the game would send him to any that is listed.
static Json stagesFor(const Account& account, const Json& windows)
{
    Json open = Json::array();
    for (size_t row = 0; row < windows.size(); ++row) {
        const auto* stage =
            StaticResManager::GetInfoByID<StageInfo>(readNumber<int>(windows[row][0].text()).value_or(0));
        // Rows whose stage is not found are kept, as are those of other stage types; the first
        // row, with the names of the columns, has to get through this way as well.
        if (!stage || stage->stageType != StageType::StarWarStage || stage->reqKingLevel <= account.own("Level"))
            open.append(windows[row]);
    }
    return open;
}

Json activitiesFor(const Realm& realm, const Account& account)
{
    const Json offers = realm.activities();
    Json all = object();
    // The offers are put together anew, key by key, because the stage list depends on who asks.
    for (size_t i = 0; i < offers.size(); ++i)
        all.add(offers.key(i), offers.key(i) == "EventStage" ? stagesFor(account, offers[i]) : offers[i]);
    const Json packages = all["ComboGift"]["Infos"];
    // Neither `records` here nor `recharges` below is put back into `all`: the code counts on a
    // Json being a handle, so that what is added to it shows up there.
    Json records = all["ComboGift"]["Records"];
    for (size_t row = 1; row < packages.size(); ++row) {
        // Uses the same note as comboGift, so the two keys must stay alike. Packages never bought
        // get no row, and the one count fills all three columns of counts.
        const std::string id = packages[row][0].text(), count = account.notes.text("ComboGift" + id);
        if (!count.empty()) records.append(list({id, count, count, count}));
    }
    Json recharges = all["DayContinueRecharge"];
    recharges.add("Record", daysOfRecharge(realm, account));
    return all;
}

static Json comboGift(Turn& turn)
{
    refuseUnlessOpen(turn, "ComboGift");
    const Json gifts = turn.realm.activities()["ComboGift"];
    const int id = turn.number("ComboGiftId");
    const Row package = rowOf(gifts["Infos"], "ComboGiftId", id);
    const std::string bought = "ComboGift" + std::to_string(id);
    // A package never bought has no note, which reads as 0. The count is raised only after the
    // payment.
    refuseUnless(turn.me.notes.number(bought) < package.number("PlayerLimitBuyQty"), Refusal::TAKEN);
    turn.me.pay({"PIBOCOIN", 0, package.number("RealPibocoinCost")});
    turn.me.notes.add(bought, 1);
    const int count = turn.me.notes.number(bought);
    Json reply = won(turn, giftsOf(rowsOf(gifts["Prizes"], "ComboGiftId", id)));
    // The numbers all come from the player's own count: after the second purchase the game is told
    // 14 for the server, and 2 both for the player and for his day.
    reply.add("ComboGiftRecord", object({{"ComboGiftId", id},
                                         {"ServerBuyQty", 12 + count},
                                         {"PlayerBuyQty", count},
                                         {"PlayerBuyQtyDaily", count}}));
    return reply;
}

static Json eventGift(Turn& turn)
{
    const Json all = turn.realm.activities();
    const Row bag = rowOf(all["EventGift"], "EventGiftId", turn.number("EventGiftId"));
    turn.me.pay({"PIBOCOIN", 0, bag.number("RealPiboCost")});
    std::vector<Gift> gifts = giftsOf(rowsOf(all["EventGiftItem"], "ItemGroupId", bag.number("MustGetItemGroupId")));
    const std::vector<Gift> others =
        giftsOf(rowsOf(all["EventGiftItem"], "ItemGroupId", bag.number("MayGetItemGroupId")));
    turn.me.notes.add("Bags", 1);
    // Besides the fixed items a bag holds some of the others, taken in turn and not by chance.
    // With five others and two to a bag, the fourth bag gets numbers 4 and 0, the fifth 0 and 1.
    // An empty group adds nothing.
    for (int more = 0; more < bag.number("MayGetItemCount") && !others.empty(); ++more)
        gifts.push_back(others[size_t(turn.me.notes.number("Bags") + more) % others.size()]);
    return won(turn, gifts);
}

// ---- red packets. Each neighbour gives one a day to everybody and, if he has a guild, one to that; the number tells
// whose it is. Packets of players are numbered from FROM_PLAYERS.

static constexpr int PACKET_SHARES = 5, FROM_PLAYERS = 1'000'000;

static void refuseUnlessPackets(Turn& turn)
{
    // The event must have begun and not be over; each case has a refusal of its own, so that the
    // game can tell the player which it is.
    const Row event = rowOf(turn.realm.activities()["EventCenter"], "Id", 3);
    if (!turn.realm.hasCome(event.text("StartTime"))) throw Refusal{Refusal::PACKETS_NOT_YET};
    if (turn.realm.hasCome(event.text("EndTime"))) throw Refusal{Refusal::PACKETS_OVER};
}

static std::vector<std::string> packetOf(Turn& turn, int playerId, int friendCode, bool isForGuild, int number)
{
    // A friend code that nobody has yields an empty person, who is then treated as one without a
    // guild. The rank is at least 1, also for those who are in no guild.
    const Person from = turn.realm.person(friendCode).value_or(Person());
    const Guild* guild = from.guild ? &std::as_const(turn.realm).guilds.at(from.guild) : nullptr;
    const int rank = guild && guild->members.contains(friendCode) ? std::max(guild->members.at(friendCode), 1) : 1;
    // The order must match the columns named in redPackets, and pickRedPacket relies on it too: it
    // reads the player's id at 0, the name at 1 and the number at 9.
    return {std::to_string(playerId),   from.name,
            std::to_string(from.face),  std::to_string(from.level),
            std::to_string(from.vip),   std::to_string(from.guild),
            guild ? guild->name : "",   std::to_string(rank),
            std::to_string(isForGuild), std::to_string(number)};
}

static std::vector<std::vector<std::string>> packets(Turn& turn, bool isForGuild)
{
    std::vector<std::vector<std::string>> all;
    // Days run from 1 to 999, so numbers of neighbours stay below FROM_PLAYERS as long as there
    // are at most 500 of them. On day 12 neighbour 4 gives 12008 to everybody and 12009 to his
    // guild; the last bit keeps the two apart.
    const int day = turn.realm.day() % 999 + 1;
    const Guild* own = turn.realm.guildOf(turn.me);
    const auto& neighbours = turn.realm.neighbours();
    for (int who = 0; who < int(neighbours.size()); ++who) {
        const Neighbour& from = neighbours[size_t(who)];
        if (isForGuild && (!own || from.guild != own->id)) continue;
        all.push_back(packetOf(turn, from.friendCode, from.friendCode, isForGuild, day * 1000 + 2 * who + isForGuild));
    }
    if (isForGuild) return all;
    // Packets of players are for everybody, so the list for a guild ends before this. A number
    // that is empty, unreadable or 0 is passed over.
    for (const Account* from : turn.realm.players())
        for (const std::string& number : split(from->notes.text("SentPackets"), ","))
            if (const int packet = readNumber<int>(number).value_or(0))
                all.push_back(packetOf(turn, from->id, from->own("FriendCode"), false, packet));
    return all;
}

// The packets that a player has opened, the latest last: number, time, coins and sender.
static std::vector<std::vector<std::string>> pickedBy(const Account& account)
{
    std::vector<std::vector<std::string>> picked;
    for (const std::string& one : split(account.notes.text("PickedPackets"), "\n"))
        if (const auto parts = split(one, "\t"); parts.size() == 4) picked.push_back(parts);
    return picked;
}

static int packetsToday(const Turn& turn)
{
    // The count belongs to the day it was noted on. After a daily reset ResetCount differs from
    // PacketDay and the old count reads as 0, without anybody clearing it.
    const bool isToday = turn.me.notes.number("PacketDay") == turn.me.about("PlayerDailyInfo").number("ResetCount");
    return isToday ? turn.me.notes.number("Packets") : 0;
}

static Json redPackets(Turn& turn)
{
    if (turn.method == "GetDayPickedCount") return object({{"Result", packetsToday(turn)}});
    if (turn.method == "SendRedPack") {
        refuseUnlessPackets(turn);
        turn.me.pay({"ITEM", GameConfig::RED_POCKET_ITEM_ID, 1});
        turn.me.notes.add("PacketsSent", 1);
        std::vector<std::string> sent = split(turn.me.notes.text("SentPackets"), ",");
        // The third packet of player 7 gets 1000703. The last two digits start again after a
        // hundred, long after the older packets have left the list of five.
        sent.push_back(std::to_string(FROM_PLAYERS + turn.me.id * 100 + turn.me.notes.number("PacketsSent") % 100));
        std::string kept; // the latest five
        // The sizes have no sign, so the subtraction is made only when there are more than five.
        for (size_t i = sent.size() > 5 ? sent.size() - 5 : 0; i < sent.size(); ++i)
            if (!sent[i].empty()) kept += (kept.empty() ? "" : ",") + sent[i];
        turn.me.notes.set("SentPackets", kept);
        return object();
    }
    if (turn.method == "GetPickedRecordList") {
        std::vector<std::vector<std::string>> rows;
        // The parts are stored as number, time, coins and sender, and are put here into the order
        // of the columns; the name of the guild is not kept and stays empty.
        for (const auto& one : pickedBy(turn.me)) rows.push_back({one[3], "", one[2], one[0], one[1]});
        return object({{"Result", table("PlayerName GuildName Pibocoin RedPackId PickOn", rows)}});
    }
    return object(
        {{"Result", table("PlayerId PlayerName FaceIconId Level VipLevel GuildId GuildName GuildRank GuildMode "
                          "RedPackId",
                          packets(turn, turn.method == "GetGuildRecordList"))}});
}

static Json pickRedPacket(Turn& turn)
{
    refuseUnlessPackets(turn);
    if (turn.me.own("Level") < 20) throw Refusal{Refusal::PACKET_LEVEL};
    const std::string number = turn.text("RedPackId");
    const auto isIt = [&](const std::vector<std::string>& picked) { return picked[0] == number; };
    std::vector<std::vector<std::string>> picked = pickedBy(turn.me);
    // The cheap questions about the player himself come first; only then are the packets on offer
    // put together and the accounts searched.
    if (std::ranges::any_of(picked, isIt)) throw Refusal{Refusal::PACKET_TAKEN};
    if (packetsToday(turn) >= GameConfig::GetRedPocketEventCount(turn.me.own("VipLevel")))
        throw Refusal{Refusal::PACKETS_SPENT};
    const auto offered = packets(turn, turn.number("GuildMode") == 1);
    const auto packet = std::ranges::find_if(offered, [&](const auto& one) { return one[9] == number; });
    // The packet must still be on offer in the list the player looked at, and nobody opens his
    // own.
    refuseUnless(packet != offered.end() && (*packet)[0] != std::to_string(turn.me.id));
    // No packet counts its takers. They are found by looking through what each player has opened,
    // so the notes of the accounts are the only record of it.
    const auto takers = std::ranges::count_if(
        turn.realm.players(), [&](const Account* one) { return std::ranges::any_of(pickedBy(*one), isIt); });
    if (takers >= PACKET_SHARES) throw Refusal{Refusal::PACKET_EMPTY};

    // Gives 5 to 20 coins. Player and packet make the seed, so the same player would get the same
    // sum from the same packet.
    const int coins = Random(uint64_t(turn.me.id) * 7919 + uint64_t(turn.number("RedPackId"))).whole(5, 21);
    picked.push_back({number, std::to_string(int64_t(turn.realm.now())), std::to_string(coins), (*packet)[1]});
    std::string kept;
    for (size_t i = picked.size() > 40 ? picked.size() - 40 : 0; i < picked.size(); ++i)
        kept += picked[i][0] + "\t" + picked[i][1] + "\t" + picked[i][2] + "\t" + picked[i][3] + "\n";
    // Must be read before PacketDay is set: on a new day the count of the old one would otherwise
    // pass for today's.
    const int count = packetsToday(turn) + 1;
    turn.me.notes.set("PickedPackets", kept);
    turn.me.notes.set("Packets", count);
    turn.me.notes.set("PacketDay", turn.me.about("PlayerDailyInfo").number("ResetCount"));
    return object({{"Rewards", turn.me.give({{"PIBOCOIN", 0, coins}})}, {"PickCount", count}});
}

// ---- stars: whoever has grown enough of them gets the prizes by mail, as often as the goal allows

static Json starRewards(Turn& turn)
{
    const Json event = turn.realm.activities()["UnitStarReward"];
    std::vector<std::string> records;
    for (const Row& goal :
         rowsOf(event["Settings"], "SettingGroupId", event["Info"]["SettingGroupId"].as<int>().value_or(0))) {
        int count = 0;
        for (const auto& [id, row] : turn.me.rows("PlayerUnitInfo")) {
            const CharInfo* unit = StaticResManager::GetInfoByID<CharInfo>(id);
            // Counts machines of rarity 6 that have a level and at least the stars asked for; one
            // with more stars counts for the lower goals as well.
            count += unit && unit->rare == 6 && row.number("Level") > 0 && row.number("Star") >= goal.number("ReqStar");
        }
        const std::string key = goal.text("ReqStar") + " " + goal.text("ReqQty");
        int given = turn.me.notes.number("Stars" + key);
        // Machines are not used up: each further prize needs ReqQty more in all. With ReqQty 2 and
        // five machines, 2 and 4 are reached but 6 is not, so two prizes are given in all, less
        // those noted before.
        for (; given < goal.number("MaxRewardQty") && count >= (given + 1) * goal.number("ReqQty"); ++given)
            for (const Gift& gift : giftsOf(rowsOf(event["Prizes"], "GroupId", goal.number("PrizeGroupId"))))
                turn.me.post(words("星光闪闪的机甲！", "What stars!"), gift, turn.realm.date());
        turn.me.notes.set("Stars" + key, given);
        records.push_back(goal.text("SettingGroupId") + " " + key + " " + std::to_string(given));
    }
    return object({{"UnitStarRewardRecord", lines("SettingGroupId ReqStar ReqQty RewardedCount", records)}});
}

// ---- for players who come back

// Whether every step of the three lists is claimed. The first column of each list names the step.
static bool hasTakenAll(const Account& me, const Json& all)
{
    const auto isAll = [](const Json& steps, const auto& isTaken) {
        // Row 0 holds the names of the columns. A list without steps counts as taken.
        for (size_t row = 1; row < steps.size(); ++row)
            if (!isTaken(steps[row][0].text())) return false;
        return true;
    };
    // Splits the claimed steps once and hands back a test that keeps them. Without a noted row
    // nothing is claimed.
    const auto isNoted = [&](Feature feature) {
        const Row* record = me.findNoted(feature);
        return [taken = split(record ? record->text("RewardedFlag") : "", ",")](const std::string& step) {
            return std::ranges::count(taken, step) > 0;
        };
    };
    const auto isDone = [&](const std::string& step) {
        const Row* mission = me.find("PlayerOldHandReturnMissionInfo", readNumber<int>(step).value_or(0));
        return mission && mission->number("Rewarded") > 0;
    };
    return isAll(all["DayGift"], isNoted(OLD_HAND_LOGIN)) && isAll(all["Payment"], isNoted(OLD_HAND_PAYMENT)) &&
           isAll(all["MissionGift"], isDone);
}

static Json oldHand(Turn& turn)
{
    Row& status = turn.me.record("PlayerOldHandStatusInfo");
    // Holds for all requests of this kind: once the period is over, nothing can be claimed, not
    // even what was earned in time.
    refuseUnless(!turn.realm.hasCome(status.text("ValidPeriodEndTime")));
    const Json all = turn.realm.welcomeBack();
    if (turn.method == "rewardLogin") {
        refuseUnless(status.number("LoginCount") >= turn.number("LoginDay"));
        turn.me.mark(OLD_HAND_LOGIN, "RewardedFlag", turn.number("LoginDay"));
        return won(turn, giftsOf(rowsOf(all["DayGift"], "LoginDay", turn.number("LoginDay"))));
    }
    if (turn.method == "rewardPayment") {
        // The first row of the group names the sum to be reached; the gifts are taken from all its
        // rows.
        refuseUnless(status.number("PaymentCount") >=
                     rowOf(all["Payment"], "GroupId", turn.number("GroupId")).number("ReqMoney"));
        turn.me.mark(OLD_HAND_PAYMENT, "RewardedFlag", turn.number("GroupId"));
        return won(turn, giftsOf(rowsOf(all["Payment"], "GroupId", turn.number("GroupId"))));
    }
    if (turn.method == "rewardMission") {
        Row& mission = turn.me.row("PlayerOldHandReturnMissionInfo", turn.number("MissionId"));
        // One count is enough for the mission to be done; whether it was already rewarded is asked
        // separately, as that has its own refusal.
        refuseUnless(mission.number("CurCount") > 0);
        refuseUnless(mission.number("Rewarded") == 0, Refusal::TAKEN);
        mission.set("Rewarded", 1);
        return won(turn, giftsOf(rowsOf(all["MissionGift"], "MissionId", turn.number("MissionId"))));
    }
    // Whatever is none of the three claims above ends here, at the gift for having taken
    // everything.
    refuseUnless(hasTakenAll(turn.me, all));
    refuseUnless(status.number("RewardedCompleteGift") == 0, Refusal::TAKEN);
    status.set("RewardedCompleteGift", 1);
    std::vector<Gift> gifts;
    for (int index : {1, 2}) gifts.push_back(giftOf(rowOf(all["CompleteGift"], "Index", index)));
    return won(turn, gifts);
}

// Keys are the service and the method. A star takes in the methods without an entry of their own;
// redPackets has no branch for PickRedPack, so that one relies on its own entry being found first.
const Replies ACTIVITY_REPLIES{
    {"Activity getActivityData", [](Turn& turn) { return activitiesFor(turn.realm, turn.me); }},
    {"Activity buyComboGift", comboGift},
    {"Activity buyEventGift", eventGift},
    {"Activity pickNewbieGift",
     claimFromTable<NewbieGiftInfo>(NEWBIE_GIFT, "ReqLevel", &NewbieGiftInfo::rewardItemArray, LEVEL)},
    {"Activity buyTimedGift", timedGift},
    {"Activity pickDepositGift", depositGift},
    {"Activity unlockDepositGift",
     [](Turn& turn) {
         turn.me.pay({"GOLDCOIN", 0, GameConfig::DEPOSIT_GIFT_COST});
         // This flag is what depositGift asks for before it gives anything.
         turn.me.mark(DEPOSIT_GIFT, "RecordFlag", 1);
         return object();
     }},
    {"Activity pickDayGift", dayGift},
    {"Activity payPickDayGift", dayGift},
    {"Activity pickOnlinePresent", onlinePresent},
    {"Activity pickPibocoinTreasure", treasure},
    {"Activity startLuckyRoulette", spin("LuckyRoulette", "ReqLuckyTicketItemId")},
    {"Activity startSupplyBox", spin("SupplyBox", "ReqTicketItemId")},
    {"Activity getServerRecordSimple",
     [](Turn& turn) {
         return object({{"ServerRecordSimpleInfo", turn.realm.records()}});
     }},
    {"Activity GetUnitStarRewardRecord", starRewards},

    {"Activity rewardCollectEvent", collect},
    {"Activity rewardPermanentLogin",
     claimFromTable<PermanentLoginInfo>(PERMANENT_LOGIN, "Day", &PermanentLoginInfo::rewards,
                                        {"PlayerStatusInfo", "PermanentLoginCount"})},
    {"Activity rewardDailyVipGift", vipGift},

    {"OldHand *", oldHand},
    {"DrawEgg draw", draw},
    {"DrawEgg drawTimedDrawEgg", draw},
    {"RedPack *", redPackets},
    {"RedPack PickRedPack", pickRedPacket},
};
