/*
 * Makes the text of a full sign-in reply out of the field descriptions of the record types, then
 * times how long it takes to apply it to an empty account. signIn() joins what object(), table()
 * and activities() write, and Account supplies static tables whose ids match those in the reply.
 * apply() sets up a new account and its listeners while the clock is paused, so that the timed
 * part is CmdHelper::ReadPlayerLoginInfo. The limits parse the same text with Json::parse.
 */
#include "engine/app/engine.h"
#include "engine/object/single.h"
#include "engine/render/texture.h"
#include "engine/text/format.h"
#include "game/account/battles/boss_event_data.h"
#include "game/account/battles/event_stage_data.h"
#include "game/account/events/activity_records.h"
#include "game/account/events/event_records.h"
#include "game/account/guild/guild_war_records.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/shop_records.h"
#include "game/account/social/announcement_data.h"
#include "game/core/config/game_config.h"
#include "game/net/replies/cmd_helper.h"
#include "game/tables/item_info.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"

#include <benchmark/benchmark.h>

// Applying the sign-in of somebody who has everything. The limit is the time of parsing its text: once for an account
// that nobody looks at, twice with fifty screens.

namespace {
// The first three counts serve twice: signIn() writes that many rows and Account makes that many
// table records. STAGES is for the reply alone.
constexpr int UNITS = 300, PILOTS = 200, ITEMS = 2000, STAGES = 600;

// ---- a reply as servers send it, with every field of every record

// Four prizes for each tier.
std::string cell(const Field& field, int row)
{
    const std::string name(field.name);
    // Whole-number division puts rows 0 to 3 into 0 and rows 4 to 7 into 1, so 20 prizes fall into
    // tiers 0 to 4. This test comes before the one for the shape, so these names get a number
    // whatever their kind.
    if (name == "GroupId" || name == "LoginDay" || name == "ContinueDays") return toText(row / 4);
    // Numbers stay between 0 and 59: row 125 gives 5. The names further down are therefore looked
    // at for text fields alone.
    if (field.kind->shape != Shape::Text) return toText(row % 60);
    if (name.ends_with("Time")) return "2026-05-04 03:00:00";
    if (name == "ResourceType") return "CHAR_SHARD";
    if (name == "Msg") return "Bring back what the storm has scattered over the Reach, and the harbour will thank you.";
    return name == "Title" ? "The lanterns return" : "";
}

// Writes one record as an object, with numbers in quotes too. It passes row 1 to cell(), so a tier
// field reads 0 (1 / 4) and another number reads 1.
template<class T>
std::string object()
{
    std::string text = "{";
    for (const Field& field : T::type().fields())
        if (!field.is(Field::CLIENT_ONLY)) text += format("\"{0}\":\"{1}\",", field.name, cell(field, 1));
    return text + "}";
}

// Rows whose `key` counts from `first` on.
template<class T>
std::string table(int count, std::string_view key = "", int first = 1)
{
    // The columns are gathered while the header is written, so each row keeps the header's order
    // and leaves out the same fields. The pointers need the field descriptions to stay in place
    // until the last row.
    std::vector<const Field*> columns;
    // The header is the first inner array. Each row begins by closing the array before it, and the
    // end closes the last one together with the outer. With a count of 0 the header is still
    // there.
    std::string text = "[[";
    for (const Field& field : T::type().fields())
        if (!field.is(Field::CLIENT_ONLY)) columns.push_back(&field), text += format("\"{0}\",", field.name);
    for (int row = 0; row < count; ++row) {
        text += "],[";
        // The key column counts without repeating: "CharInfoId" from 1001 gives 1001 in row 0 and
        // 1300 in row 299. Without that, cell() would start over after 60 rows and ids would
        // collide. An empty key leaves each column to cell().
        for (const Field* column : columns)
            text += format("\"{0}\",", column->name == key ? toText(first + row) : cell(*column, row));
    }
    return text + "]]";
}

// An activity has its info as one object and its prizes as a table of 20 rows. `more` takes
// further members, written out with their keys. Doubled braces in the pattern come out as single
// ones, because single ones mark the places of arguments.
template<class Info, class Prize>
std::string activity(std::string_view name, std::string more = "")
{
    return format("\"{0}\":{{\"Info\":{1},\"Prizes\":{2},{3}}},", name, object<Info>(), table<Prize>(20), more);
}

// Writes the members of ActivityData without the braces around them, which signIn() adds. The
// parts bring their own commas: most end with one, but TimedDrawEgg leaves it to the part behind
// it, and the last has none. A part that is added or moved has to keep this chain whole.
std::string activities()
{
    return format("\"DayGift\":{0},\"DayShop\":{1},\"RankTitleShop\":{2},\"PvpShop\":{3},\"GuildShop\":{4},",
                  table<DayGiftData>(30), table<DayShopData>(12), table<RankTitleShopData>(30), table<PvpShopData>(12),
                  table<GuildShopData>(30)) +
           format("\"EventStage\":{0},\"EventStageDrop\":{1},\"EventGiftItem\":{2},\"Announcement\":{3},",
                  table<EventStageData>(20), table<EventStageDropData>(40), table<EventGiftItemData>(20),
                  table<AnnouncementData>(5)) +
           format("\"StarWarShop\":{{\"Info\":{0},\"ItemList\":{1}}},", object<StarWarShopInfo>(),
                  table<StarWarShopData>(30)) +
           activity<AccumulatePaymentData, AccumulatePaymentPrizeData>("AccumulatePayment") +
           activity<DailyPaymentData, DailyPaymentPrizeData>("DailyPayment") +
           activity<AccumulatePibocoinUsageData, AccumulatePibocoinUsagePrizeData>("AccumulatePibocoinUsage") +
           activity<DailyPibocoinUsageData, DailyPibocoinUsagePrizeData>("DailyPibocoinUsage") +
           activity<LuckyRouletteData, LuckyRoulettePrizeData>("LuckyRoulette") +
           activity<AccumulateLoginData, AccumulateLoginPrizeData>("AccumulateLogin") +
           activity<DayFirstRechargeData, DayFirstRechargePrizeData>("DayFirstRecharge") +
           activity<DaySingleRechargeData, DaySingleRechargePrizeData>("DaySingleRecharge") +
           activity<DayContinueRechargeData, DayContinueRechargePrizeData>("DayContinueRecharge", "\"Record\":{}") +
           activity<EnergyPurchaseData, EnergyPurchasePrizeData>("EnergyPurchase") +
           activity<ActPibocoinDrawEggData, ActPibocoinDrawEggPrizeData>("ActPibocoinDrawEgg") +
           activity<DailyStageData, DailyStagePrizeData>("DailyStage") +
           activity<DailyCashUsageData, DailyCashUsagePrizeData>("DailyCashUsage") +
           activity<SupplyBoxData, SupplyBoxPrizeData>("SupplyBox") +
           activity<UnitStarRewardData, UnitStarRewardPrizeData>("UnitStarReward") +
           format("\"EventCenter\":{0},\"EventCenterExtra\":{{\"EventCollect\":{1},\"EventPibocoinTreasure\":{2}}},",
                  table<EventCenterData>(5), table<CollectData>(30), table<PibocoinTreasureDataRaw>(25)) +
           format(
               "\"SpecialEventStage\":{{\"SpecialEventTime\":{0},\"BonusUnitGroup\":{1},\"AccDamageRewardGroup\":{2},"
               "\"HighDamageRewardGroup\":{3}}},",
               object<SpecialEventStageData>(), table<BonusUnitGroup>(20), table<AccDamageReward>(20),
               table<HighDamageReward>(20)) +
           format("\"ComboGift\":{{\"Infos\":{0},\"Records\":{1},\"Prizes\":{2}}},", table<ComboGiftData>(5),
                  table<ComboGiftRecord>(5), table<ComboGiftPrizeData>(20)) +
           format("\"TimedDrawEgg\":{{\"Infos\":{0},\"Bonus\":{1}}}", table<TimedDrawEggData>(3),
                  table<TimedDrawEggBonusPrizeData>(20)) +
           format(",\"EventGift\":{0},\"EventDrawEgg\":{1},", table<EventGiftData>(2), table<EventDrawEggData>(2)) +
           format("\"WorldBossDetail\":{{\"SeasonDetail\":{0},\"TimeSlotDetail\":{1}}},",
                  object<WorldBossSeasonDetail>(), table<WorldBossTimeSlot>(3)) +
           format("\"XServerBossEvent\":{{\"EventInfo\":{0},\"BonusUnitGroup\":{1},\"AccDamageRewardGroup\":{2}}},",
                  object<XServerBossEventData>(), table<BonusUnitGroup>(20), table<AccDamageReward>(20)) +
           format("\"XServerGuildWarEventDetail\":{{\"EventInfo\":{0}}},\"XServerGuildWarPlanetList\":{1},"
                  "\"XServerGuildWarRewardGroup\":{{\"Info\":{2},\"RewardList\":{3}}},\"XServerGuildWarTeam\":{4},",
                  object<XServerGuildWarEventDetail>(), table<XServerGuildWarPlanet>(10),
                  object<XServerGuildWarRewardGroup>(), table<ResourceData>(10),
                  object<XServerGuildWarPlayerDetail>()) +
           format("\"FactionWar\":{0},\"CoopBattleEvent\":{1}", object<FactionWarDetailData>(),
                  object<CoopBattleEventData>());
}

// The ids begin where Account's tables begin: 1001 for units, 2001 for pilots, 3001 for items.
// Change them here and there together. Stages run from 10101 to 10700.
std::string signIn()
{
    return format("{{\"PlayerInfo\":{0},\"Token\":\"t\",\"ActivityData\":{{{1}}},\"PlayerUnitInfo\":{2},"
                  "\"PlayerPilotInfo\":{3},\"PlayerItemInfo\":{4},\"PlayerStageInfo\":{5}}}",
                  object<NetPlayerInfo>(), activities(), table<NetUnitInfo>(UNITS, "CharInfoId", 1001),
                  table<NetPilotInfo>(PILOTS, "PilotInfoId", 2001), table<NetItemInfo>(ITEMS, "ItemInfoId", 3001),
                  table<NetStageInfo>(STAGES, "StageId", 10101));
}

// The surroundings that a reply is applied in. One Account lasts through all passes of a
// benchmark; between passes restart() exchanges just the two managers that hold the player's data.
struct Account {
    Account()
    {
        // A static switch that is not set back here, so it stays on for benchmarks that run later
        // in the same process.
        GameConfig::EnableOnlineMode = true;
        // The three lists are filled before StaticResManager is given the tables, and the engine
        // runs a moment before anything is timed.
        fill(&CharInfoRes::charInfoArray, &CharInfo::charInfoId, 1001, UNITS);
        fill(&PilotInfoRes::pilotInfoArray, &PilotInfo::pilotInfoId, 2001, PILOTS);
        fill(&ItemInfoRes::itemInfoArray, &ItemInfo::itemInfoId, 3001, ITEMS);
        SceneObject::make("Tables").add<StaticResManager>().useTables(tables);
        engine.run(0.1);
    }
    // Pointers to members let one body serve all three tables: the first says which list to fill,
    // the second which field takes the id. The records become components of the same object as
    // their table, and the list refers to them.
    template<class Table, class Info>
    void fill(std::vector<Ref<Info>> Table::*records, auto id, int first, int count)
    {
        SceneObject& object = SceneObject::makeTemplate("table", &tables);
        Table& table = object.add<Table>();
        for (int i = 0; i < count; ++i) {
            Info& info = object.add<Info>();
            // The ids have no gaps: 200 pilots from 2001 on end at 2200.
            info.*id = first + i;
            (table.*records).push_back(&info);
        }
    }
    // A sign-in always meets an empty account: the game starts anew before it.
    InventoryNet& restart()
    {
        // The order matters. Both objects are destroyed, a step of no length gives the engine its
        // turn without moving game time, and then the remembered instances are forgotten, so that
        // I() answers with a new one.
        InventoryNet::I()->object().destroy();
        RuntimeDataManager::I()->object().destroy();
        engine.step(0);
        Single<InventoryNet>::forget();
        Single<RuntimeDataManager>::forget();
        return *InventoryNet::I();
    }
    // Members are made in the order of their declaration, so the engine is there when the template
    // is made.
    Engine engine;
    SceneObject& tables = SceneObject::makeTemplate("tables");
};

// The reply is parsed once, ahead of the loop, so that the time of parsing stays out of this
// measure and can serve as its limit.
void apply(benchmark::State& state, int screens)
{
    Account game;
    const Json reply = Json::parse(signIn());
    int told = 0;
    for (auto _ : state) {
        state.PauseTiming();
        InventoryNet& account = game.restart();
        // Asked for during the pause, so that making the new manager is not counted as part of the
        // sign-in.
        RuntimeDataManager::I();
        // Each screen listens to six events, so 50 screens add 300 listeners. They are added in
        // each pass, because restart() has destroyed the account that had the earlier ones.
        for (int i = 0; i < screens; ++i)
            for (Event<>* event : {&account.playerInfo.infoUpdated, &account.unitGroup.infoUpdated,
                                   &account.pilotGroup.infoUpdated, &account.itemGroup.infoUpdated,
                                   &account.stageHistoryGroup.infoUpdated, &account.mailGroup.infoUpdated})
                event->add([&] { ++told; });
        state.ResumeTiming();
        CmdHelper::ReadPlayerLoginInfo(reply);
    }
    benchmark::DoNotOptimize(told);
}

// The text is made once; a pass covers both building the parsed value and freeing it again.
void parse(benchmark::State& state)
{
    const std::string text = signIn();
    for (auto _ : state) benchmark::DoNotOptimize(Json::parse(text));
}
}

static void SignInApplied(benchmark::State& state) { apply(state, 0); }
// Both limits run the same parse(), so that each benchmark has a partner of its own name with
// _Limit behind it.
static void SignInApplied_Limit(benchmark::State& state) { parse(state); }
static void SignInSeenBy50Screens(benchmark::State& state) { apply(state, 50); }
static void SignInSeenBy50Screens_Limit(benchmark::State& state) { parse(state); }
BENCHMARK(SignInApplied);
BENCHMARK(SignInApplied_Limit);
BENCHMARK(SignInSeenBy50Screens);
BENCHMARK(SignInSeenBy50Screens_Limit);
