/*
 * Builds the Json for everything on offer: shops, the item mall, news, the guild war and the
 * activities. Each method is const and makes its sections anew at every call, so their time
 * windows move with the clock and no state is kept between calls. activities() is the sum of the
 * rest: it starts from shops(), adds a section for each event and ends with those of guildWar().
 * Fixed rows go through lines(), one string with spaces between the fields, while rows with
 * computed values or free text go through table(), field by field. In both, the order of the
 * fields must follow the column names.
 */
#include "realm.h"

// What the server offers: shops, activities, news. Laid out as the sections of a sign-in; everything runs for two
// weeks.

// The purse of the house: most prizes are made of these.
static const char* const GOODS = "ResourceType ResourceId Qty";

Json Realm::shops() const
{
    // A std::string, because two plain literals can't be joined with +. This one sits between them
    // and makes the whole column list a string.
    const std::string goods = GOODS;
    // In the DayShop "1 ITEM 3001 10 8000 0 1" reads as Id 1, ten of item 3001, 8000 cash, no
    // Pibocoin, first in order. The other shops have price columns of their own; the last figure
    // in a GuildShop row is the guild level it asks for, so its second offer needs level 3.
    return object({
        {"DayShop", lines("Id " + goods + " CostCash CostPibocoin OrderIndex",
                          {"1 ITEM 3001 10 8000 0 1", "2 ITEM 3016 20 12000 0 2", "3 CHAR_SHARD 1004 10 0 80 3",
                           "4 PILOT_SHARD 2001 10 0 80 4", "5 ENERGY 0 60 0 50 5", "6 ITEM 3033 1 0 100 6"})},
        {"PvpShop", lines("Id " + goods + " CostPvpCoin OrderIndex",
                          {"1 CHAR_SHARD 1005 10 200 1", "2 ITEM 3002 5 100 2", "3 CASH 0 20000 50 3"})},
        {"RankTitleShop", lines("Id " + goods + " CostItemId CostItemCount OrderIndex",
                                {"1 CHAR_SHARD 1006 10 3114 20 1", "2 ITEM 3003 5 3114 10 2"})},
        {"GuildShop", lines("Id " + goods + " CostItemId CostItemCount OrderIndex ReqGuildLevel",
                            {"1 CHAR_SHARD 1007 10 3035 200 1 1", "2 ITEM 3002 5 3035 80 2 3"})},
    });
}

Json Realm::itemmall() const
{
    // Thirteen columns to a row. The pay rows have 0 for both coin prices and a figure under Rmb,
    // ten times the coins they bring: 60 for 600, 980 for 9800. The exchange row is the reverse,
    // 900 Pibocoin for ten of item 3033, with no product and a limit of 5. Names use underscores,
    // since a space would start a new field.
    return lines("Id Type SortOrder ResourceType ResourceId Qty CostPibocoin CostGoldcoin ProductIdentifier Rmb "
                 "EnableDoubleGain Name LimitExchangeCount",
                 {"1 pay 1 GOLDCOIN 0 60 0 0 coins60 600 1 A_handful -1",
                  "2 pay 2 GOLDCOIN 0 300 0 0 coins300 3000 1 A_purse -1",
                  "3 pay 3 GOLDCOIN 0 980 0 0 coins980 9800 1 A_chest -1",
                  "4 monthCard 4 PIBOCOIN 0 300 0 0 month 3000 0 Month_card -1",
                  "5 permanentCard 5 PIBOCOIN 0 600 0 0 permanent 9800 0 Card_for_good 1",
                  "6 exchange 6 ITEM 3033 10 900 0 none 0 0 Ten_tickets 5"});
}

Json Realm::news() const
{
    // Each message carries its own markup: a tag opens with the address of a picture, which url()
    // makes from the path, and closes after the link or the words. The second field is the order
    // of the news.
    return table(
        "Msg OrderIndex",
        {{"灯港的灯塔修好了，今晚照常点亮。\n航线全部恢复，快递员请回到各自的船上。\n[img#" +
              url("/pictures/harbour.png") + "]http://127.0.0.1/harbour[/img]\n顺路的话，带一盏灯给隔壁的月亮。",
          "1"},
         {"去海岚的新航线开通了。\n[url#" + url("/pictures/hailan.png") + "]看看梯田上的风筝[/url]\n风大，抓紧帽子。",
          "2"}});
}

Json Realm::guildWar() const
{
    // The application window closed an hour ago, at the moment the war began, and the war has a
    // day to go. As the hours count from now, the war is under way at every call. The handlers in
    // guild_replies.cpp pick sections by these keys, and activities() copies them all.
    return object({
        {"XServerGuildWarEventDetail", object({{"EventInfo", object({{"Id", 1},
                                                                     {"PlanetGroupId", 1},
                                                                     {"ApplyStartTime", date(-48)},
                                                                     {"ApplyEndTime", date(-1)},
                                                                     {"WarStartTime", date(-1)},
                                                                     {"WarEndTime", date(24)}})}})},
        {"XServerGuildWarPlanetList",
         lines("Id Rank MinBattlePoint MaxBattlePoint RewardGroupId", {"1 1 0 50000 1", "2 2 50000 200000 2"})},
        {"XServerGuildWarRewardGroup",
         object({{"Info", object({{"RewardGroupId", 1}})}, {"RewardList", lines(GOODS, {"PIBOCOIN 0 200"})}})},
        {"XServerGuildWarTeam", team(neighbours()[0])},
    });
}

Json Realm::activities() const
{
    // Taken once, so that all sections of one reply share the same window: from three days ago to
    // 14 * 24 = 336 hours ahead.
    const std::string goods = GOODS, start = date(-72), end = date(14 * 24);
    // A window, a banner, and the fields of its own.
    auto info = [&](const std::string& name, std::initializer_list<std::pair<std::string_view, Json>> own) {
        // The name does double work as title and as picture file: "payment" is shown with
        // /pictures/payment.png.
        Json made = object({{"Title", name},
                            {"Msg", "Two weeks only."},
                            {"StartTime", start},
                            {"EndTime", end},
                            {"ImgUrl", url("/pictures/" + name + ".png")}});
        // The event's own fields follow the common ones, for instance its id, under a key that
        // differs from event to event.
        for (const auto& [key, value] : own) made.add(key, value);
        return made;
    };
    // A ladder of three prizes whose keys are also what they take.
    auto ladder = [&](const std::string& name, const char* id, const std::string& columns,
                      const std::vector<std::string>& keys) {
        // Each prize begins with a space so that it can be put straight behind a key: "2 3000" and
        // " ITEM 3033 1" make "2 3000 ITEM 3033 1", which fits GroupId, ReqMoney and the three
        // GOODS columns. A key must have as many fields as the columns passed with it.
        const char* const PRIZES[] = {" CASH 0 20000", " ITEM 3033 1", " CHAR_SHARD 1008 20"};
        std::vector<std::string> rows;
        // The remainder starts the prizes over after the third, so a ladder of any length stays
        // within the array. One of two keys simply never gets to the CHAR_SHARD.
        for (size_t step = 0; step < keys.size(); ++step) rows.push_back(keys[step] + PRIZES[step % 3]);
        return object({{"Info", info(name, {{id, 1}})}, {"Prizes", lines(columns + " " + goods, rows)}});
    };

    // The shops are the base object, and each section below becomes another key at the same level.
    Json all = shops();
    auto add = [&](const char* name, const Json& section) { all.add(name, section); };
    // One row for each of seven days. VipLevelDouble is 0 on the fourth and sixth day and a level
    // on the others: the third day has 30 PIBOCOIN and level 3.
    add("DayGift", lines("Id Day VipLevelDouble " + goods,
                         {"1 1 1 CASH 0 5000", "2 2 2 ITEM 3001 10", "3 3 3 PIBOCOIN 0 30", "4 4 0 ITEM 3016 10",
                          "5 5 5 CHAR_SHARD 1004 10", "6 6 0 ENERGY 0 60", "7 7 6 ITEM 3033 1"}));
    // ExtraDropGroupId 1 points to the rows of group 1 in EventStageDrop just below.
    add("EventStage", table("EventStageId StartTime EndTime ExtraDropGroupId", {{"10101", start, end, "1"}}));
    add("EventStageDrop", lines("GroupId " + goods, {"1 PIBOCOIN 0 5"}));
    // The bag is tied to EventGiftItem by two group ids: MayGetItemGroupId 1 has the two ITEM rows
    // there, MustGetItemGroupId 2 the CASH row. It shows a price of 300 and costs 100.
    add("EventGift",
        table("EventGiftId EventGiftName StartTime EndTime LogoURL ShowPiboCost RealPiboCost MayGetItemCount "
              "MayGetItemGroupId MustGetItemGroupId",
              {{"1", "Courier's bag", start, end, url("/pictures/logo-bag.png"), "300", "100", "2", "1", "2"}}));
    add("EventGiftItem", lines("ItemGroupId " + goods, {"1 ITEM 3002 5", "1 ITEM 3003 3", "2 CASH 0 30000"}));
    // The message has spaces in it, so it has to go through table() as a field of its own.
    add("Announcement",
        table("Id StartTime Msg LoopEveryMinutes", {{"1", start, "灯还亮着。The lights are on.", "10"}}));
    add("StarWarShop",
        object({{"Info", object({{"StarWarShopGroupId", 1}, {"StartTime", start}, {"EndTime", end}})},
                {"ItemList", lines("Id " + goods + " CostItemId CostItemCount OrderIndex LimitIcon",
                                   {"1 CHAR_SHARD 1009 10 3034 50 1 0", "2 CASH 0 50000 3034 20 2 1"})}}));
    // The file name begins with "logo", which is how paint() in pictures.cpp tells the small
    // square from a banner.
    add("EventDrawEgg",
        table("DrawEggEventId StartTime EndTime LogoURL", {{"1", start, end, url("/pictures/logo-draw.png")}}));
    // The steps 600, 3000 and 9800 are the same figures as the Rmb prices of the item mall, so a
    // price changed there should be looked at here as well.
    add("AccumulatePayment",
        ladder("payment", "AccumulatePaymentId", "GroupId ReqMoney", {"1 600", "2 3000", "3 9800"}));
    add("DailyPayment", ladder("payment-today", "DailyPaymentId", "GroupId ReqMoney", {"1 600", "2 3000"}));
    add("AccumulatePibocoinUsage",
        ladder("spending", "AccumulatePibocoinUsageId", "GroupId ReqPibocoinUsage", {"1 100", "2 1000", "3 5000"}));
    add("DailyPibocoinUsage",
        ladder("spending-today", "DailyPibocoinUsageId", "GroupId ReqPibocoinUsage", {"1 50", "2 300"}));
    // A key of one field: the login day is both the name of the step and what it asks for.
    add("AccumulateLogin", ladder("days", "AccumulateLoginId", "LoginDay", {"1", "3", "7"}));
    add("DayFirstRecharge", ladder("first-payment", "DayFirstRechargeId", "Id", {"1", "2"}));
    // GroupId itself holds the amount here, 600 or 3000, with no second column for it as in the
    // ladders above.
    add("DaySingleRecharge", ladder("single-payment", "DaySingleRechargeId", "GroupId", {"600", "3000"}));
    // Kept in a variable because Record has to stand beside Info and Prizes before the section is
    // added.
    Json days = ladder("days-of-payment", "DayContinueRechargeId", "ContinueDays", {"2", "5"});
    days.add("Record", object({{"LastMaxContinueDays", 0}, {"CurContinueDays", 0}}));
    add("DayContinueRecharge", days);
    add("EnergyPurchase", ladder("energy", "EnergyPurchaseId", "GroupId", {"1", "3", "5"}));
    add("ActPibocoinDrawEgg", ladder("draws", "ActPibocoinDrawEggId", "GroupId", {"10", "50"}));
    Json stages = ladder("stages", "DailyStageId", "GroupId", {"1", "2"});
    // The GroupId in each row is a key of the ladder: prize 1 goes with StageId 0 and a Counter of
    // 3, prize 2 with StageId 1 and the same Counter.
    stages.add("Missions", lines("GroupId StageId Counter", {"1 0 3", "2 1 3"}));
    add("DailyStage", stages);
    add("DailyCashUsage", ladder("cash", "DailyCashUsageId", "GroupId", {"50000", "200000"}));

    // StageId 10101 is also the stage of EventStage, FactionWar, CoopBattleEvent and
    // XServerBossEvent. The two reward lists differ in their first column, AccDamage in one and
    // HighDamage in the other.
    add("SpecialEventStage",
        object({{"SpecialEventTime", object({{"Id", 1}, {"StartTime", start}, {"EndTime", end}})},
                {"SpecialEventSetting", object({{"Name", "The long night"},
                                                {"DescURL", url("/pictures/night.png")},
                                                {"DescText", "How far can you go?"},
                                                {"StageId", "10101"}})},
                {"BonusUnitGroup", lines("CharInfoId BonusDamage", {"1003 20", "1004 10"})},
                {"AccDamageRewardGroup", lines("AccDamage " + goods, {"10000 CASH 0 10000", "100000 ITEM 3033 1"})},
                {"HighDamageRewardGroup", lines("HighDamage " + goods, {"5000 CASH 0 5000"})}}));
    // The single time slot, 00:00 to 23:59, covers the day, so only StartTime and EndTime of the
    // season set a limit.
    add("WorldBossDetail",
        object({{"SeasonDetail", object({{"Id", 1},
                                         {"StartTime", start},
                                         {"EndTime", end},
                                         {"BonusScoreUnitGroup", lines("CharInfoId BonusScore", {"1003 20"})}})},
                {"TimeSlotDetail", lines("StartTime EndTime", {"00:00 23:59"})}}));
    // The probabilities add up to 100: 50, 30, 15 and 5. The ticket, item 3033, is the one sold in
    // the DayShop and, ten at a time, in the item mall.
    add("LuckyRoulette", object({{"Info", info("roulette", {{"Id", 1}, {"ReqLuckyTicketItemId", 3033}})},
                                 {"Prizes", lines("Id GroupId Probability " + goods,
                                                  {"1 1 50 CASH 0 5000", "2 1 30 ITEM 3001 10", "3 1 15 PIBOCOIN 0 50",
                                                   "4 1 5 CHAR_SHARD 1010 10"})}}));
    add("SupplyBox", object({{"Info", info("supplies", {{"SupplyBoxId", 1}, {"ReqTicketItemId", 3033}})},
                             {"Prizes", lines("Id " + goods, {"1 CASH 0 5000", "2 ITEM 3002 3", "3 PIBOCOIN 0 30"})}}));
    add("EventCenter",
        table("Id ActivityType Title Msg StartTime EndTime ImgUrl",
              {{"1", "EventCollect", "Lost parcels", "Bring them back.", start, end, url("/pictures/parcels.png")},
               {"2", "EventPibocoinTreasure", "A sunken chest", "Dive for it.", start, end, url("/pictures/chest.png")},
               {"3", "EventRedPack", "Red packets", "For everybody.", start, end, url("/pictures/packets.png")}}));
    // The keys are ActivityType names from EventCenter and must be spelled alike. Each price of
    // the treasure has two outcomes, one below and one above it: 100 brings 90 or 150, 500 brings
    // 450 or 800.
    add("EventCenterExtra", object({{"EventCollect", lines("Id GroupId Type RewardLimitCount " + goods,
                                                           {"1 1 Collect 5 ITEM 3001 5", "2 1 Reward 5 CASH 0 20000"})},
                                    {"EventPibocoinTreasure", lines("RequirePibocoin RewardPibocoin",
                                                                    {"100 90", "100 150", "500 450", "500 800"})}}));
    // ComboGiftId 1 ties the three parts together. Its two rows in Prizes belong to one gift, and
    // Records has 12 sold on the server and none to the player, who may buy 3.
    add("ComboGift",
        object(
            {{"Infos", table("ComboGiftId StartTime EndTime ImgUrl PlayerLimitBuyQty ShowPibocoinCost RealPibocoinCost",
                             {{"1", start, end, url("/pictures/combo.png"), "3", "500", "200"}})},
             {"Prizes", lines("ComboGiftId " + goods, {"1 ITEM 3033 2", "1 CASH 0 50000"})},
             {"Records", lines("ComboGiftId ServerBuyQty PlayerBuyQty PlayerBuyQtyDaily", {"1 12 0 0"})}}));
    // Two links in a chain: SettingGroupId leads from Info to Settings, and PrizeGroupId from
    // there to Prizes. "1 2 3 1 1" asks for three units of two stars and leads to prize group 1,
    // the 30000 CASH, once.
    add("UnitStarReward", object({{"Info", info("stars", {{"UnitStarRewardId", 1}, {"SettingGroupId", 1}})},
                                  {"Settings", lines("SettingGroupId ReqStar ReqQty PrizeGroupId MaxRewardQty",
                                                     {"1 2 3 1 1", "1 3 3 2 1"})},
                                  {"Prizes", lines("GroupId " + goods, {"1 CASH 0 30000", "2 ITEM 3033 2"})}}));
    // PrepareTime equals StartTime, so there is no stretch of preparation and the war is open from
    // the first. The next one prepares when this one ends.
    add("FactionWar", object({{"Id", 1},
                              {"PrepareTime", start},
                              {"StartTime", start},
                              {"EndTime", end},
                              {"StageIdA", 10101},
                              {"StageIdB", 10102},
                              {"NextPrepareTime", end}}));
    // Beside the two weeks of the event there is a window for today, from an hour ago to eight
    // hours ahead, which again is open at every call.
    add("CoopBattleEvent", object({{"Id", 1},
                                   {"StageId", 10101},
                                   {"EventStartTime", start},
                                   {"EventEndTime", end},
                                   {"TodayStartTime", date(-1)},
                                   {"TodayEndTime", date(8)},
                                   {"ImgUrl", url("/pictures/together.png")},
                                   {"ServerIP", "127.0.0.1"},
                                   {"TCPPort", 8781},
                                   {"UDPPort", 8782},
                                   {"BonusUnitGroup", lines("CharInfoId BonusDamage", {"1003 20"})},
                                   {"PrizeDisplay", lines("ResourceType ResourceId", {"CASH 0"})}}));
    // DieTime equals EndTime, so the boss lives as long as the event. The solo ranks 1 to 1 and 2
    // to 10 meet without a gap or an overlap.
    add("XServerBossEvent",
        object(
            {{"EventInfo", object({{"Id", 1},
                                   {"StartTime", start},
                                   {"DieTime", end},
                                   {"EndTime", end},
                                   {"Name", "The Hush"},
                                   {"StageId", 10101}})},
             {"DropRewardDetail", lines(goods, {"CASH 0 1000"})},
             {"SoloRankRewardGroup", lines("RankFrom RankTo " + goods, {"1 1 PIBOCOIN 0 500", "2 10 PIBOCOIN 0 100"})},
             {"GuildRankRewardGroup", lines("RankFrom RankTo " + goods, {"1 1 PIBOCOIN 0 300"})}}));
    // The last two fields name groups in Bonus: group 1 rewards the player's own 10 draws, group 2
    // the 1000 draws of the whole server.
    add("TimedDrawEgg",
        object({{"Infos", table("TimedDrawEggId StartTime EndTime ImgUrl PromoteCharInfoId PlayerDrawCountBonusGroupId "
                                "ServerDrawCountBonusGroupId",
                                {{"1", start, end, url("/pictures/hour.png"), "1010", "1", "2"}})},
                {"Bonus", lines("GroupId DrawCount " + goods, {"1 10 CASH 0 20000", "2 1000 PIBOCOIN 0 50"})}}));
    // Built once and then copied key by key, so the sections of the war stand at the top level of
    // the reply like all others.
    const Json war = guildWar();
    for (size_t i = 0; i < war.size(); ++i) all.add(war.key(i), war[i]);
    return all;
}
