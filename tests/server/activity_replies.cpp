/*
 * Answers the requests for shops, prizes, draws, payments and events, which ACTIVITY_REPLIES lists
 * by service and method name. Most offers are tables from the realm whose first row names the
 * columns: rowsOf picks the rows with the wanted id, and give turns them into gifts for the player
 * or refuses with 503 when there are none. Handlers that differ only in names and numbers are made
 * by functions such as buy, claim and exchange, which return a lambda holding their arguments.
 * Payments, marks and gifts act on turn.me one after another, so their order decides what a
 * refusal leaves undone.
 */
#include "game/tables/gift_info.h"
#include "game/tables/static_res_manager.h"
#include "replies.h"

// ---- what a row of an offer gives

static std::vector<std::string> columnsOf(const Json& table)
{
    // Row 0 of a table holds the column names, so a table needs that row even when it offers
    // nothing.
    std::vector<std::string> columns;
    for (const Json& name : table[0]) columns.push_back(name.text());
    return columns;
}

// The rows of a table whose column has this value.
static std::vector<Row> rowsOf(const Json& table, const std::string& column, int value)
{
    std::vector<Row> found;
    const std::vector<std::string> columns = columnsOf(table);
    // Starts at 1 because row 0 is the header. Cells are matched to names by position alone: under
    // the header Id, Qty the row 4, 10 becomes Id=4 and Qty=10. Several rows may match, and they
    // come back in table order.
    for (size_t place = 1; place < table.size(); ++place) {
        Row row;
        for (size_t cell = 0; cell < columns.size(); ++cell) row.set(columns[cell], table[place][cell].text());
        if (row.number(column) == value) found.push_back(row);
    }
    return found;
}

// The rows must carry the columns ResourceType, ResourceId and Qty. An empty list means that the
// id matched nothing; the refusal comes before the player gets anything, so callers may pass on
// what rowsOf found without a check of their own.
static Json give(Turn& turn, const std::vector<Row>& rows)
{
    if (rows.empty()) throw Refusal{503}; // not on offer
    std::vector<Gift> gifts;
    for (const Row& row : rows)
        gifts.push_back({row.text("ResourceType"), row.number("ResourceId"), row.number("Qty")});
    return turn.me.give(gifts);
}

// ---- shops

static Reply buy(const char* shop, const char* record)
{
    // The lambda copies the pointers shop and record, not the text behind them, so both must
    // outlive the reply table, as string literals do. The same holds for the other functions here
    // that return a lambda.
    return [=](Turn& turn) {
        const Json all = turn.realm.activities();
        const Json section = all[shop];
        // A shop's section is either the item table itself or an object that holds it under
        // ItemList.
        const std::vector<Row> rows =
            rowsOf(section.isArray() ? section : section["ItemList"], "Id", turn.number("ShopId"));
        // The price is read from the first row alone, though give hands out every row with this
        // Id, so rows that share an Id form one bundle at one price. Without a row nothing is
        // paid, and give refuses below.
        if (!rows.empty()) {
            turn.me.pay("Cash", rows[0].number("CostCash"));
            turn.me.pay("Pibocoin", rows[0].number("CostPibocoin"));
        }
        const Json bought = give(turn, rows);
        // The bought ids are kept as text joined by commas: an empty record becomes "3", and after
        // item 7 it is "3,7". This runs only once give has succeeded, so a refused purchase isn't
        // noted.
        Row& today = turn.me.record("PlayerDailyInfo");
        today.set(record,
                  today.text(record) + (today.text(record).empty() ? "" : ",") + std::to_string(turn.number("ShopId")));
        return object({{"Resources", bought}});
    };
}

static Reply refresh(const char* record)
{
    return [=](Turn& turn) {
        // Only a refresh flagged as paid costs the 20 Pibocoin. Clearing the record forgets what
        // buy has noted in it.
        if (turn.data["IsPayRefresh"].flag()) turn.me.pay("Pibocoin", 20);
        turn.me.record("PlayerDailyInfo").set(record, "");
        return turn.realm.shops();
    };
}

// ---- claims: the prize of the key that the player names, once

static Reply claim(const char* section, const char* key, int feature, const char* field = nullptr)
{
    return [=](Turn& turn) {
        // A field is needed where the request and the table use different names:
        // rewardDayFirstRecharge sends DayFirstRechargeId, which is looked up in the column Id.
        // Otherwise key serves for both.
        const int step = turn.number(field ? field : key);
        const std::vector<Row> prizes = rowsOf(turn.realm.activities()[section]["Prizes"], key, step);
        // give would refuse as well, but only after the mark below; testing here keeps an unknown
        // step from being marked as rewarded.
        if (prizes.empty()) throw Refusal{503};
        // The mark comes before the gifts, so nothing is handed out if it throws.
        turn.me.mark(feature, "RewardedFlag", step);
        return object({{"Resources", give(turn, prizes)}});
    };
}

template<class Info>
static Reply claimFromTable(int feature, const char* field, auto rewards)
{
    // Info chooses the static table, and rewards is a pointer to the member of Info that lists the
    // prizes. That lets one body serve tables whose prize member has another name, such as
    // VIPInfo::dailyRewardItemArray.
    return [=](Turn& turn) {
        const auto* info = StaticResManager::GetInfoByID<Info>(turn.number(field));
        if (!info) throw Refusal{503};
        turn.me.mark(feature, "RewardedFlag", turn.number(field));
        return object({{"Resources", turn.me.give(giftsOf(info->*rewards))}});
    };
}

static Json timedGift(Turn& turn)
{
    const auto* gift = StaticResManager::GetInfoByID<TimedGiftInfo>(turn.number("ReqLevel"));
    // Adds a price to the plain claim. A level without a row costs nothing here, and
    // claimFromTable then refuses it.
    if (gift) turn.me.pay("Pibocoin", gift->piboCost);
    return claimFromTable<TimedGiftInfo>(6, "ReqLevel", &TimedGiftInfo::rewardItemArray)(turn);
}

// Serves both pickDayGift and payPickDayGift. Day is held within 1 to 7, so 0 gives the prize of
// day 1 and 9 that of day 7.
static Json dayGift(Turn& turn)
{
    Row& status = turn.me.record("PlayerStatusInfo");
    status.add("DayGiftPickCount", 1);
    status.set("DayGiftPickDate", turn.realm.date());
    return object({{"Reward", give(turn, rowsOf(turn.realm.activities()["DayGift"], "Day",
                                                std::clamp(turn.number("Day"), 1, 7)))}});
}

// ---- draws. Everybody draws the same, in turn.

static Json draw(Turn& turn)
{
    static const std::vector<Gift> EGGS{
        {"CHAR_SHARD", 1011, 10}, {"ITEM", 3001, 5}, {"CASH", 0, 2000}, {"CHAR", 1012, 1}, {"PILOT_SHARD", 2004, 10}};
    // Price and tickets use the clamped count, never the number as sent. Three draws cost 30000
    // Cash with the DrawType cash, 150 Pibocoin with another type, or three of item 3033 as
    // tickets. The ticket flag is tested first, so it wins over IsFreeDraw.
    const int count = std::clamp(turn.number("DrawCount"), 1, 10);
    if (turn.data["IsTicketDraw"].flag())
        turn.me.row("PlayerItemInfo", 3033).add("Qty", -count);
    else if (!turn.data["IsFreeDraw"].flag())
        turn.me.pay(turn.text("DrawType") == "cash" ? "Cash" : "Pibocoin",
                    count * (turn.text("DrawType") == "cash" ? 10000 : 50));
    std::vector<Gift> drawn;
    // The player's Cash decides where in EGGS the draw starts, and each further egg is the next
    // one, going round at the end. With 20003 Cash, three eggs are places 3, 4 and 0. The gifts
    // are given after the loop, so Cash stays the same while it runs.
    for (int egg = 0; egg < count; ++egg) drawn.push_back(EGGS[size_t(egg + turn.me.own("Cash")) % EGGS.size()]);
    return object({{"Resources", turn.me.give(drawn)}});
}

static Reply spin(const char* section)
{
    return [=](Turn& turn) {
        // Takes one of item 3033, as a ticket draw does. The prize is the row with Id 2 each time,
        // and PrizeInfo repeats that 2, so the two have to be changed together.
        turn.me.row("PlayerItemInfo", 3033).add("Qty", -1);
        const std::vector<Row> prize = rowsOf(turn.realm.activities()[section]["Prizes"], "Id", 2);
        return object({{"Resources", give(turn, prize)},
                       {"PrizeInfo", object({{"PrizeId", 2}, {"PrizeLevel", 1}, {"PrizeMultiplier", 1}})}});
    };
}

static Json comboGift(Turn& turn)
{
    const Json gifts = turn.realm.activities()["ComboGift"];
    const int id = turn.number("ComboGiftId");
    // give comes first because it refuses an unknown id, so the 200 Pibocoin aren't asked for a
    // gift that isn't there. The price and the quantities in the record are the same for every id.
    const Json bought = give(turn, rowsOf(gifts["Prizes"], "ComboGiftId", id));
    turn.me.pay("Pibocoin", 200);
    return object(
        {{"Resources", bought},
         {"ComboGiftRecord",
          object({{"ComboGiftId", id}, {"ServerBuyQty", 13}, {"PlayerBuyQty", 1}, {"PlayerBuyQtyDaily", 1}})}});
}

// ---- red packets

static Json redPackets(Turn& turn)
{
    // A method that none of these tests names falls through to the list of packets at the end,
    // where GuildMode is 1 for GetGuildRecordList and 0 otherwise.
    if (turn.method == "SendRedPack") return object();
    if (turn.method == "GetDayPickedCount") return object({{"Result", 1}});
    if (turn.method == "GetPickedRecordList")
        return object({{"Result", table("PlayerName GuildName Pibocoin RedPackId PickOn",
                                        {{"Tasu", "", "8", "3", std::to_string(int64_t(turn.realm.now()))}})}});
    return object({{"Result", lines("PlayerId PlayerName FaceIconId Level VipLevel GuildMode RedPackId",
                                    {"7 Korrin 1003 40 8 " +
                                     std::string(turn.method == "GetGuildRecordList" ? "1" : "0") + " 4"})}});
}

// ---- money

static Json order(Turn& turn)
{
    // The order id carries the item in front of the time: item 12 at 1700000000 gives
    // "12-1700000000". paid depends on this form to find the item again.
    return object(
        {{"OrderId", std::to_string(turn.number("ItemmallId")) + "-" + std::to_string(int64_t(turn.realm.now()))},
         {"PurchasedNeedValidate", 1},
         {"OrderExtraData", ""}});
}

static Json paid(Turn& turn)
{
    const std::string order = turn.text("OrderId");
    // Reads the part before the first dash, 12 from "12-1700000000". Without a dash, find returns
    // npos and the whole text is read. What isn't a number counts as item 0, which give refuses
    // unless the table has such a row.
    const std::vector<Row> rows =
        rowsOf(turn.realm.itemmall(), "Id", readNumber<int>(order.substr(0, order.find('-'))).value_or(0));
    return object({{"Rewards", give(turn, rows)}});
}

static Json exchangeItemmall(Turn& turn)
{
    const int id = turn.number("ItemmallId");
    const std::vector<Row> rows = rowsOf(turn.realm.itemmall(), "Id", id);
    if (!rows.empty()) turn.me.pay("Pibocoin", rows[0].number("CostPibocoin"));
    // give refuses an unknown id before the line below asks for its record, so no purchase is
    // counted for an item that isn't on offer.
    const Json won = give(turn, rows);
    turn.me.row("ItemmallRecord", id).add("PurchasedCount", 1);
    return object({{"Rewards", won}});
}

static Reply exchange(const char* pay, int price, const char* type, int id, int qty)
{
    return [=](Turn& turn) {
        // A count of 0 or less is taken as 1. Price and quantity grow together: piboCoinToCash
        // with a count of 3 takes 30 Pibocoin and gives 30000 CASH.
        const int count = std::max(turn.number("ExchangeCount"), 1);
        turn.me.pay(pay, price * count);
        return object({{"Resources", turn.me.give({{type, id, qty * count}})}});
    };
}

static Json oldHand(Turn& turn) { return object({{"Resources", turn.me.give({{"PIBOCOIN", 0, 30}})}}); }

// ---- events

static Json startEvent(Turn& turn)
{
    // The record id goes out as text and comes back as BattleRecordId in finishEvent.
    return object({{"BattleRecordId", std::to_string(turn.realm.openBattle(turn.me))}, {"StageId", 10101}});
}

static Json finishEvent(Turn& turn)
{
    // An id that can't be read as a 32-bit number becomes 0 for closeBattle. The damage, wave,
    // occupy and rank figures below go back as they came; the score and the reward are fixed.
    turn.realm.closeBattle(turn.me, turn.data["BattleRecordId"].as<uint32_t>().value_or(0));
    return object({{"ScoreGain", 100},
                   {"DamageDeal", turn.number("TotalDamage")},
                   {"WaveCount", turn.number("WaveCount")},
                   {"OccupyCount", turn.number("OccupyCount")},
                   {"CoopRank", turn.number("CoopRank")},
                   {"RewardItemArray", turn.me.give({{"CASH", 0, 3000}})}});
}

// The number passed to claim, claimFromTable or mark tells the features apart, so each kind of
// prize needs one of its own; otherwise claiming one would mark another. Feature 5 appears twice,
// with RewardedFlag for picking and RecordFlag for unlocking.
const Replies ACTIVITY_REPLIES{
    {"Activity getActivityData", [](Turn& turn) { return turn.realm.activities(); }},
    {"Activity buyDayShop", buy("DayShop", "DayShopRecord")},
    {"Activity buyGuildShop", buy("GuildShop", "GuildShopRecord")},
    {"Activity buyStarWarShop", buy("StarWarShop", "StarWarShopRecord")},
    {"Activity buyPvpShop", buy("PvpShop", "PvpShopRecord")},
    {"Activity buyRankTitleShop", buy("RankTitleShop", "RankTitleShopRecord")},
    {"Activity refreshDayShopData", refresh("DayShopRecord")},
    {"Activity refreshGuildShopData", refresh("GuildShopRecord")},
    {"Activity refreshPvpShopData", refresh("PvpShopRecord")},
    {"Activity refreshRankTitleShopData", refresh("RankTitleShopRecord")},
    {"Activity buyComboGift", comboGift},
    {"Activity buyEventGift",
     [](Turn& turn) {
         return object({{"Resources", give(turn, rowsOf(turn.realm.activities()["EventGiftItem"], "ItemGroupId", 1))}});
     }},
    {"Activity pickNewbieGift", claimFromTable<NewbieGiftInfo>(2, "ReqLevel", &NewbieGiftInfo::rewardItemArray)},
    {"Activity buyTimedGift", timedGift},
    {"Activity pickDepositGift", claimFromTable<DepositGiftInfo>(5, "ReqLevel", &DepositGiftInfo::rewardItemArray)},
    {"Activity unlockDepositGift",
     [](Turn& turn) {
         turn.me.pay("Pibocoin", 1000);
         turn.me.mark(5, "RecordFlag", 1);
         return object();
     }},
    {"Activity pickDayGift", dayGift},
    {"Activity payPickDayGift", dayGift},
    {"Activity pickOnlinePresent",
     [](Turn& turn) {
         // date counts in hours from now, so the next present is due in half an hour.
         turn.me.record("PlayerDailyInfo").set("OnlinePresentNextTime", turn.realm.date(0.5));
         return object({{"Resources", turn.me.give({{"CASH", 0, 2000}})}});
     }},
    {"Activity pickPibocoinTreasure",
     [](Turn& turn) {
         turn.me.pay("Pibocoin", turn.number("RequirePibocoin"));
         turn.me.mark(15, "RewardedFlag", turn.number("RequirePibocoin"));
         // The product is made before the division, so 100 paid bring 150 and 101 bring 151.
         return object({{"Resources", turn.me.give({{"PIBOCOIN", 0, turn.number("RequirePibocoin") * 3 / 2}})}});
     }},
    {"Activity startLuckyRoulette", spin("LuckyRoulette")},
    {"Activity startSupplyBox", spin("SupplyBox")},
    {"Activity getServerRecordSimple",
     [](Turn&) {
         return object({{"ServerRecordSimpleInfo", lines("RecordId RecordCounter", {"1 420"})}});
     }},
    {"Activity GetUnitStarRewardRecord",
     [](Turn&) {
         return object({{"UnitStarRewardRecord", lines("SettingGroupId ReqStar ReqQty RewardedCount", {"1 2 3 0"})}});
     }},

    {"Activity rewardAccumulatePayment", claim("AccumulatePayment", "GroupId", 7)},
    {"Activity rewardDailyPayment", claim("DailyPayment", "GroupId", 8)},
    {"Activity rewardAccumulatePibocoinUsage", claim("AccumulatePibocoinUsage", "GroupId", 9)},
    {"Activity rewardDailyPibocoinUsage", claim("DailyPibocoinUsage", "GroupId", 10)},
    {"Activity rewardAccumulateLogin", claim("AccumulateLogin", "LoginDay", 13)},
    {"Activity rewardCollectEvent",
     [](Turn& turn) {
         // Packs the group into the bits from 16 up and a 1 below them, since the shift binds
         // tighter than the |: group 3 is marked as 196609.
         turn.me.mark(14, "RewardedFlag", turn.number("GroupId") << 16 | 1);
         return object({{"Resources", turn.me.give({{"CASH", 0, 20000}})}});
     }},
    {"Activity rewardPermanentLogin", claimFromTable<PermanentLoginInfo>(16, "Day", &PermanentLoginInfo::rewards)},
    {"Activity rewardDayFirstRecharge", claim("DayFirstRecharge", "Id", 19, "DayFirstRechargeId")},
    {"Activity rewardDaySingleRecharge", claim("DaySingleRecharge", "GroupId", 20)},
    {"Activity rewardDayContinueRecharge", claim("DayContinueRecharge", "ContinueDays", 21)},
    {"Activity rewardDailyVipGift", claimFromTable<VIPInfo>(22, "VipLevel", &VIPInfo::dailyRewardItemArray)},
    {"Activity rewardEnergyPurchase", claim("EnergyPurchase", "GroupId", 23)},
    {"Activity rewardActPibocoinDrawEgg", claim("ActPibocoinDrawEgg", "GroupId", 24)},
    {"Activity rewardDailyStage", claim("DailyStage", "GroupId", 25)},
    {"Activity rewardDailyCashUsage", claim("DailyCashUsage", "GroupId", 26)},

    {"Activity GetCoopStageDetail",
     [](Turn& turn) {
         return object({{"CoopBattleEvent", turn.realm.activities()["CoopBattleEvent"]}});
     }},
    {"Activity startCoopStage", startEvent},
    {"Activity CoopRevive",
     [](Turn& turn) {
         turn.me.pay("Pibocoin", 50);
         return object();
     }},
    {"Activity FinishCoopFight", finishEvent},
    {"Activity StartSpecialEventStageBattle", startEvent},
    {"Activity StartSpecialEventStageBattleAuto",
     [](Turn&) {
         return object({{"ScoreGain", 80}});
     }},
    {"Activity FinishSpecialEventStageBattle", finishEvent},

    {"OldHand rewardLogin", oldHand},
    {"OldHand rewardMission", oldHand},
    {"OldHand rewardPayment", oldHand},
    {"OldHand rewardCompleteGift", oldHand},
    {"DrawEgg draw", draw},
    {"DrawEgg drawTimedDrawEgg", draw},
    {"RedPack *", redPackets},
    {"RedPack PickRedPack",
     [](Turn& turn) {
         // redPackets has no branch for this method and would answer it with the list of packets,
         // hence an entry of its own.
         return object({{"Rewards", turn.me.give({{"PIBOCOIN", 0, 8}})}, {"PickCount", 2}});
     }},

    {"Itemmall getItemmallData",
     [](Turn& turn) {
         return object({{"ItemmallInfo", turn.realm.itemmall()}});
     }},
    {"Itemmall orderPayment", order},
    {"Itemmall validatePayment", paid},
    {"Itemmall checkPayment", nothing},
    {"Itemmall applePayValidate",
     [](Turn& turn) {
         return object({{"FinishedTransactionIds", list({turn.text("Receipt")})},
                        {"Rewards", turn.me.give({{"GOLDCOIN", 0, 60}})}});
     }},
    {"Itemmall exchangeItemmall", exchangeItemmall},
    {"PiboExchange piboCoinToCash", exchange("Pibocoin", 10, "CASH", 0, 10000)},
    {"PiboExchange piboCoinToEnergy", exchange("Pibocoin", 50, "ENERGY", 0, 60)},
    {"PiboExchange piboCoinToSpeaker", exchange("Pibocoin", 10, "ITEM", 3031, 1)},
    {"PiboExchange goldCoinToPiboCoin", exchange("Goldcoin", 1, "PIBOCOIN", 0, 1)},
    {"PiboExchange piboCoinToEventEnergy", exchange("Pibocoin", 20, "EVENT_ENERGY", 0, 1)},
    {"PiboExchange piboCoinToWorldBossEnergy", exchange("Pibocoin", 10, "WORLDBOSS_ENERGY", 0, 1)},
    {"PiboExchange piboCoinToFactionWarEnergy", exchange("Pibocoin", 10, "CASH", 0, 0)},
    {"PiboExchange piboCoinToCoopPlayCount", exchange("Pibocoin", 50, "CASH", 0, 0)},
};
