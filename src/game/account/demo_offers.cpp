/*
 * Fills RuntimeDataManager with shops, events, activities and prizes. BuildDemoAccount calls
 * fillDemoStages first and fillDemoOffers after it, both once ServerDateTime is set. The small
 * helpers carry the rest: prize makes a row, lasting gives a record its dates and hold puts it
 * into the state and returns it for further filling. Many rows refer to each other by plain
 * numbers, such as a group or a product, so both ends have to be changed together.
 */
#include "engine/render/texture.h"
#include "game/account/battles/boss_event_data.h"
#include "game/account/battles/event_stage_data.h"
#include "game/account/events/activity_records.h"
#include "game/account/events/event_records.h"
#include "game/account/events/tier_activity.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/shop_records.h"
#include "game/core/config/game_config.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"

// What a server would offer, for the game without one: one of each activity, so that every screen has something to
// show.

using enum ResourceDataEnum;

// A row of a list that is a resource, with fields of its own.
template<class Row>
static Row prize(ResourceDataEnum kind, int id, int qty, auto... fill)
{
    Row row;
    // Only the resource part is assigned. The row's own fields keep their defaults until the fill
    // functions set them, in the order in which they are passed.
    static_cast<ResourceData&>(row) = ResourceData::of(kind, id, qty);
    (fill(row), ...);
    return row;
}

// Anything with a start and an end.
template<class T>
static T lasting(Date start, double days)
{
    T thing;
    thing.StartTime = start.text();
    // Dates are kept as text, as in the other records. Parts of a day are allowed: 0.5 ends twelve
    // hours after the start.
    thing.EndTime = (start + Span::ofDays(days)).text();
    return thing;
}

// Replaces whatever was held and returns the new object, not the argument. The reference lasts
// only while that object is held, so a second call for the same member ends its use.
template<class T>
static T& hold(std::shared_ptr<T>& held, T record)
{
    return *(held = std::make_shared<T>(std::move(record)));
}

// Adds an event for one stage that starts now and lasts a day. Nothing checks for an earlier one
// of the same stage; activeEventOf would go on returning the first that runs.
void InventoryNet::AddTestEvent(int stageId)
{
    auto event = lasting<EventStageData>(state().ServerDateTime, 1);
    event.EventStageId = stageId;
    state().EventStageDataList.push_back(event);
}

static void openShops(RuntimeDataManager& state, Date now)
{
    state.StarWarShopDataList = {
        prize<StarWarShopData>(ITEM, 3007, 1, [](auto& row) { row.CostItemId = 3030, row.CostItemCount = 100; }),
        prize<StarWarShopData>(PIBOCOIN, 1, 100, [](auto& row) { row.CostItemId = 3029, row.CostItemCount = 1; }),
    };
    // cash and pibo each return a function that sets one price and leaves the other at its
    // default, so a row costs one currency or the other.
    const auto cash = [](int price) { return [=](DayShopData& row) { row.CostCash = price; }; };
    const auto pibo = [](int price) { return [=](DayShopData& row) { row.CostPibocoin = price; }; };
    state.DayShopDataList = {
        prize<DayShopData>(ITEM, 3007, 1, cash(1000)),      prize<DayShopData>(ITEM, 3012, 1, pibo(10)),
        prize<DayShopData>(CHAR_SHARD, 1004, 10, pibo(80)), prize<DayShopData>(PILOT_SHARD, 2001, 10, pibo(80)),
        prize<DayShopData>(ITEM, 3002, 5, cash(8000)),      prize<DayShopData>(ENERGY, 0, 60, pibo(50)),
        prize<DayShopData>(ITEM, 3104, 10, cash(20000)),    prize<DayShopData>(ITEM, 3033, 1, pibo(250)),
    };
    // The currency here is an item, so the price needs the item's id as well as the count.
    const auto renown = [](int item, int price) {
        return [=](RankTitleShopData& row) { row.CostItemId = item, row.CostItemCount = price; };
    };
    constexpr int HONOUR = GameConfig::PLAYER_RANK_HONOR_ID, MEDAL = GameConfig::PLAYER_RANK_MEDAL_ID;
    state.RankTitleShopDataList = {
        prize<RankTitleShopData>(CAP_SHARD, 6001, 20, renown(HONOUR, 150)),
        prize<RankTitleShopData>(CAP_SHARD, 6009, 20, renown(HONOUR, 400)),
        prize<RankTitleShopData>(ITEM, 3033, 1, renown(HONOUR, 300)),
        prize<RankTitleShopData>(PILOT_SHARD, 2107, 10, renown(MEDAL, 25)),
    };
    const auto number = [](auto& rows) { // a row that is bought is marked by its number
        // Numbers start at 1 and follow the order in the list, so moving a row changes its Id too.
        for (size_t place = 0; place < rows.size(); ++place) rows[place].Id = rows[place].OrderIndex = int(place) + 1;
    };
    // Has to follow the assignments above, since the rows get no Id before this.
    number(state.StarWarShopDataList);
    number(state.DayShopDataList);
    number(state.RankTitleShopDataList);

    struct Right {
        ResourceDataEnum kind;
        int id, rmb, vipLevel, originalCost;
        bool hasGift;
    };
    int product = 900000000;
    for (auto [kind, id, rmb, vipLevel, originalCost, hasGift] :
         {Right{CHAR_SHARD, 1062, 1800, 1, 6800, true}, Right{CHAR_SHARD, 1062, 5800, 2, 19800, true},
          Right{CHAR_SHARD, 1062, 10800, 3, 36800, false}, Right{PILOT_SHARD, 2107, 14800, 4, 34800, true}}) {
        auto right = prize<ItemmallData>(kind, id, 15);
        // Counted up before use: the four rights get 900000001 to 900000004.
        right.Id = ++product;
        right.Type = "vipRights";
        right.Rmb = rmb;
        right.ReqVipLevel = vipLevel;
        right.OriginalCost = originalCost;
        state.ItemmallDataList.push_back(right);
        // The third right has no gift and ends its turn here; it is in the list already.
        if (!hasGift) continue;
        // Each gift carries the Id of its right in ItemmallId. The lambda reads product by
        // reference, which works because prize calls it at once, before the next right raises the
        // number.
        for (ResourceData gift : {ResourceData::of(CASH, 0, 100000), ResourceData::of(ITEM, 3021, 20)})
            state.ItemmallGiftDataList.push_back(prize<ItemmallGiftData>(gift.GetTypeEnum(), gift.ResourceId, gift.Qty,
                                                                         [&](auto& row) { row.ItemmallId = product; }));
    }

    // Begun two days ago and lasting four, so it is half over and has two days left.
    auto gift = lasting<EventGiftData>(now - Span::ofDays(2), 4);
    gift.MayGetItemCount = 3;
    gift.MayGetItemGroupId = 1;
    gift.MustGetItemGroupId = 2;
    gift.RealPiboCost = 10;
    gift.ShowPiboCost = 1000;
    state.EventGiftDataList = {gift};
    // The group numbers must match the gift above: its MayGetItemGroupId is 1, with four rows
    // here, and its MustGetItemGroupId is 2, with two rows.
    const auto in = [](int group) { return [group](auto& row) { row.ItemGroupId = group; }; };
    state.EventGiftItemDataList = {
        prize<EventGiftItemData>(EXP, 0, 300, in(1)),    prize<EventGiftItemData>(GOLDCOIN, 0, 300, in(1)),
        prize<EventGiftItemData>(ITEM, 3027, 10, in(1)), prize<EventGiftItemData>(CASH, 0, 20000, in(1)),
        prize<EventGiftItemData>(ENERGY, 0, 300, in(2)), prize<EventGiftItemData>(PIBOCOIN, 0, 300, in(2)),
    };
}

// Most of these run for two days from the midnight passed in; the coop battle is timed by the hour
// instead.
static void openBosses(RuntimeDataManager& state, Date today)
{
    hold(state.SpecialEventStageData, lasting<SpecialEventStageData>(today, 2)).m_BonusUnitList = {{1004, 100},
                                                                                                   {1050, 50}};
    auto& season = hold(state.WorldBossSeasonDetail, lasting<WorldBossSeasonDetail>(today, 2));
    season.Id = 1;
    season.m_TimeSlotList = {{"11:30", "18:00"}};
    auto& guest = hold(state.XServerBossEventData, lasting<XServerBossEventData>(today, 2));
    guest.Id = 1;
    // The boss is set to die just when its event ends, so it is there for the whole time.
    guest.DieTime = guest.EndTime;
    guest.StageId = 90101;

    // The moment is taken once and kept in the lambda, so all four times count from it. Today's
    // round, 3 to 4 hours ahead, lies within the event, 2 to 5 hours ahead; neither has begun when
    // the game starts.
    const auto later = [start = Date::now()](double hours) { return (start + Span::ofHours(hours)).text(); };
    auto& coop = hold(state.CoopBattleEventData, {});
    coop.StageId = 100001;
    coop.EventStartTime = later(2), coop.EventEndTime = later(5);
    coop.TodayStartTime = later(3), coop.TodayEndTime = later(4);
    // A server on this machine; see docs/server.md.
    coop.ServerIP = "127.0.0.1", coop.TCPPort = 8200, coop.UDPPort = 8100;
}

static void openEventCenter(RuntimeDataManager& state, Date today)
{
    using enum EventCenterData::Type;
    for (auto type : {EventPibocoinTreasure, EventStage, EventDrawEgg, EventCollect, EventRedPack}) {
        auto page = std::make_shared<EventCenterData>(lasting<EventCenterData>(today, 2));
        // Taken from the size before the page is added, so in an empty list the pages get 1 to 5.
        page->Id = int(state.EventCenterDataList.size()) + 1;
        // The type is kept as its name in text, so renaming a value of the enum changes what
        // stands here.
        page->ActivityType = nameOf(type);
        state.EventCenterDataList.push_back(page);
    }
    // Five levels, from 500 to 2500, with five rewards each. A reward pairs the level with a sum
    // above it: 500 gets 700, 900, 1100, 1300 and 1500.
    for (int required = 500; required <= 2500; required += 500) {
        PibocoinTreasureData level{required};
        for (int more = 200; more <= 1000; more += 200) level.Rewards.push_back({required, required + more});
        state.PibocoinTreasureDataList.push_back(level);
    }
}

// What the pages of the centre show besides.
static void fillEventCenter(RuntimeDataManager& state, Date today)
{
    auto eggs = lasting<EventDrawEggData>(today, 2);
    eggs.DrawEggEventId = 1;
    state.EventDrawEggDataList = {eggs};

    // GroupId is fixed at 1 to match the single group below, which holds two "Collect" rows and
    // one "Reward" row.
    const auto collected = [](const char* type, int limit) {
        return [=](CollectData& row) { row.GroupId = 1, row.Type = type, row.RewardLimitCount = limit; };
    };
    state.CollectDataList = {{1,
                              {prize<CollectData>(ITEM, 3007, 10, collected("Collect", 5)),
                               prize<CollectData>(ITEM, 3012, 5, collected("Collect", 5))},
                              prize<CollectData>(CHAR_SHARD, 1062, 10, collected("Reward", 5))}};

    RedPackRecordData packet;
    packet.PlayerId = packet.RedPackId = 1;
    packet.PlayerName = "tester4";
    packet.FaceIconId = 1157;
    packet.Level = 20;
    state.RedPackServerRecordList = {packet};

    auto hour = std::make_shared<TimedDrawEggData>(lasting<TimedDrawEggData>(today, 2));
    hour->TimedDrawEggId = 1;
    hour->PromoteCharInfoId = 1096;
    hour->PlayerDrawCountBonusGroupId = 1;
    hour->ServerDrawCountBonusGroupId = 2;
    // Group 1 is for the player's own draws and group 2 for those of the whole server, as set in
    // the two bonus group ids above.
    const auto drawn = [](int group, int count) {
        return [=](auto& row) { row.GroupId = group, row.DrawCount = count; };
    };
    using Bonus = TimedDrawEggBonusPrizeData;
    hour->PlayerDrawCountBonusPrizes = {prize<Bonus>(ITEM, 3033, 1, drawn(1, 10)),
                                        prize<Bonus>(CHAR_SHARD, 1096, 30, drawn(1, 50))};
    hour->ServerDrawCountBonusPrizes = {prize<Bonus>(PIBOCOIN, 0, 50, drawn(2, 1000))};
    state.TimedDrawEggDataList = {hour};

    auto& stars = hold(state.UnitStarRewardData, lasting<UnitStarRewardData>(today, 2));
    stars.UnitStarRewardId = stars.SettingGroupId = 1;
    stars.PrizeDatas = {{1, 1, {ResourceData::of(CASH, 0, 30000)}}, {2, 2, {ResourceData::of(ITEM, 3033, 2)}}};
    stars.Settings = {{1, 1, 5, 1, 1}, {1, 3, 3, 2, 1}};

    auto& wheel = hold(state.LuckyRouletteData, lasting<LuckyRouletteData>(today, 2));
    wheel.Id = 1;
    wheel.ReqLuckyTicketItemId = 3147;
    // Odd numbers are cash and even ones Pibo coins: 1 gives 5000 cash, 8 gives 80 coins.
    for (int id = 1; id <= 8; ++id)
        wheel.PrizeDatas.push_back(
            prize<LuckyRoulettePrizeData>(id % 2 ? CASH : PIBOCOIN, 0, id % 2 ? 5000 * id : 10 * id, [&](auto& row) {
                // Later prizes are rarer: Probability falls by 2 each time, from 16 for the first
                // to 2 for the eighth. With more than eight prizes it would reach 0.
                row.Id = id, row.GroupId = 1, row.Probability = 18 - 2 * id;
            }));

    auto pack = std::make_shared<ComboGiftData>(lasting<ComboGiftData>(today, 2));
    pack->ComboGiftId = 1;
    pack->PlayerLimitBuyQty = 3;
    pack->ShowPibocoinCost = 500;
    pack->RealPibocoinCost = 200;
    // Ties each prize to the pack by the ComboGiftId set above.
    const auto packed = [](ComboGiftPrizeData& row) { row.ComboGiftId = 1; };
    pack->PrizeDatas = {prize<ComboGiftPrizeData>(ITEM, 3033, 2, packed),
                        prize<ComboGiftPrizeData>(CASH, 0, 50000, packed)};
    state.ComboGiftDataList = {pack};

    for (int day = 1; day <= 30; ++day) {
        struct Gift {
            ResourceDataEnum kind;
            int id, qty;
        };
        constexpr Gift WEEK[] = {{CASH, 0, 5000},   {ITEM, 3016, 5},  {ENERGY, 0, 60}, {ITEM, 3027, 10},
                                 {PIBOCOIN, 0, 30}, {ITEM, 3074, 50}, {ITEM, 3033, 1}};
        // The seven gifts repeat: days 1, 8 and 15 give the first, and day 30 gives the second, as
        // 29 % 7 is 1.
        const auto [kind, id, qty] = WEEK[(day - 1) % 7];
        // Every third day has a VIP level for doubling, one higher each time: day 3 has 1, day 30
        // has 10, and day 4 has 0.
        state.DayGiftDataList.push_back(prize<DayGiftData>(
            kind, id, qty, [&](auto& row) { row.Id = row.Day = day, row.VipLevelDouble = day % 3 ? 0 : day / 3; }));
    }
}

static void welcomeBack(RuntimeDataManager& state)
{
    hold(state.OldHandReturnSettingData, {});
    state.OldHandCompleteGiftDataList.clear();
    // The loop below only appends, so without clearing the lists a second call would double their
    // rows.
    state.OldHandDayGiftDataList.clear();
    state.OldHandPaymentDataList.clear();
    state.OldHandMissionDataList.clear();
    state.OldHandCompleteGiftDataList = {prize<OldHandSettingCompleteGiftData>(CHAR_SHARD, 1062, 60)};
    for (int i = 0; i < 5; ++i) {
        // The steps run from 3 to 7, and the cash grows with them from 10000 to 50000.
        state.OldHandDayGiftDataList.push_back({i + 3, i + 3, {ResourceData::of(CASH, 0, 10000 * (i + 1))}});
        // Here the first number counts from 0, unlike the missions below, which count from 1. The
        // sums are 1000 to 5000; the demo account's PaymentCount of 1000 equals the first.
        state.OldHandPaymentDataList.push_back({i, 1000 * (i + 1), {ResourceData::of(PIBOCOIN, 0, 50 * (i + 1))}});
        state.OldHandMissionDataList.push_back({i + 1, i + 1, {ResourceData::of(ENERGY, 0, 30)}});
    }
}

// Three steps, each with one prize.
static std::vector<PrizeTier> ladder(std::initializer_list<int> steps)
{
    const ResourceData prizes[] = {ResourceData::of(CASH, 0, 20000), ResourceData::of(ITEM, 3033, 1),
                                   ResourceData::of(CHAR_SHARD, 1062, 20)};
    std::vector<PrizeTier> made;
    // The size is read before the step is added, so steps 100, 1000 and 5000 get the numbers 1, 2
    // and 3 and the three prizes in order. A fourth step would start again with the first prize.
    for (int step : steps) made.push_back({int(made.size()) + 1, step, {prizes[made.size() % 3]}});
    return made;
}

// The same ladder, but each step is known by its requirement: 1, 3 and 7 have these as GroupId
// instead of 1, 2 and 3.
static std::vector<PrizeTier> ladderByKey(std::initializer_list<int> steps)
{
    std::vector<PrizeTier> made = ladder(steps);
    for (PrizeTier& tier : made) tier.GroupId = tier.Requirement;
    return made;
}

// Each activity here runs for one day from the server's time. All but the last loop deal with
// activities that have a member of their own in the state.
static void openActivities(RuntimeDataManager& state, Date now)
{
    auto& paid = hold(state.DailyPaymentData, lasting<DailyPaymentData>(now, 1));
    paid.DailyPaymentId = 1;
    paid.PrizeDatas = ladder({600, 3000, 9800});
    auto& spent = hold(state.AccumulatePibocoinUsageData, lasting<AccumulatePibocoinUsageData>(now, 1));
    spent.AccumulatePibocoinUsageId = 1;
    spent.PrizeDatas = ladder({100, 1000, 5000});
    auto& spentToday = hold(state.DailyPibocoinUsageData, lasting<DailyPibocoinUsageData>(now, 1));
    spentToday.DailyPibocoinUsageId = 1;
    spentToday.PrizeDatas = ladder({50, 300, 1000});
    auto& days = hold(state.AccumulateLoginData, lasting<AccumulateLoginData>(now, 1));
    days.AccumulateLoginId = 1;
    // The demo account's AccumulateLoginCount is 3, which meets the first two steps and leaves the
    // third open.
    days.PrizeDatas = ladderByKey({1, 3, 7});

    auto& payment = hold(state.AccumulatePaymentData, lasting<AccumulatePaymentData>(now, 1));
    payment.AccumulatePaymentId = 1;
    payment.Title = "Title";
    payment.Msg = "Msg";
    const std::vector<ResourceData> shards{ResourceData::of(CHAR_SHARD, 1004, 5)};
    // The demo account's AccumulatePaymentCount of 1300 lies between the second and the third
    // step, so both sides of a ladder can be seen.
    payment.PrizeDatas = {{1, 600, shards}, {2, 1000, shards}, {3, 1400, shards}};

    auto& single = hold(state.DaySingleRechargeData, lasting<DaySingleRechargeData>(now, 1));
    single.DaySingleRechargeId = 1;
    // The second step names no prizes, so its list is empty.
    single.PrizeDatas = {{600, 600, {ResourceData::of(CASH, 0, 300), ResourceData::of(PIBOCOIN, 0, 50)}}, {1200, 1200}};

    auto& continued = hold(state.DayContinueRechargeData, lasting<DayContinueRechargeData>(now, 1));
    continued.DayContinueRechargeId = 1;
    continued.PrizeDatas = {{6, 6, {ResourceData::of(CASH, 0, 300)}}, {12, 12, {ResourceData::of(PIBOCOIN, 0, 50)}}};

    auto& first = hold(state.DayFirstRechargeData, lasting<DayFirstRechargeData>(now, 1));
    first.DayFirstRechargeId = 1;
    first.PrizeDatas = {prize<DayFirstRechargePrizeData>(CASH, 0, 300)};

    hold(state.EnergyPurchaseData, lasting<EnergyPurchaseData>(now, 1)).PrizeDatas = {
        {1, 1, {ResourceData::of(CASH, 0, 100)}}};
    hold(state.ActPibocoinDrawEggData, lasting<ActPibocoinDrawEggData>(now, 1)).PrizeDatas = {
        {1, 1, {ResourceData::of(ITEM, 3032, 1)}}};
    auto& stages = hold(state.DailyStageData, lasting<DailyStageData>(now, 1));
    stages.MissionDatas = {{1, 10101, 5}, {2, 0, 5}};
    stages.PrizeDatas = {{1, 1, {ResourceData::of(CASH, 0, 5000)}}, {2, 2, {ResourceData::of(ENERGY, 0, 30)}}};

    auto& spending = hold(state.DailyCashUsageData, lasting<DailyCashUsageData>(now, 1));
    spending.DailyCashUsageId = 1;
    // Each amount is also the number of its step, as in ladderByKey, and both steps give the same
    // two prizes.
    for (int cash : {1000, 2000})
        spending.PrizeDatas.push_back(
            {cash, cash, {ResourceData::of(CASH, 0, 100), ResourceData::of(PIBOCOIN, 0, 100)}});

    auto& box = hold(state.SupplyBoxData, lasting<SupplyBoxData>(now, 1));
    box.SupplyBoxId = 1;
    box.ReqTicketItemId = 3115;
    // Nine prizes, numbered from 0: the first is 50 cash, the last 210.
    for (int id = 0; id <= 8; ++id)
        box.PrizeDatas.push_back(prize<SupplyBoxPrizeData>(CASH, 0, 50 + 20 * id, [&](auto& row) { row.Id = id; }));

    for (const TierActivity& event : TierActivity::all()) {
        if (event.rules.record) continue; // one of those above
        auto& other = hold(state.OtherTierActivities[event.feature], lasting<TierActivityData>(now, 1));
        // Goes with the counter of 1 set below: the first step is reached, while 3 and 10 are not.
        other.PrizeDatas = ladderByKey({1, 3, 10});
        auto count = std::make_shared<NetRecordSimpleInfo>();
        count->RecordId = int(event.feature);
        count->RecordCounter = 1;
        // The count is stored in the account under the feature's number, while the prizes lie in
        // the state under the feature itself.
        account().recordSimpleGroup.UpdateNetObject(count);
    }
}

void InventoryNet::fillDemoOffers()
{
    // Two starting points are used. Shops and activities count from the server's time; bosses and
    // the event center count from midnight, so at 15:00 their two days have 33 hours left.
    const Date now = state().ServerDateTime, today = Date::now().midnight();

    AddTestEvent(10101);
    // AddTestEvent appends, so the last entry is the event for 10101 just made. Nothing may be
    // added between these two lines.
    state().EventStageDataList.back().ExtraDropGroupId = 1;
    // GroupId 1 is what links this drop to the ExtraDropGroupId of the event.
    state().EventStageDropDataList = {
        prize<EventStageDropData>(PIBOCOIN, 0, 10000, [](auto& row) { row.GroupId = 1; })};
    openShops(state(), now);
    openActivities(state(), now);
    openBosses(state(), today);
    openEventCenter(state(), today);
    fillEventCenter(state(), today);
    welcomeBack(state());
}

// Gives a one-day event to each cash, shard and star war stage. The list is emptied first, so
// events added before this call are lost.
void InventoryNet::fillDemoStages()
{
    state().EventStageDataList.clear();
    for (const Ref<StageInfo>& stage : StaticResManager::GetInfoList<StageInfo>()) {
        using enum StageType;
        // The test for an empty entry has to stand first, since the others read the stage's type.
        if (stage &&
            (stage->stageType == CashStage || stage->stageType == CharShardStage || stage->stageType == StarWarStage))
            AddTestEvent(stage->stageId);
    }
}
