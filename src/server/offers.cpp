/*
 * Builds the tables that a game is shown: the mall, news, guild battles, gifts for returning
 * players and activities. Realm::activities ties most of it together: it makes one Activity with a
 * wide window and hands it to the add functions, which put their sections into the same Json.
 * Where an event has seasons, Activity::during trades that window for the one of the timetable and
 * sets the season, which in turn picks prizes and machines. Goods are mostly written as text rows
 * with a space between the values, in the order of the column names before them, so a row and its
 * header must change together.
 */
#include "contests.h"
#include "engine/data/date.h"
#include "game/core/config/game_config.h"
#include "game/tables/item_info.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"
#include "guild_life.h"
#include "realm.h"
#include "timetable.h"

// What the server offers: shops, activities, news. Laid out as the sections of a sign-in. Events of the event centre
// have their seasons in the timetable, everything else runs for two weeks. Enough of each that a page is full and its
// list moves.

static const std::string GOODS = "ResourceType ResourceId Qty";

// The stages of a kind, in the order of the table.
static std::vector<int> stagesOf(StageType type)
{
    // Empty when the table has no stage of this kind. Callers have to allow for that: stageOf
    // answers 0, and eventStages limits how many it cuts off the end.
    std::vector<int> ids;
    for (const Ref<StageInfo>& stage : StaticResManager::GetInfoList<StageInfo>())
        if (stage->stageType == type) ids.push_back(stage->stageId);
    return ids;
}

// The place counts from 0. With two stages of a kind, place 1 gives the second and place 2 gives
// 0, which stands for no stage.
int Realm::stageOf(StageType type, size_t place)
{
    const std::vector<int> ids = stagesOf(type);
    return place < ids.size() ? ids[place] : 0;
}

// Rows that begin with their place: "1 ITEM 3001 ...".
static std::vector<std::string> numbered(const std::vector<std::string>& rows, int first = 1)
{
    // The numbers come from the order of the rows alone. A row put in the middle of a list moves
    // the ids of all rows after it, so add new goods at the end if their ids should stay.
    std::vector<std::string> made;
    for (const std::string& row : rows) made.push_back(std::to_string(first++) + " " + row);
    return made;
}

// Prizes for ranks 1 to 50, two rows for each band of ranks: Pibocoins and the given thing. The
// first rank gets best and most, the others a fraction of them. Lower ranks have no row.
Json Realm::prizes(int best, const std::string& thing, int most) const
{
    // Without an amount of its own, the thing comes to 200 for each Pibocoin. With best 300 that
    // is 60000 for the first rank; ranks 4 to 10 have share 5 and get 60 coins and 12000 things.
    // The divisions drop the remainder, so a best below 10 leaves 0 coins for ranks 11 to 50.
    if (most == 0) most = best * 200;
    std::vector<std::string> rows;
    // The first pair is written out because the type of the list is taken from it; braces alone
    // have no type. Each text holds two values, for RankFrom and RankTo.
    for (const auto& [places, share] : {std::pair("1 1", 1), {"2 2", 2}, {"3 3", 3}, {"4 10", 5}, {"11 50", 10}})
        for (const std::string& prize :
             {"PIBOCOIN 0 " + std::to_string(best / share), thing + " " + std::to_string(most / share)})
            rows.push_back(std::string(places) + " " + prize);
    return lines("RankFrom RankTo " + GOODS, rows);
}

// ---- the mall: for real money, for gold coins, and what a VIP level gives a right to

Json Realm::itemmall() const
{
    // Fills the six columns from ResourceType to ProductIdentifier. For 60 this is GOLDCOIN 0 60 0
    // 0 coins60: both prices in coins are 0, as these rows are paid by the product and its Rmb.
    const auto coins = [](int qty) {
        const std::string amount = std::to_string(qty);
        return " GOLDCOIN 0 " + amount + " 0 0 coins" + amount;
    };
    // The name is the last value of a row that is split at spaces, so a space within it would look
    // like one more column. "Month card" goes out as "Month~card".
    const auto named = [](const char* chinese, const char* english) {
        std::string name = words(chinese, english);
        std::ranges::replace(name, ' ', '~');
        return " " + name;
    };
    // The joined texts live until the end of the return statement, long enough for named, which
    // makes a string of its own from them. Don't keep the c_str pointers in variables.
    const auto gold = [&](int qty) {
        const std::string amount = std::to_string(qty);
        return named((amount + "金币").c_str(), (amount + " gold coins").c_str());
    };
    // Rmb is ten times the number of gold coins: 60 coins have 600, 6480 have 64800. Id and
    // SortOrder are separate, so id 16 can stand eighth. The ids tie these rows to itemmallGifts.
    // Goods that are paid in coins have "none" as ProductIdentifier, which keeps the later values
    // in their columns; the combo gifts 45 and 46 are of this kind, while the others name a pack
    // and have an Rmb price.
    return lines("Id Type SortOrder ResourceType ResourceId Qty CostPibocoin CostGoldcoin ProductIdentifier Rmb "
                 "OriginalCost ReqVipLevel EnableDoubleGain LimitExchangeCount Name",
                 {"1 pay 1" + coins(60) + " 600 0 0 1 -1" + gold(60),
                  "2 pay 2" + coins(300) + " 3000 0 0 1 -1" + gold(300),
                  "3 pay 3" + coins(680) + " 6800 0 0 1 -1" + gold(680),
                  "4 pay 4" + coins(980) + " 9800 0 0 1 -1" + gold(980),
                  "5 pay 5" + coins(1980) + " 19800 0 0 1 -1" + gold(1980),
                  "6 pay 6" + coins(3280) + " 32800 0 0 1 -1" + gold(3280),
                  "7 pay 7" + coins(6480) + " 64800 0 0 1 -1" + gold(6480),
                  "16 pay 8" + coins(9980) + " 99800 0 0 0 -1" + gold(9980),
                  "8 monthCard 8 PIBOCOIN 0 300 0 300 none 0 0 0 0 -1" + named("月卡", "Month card"),
                  "9 permanentCard 9 PIBOCOIN 0 600 0 980 none 0 0 0 0 1" + named("永久月卡", "Permanent card"),
                  "10 vipRights 10 CHAR_SHARD 1062 30 180 0 none 0 680 1 0 1" + named("初灯", "First light"),
                  "11 vipRights 11 PILOT_SHARD 2107 30 380 0 none 0 1280 3 0 1" + named("二灯", "Second light"),
                  "12 vipRights 12 CHAR_SHARD 1058 40 680 0 none 0 1980 6 0 1" + named("三灯", "Third light"),
                  "13 vipRights 13 CHAR_SHARD 1133 40 980 0 none 0 3280 9 0 1" + named("四灯", "Fourth light"),
                  "41 combogift 41 CHAR_SHARD 1058 20 0 0 pack41 3000 9800 0 0 3" + named("夜航包", "Night bag"),
                  "42 combogift 42 PILOT_SHARD 2107 20 0 0 pack42 3000 9800 0 0 3" + named("机师包", "Pilot's bag"),
                  "43 combogift 43 ITEM 3074 300 0 0 pack43 1800 6000 0 0 3" + named("教练包", "Trainer's bag"),
                  "44 combogift 44 ITEM 3104 30 0 0 pack44 1800 6000 0 0 3" + named("船坞包", "Dockyard bag"),
                  "45 combogift 45 CASH 0 100000 0 60 none 0 180 0 0 5" + named("零钱包", "Purse of cash"),
                  "46 combogift 46 ENERGY 0 240 0 60 none 0 180 0 0 5" + named("干粮包", "Ration bag"),
                  "47 combogift 47 CHAR_SHARD 1133 30 0 0 pack47 9800 32800 0 0 1" + named("灯塔包", "Lighthouse bag"),
                  "48 combogift 48 ITEM 3054 2 0 0 pack48 9800 32800 0 0 1" + named("远航包", "Long-haul bag"),
                  "15 oldHandReturn 15 PIBOCOIN 0 300 0 0 back 600 3000 0 0 1" + named("欢迎回来", "Welcome back")});
}

// What comes on top of the goods in the row of itemmall with the same id; rows with one id add up.
// Id 47 has 30 shards there and brings 5 of item 3033 and 600 Pibocoins from here. Gold coins and
// the two cards have no extras.
Json Realm::itemmallGifts() const
{
    return lines("ItemmallId " + GOODS,
                 {"10 CASH 0 100000", "10 ITEM 3021 20", "11 ITEM 3074 200",  "11 ITEM 3075 2",  "12 ITEM 3033 2",
                  "12 CASH 0 200000", "13 ITEM 3054 1",  "41 ITEM 3033 1",    "41 ENERGY 0 120", "42 ITEM 3075 2",
                  "42 ITEM 3074 100", "43 ITEM 3075 3",  "44 ITEM 3100 20",   "44 CASH 0 50000", "45 ITEM 3027 20",
                  "46 ITEM 3032 1",   "47 ITEM 3033 5",  "47 PIBOCOIN 0 600", "48 ITEM 3033 5",  "48 CASH 0 500000",
                  "15 CASH 0 50000",  "15 ITEM 3032 5"});
}

Json Realm::news() const
{
    // The whole section is null then, not a table without rows. The server turns hasNews off for a
    // world that it keeps in a file.
    if (!hasNews) return nullptr;
    // The messages contain spaces and line breaks, so they go as separate cells through table and
    // not as rows of text through lines.
    return table(
        "Msg OrderIndex",
        {{words(
              "灯港的灯塔修好了，今晚照常点亮。\n航线全部恢复，快递员请回到各自的船上。",
              "The lighthouse of Lantern Port is mended and burns tonight.\nAll lanes are open. Couriers, back to your "
              "ships.") +
              "\n[img#" + url("/pictures/harbour.png") + "]http://127.0.0.1/harbour[/img]\n" +
              words("顺路的话，带一盏灯给隔壁的月亮。", "If it's on your way, take a lamp to the moon next door."),
          "1"},
         {words("去海岚的新航线开通了。", "There is a new lane to Hailan.") + "\n[url#" + url("/pictures/hailan.png") +
              "]" + words("看看梯田上的风筝", "See the kites over the terraces") + "[/url]\n" +
              words("风大，抓紧帽子。", "It's windy. Hold on to your hat."),
          "2"}});
}

// ---- guilds

Json Realm::guildFront() const
{
    // The front is open during phase 1 of the round only: it starts at begin(1) and ends where
    // phase 2 begins. Phase 0 comes before it, so a game may be told of a front that has yet to
    // start.
    const Round round = roundOf("GuildFront", now());
    return object({{"BattleFrontId", 7011},
                   {"StartTime", dateAt(round.begin(1))},
                   {"EndTime", dateAt(round.begin(2))},
                   {"StageRewardEasy", lines(GOODS, {"CASH 0 40000", "ITEM 3035 150"})},
                   {"StageRewardNormal", lines(GOODS, {"CASH 0 90000", "ITEM 3035 260"})},
                   {"StageRewardHard", lines(GOODS, {"CASH 0 180000", "ITEM 3035 400"})},
                   {"DamageRankRewardOne", lines(GOODS, {"ITEM 3035 600", "ITEM 3075 3"})},
                   {"DamageRankRewardTwo", lines(GOODS, {"ITEM 3035 400", "ITEM 3075 2"})},
                   {"DamageRankRewardThree", lines(GOODS, {"ITEM 3035 250", "ITEM 3075 1"})}});
}

// Six moons for small guilds, four for those in the middle, two for the strong ones.
Json Realm::guildWar() const
{
    // Phases follow one another without a gap, so the end of one is written as the beginning of
    // the next: applying ends when the lots are drawn, and the war ends when the prizes begin.
    // Between applying and war lies the drawing of lots.
    const Round round = roundOf("GuildWar", now());
    std::vector<std::string> moons;
    // Rank, lowest and highest battle points and reward group follow the id. Moon 8 becomes "8 2
    // 60000 250000 2". The bands meet at 60000 and 250000, so change both sides of a limit
    // together. The top band has 0 as its maximum, since it has no upper limit.
    for (int id = 1; id <= MOONS; ++id)
        moons.push_back(std::to_string(id) + (id <= 6    ? " 1 0 60000 1"
                                              : id <= 10 ? " 2 60000 250000 2"
                                                         : " 3 250000 0 3"));
    // These three keys become sections of their own in activities, which copies them one by one,
    // so they must differ from the other names there.
    return object({
        {"XServerGuildWarEventDetail",
         object({{"EventInfo", object({{"Id", round.number},
                                       {"PlanetGroupId", 1},
                                       {"ApplyStartTime", dateAt(round.begin(SIGNING_UP))},
                                       {"ApplyEndTime", dateAt(round.begin(DRAWING_LOTS))},
                                       {"WarStartTime", dateAt(round.begin(WAR))},
                                       {"WarEndTime", dateAt(round.begin(PRIZES))}})}})},
        {"XServerGuildWarPlanetList", lines("Id Rank MinBattlePoint MaxBattlePoint RewardGroupId", moons)},
        {"XServerGuildWarRewardGroup", guildWarRewards(1)},
    });
}

// The goods grow with the number of the group. Group 2 gives 200 Pibocoins, 200 of item 3035 and,
// with three zeros put behind the same number, 200000 cash.
Json Realm::guildWarRewards(int group) const
{
    const std::string worth = std::to_string(100 * group);
    return object(
        {{"Info", object({{"RewardGroupId", group}})},
         {"RewardList", lines(GOODS, {"PIBOCOIN 0 " + worth, "ITEM 3035 " + worth, "CASH 0 " + worth + "000"})}});
}

// ---- for players who come back

Json Realm::welcomeBack() const
{
    // Rows that share their first key belong to one step: day 1 gives cash and energy, and payment
    // group 1 has two prizes for the same 600. Such rows must repeat the required amount as well.
    // ReqMoney counts like Rmb in the mall, where 600 buys 60 gold coins.
    return object(
        {{"Setting", object({{"BannerUrlDayGift", url("/pictures/back-days.png")},
                             {"BannerUrlPayment", url("/pictures/back-payment.png")},
                             {"BannerUrlReward", url("/pictures/back.png")},
                             {"ImgUrlReward", url("/pictures/logo-back.png")}})},
         {"DayGift", lines("LoginDay " + GOODS, {"1 CASH 0 20000", "1 ENERGY 0 60", "2 ITEM 3033 1",
                                                 "3 CHAR_SHARD 1031 20", "5 PIBOCOIN 0 100", "7 ITEM 3075 2"})},
         {"Payment",
          lines("GroupId ReqMoney " + GOODS, {"1 600 PIBOCOIN 0 100", "1 600 ITEM 3033 1", "2 3000 CHAR_SHARD 1058 30",
                                              "3 6800 PILOT_SHARD 2107 40", "4 9800 ITEM 3054 1"})},
         {"MissionGift", lines("MissionId " + GOODS, {"1 CASH 0 30000", "2 ENERGY 0 60", "3 ITEM 3027 10",
                                                      "4 ITEM 3074 100", "5 PIBOCOIN 0 80", "6 ITEM 3032 3"})},
         {"CompleteGift", lines("Index " + GOODS, {"1 CHAR_SHARD 1062 60", "2 PIBOCOIN 0 300"})}});
}

// ---- activities

namespace {
// A window, a banner, and the fields of its own.
struct Activity {
    // A reference, so an Activity must not outlive its realm. The struct is filled by position, in
    // activities as well as in during, so the order of the fields matters.
    const Realm& realm;
    std::string start, end;
    int day = 0;         // of which this is the offer
    // Stays 0 for the wide window that activities makes; during sets it to the number of the
    // round.
    unsigned season = 0; // the next one brings other things

    // The same while this event of the timetable is there.
    Activity during(const char* event) const
    {
        // Looks up the round at the beginning of the day and not at the present moment, so the
        // answer is the same throughout a day and can be given for another day too. The result is
        // a new Activity; the one it was asked of keeps its window and can be used for further
        // events.
        const Round round = roundOf(event, Realm::beginOf(day));
        return {realm, Realm::dateAt(round.begin(0)), Realm::dateAt(realm.endOf(round)), day, unsigned(round.number)};
    }
    // Each season has another one in front.
    std::string machine() const
    {
        // Seasons take turns through the six: season 7 has place 1, machine 1062. As the season is
        // unsigned, the place can't be negative. Call this on the result of during, as the wide
        // window has season 0 and would stay with the first one.
        static constexpr std::array MACHINES{"1133", "1062", "1124", "1132", "1084", "1058"};
        return MACHINES[season % MACHINES.size()];
    }
    // The name is also that of the picture, so "roulette" needs /pictures/roulette.png. The fields
    // of the activity itself come after the three that all share.
    Json info(const std::string& name, std::initializer_list<std::pair<std::string_view, Json>> own) const
    {
        Json made =
            object({{"StartTime", start}, {"EndTime", end}, {"ImgUrl", realm.url("/pictures/" + name + ".png")}});
        for (const auto& [key, value] : own) made.add(key, value);
        return made;
    }
    // Steps of two prizes each. A step begins with its keys, which are also what it takes.
    Json ladder(const std::string& name, const char* id, const std::string& columns,
                const std::vector<std::string>& keys) const
    {
        // Each begins with a space because it is put right behind the key.
        static const std::array PRIZES{" CASH 0 20000", " ITEM 3033 1",   " CHAR_SHARD 1031 20", " ITEM 3027 20",
                                       " ENERGY 0 60",  " PIBOCOIN 0 50", " ITEM 3075 1"};
        std::vector<std::string> rows;
        // The place of a prize is the number of rows so far plus the season, so a new season moves
        // the whole list by one. In season 1 the second key starts with 2 rows made and gets
        // places 3 and 4, item 3027 and energy. After seven rows the prizes repeat. A key needs as
        // many values as columns has names, or the goods land in the wrong columns.
        for (const std::string& key : keys)
            for (int prize = 0; prize < 2; ++prize)
                rows.push_back(key + PRIZES[(rows.size() + season) % PRIZES.size()]);
        return object({{"Info", info(name, {{id, 1}})}, {"Prizes", lines(columns + " " + GOODS, rows)}});
    }
    // The same with a title and a line below it.
    Json ladder(const std::string& name, const char* id, const std::string& columns,
                const std::vector<std::string>& keys, const std::string& title, const std::string& line) const
    {
        // The title and the line are added through info, but made is returned. So info has to
        // stand for the object inside made, not for a separate copy.
        const Json made = ladder(name, id, columns, keys);
        Json info = made["Info"];
        info.add("Title", title);
        info.add("Msg", line);
        return made;
    }
};
}

// Gifts for each day of the month that today lies in, whatever day of it today is.
static Json calendar(const Date& today)
{
    const Date first(today.year(), today.month(), 1);
    const std::array GIFTS{"CASH 0 5000",        "ITEM 3001 10", "PIBOCOIN 0 30", "ITEM 3016 10",
                           "CHAR_SHARD 1004 10", "ENERGY 0 60",  "ITEM 3033 1"};
    std::vector<std::string> days;
    // Counts until the month changes, so months of 28 to 31 days need no table of their own.
    for (int day = 1; (first + Span::ofDays(day - 1)).month() == today.month(); ++day) {
        const std::string number = std::to_string(day);
        // Odd days name a VIP level for the double gift, by turns 2, 4 and 6; even days have 0.
        // The gifts repeat after seven days. Day 9 becomes "9 9 4 ITEM 3001 10": 9 % 6 is 3, plus
        // 1 is 4, and place 8 % 7 is 1.
        days.push_back(number + " " + number + " " + (day % 2 ? std::to_string(1 + day % 6) : "0") + " " +
                       GIFTS[size_t(day - 1) % GIFTS.size()]);
    }
    return lines("Id Day VipLevelDouble " + GOODS, days);
}

// Every run of these kinds is open, but the last machine only comes by now and then. The first stage of the road gives
// more for a while.
Json Realm::eventStages() const
{
    // The arguments are hours: three days back and two weeks ahead. The window moves along with
    // the clock, so stages that use it don't run out.
    const std::string start = date(-72), end = date(14 * 24);
    const Round pay = roundOf("DoublePay", now());
    // The stage with double pay. Its drop group 1 is the one that eventDrops lists, and it is open
    // for the same event that the event centre announces as double pay.
    std::vector<std::vector<std::string>> rows{
        {"10101", dateAt(pay.begin(0)), dateAt(endOf(pay)), "1", "200", "0", "0"}};
    // Adds a stage without extra drops. Odd stage ids get 150 as their cash modifier, even ones 0.
    const auto open = [&](int stage, const std::string& from, const std::string& until) {
        rows.push_back({std::to_string(stage), from, until, "0", stage % 2 ? "150" : "0", "0", "0"});
    };
    constexpr int DIFFICULTIES = 3, ROUNDS = 12;
    std::vector<int> shards = stagesOf(StageType::CharShardStage);
    // The guest is the last machine in the table, with one stage for each difficulty. The minimum
    // keeps the start inside the list when there are fewer than three stages; without it the
    // iterator would lie before the beginning. The copy must be made before shards is shortened.
    const std::vector<int> guest(shards.end() - std::min(DIFFICULTIES, int(shards.size())), shards.end());
    shards.resize(shards.size() - guest.size());
    // By now shards lacks the guest's stages. Otherwise these would be open for the whole window
    // as well as for the visits.
    for (const auto& stages : {stagesOf(StageType::CashStage), shards, stagesOf(StageType::StarWarStage),
                               stagesOf(StageType::ChallengeStage)})
        for (int stage : stages) open(stage, start, end);

    // Lists this visit and the eleven after it, so a game knows them in advance. The moment at
    // which one round ends belongs to the next, which is how the loop moves on. A visit starts at
    // phase 1 and lasts to the end of the round; in phase 0 the guest is away.
    Round visit = roundOf("EventStage", now());
    for (int round = 0; round < ROUNDS; ++round, visit = roundOf("EventStage", visit.next()))
        for (int stage : guest) open(stage, dateAt(visit.begin(1)), dateAt(visit.next()));
    return table(
        "EventStageId StartTime EndTime ExtraDropGroupId ExtraCashModifier ExtraExpModifier ExtraDropCountModifier",
        rows);
}

// Group 1 is what the first row of eventStages refers to; both items drop with it.
Json Realm::eventDrops() const { return lines("GroupId " + GOODS, {"1 ITEM 3006 1", "1 ITEM 3016 1"}); }

static void addPayments(Json& all, const Activity& activity)
{
    using Keys = std::vector<std::string>;
    // Group and amount, counted like Rmb in the mall: 600 is the price of 60 gold coins. Both
    // payment ladders use these steps and differ in their window and thus in their season.
    const Keys money{"1 600", "2 3000", "3 6800", "4 9800", "5 19800", "6 32800"};
    // The window and season for everything here that starts anew with the day. Its season changes
    // daily, and with it the prizes of these ladders.
    const Activity today = activity.during("EachDay");
    all.add("AccumulatePayment",
            activity.during("AccumulatePayment")
                .ladder("payment", "AccumulatePaymentId", "GroupId ReqMoney", money,
                        words("给灯塔添油", "Oil for the lighthouse"),
                        words("活动期间充值越多，礼物越大。", "The more you pay in these days, the more comes back.")));
    all.add("DailyPayment",
            today.ladder(
                "payment-today", "DailyPaymentId", "GroupId ReqMoney", money, words("今天的一盏灯", "A lamp for today"),
                words("今天充值就有礼物，明天重新开始。", "Gifts for what you pay today. Tomorrow begins anew.")));
    all.add("AccumulatePibocoinUsage",
            activity.during("AccumulatePibocoinUsage")
                .ladder("spending", "AccumulatePibocoinUsageId", "GroupId ReqPibocoinUsage",
                        {"1 100", "2 500", "3 1000", "4 3000", "5 8000", "6 20000"},
                        words("皮波币花得值", "Well spent"),
                        words("花掉的皮波币，换成礼物回来。", "Pibo coins that you spend come back as gifts.")));
    all.add("DailyPibocoinUsage",
            today.ladder("spending-today", "DailyPibocoinUsageId", "GroupId ReqPibocoinUsage",
                         {"1 50", "2 100", "3 300", "4 800", "5 2000"}, words("今天逛码头", "A day at the docks"),
                         words("今天花的皮波币也算数。", "What you spend today counts today.")));
    all.add("AccumulateLogin",
            activity.during("AccumulateLogin")
                .ladder("days", "AccumulateLoginId", "LoginDay", {"1", "2", "3", "4", "5", "6", "7"}));
    // The key stands here twice, so that the single step has four prizes instead of two.
    all.add("DayFirstRecharge", today.ladder("first-payment", "DayFirstRechargeId", "DayFirstRechargeId", {"1", "1"}));
    // The group is the amount itself. These five are prices of gold coins in the mall, so a single
    // purchase can match a step; a new price there doesn't appear here by itself.
    all.add("DaySingleRecharge",
            activity.during("DaySingleRecharge")
                .ladder("single-payment", "DaySingleRechargeId", "GroupId", {"600", "3000", "6800", "9800", "64800"}));
    all.add("DayContinueRecharge",
            activity.during("DayContinueRecharge")
                .ladder("days-of-payment", "DayContinueRechargeId", "ContinueDays", {"1", "2", "3", "5", "7"}));
    all.add("EnergyPurchase", today.ladder("energy", "EnergyPurchaseId", "GroupId", {"1", "2", "3", "5", "8"}));
    all.add("ActPibocoinDrawEgg",
            activity.during("ActPibocoinDrawEgg")
                .ladder("draws", "ActPibocoinDrawEggId", "GroupId", {"10", "20", "50", "100", "200"}));
    // The ladder holds the prizes and Missions what has to be done for them. They are joined by
    // the group, so the keys 1 to 5 must be the same in both.
    Json stages = today.ladder("stages", "DailyStageId", "GroupId", {"1", "2", "3", "4", "5"});
    stages.add("Missions", lines("GroupId StageId Counter", {"1 0 3", "2 1 3", "3 10101 1", "4 10110 2", "5 0 10"}));
    all.add("DailyStage", stages);
    all.add("DailyCashUsage",
            today.ladder("cash", "DailyCashUsageId", "GroupId", {"50000", "100000", "200000", "500000", "1000000"}));
}

static void addBosses(Json& all, const Activity& activity)
{
    const Realm& realm = activity.realm;
    const std::string &start = activity.start, &end = activity.end;
    // Made once and used for both the special event and the battle in rooms, so the same units are
    // stronger in the two.
    const Json units = strongerUnits("BonusDamage");
    // This stage and the rooms take the wide window and not one of the timetable. Where an amount
    // of damage stands twice, as 100000 does, both goods belong to that step.
    all.add("SpecialEventStage",
            object({{"SpecialEventTime", object({{"Id", 1}, {"StartTime", start}, {"EndTime", end}})},
                    {"SpecialEventSetting",
                     object({{"Name", words("长夜", "The long night")},
                             {"DescURL", realm.url("/pictures/night.png")},
                             {"DescText", words("你能走多远？", "How far can you go?")},
                             {"StageId", std::to_string(Realm::stageOf(StageType::SpecialEventStage))}})},
                    {"BonusUnitGroup", units},
                    {"AccDamageRewardGroup",
                     lines("AccDamage " + GOODS,
                           {"10000 CASH 0 10000", "50000 ITEM 3016 5", "100000 ITEM 3033 1", "100000 CASH 0 20000",
                            "200000 ENERGY 0 60", "350000 ITEM 3027 10", "500000 PIBOCOIN 0 100", "800000 ITEM 3017 5",
                            "1200000 CHAR_SHARD 1031 10", "2000000 ITEM 3033 2", "3000000 PIBOCOIN 0 200",
                            "5000000 ITEM 3075 1", "8000000 CHAR_SHARD 1062 20", "8000000 CASH 0 200000"})},
                    {"HighDamageRewardGroup", lines("HighDamage " + GOODS, {"5000 CASH 0 5000", "50000 ITEM 3075 1",
                                                                            "200000 PIBOCOIN 0 50"})}}));
    all.add("WorldBossDetail", worldBossOffer(realm));
    // These rows have no quantity, unlike GOODS, as they only show what may be found. The items of
    // the day from coopFinds follow the three fixed ones.
    std::vector<std::string> prizes{"CASH 0", "ITEM 3016", "ITEM 3033"};
    for (int item : realm.coopFinds()) prizes.push_back("ITEM " + std::to_string(item));
    // The ports are read when the offer is made. The server may have to open its rooms at other
    // ports than it wanted and then writes the real ones into the realm, so an offer made earlier
    // would lead games to the wrong place. StageId is a number here, which main.cpp reads as an
    // int to open the map, while the special event has it as text. Today's hours reach from an
    // hour ago to 20 hours ahead, so they move with the clock.
    all.add("CoopBattleEvent", object({{"Id", 1},
                                       {"StageId", realm.coopStage()},
                                       {"EventStartTime", start},
                                       {"EventEndTime", end},
                                       {"TodayStartTime", realm.date(-1)},
                                       {"TodayEndTime", realm.date(20)},
                                       {"ImgUrl", realm.url("/pictures/together.png")},
                                       {"ServerIP", "127.0.0.1"},
                                       {"TCPPort", realm.roomPort},
                                       {"UDPPort", realm.roomActionPort},
                                       {"BonusUnitGroup", units},
                                       {"PrizeDisplay", lines("ResourceType ResourceId", prizes)}}));
    all.add("XServerBossEvent", crossBossOffer(realm));
}

// The number of the game's day, which begins at the reset time in China, eight hours ahead of UTC,
// and not at midnight. Were the reset 14400 seconds, day 2 would begin at 158400: adding 28800 and
// taking off 14400 gives 172800, which is 2 days. One second earlier it is still day 1.
int Realm::day() const { return int((now() + 8 * 3600 - GameConfig::DAILY_RESET_TIME) / 86400); }
// The inverse of day(): the first second of that day. Both must use the same shift, or during
// would look up the round of a neighbouring day.
double Realm::beginOf(int day) { return day * 86400.0 - 8 * 3600 + GameConfig::DAILY_RESET_TIME; }
// With newbies on, an event ends with its first phase and pauses until the next round. Otherwise
// it lasts until the next round begins, so there is no time without it.
double Realm::endOf(const Round& season) const { return newbies ? season.begin(1) : season.next(); }

// The order is that in which the kinds take turns, one a day.
const std::vector<StageType> Realm::COOP_KINDS{StageType::NetworkInfiniteStage, StageType::NetworkProtectStage,
                                               StageType::NetworkOccupyStage, StageType::NetworkTargetStage};

// A kind that was chosen in the settings holds for all days. Otherwise the day decides: 20001 % 4
// is 1, the protect stage. It is the first stage of that kind, or 0 if the table has none.
int Realm::coopStage() const { return stageOf(coopType.value_or(COOP_KINDS[size_t(day()) % COOP_KINDS.size()])); }

// All that is said to lie there has its day.
std::vector<int> Realm::coopFinds() const
{
    constexpr size_t EACH_DAY = 2; // the card has room for them
    // All that may be shown, in the order of the table, and the part of it for today.
    std::vector<int> all, today;
    for (const Ref<ItemInfo>& item : StaticResManager::GetInfoList<ItemInfo>())
        if (item->showCoop) all.push_back(item->itemInfoId);
    // Takes the next two items each day and goes round the list. With five items, day 3 starts at
    // 6 % 5 and shows places 1 and 2, day 4 shows 3 and 4. The minimum keeps a single item from
    // being shown twice, and with an empty list the loop doesn't run, so nothing is divided by
    // zero.
    for (size_t place = 0; place < std::min(EACH_DAY, all.size()); ++place)
        today.push_back(all[(size_t(day()) * EACH_DAY + place) % all.size()]);
    return today;
}

static void addEventCenter(Json& all, const Activity& activity)
{
    // The type tells the game what the entry is, the event names the season in the timetable that
    // gives the window. They differ where the timetable has another name: the open dockyard goes
    // by ActPibocoinDrawEgg and double pay by DoublePay. Use the event of the section that the
    // entry announces, or the two would open at different times.
    const auto entry = [&](int id, const char* type, const char* event, const std::string& title,
                           const std::string& text, const char* picture) {
        const Activity now = activity.during(event);
        return std::vector<std::string>{std::to_string(id),
                                        type,
                                        title,
                                        text,
                                        now.start,
                                        now.end,
                                        activity.realm.url(std::string("/pictures/") + picture)};
    };
    all.add("EventCenter",
            table("Id ActivityType Title Msg StartTime EndTime ImgUrl",
                  {entry(1, "EventCollect", "EventCollect", words("走失的包裹", "Lost parcels"),
                         words("把它们找回来。", "Bring them back."), "parcels.png"),
                   entry(2, "EventPibocoinTreasure", "EventPibocoinTreasure", words("沉箱", "A sunken chest"),
                         words("潜下去捞。", "Dive for it."), "chest.png"),
                   entry(3, "EventRedPack", "EventRedPack", words("红包", "Red packets"),
                         words("人人有份。", "For everybody."), "packets.png"),
                   entry(4, "EventDrawEgg", "ActPibocoinDrawEgg", words("船坞开放日", "Open dockyard"),
                         words("新机甲已经上了滑道。", "New machines on the slip."), "dock.png"),
                   entry(5, "EventStage", "DoublePay", words("双倍工钱", "Double pay"),
                         words("就在路上的第一站。", "On the first step of the road."), "pay.png")}));
    // Thirty rows, six possible returns for each of five prices, with the worth in percent: 300 at
    // 110 gives 330, and 100 at 90 gives back less than was paid. Multiplying comes first, as 110
    // / 100 alone would be cut down to 1.
    std::vector<std::string> treasures;
    for (int price : {100, 300, 500, 1000, 2000})
        for (int worth : {90, 110, 130, 150, 180, 250})
            treasures.push_back(std::to_string(price) + " " + std::to_string(price * worth / 100));
    // The rows of a group make up one exchange: the Collect rows are what to bring and the Reward
    // row is what it gives and how often. Group 1 takes 5 of item 3001 and 5 of item 3006 for
    // 20000 cash, at most five times. The reward of group 5 is item 3115, the ticket for the
    // supply box in addDraws.
    all.add(
        "EventCenterExtra",
        object({{"EventCollect",
                 lines("Id GroupId Type RewardLimitCount " + GOODS,
                       {"1 1 Collect 0 ITEM 3001 5", "2 1 Collect 0 ITEM 3006 5", "3 1 Reward 5 CASH 0 20000",
                        "4 2 Collect 0 ITEM 3011 20", "5 2 Collect 0 ITEM 3016 20", "6 2 Reward 3 ITEM 3033 1",
                        "7 3 Collect 0 ITEM 3017 900", "8 3 Reward 1 CHAR_SHARD 1058 40", "9 4 Collect 0 ITEM 3021 10",
                        "10 4 Reward 2 PIBOCOIN 0 80", "11 5 Collect 0 ITEM 3016 15", "12 5 Reward 5 ITEM 3115 1"})},
                {"EventPibocoinTreasure", lines("RequirePibocoin RewardPibocoin", treasures)}}));
}

static void addDraws(Json& all, const Activity& activity)
{
    const Realm& realm = activity.realm;
    // Each has its own window and season, so the machine of the wheel and that of the timed draw
    // can differ.
    const Activity feast = activity.during("ActPibocoinDrawEgg"), wheel = activity.during("LuckyRoulette"),
                   eggs = activity.during("TimedDrawEgg");
    all.add("EventDrawEgg", table("DrawEggEventId StartTime EndTime LogoURL",
                                  {{"1", feast.start, feast.end, realm.url("/pictures/logo-draw.png")}}));
    // The probabilities add up to 100. To add a prize or raise one, take as much from the others.
    // The rarest prize, with 2, is shards of the season's machine.
    all.add("LuckyRoulette",
            object({{"Info", wheel.info("roulette", {{"Id", 1}, {"ReqLuckyTicketItemId", 3147}})},
                    {"Prizes", lines("Id GroupId Probability " + GOODS,
                                     {"1 1 30 CASH 0 5000", "2 1 20 ITEM 3001 10", "3 1 15 PIBOCOIN 0 50",
                                      "4 1 10 CHAR_SHARD 1031 10", "5 1 10 ENERGY 0 60", "6 1 8 ITEM 3027 10",
                                      "7 1 5 ITEM 3033 1", "8 1 2 CHAR_SHARD " + wheel.machine() + " 30"})}}));
    all.add("SupplyBox",
            object({{"Info",
                     activity.during("SupplyBox").info("supplies", {{"SupplyBoxId", 1}, {"ReqTicketItemId", 3115}})},
                    {"Prizes", lines("Id " + GOODS, {"1 CASH 0 5000", "2 ITEM 3002 3", "3 PIBOCOIN 0 30",
                                                     "4 ITEM 3007 3", "5 ENERGY 0 30", "6 ITEM 3012 3", "7 ITEM 3033 1",
                                                     "8 CASH 0 50000", "9 CHAR_SHARD 1058 10"})}}));
    // The same machine is promoted in Infos and given as shards in Bonus, so both change together
    // with the season.
    const std::string shards = "CHAR_SHARD " + eggs.machine();
    // Infos points to two groups of Bonus: 1 for the draws of the player and 2 for those of the
    // whole server, which is why the second asks for much higher counts.
    all.add(
        "TimedDrawEgg",
        object(
            {{"Infos", table("TimedDrawEggId StartTime EndTime ImgUrl PromoteCharInfoId "
                             "PlayerDrawCountBonusGroupId ServerDrawCountBonusGroupId",
                             {{"1", eggs.start, eggs.end, realm.url("/pictures/hour.png"), eggs.machine(), "1", "2"}})},
             {"Bonus", lines("GroupId DrawCount " + GOODS,
                             {"1 10 CASH 0 20000", "1 30 ITEM 3033 2", "1 50 " + shards + " 30", "1 100 PIBOCOIN 0 300",
                              "2 1000 PIBOCOIN 0 50", "2 5000 ITEM 3033 1", "2 20000 " + shards + " 10"})}}));
}

static void addGifts(Json& all, const Activity& activity)
{
    const Realm& realm = activity.realm;
    const std::string &start = activity.start, &end = activity.end;
    // The id is used again as the group of goods that the bag is sure to contain. Group 1 is the
    // pool that all bags share, from which two more may come, so the ids of bags begin at 2. A new
    // bag needs rows for its id in EventGiftItem.
    const auto bag = [&](const char* id, const std::string& name, const char* shown, const char* real) {
        return std::vector<std::string>{id,    name, start, end, realm.url("/pictures/logo-bag.png"),
                                        shown, real, "2",   "1", id};
    };
    all.add("EventGift", table("EventGiftId EventGiftName StartTime EndTime LogoURL ShowPiboCost RealPiboCost "
                               "MayGetItemCount MayGetItemGroupId MustGetItemGroupId",
                               {bag("2", words("信使的包", "Courier's bag"), "300", "100"),
                                bag("3", words("机师的包", "Pilot's bag"), "600", "240"),
                                bag("4", words("船匠的包", "Shipwright's bag"), "980", "480")}));
    all.add("EventGiftItem",
            lines("ItemGroupId " + GOODS, {"1 ITEM 3002 5", "1 ITEM 3003 3", "1 ITEM 3007 5", "1 ITEM 3012 5",
                                           "1 ENERGY 0 30", "2 CASH 0 30000", "2 ITEM 3027 10", "3 ITEM 3074 200",
                                           "3 ITEM 3075 2", "4 ITEM 3100 20", "4 ITEM 3104 30"}));
    // Only the combo gifts follow this season; the bags above keep the wide window.
    const Activity packages = activity.during("ComboGift");
    const auto package = [&](const char* id, const char* limit, const char* shown, const char* real) {
        return std::vector<std::string>{id,    packages.start, packages.end, realm.url("/pictures/combo.png"),
                                        limit, shown,          real};
    };
    // Infos and Prizes are joined by ComboGiftId. Records has its columns but no rows.
    all.add("ComboGift",
            object({{"Infos", table("ComboGiftId StartTime EndTime ImgUrl PlayerLimitBuyQty ShowPibocoinCost "
                                    "RealPibocoinCost",
                                    {package("1", "3", "500", "200"), package("2", "1", "980", "480"),
                                     package("3", "5", "300", "150")})},
                    {"Prizes", lines("ComboGiftId " + GOODS,
                                     {"1 ITEM 3033 2", "1 CASH 0 50000", "2 CHAR_SHARD 1031 30", "2 ITEM 3075 2",
                                      "2 ENERGY 0 120", "3 ITEM 3027 30", "3 ITEM 3016 20"})},
                    {"Records", lines("ComboGiftId ServerBuyQty PlayerBuyQty PlayerBuyQtyDaily", {})}}));
    // A chain of ids: Info names the setting group, its rows name prize groups, and Prizes lists
    // their goods. The row "1 4 2 3 2" asks for two units with 4 stars and gives prize group 3,
    // 100 Pibocoins and one of item 3075, at most twice.
    all.add("UnitStarReward",
            object({{"Info",
                     activity.during("UnitStarReward").info("stars", {{"UnitStarRewardId", 1}, {"SettingGroupId", 1}})},
                    {"Settings", lines("SettingGroupId ReqStar ReqQty PrizeGroupId MaxRewardQty",
                                       {"1 2 3 1 1", "1 3 3 2 1", "1 4 2 3 2", "1 5 1 4 3"})},
                    {"Prizes", lines("GroupId " + GOODS, {"1 CASH 0 30000", "2 ITEM 3033 2", "3 PIBOCOIN 0 100",
                                                          "3 ITEM 3075 1", "4 ITEM 3054 1"})}}));
}

Json Realm::activities(int day) const
{
    // From three days ago to two weeks ahead, for all that has no season of its own. The day
    // matters to during alone; the calendar and the event stages below go by the clock.
    const Activity activity{*this, date(-72), date(14 * 24), day};
    Json all = object();
    all.add("DayGift", calendar(clock()));
    all.add("EventStage", eventStages());
    all.add("EventStageDrop", eventDrops());
    all.add("Announcement", table("Id StartTime Msg LoopEveryMinutes",
                                  {{"1", activity.start, words("灯还亮着。", "The lights are on."), "10"}}));
    // Paid with what sorties bring; the last two only while the window is open.
    all.add(
        "StarWarShop",
        object({{"Info", object({{"StarWarShopGroupId", 1}, {"StartTime", activity.start}, {"EndTime", activity.end}})},
                {"ItemList",
                 lines("Id " + GOODS + " CostItemId CostItemCount OrderIndex LimitIcon",
                       numbered({"CHAR_SHARD 1050 10 3029 20 1 0", "ITEM 3003 3 3030 60 2 0", "ITEM 3008 3 3030 60 3 0",
                                 "ITEM 3013 3 3030 60 4 0", "CASH 0 50000 3030 40 5 0", "ITEM 3074 50 3030 50 6 0",
                                 "CHAR_SHARD 1115 15 3029 30 7 1", "ITEM 3075 1 3029 15 8 1", "ITEM 3007 5 3030 50 9 0",
                                 "ITEM 3051 1 3029 20 10 0", "ITEM 3052 1 3029 20 11 0", "ITEM 3053 1 3029 20 12 0",
                                 "ITEM 3054 1 3029 30 13 0", "ITEM 3055 1 3029 40 14 0"}))}}));
    // These add sections of their own and don't read what another has added, so none depends on an
    // earlier one.
    addDraws(all, activity);
    addPayments(all, activity);
    addBosses(all, activity);
    addEventCenter(all, activity);
    addGifts(all, activity);
    // The sections of the war lie beside the others and not inside one of their own, so they are
    // taken out of their object and added under their own keys.
    const Json war = guildWar();
    for (size_t i = 0; i < war.size(); ++i) all.add(war.key(i), war[i]);
    return all;
}
