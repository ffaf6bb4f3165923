/*
 * Each test arranges the realm directly, sends commands as the screens do, and checks the reply.
 * Two copies of a player are compared: mine() is what the server keeps, account() and
 * RuntimeDataManager are what the phone has learned from replies. A change made in mine() is
 * therefore unknown to the phone until a reply or a new signIn() brings it. An outcome is "ok", a
 * code of the server, or the text of a popup as say() gives it, and the clock of both sides is
 * moved through `phone.utc`.
 */
#include "with_server.h"

#include "game/account/battles/boss_event_data.h"
#include "game/account/battles/event_stage_data.h"
#include "game/account/battles/stage_plays.h"
#include "game/account/events/activity_records.h"
#include "game/account/events/event_records.h"
#include "game/account/server_clock.h"
#include "game/account/shop_records.h"
#include "game/net/guild_manager.h"
#include "game/prizes/exchange_shop.h"
#include "game/tables/cost_groups.h"
#include "game/tables/item_info.h"
#include "game/tables/ships/ship_captain_info.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/units/unit_info.h"
#include "game/team/team_list.h"
#include "server/world/offers.h"
#include "server/world/teams.h"
#include "server/world/timetable.h"
#include "texts/PopupText.h"

// What screens rely on when they are tried against the server on this machine.

namespace {
// Every resource that a reply names, with what is wrong about it.
void checkResources(const Json& json, std::string& wrong)
{
    // Goes down into the elements first, so tables that lie deep inside a section are found as
    // well.
    for (const Json& element : json)
        if (element.isObject() || element.isArray()) checkResources(element, wrong);
    if (!json.isArray() || !json[0].isArray()) return;
    // A table names its columns in the first row. The two columns are looked up by name, as their
    // places differ from table to table.
    int type = -1, id = -1;
    for (size_t column = 0; column < json[0].size(); ++column) {
        if (json[0][column].text() == "ResourceType") type = int(column);
        if (json[0][column].text() == "ResourceId") id = int(column);
    }
    // Values begin in row 1, after the names. Without a column of types the loop doesn't run at
    // all.
    for (size_t row = 1; type >= 0 && row < json.size(); ++row) {
        ResourceData data;
        data.ResourceType = json[row][size_t(type)].text();
        data.ResourceId = json[row][size_t(id)].as<int>().value_or(0);
        // An id of 0 means something without a card, such as cash, so its type must be known. Any
        // other id must be found among the machines, pilots or items.
        const bool isThere = data.ResourceId == 0 ? data.GetTypeEnum() != ResourceDataEnum::NONE
                                                  : data.GetCharInfo() || data.GetPilotInfo() || data.GetItemInfo();
        if (!isThere) wrong += data.ResourceType + " " + toText(data.ResourceId) + ", ";
    }
}
}

TEST_F(Rules, WhomOneHasAlreadyComesAsShards)
{
    const int shards = mine().find("PlayerUnitInfo", 1001)->number("ShardCount");
    // The reply is a table, so row 0 holds the names and told[1][0] is the type of the first gift.
    // The machine itself was asked for, but shards come.
    const Json told = mine().give({{"CHAR", 1001, 1}});
    EXPECT_EQ(told[1][0].text(), "CHAR_SHARD") << "and is told so";
    // One machine that he has already is worth 30 shards.
    EXPECT_EQ(mine().find("PlayerUnitInfo", 1001)->number("ShardCount"), shards + 30);
}

TEST_F(Rules, ADrinkRestoresWhatItSays)
{
    const int energy = mine().own("Energy");
    // Drinks aren't put into the bag: two of them turn into 2 * 30 = 60 energy at once.
    mine().give({{"ITEM", 3056, 2}});
    EXPECT_EQ(mine().own("Energy"), energy + 60);
    // A drink that still lies in the bag is drunk when the account passes: 60 + 30 = 90, and
    // nothing of it is left.
    mine().row("PlayerItemInfo", 3056).set("Qty", 1); // as older versions kept it
    // The next reset is set to a time that is past, so that passing does the work of a new day.
    mine().record("PlayerDailyInfo").set("NextResetTime", server.realm.date(-1));
    server.realm.pass(mine());
    EXPECT_EQ(mine().own("Energy"), energy + 90);
    EXPECT_EQ(mine().holds("ITEM", 3056), 0);
}

TEST_F(Rules, WhoHasSavedForYearsLosesNothingWhenMoreComes)
{
    // 2,147,000,000 + 900,000 is more than an int can hold. The sum must stop at 2,147,483,647 and
    // not turn negative.
    mine().record("PlayerInfo").set("Cash", 2'147'000'000);
    mine().give({{"CASH", 0, 900'000}});
    EXPECT_EQ(mine().own("Cash"), 2'147'483'647);
}

TEST_F(Rules, WhatLayInSeveralLettersIsToldAsOneSum)
{
    std::vector<int> ids;
    // Two letters with cash and one with energy between them, so that the two sums have to be
    // brought together across another kind.
    for (const Gift& gift : {Gift{"CASH", 0, 300}, {"ENERGY", 0, 5}, {"CASH", 0, 200}}) {
        mine().post("", gift, server.realm.date());
        // Letters are ordered by their number, so the last one is the one just written.
        ids.push_back(mine().rows("PlayerMailInfo").rbegin()->first);
    }
    const int cash = mine().own("Cash");
    const auto take = asked<CmdGetMailItem>([&](auto& data) { data.MailIdList = ids; });
    ASSERT_EQ(send(take), "ok");
    std::vector<int> told;
    for (const ResourceData& gift : take->Result().ConsumeItem) told.push_back(gift.Qty);
    // 300 + 200 are told as one 500 in the place where cash came first, and the 5 energy follow.
    EXPECT_EQ(told, (std::vector{500, 5}));
    EXPECT_EQ(mine().own("Cash"), cash + 500);
}

TEST_F(Rules, APackageThatIsBoughtOutStaysSoAfterTheNextSignIn)
{
    mine().record("PlayerInfo").set("Pibocoin", 1000);
    // Reads the phone's own list. A package that isn't on it counts as not for sale, so the first
    // check also proves that it is offered.
    const auto canBuy = [] {
        for (const auto& package : RuntimeDataManager::I()->ComboGiftDataList)
            if (package->ComboGiftId == 2) return package->CanBuy();
        return false;
    };
    EXPECT_TRUE(canBuy());
    auto buy = std::make_shared<CmdActivityBuyComboGift>();
    buy->Data().ComboGiftId = 2; // once for each player
    EXPECT_EQ(send(buy), "ok");
    // Signing in loads the list anew. What the phone remembers of the purchase is gone, and only
    // the server can say that the package is bought out.
    signIn();
    EXPECT_FALSE(canBuy());
}

TEST_F(Rules, ShopsCountWhateverTheirGoodsAskFor)
{
    using enum ShopPanelType;
    // The shops with the currencies they must show, in that order; the normal shop has none of its
    // own.
    const std::pair<ShopPanelType, std::vector<int>> shops[] = {
        {Normal, {}}, {Pvp, {3034}}, {Guild, {3035}}, {PlayerRankShop, {3113, 3114}}, {StarWar, {3029, 3030}}};
    for (const auto& [shop, currencies] : shops) EXPECT_EQ(ExchangeShop(shop).Currencies(), currencies) << nameOf(shop);
    // A price in another item is put into the first row of goods. It must appear behind the two
    // fixed medals, which shows that the goods are read each time and added to a fixed beginning.
    RuntimeDataManager::I()->RankTitleShopDataList.front().CostItemId = 3001;
    EXPECT_EQ(ExchangeShop(PlayerRankShop).Currencies(), (std::vector{3113, 3114, 3001}));
}

TEST_F(Rules, EverythingOnOfferExists)
{
    std::string wrong;
    const Realm& realm = server.realm;
    // One text collects the findings of all five sections, so a failure names everything that is
    // missing at once.
    for (const Json& section :
         {realm.activities(), realm.itemmall(), realm.itemmallGifts(), realm.welcomeBack(), realm.guildFront()})
        checkResources(list({section}), wrong);
    EXPECT_EQ(wrong, "");
}

TEST_F(Rules, SigningInBringsAllSections)
{
    const RuntimeDataManager& state = *RuntimeDataManager::I();
    // The sections differ in type, some counting in int, so the counts are brought to one type for
    // the list. An empty section would mean that signing in has left it out.
    for (size_t count :
         {state.ItemmallGiftDataList.size(), state.DayShiftedGoldcoinRechargeDataList.size(),
          state.OldHandDayGiftDataList.size(), state.OldHandPaymentDataList.size(), state.OldHandMissionDataList.size(),
          state.OldHandCompleteGiftDataList.size(), size_t(account().guildInviteListGroup.GetNetObjectCount()),
          size_t(account().challengeChestInfoGroup.GetNetObjectCount())})
        EXPECT_GT(count, 0u);
    EXPECT_GT(account().oldHandStatusInfo.OldHandReturnId, 0);
    EXPECT_TRUE(GuildManager::I()->BattleFrontSetting && GuildManager::I()->ActivityStatus);
    EXPECT_TRUE(account().GetCurrentPartyInfo());

    // Events lead to stages of their own kind.
    const auto typeOf = [](int id) {
        const StageInfo* stage = StaticResManager::GetInfoByID<StageInfo>(id);
        return stage ? stage->stageType : StageType::Normal;
    };
    std::set<StageType> together; // in four days
    // The loop moves the clock by a day after each look. Afterwards the same four days are taken
    // back, since the checks that follow compare with the present time.
    for (int day = 0; day < 4; ++day, phone.utc += std::chrono::hours(24))
        together.insert(typeOf(server.realm.coopStage()));
    phone.utc -= std::chrono::hours(4 * 24);
    // Four days and four kinds: if one came twice, the set would be too small.
    EXPECT_EQ(together, (std::set{StageType::NetworkInfiniteStage, StageType::NetworkProtectStage,
                                  StageType::NetworkOccupyStage, StageType::NetworkTargetStage}));
    EXPECT_TRUE(together.contains(typeOf(state.CoopBattleEventData->StageId)));
    // What the phone shows as the end must be the moment when the day changes and another kind
    // begins.
    EXPECT_EQ(dateOrPast(state.CoopBattleEventData->TodayEndTime), nextDailyReset(serverTime()))
        << "then the next kind";
    EXPECT_EQ(typeOf(state.XServerBossEventData->StageId), StageType::XServerBossStage);
    EXPECT_EQ(typeOf(state.FactionWarDetailData->StageIdB), StageType::FactionWarStage);
    std::set<StageType> open;
    for (const EventStageData& event : state.EventStageDataList) open.insert(typeOf(event.EventStageId));
    // Compared as a whole, so that neither a missing kind nor an unexpected one goes unnoticed.
    EXPECT_EQ(open, (std::set{StageType::Normal, StageType::CashStage, StageType::CharShardStage,
                              StageType::StarWarStage, StageType::ChallengeStage}));

    auto login = asked<CmdX72GLogin>([](auto& data) { data.uId = "somebody", data.ServerId = 3; });
    EXPECT_EQ(send(login), "ok");
    EXPECT_EQ(account().playerInfo.ServerId, 3) << "the server that he chose";
}

TEST_F(Rules, ARefusalChangesNothing)
{
    // A copy, so that the quality asked from is the one before any reply.
    const NetUnitInfo unit = *account().GetUnitInfo(1003);
    const CharQualityMaterial& stock = *unit.nextQualityItemCost();
    const int first = stock.materialInfo1->itemInfoId, last = stock.materialInfo2->itemInfoId,
              held = account().GetItemQty(first);
    // If both kinds were the same item, taking away the second would take away the first as well,
    // and nothing could be told apart.
    ASSERT_NE(first, last);
    // Changed only on the server. The phone still believes that it has the item, so it sends the
    // request and the server has to refuse.
    mine().row("PlayerItemInfo", last).set("Qty", 0);
    const auto refit = asked<CmdUpgradeUnit>([&](auto& data) {
        data.Type = UpgradeUnitData::UpgradeType::Quality, data.CharInfoId = 1003, data.FromValue = unit.Quality;
    });
    EXPECT_EQ(send(refit), "501") << "the second kind of stock is missing";
    // The first kind was there in full. It must not be gone because the second was missing: all
    // costs are looked at before any is taken.
    EXPECT_EQ(mine().holds("ITEM", first), held);

    // A background reply may be lost for good, so it brings no changes.
    EXPECT_EQ(send(std::make_shared<CmdGetMailOverview>()), "ok");
    // The phone still shows its old stock after the background request, and learns of the 0 with
    // the next ordinary one. Taken the other way round, a lost reply would leave it wrong.
    EXPECT_GT(account().GetItemQty(last), 0);
    EXPECT_EQ(send(std::make_shared<CmdGetRankInfo>()), "ok");
    EXPECT_EQ(account().GetItemQty(last), 0);
}

// Without shards nobody could raise their stars.
TEST_F(Rules, TheTitleShopSellsShardsOfThoseWhomNoEggHolds)
{
    // Kept as pairs of type and id, since captains and machines have their shards under different
    // types.
    std::set<std::pair<std::string, int>> sold;
    for (const Row& goods : rowsOf(goodsOf("RankTitleShop")))
        sold.emplace(goods.text("ResourceType"), goods.number("ResourceId"));
    for (const auto& captain : StaticResManager::GetInfoList<ShipCaptainInfo>())
        EXPECT_TRUE(sold.contains({"CAP_SHARD", captain->shipCaptainInfoId})) << captain->shipCaptainInfoId;
    // Machines that can be drawn from an egg get shards by being drawn again; only the rest must
    // be in this shop.
    for (const auto& unit : StaticResManager::GetInfoList<CharInfo>())
        EXPECT_TRUE(unit->showEggDraw || sold.contains({"CHAR_SHARD", unit->charInfoId})) << unit->charInfoId;
}

TEST_F(Rules, ShopsSellEachRowOnceForItsPrice)
{
    // A function and not a value, so that it counts anew each time it is called.
    const auto coins = [] { return account().GetItemQty(3034); };
    struct Row {
        std::shared_ptr<CmdActivityBuyDayShop> shop;
        int item, price;
    };
    // The commands of these shops share one base, so one loop can set the row and buy. Each entry
    // gives the item that is paid with and the price.
    for (const auto& [shop, item, price] : {Row{std::make_shared<CmdActivityBuyGuildShop>(), 3035, 200},
                                            {std::make_shared<CmdActivityBuyStarWarShop>(), 3029, 20}}) {
        shop->Data().ShopId = 1;
        const int held = account().GetItemQty(item);
        EXPECT_EQ(send(shop), "ok");
        EXPECT_EQ(held - account().GetItemQty(item), price);
        // The second purchase ends in a popup. It is closed on the next line, so that it doesn't
        // stand before the requests that follow.
        EXPECT_EQ(send(shop), say(PopupText::BOUGHT_ALL));
        Dialog::press(true);
    }
    const int held = coins();
    EXPECT_EQ(send(asked<CmdActivityBuyPvpShop>([](auto& data) { data.ShopId = 1; })), "ok");
    EXPECT_EQ(held - coins(), 200);
    const int medals = account().GetItemQty(3114);
    EXPECT_EQ(send(asked<CmdActivityBuyRankTitleShop>([](auto& data) { data.ShopId = 1; })), "ok");
    EXPECT_EQ(medals - account().GetItemQty(3114), 20);
}

TEST_F(Rules, AShopHasOtherGoodsForThoseWhoPayAndOnTheNextDay)
{
    // The ids on the shelf in their order, as the phone knows them after its last reply.
    const auto shelf = [] {
        std::vector<int> ids;
        for (const DayShopData& row : RuntimeDataManager::I()->DayShopDataList) ids.push_back(row.Id);
        return ids;
    };
    const auto refresh = [&](bool isPaid) {
        return send(asked<CmdActivityRefreshDayShop>([&](auto& data) { data.IsPayRefresh = isPaid; }));
    };
    const std::vector<int> first = shelf();
    EXPECT_EQ(send(asked<CmdActivityBuyDayShop>([&](auto& data) { data.ShopId = first[0]; })), "ok");
    // A free refresh on the same day brings the same goods, and the row that was bought stays
    // bought. Otherwise the free refresh would sell it again.
    EXPECT_EQ(refresh(false), "ok");
    EXPECT_EQ(shelf(), first);
    EXPECT_TRUE(account().dailyStatusInfo.IsPurchasedDayShopRecord(first[0])) << "nothing is free twice";

    const int pibo = account().playerInfo.Pibocoin;
    EXPECT_EQ(refresh(true), "ok");
    // The paid refresh costs SHOP_REFRESH once, brings other goods and forgets what was bought on
    // the old shelf.
    EXPECT_EQ(account().playerInfo.Pibocoin, pibo - SHOP_REFRESH);
    const std::vector<int> second = shelf();
    EXPECT_NE(second, first);
    EXPECT_FALSE(account().dailyStatusInfo.IsPurchasedDayShopRecord(first[0]));

    // The day has to change and the account has to pass, then even a free refresh brings something
    // new.
    phone.utc += std::chrono::hours(24);
    server.realm.pass(mine());
    EXPECT_EQ(refresh(false), "ok");
    EXPECT_NE(shelf(), second);
}

TEST_F(Rules, AFullShelfOfTheGuildShopIsNotRestockedForMoney)
{
    const auto restock = asked<CmdActivityRefreshGuildShop>([](auto& data) { data.IsPayRefresh = true; });
    const auto buy = asked<CmdActivityBuyGuildShop>([](auto& data) { data.ShopId = 1; });
    const int pibo = account().playerInfo.Pibocoin;
    // Nothing is bought yet, so there is nothing to fill up. The refusal must come before the
    // coins are taken.
    EXPECT_EQ(send(restock), say(PopupText::SHELF_IS_FULL));
    Dialog::press(true);
    EXPECT_EQ(account().playerInfo.Pibocoin, pibo);
    // Row 1 is bought, restocked and bought again, so each payment really opens it. Two rounds
    // cost twice SHOP_REFRESH.
    for (int twice = 0; twice < 2; ++twice) {
        EXPECT_EQ(send(buy), "ok");
        EXPECT_EQ(send(restock), "ok");
    }
    EXPECT_EQ(account().playerInfo.Pibocoin, pibo - 2 * SHOP_REFRESH);
}

TEST_F(Rules, AnOrderIsCreditedOnceAndOnlyWhenItIsPaid)
{
    const int gold = account().playerInfo.Goldcoin, vip = account().playerInfo.VipExp;
    EXPECT_GT(vip, 0);
    // An order only notes what is to be bought. The coins come with the command that checks the
    // payment, once the store has confirmed it.
    const auto order = asked<CmdOrderPayment>([](auto& data) { data.ItemmallId = 1; });
    EXPECT_EQ(send(order), "ok");
    EXPECT_EQ(order->Result().PurchasedNeedValidate, 0);
    const auto pay = asked<CmdValidatePayment>([&](auto& data) { data.OrderId = order->Result().OrderId; });
    EXPECT_EQ(send(pay), "503") << "the store has said nothing yet";
    // The store's message reaches the server by its own way and not through the phone; it names
    // the order after the question mark.
    EXPECT_EQ(server.answer("/paid?" + order->Result().OrderId).status, 200);
    EXPECT_EQ(send(pay), "ok");
    // The product brings 60 coins, doubled for the first purchase, while the experience below
    // counts the plain 60.
    EXPECT_EQ(account().playerInfo.Goldcoin, gold + 120) << "the first purchase counts twice";
    EXPECT_EQ(account().playerInfo.VipExp, vip + 60);
    // Asking again is no error, as the phone can't know whether it was heard. It gets "ok" with an
    // empty list, and the coins stay as they were.
    EXPECT_EQ(send(pay), "ok") << "the reply may have been lost";
    EXPECT_TRUE(pay->Result().Rewards.empty());
    EXPECT_EQ(account().playerInfo.Goldcoin, gold + 120);

    // Whoever pays on the next day, too, has two days in a row; with a day between them it counts anew.
    const int& days = RuntimeDataManager::I()->DayContinueRechargeRecord->LastMaxContinueDays;
    EXPECT_EQ(days, 1);
    const auto first = asked<CmdActivityRewardDayFirstRecharge>([](auto& data) { data.DayFirstRechargeId = 1; });
    // First a day later, which makes two days in a row. Then two days later, with an empty day
    // between: the row begins anew, but the longest one stays 2. A 3 would mean that the gap was
    // overlooked.
    for (const int hours : {24, 48}) {
        phone.utc += std::chrono::hours(hours);
        EXPECT_EQ(send(first), "503") << "nothing is paid on this day yet";
        // An order with this flag is credited without a message from the store; none is sent in
        // the rest of the test.
        order->Data().ForcePurchased = 1;
        EXPECT_EQ(send(order), "ok");
        pay->Data().OrderId = order->Result().OrderId;
        EXPECT_EQ(send(pay), "ok");
        EXPECT_EQ(days, 2);
        // The first payment of a day was refused before the purchase and is given after it, so it
        // belongs to this day and not to the one before.
        EXPECT_EQ(send(first), "ok") << "each day has its first payment";
    }

    // What he has paid for he gets, also when it is not sold any more. Only older orders don't say what it was.
    constexpr int NOT_SOLD = 999;
    // Two orders now name a product that nobody sells: this old one, which has no record of what
    // it was worth, and the new one below, which was made while the product was known.
    mine().payments["old"] = {NOT_SOLD, true};
    const int before = account().playerInfo.Goldcoin;
    EXPECT_EQ(send(order), "ok");
    mine().payments.at(order->Result().OrderId).product = NOT_SOLD;
    EXPECT_EQ(send(std::make_shared<CmdCheckPayment>()), "ok");
    // 60 coins, so exactly the newer order was paid out from what it says itself.
    EXPECT_EQ(account().playerInfo.Goldcoin, before + 60);

    // Who has all that he may buy is told before he pays.
    const auto pack = asked<CmdOrderPayment>([](auto& data) { data.ItemmallId = 47, data.ForcePurchased = 1; });
    // Ordering alone doesn't use up the limit here; the check of the payment does, and only then
    // the next order is turned away.
    EXPECT_EQ(send(pack), "ok");
    EXPECT_EQ(send(asked<CmdValidatePayment>([&](auto& data) { data.OrderId = pack->Result().OrderId; })), "ok");
    EXPECT_EQ(send(pack), say(PopupText::BOUGHT_ALL));
}

TEST_F(Rules, AnotherMonthBeginsWhenTheFirstHasEnded)
{
    const auto buy = asked<CmdExchangeItemmall>([](auto& data) { data.ItemmallId = 8; });
    EXPECT_EQ(send(buy), "ok");
    EXPECT_EQ(send(buy), "ok");
    // Two cards bought one after the other end after 60 days. The tolerance of 0.1 is a bit more
    // than two hours.
    const Date end = Date::parse(account().statusInfo.MonthCardAvailableTime);
    EXPECT_NEAR((end - RuntimeDataManager::I()->ServerDateTime).totalDays(), 60, 0.1);
    // It brings coins for each of its days, whether he looks in or not.
    for (const auto& [days, coins] : {std::pair(3, 300), {70, 5700}}) {
        phone.utc += std::chrono::hours(24 * days);
        server.realm.pass(mine());
        // The newest letter holds the sum for all days since the last look, at 100 coins a day.
        // After 3 days it is 300. Of the next 70 days only 57 belong to the 60 that were paid for,
        // which makes 5700.
        EXPECT_EQ(mine().rows("PlayerMailInfo").rbegin()->second.number("Qty"), coins);
    }
}

TEST_F(Rules, WhatABagHoldsByLuckComesInNoFixedOrder)
{
    mine().record("PlayerInfo").set("Pibocoin", 100000);
    std::set<std::set<int>> found; // what came by luck, beside the cash and the tickets that are always inside
    for (int bag = 0; bag < 100; ++bag) {
        const auto buy = asked<CmdActivityBuyEventGift>([](auto& data) { data.EventGiftId = 2; });
        ASSERT_EQ(send(buy), "ok");
        const auto& inside = buy->Result().Resources;
        ASSERT_EQ(inside.size(), 4u);
        // Kept as a set, so the same two items in another order count as the same pair.
        found.insert({inside[2].ResourceId, inside[3].ResourceId});
    }
    // Two out of five make 5 * 4 / 2 = 10 pairs. A hundred bags are enough to expect each of them;
    // a fixed order would bring far fewer.
    EXPECT_EQ(found.size(), 10u) << "each pair of the five";
}

TEST_F(Rules, EveryExchangeGivesSomething)
{
    // The values stand in the same order as TYPES below, and the loop compares them by place.
    // Whoever adds a kind of exchange must add it at the same place in both.
    const auto holdings = [&] {
        const NetPlayerInfo& player = account().playerInfo;
        const Row& notes = mine().notes;
        return std::array{player.Cash,
                          player.Energy,
                          account().GetItemQty(3031),
                          player.Pibocoin,
                          player.EventEnergy,
                          player.WorldBossEnergy,
                          notes.number("FactionWarEnergy"),
                          account().dailyStatusInfo.CoopPlayRemainCount};
    };
    using Type = ExchangePiboData::ExchangeType;
    const Type TYPES[] = {Type::CASH,         Type::ENERGY,           Type::SPEAKER,           Type::Goldcoin,
                          Type::EVENT_ENERGY, Type::WORLDBOSS_ENERGY, Type::FACTIONWAR_ENERGY, Type::COOP_PLAY_COUNT};
    for (size_t place = 0; place < std::size(TYPES); ++place) {
        // Read anew for each exchange, as an earlier one may have been paid with what a later one
        // brings.
        const auto before = holdings();
        EXPECT_EQ(
            send(asked<CmdExchangePibo>([&](auto& data) { data.RequestType = TYPES[place], data.ExchangeCount = 1; })),
            "ok");
        EXPECT_GT(holdings()[place], before[place]) << nameOf(TYPES[place]);
    }
    // A count below zero would turn the trade round and pay out the price, so it has to be
    // refused.
    EXPECT_EQ(
        send(asked<CmdExchangePibo>([](auto& data) { data.RequestType = Type::Goldcoin, data.ExchangeCount = -5; })),
        "503");
}

// As the screens ask: most steps name only where they begin.
TEST_F(Rules, WhatIsUpgradedGrowsByOneStep)
{
    // These are functions, because a value kept from before would not show what the replies have
    // changed.
    const auto unit = [&] { return account().GetUnitInfo(1003); };
    const auto pilot = [&] { return account().GetPilotInfo(2001); };
    const auto ship = [&] { return *account().shipGroup.GetNetObjectList().at(0); };
    const int shipId = ship().ShipInfoId;
    using Unit = UpgradeUnitData::UpgradeType;
    using Pilot = UpgradePilotData::UpgradeType;
    using Ship = UpgradeShipData::UpgradeType;
    // The type of the first argument picks the command: one `ask` serves machines, pilots and
    // ships. `to` stays 0 for the steps that name only where they begin.
    const auto ask = [&](auto type, int from, int to = 0) {
        using Type = decltype(type);
        const auto fill = [&](auto& data) { data.Type = type, data.FromValue = from, data.ToValue = to; };
        if constexpr (std::is_same_v<Type, Unit>)
            return send(asked<CmdUpgradeUnit>(fill, [](auto& data) { data.CharInfoId = 1003; }));
        else if constexpr (std::is_same_v<Type, Pilot>)
            return send(asked<CmdUpgradePilot>(fill, [](auto& data) { data.PilotInfoId = 2001; }));
        else
            return send(
                asked<CmdUpgradeShip>(fill, [&](auto& data) { data.ShipInfoId = shipId, data.ChipACount = 20; }));
    };
    struct Row {
        const char* what;
        std::function<int()> value;
        std::function<std::string(int)> ask;
    };
    // Each row joins a value with the request that raises it. The rows share one account and run
    // in this order, paying from the same stock.
    const Row ROWS[] = {
        {"unit level", [&] { return unit()->Level; }, [&](int from) { return ask(Unit::Level, from, from + 1); }},
        {"unit star", [&] { return unit()->Star; }, [&](int from) { return ask(Unit::Star, from); }},
        {"unit quality", [&] { return unit()->Quality; }, [&](int from) { return ask(Unit::Quality, from); }},
        {"gem", [&] { return unit()->GemLevelHp; }, [&](int from) { return ask(Unit::GemLevel, from); }},
        {"pilot level", [&] { return pilot()->Level; }, [&](int from) { return ask(Pilot::Level, from, from + 1); }},
        {"pilot star", [&] { return pilot()->Star; }, [&](int from) { return ask(Pilot::Star, from); }},
        {"skill", [&] { return pilot()->SkillLevel1; },
         [&](int from) { return ask(Pilot::SkillLevel, from, from + 1); }},
        {"ship quality", [&] { return ship().Quality; }, [&](int from) { return ask(Ship::Quality, from); }},
    };
    for (const auto& [what, value, ask] : ROWS) {
        const int from = value();
        EXPECT_EQ(ask(from), "ok") << what;
        EXPECT_EQ(value(), from + 1) << what;
        // The same request once more still names the old step. It must be refused, or a repeated
        // message would pay for a second step that nobody asked for.
        EXPECT_EQ(ask(from), "503") << what << " at a step that is behind him";
    }
    const int level = ship().Level;
    // The ship pays with 20 chips, which may be enough for more than one level, so it is only
    // asked to have grown.
    EXPECT_EQ(ask(Ship::Level, level), "ok");
    EXPECT_GT(ship().Level, level);
    // Asks for one level above the player's own.
    EXPECT_EQ(ask(Unit::Level, unit()->Level, account().playerInfo.Level + 1), "503") << "nobody outgrows the player";

    // Looks for a machine that is still locked but has shards enough to be unlocked.
    const auto known = std::ranges::find_if(account().unitGroup.GetNetObjectList(), [](const auto& one) {
        return !one->isUnlocked() && one->charInfo()->GetShardUnlockCost() <= one->ShardCount;
    });
    ASSERT_NE(known, account().unitGroup.GetNetObjectList().end());
    // Kept as a number, since the reply brings new data for the machines and the place found in
    // the list shouldn't be used after it.
    const int id = (*known)->CharInfoId;
    // No kind of upgrade is named here; for a locked machine the request unlocks it.
    EXPECT_EQ(send(asked<CmdUpgradeUnit>([&](auto& data) { data.CharInfoId = id; })), "ok");
    EXPECT_TRUE(account().GetUnitInfo(id)->isUnlocked());
}

TEST_F(Rules, StagesRefuseWithTheCodesOfTheirScreens)
{
    const auto night = std::ranges::find_if(StaticResManager::GetInfoList<StageInfo>(), [](const auto& stage) {
        return stage->stageType == StageType::Normal && stage->hardMode;
    });
    const auto start = asked<CmdStartStage>([&](auto& data) { data.StageId = (*night)->stageId; });
    // Three starts are allowed and the fourth is refused. None of these fights is finished, so it
    // is the start that uses up a try.
    for (const char* outcome : {"ok", "ok", "ok", "544"}) EXPECT_EQ(send(start), outcome);
    const auto sweep =
        asked<CmdStartStageAuto>([&](auto& data) { data.StageId = (*night)->stageId, data.PlayCount = 1; });
    EXPECT_EQ(send(sweep), "545") << "never won";
    // The same command is changed to a stage that was won by day, to run it three times.
    sweep->Data().StageId = 10101, sweep->Data().PlayCount = 3;
    const int tickets = account().GetItemQty(3027);
    EXPECT_EQ(send(sweep), "ok");
    EXPECT_EQ(sweep->Result().AutoStageResultArray.size(), 3u);
    EXPECT_LT(account().GetItemQty(3027), tickets);
    mine().row("PlayerItemInfo", 3027).set("Qty", 0);
    EXPECT_EQ(send(sweep), "501") << "nobody pays with coins unasked";
    // Without tickets the sweep goes on only when the player has agreed to pay with coins.
    sweep->Data().UsePibocoin = 1;
    EXPECT_EQ(send(sweep), "ok");
    waitForBosses();
    // The paid fight needs an earlier best score, and here there is none.
    mine().notes.set("WorldBossMaxScore", 0);
    EXPECT_EQ(send(std::make_shared<CmdPayWorldBossFight>()), "614") << "without a score";
    // Taking away the win of the first stage closes the second one.
    mine().row("PlayerStageInfo", 10101).set("WinCount", 0);
    EXPECT_EQ(send(asked<CmdStartStage>([](auto& data) { data.StageId = 10102; })), "503") << "the road has an order";
    // The first night stage is won now, so it can't be the one before that keeps the second
    // closed.
    mine().row("PlayerStageInfo", (*night)->stageId).set("WinCount", 1);
    EXPECT_EQ(send(asked<CmdStartStage>([&](auto& data) { data.StageId = (*night)->stageId + 1; })), "503")
        << "the second night waits for the whole chapter by day";
    EXPECT_EQ(send(asked<CmdStartStage>([](auto& data) { data.StageId = 90001; })), say(PopupText::CLOSED_NOW))
        << "a boss, without one of his tries";
}

TEST_F(Rules, WhoeverBeatsTheWorldBossHasTheExtraPrizeByMail)
{
    waitForBosses();
    // The paid fight needs a best score to go by. A small one does, because the loop repeats it
    // until the server refuses.
    mine().notes.set("WorldBossMaxScore", 100);
    while (send(std::make_shared<CmdPayWorldBossFight>()) == "ok") {
    }
    const auto& letters = mine().rows("PlayerMailInfo");
    ASSERT_FALSE(letters.empty());
    // The last thing that came by mail must be the letter for the last blow.
    EXPECT_EQ(letters.rbegin()->second.number("DescNameId"), int(Letter::LAST_HIT));
}

TEST_F(Rules, AFightThatBeganInTimeCountsForItsRound)
{
    waitForBosses();
    const Contest& boss = contestOf("WorldBoss");
    const auto letters = [&] { return mine().notes.number("LastLetter"); };
    const auto start = std::make_shared<CmdStartWorldBossFight>();
    EXPECT_EQ(send(start), "ok");
    // The number of the round in which the fight began; the loop below goes on to the next round
    // that is open, where the report is made.
    const int round = boss.round(server.realm).number;
    while (boss.round(server.realm).number == round || !boss.isOn(server.realm)) phone.utc += std::chrono::minutes(1);
    const int before = letters();
    // The wrong boss is named first. The refusal must leave the fight open, because the right
    // report follows with the same number.
    EXPECT_EQ(send(asked<CmdFinishXServerBossFight>(
                  [&](auto& data) { data.BattleRecordId = start->Result().BattleRecordId; })),
              "520")
        << "that was another boss";
    EXPECT_EQ(send(asked<CmdFinishWorldBossFight>([&](auto& data) {
                  data.BattleRecordId = start->Result().BattleRecordId, data.DamageDeal = 10'000'000;
              })),
              "ok");
    // The damage belongs to the round in which he began, so nothing of it may be taken from the
    // boss that stands there now.
    EXPECT_EQ(server.realm.contests.number("WorldBossBlows"), 0) << "the next boss has not met him";
    server.realm.pass(mine());
    EXPECT_GT(letters(), before) << "the prize for the first place";
    // After the settlement the account stands in the present round with a score of 0, so the old
    // score can't be paid a second time.
    EXPECT_EQ(mine().notes.number(boss.note("Round")), boss.round(server.realm).number);
    EXPECT_EQ(mine().notes.number(boss.note("Score")), 0);
}

TEST_F(Rules, FightingTogetherPaysWhatItsCardShows)
{
    std::set<std::pair<std::string, int>> shown, paid;
    for (const PrizeDisplay& prize : RuntimeDataManager::I()->CoopBattleEventData->m_PrizeDisplayList)
        shown.emplace(prize.ResourceType, prize.ResourceId);
    // Fixes the kind of stage, which would otherwise depend on the day, so the reckoning below
    // fits whatever the date.
    server.realm.coopType = StageType::NetworkTargetStage;
    const int stage = server.realm.coopStage();
    // One machine and two empty places; an id of 0 means that nobody stands there.
    const auto start = asked<CmdStartCoopStage>([&](auto& data) {
        data.StageId = stage, data.CharInfoIds = {1003, 0, 0};
    });
    ASSERT_EQ(send(start), "ok");
    const auto finish = asked<CmdFinishCoopFight>([&](auto& data) {
        data.BattleRecordId = start->Result().BattleRecordId, data.StageId = stage;
        data.WaveCount = 5, data.BattleDuration = 200, data.CoopRank = 1; // the target has fallen early
    });
    ASSERT_EQ(send(finish), "ok");
    for (const ResourceData& prize : finish->Result().RewardItemArray)
        paid.emplace(prize.ResourceType, prize.ResourceId);
    EXPECT_EQ(paid, shown);
    // 1000 + 500 * 9 = 5500, doubled for the first place to 11,000, and then raised by the bonus.
    // With a bonus of 20, for example, it would be 11,000 * 120 / 100 = 13,200.
    EXPECT_EQ(finish->Result().RewardItemArray[0].Qty, 2 * (1000 + 500 * 9) * (100 + bonusOf({1003})) / 100)
        << "more for a machine with a bonus, and twice for the first among them";
    // The battle was closed by the first report, so its number is worth nothing now.
    EXPECT_NE(send(finish), "ok") << "a second time";
}

TEST_F(Rules, AChallengePaysWhatItsCardShows)
{
    constexpr int STAGE = 80101;
    const auto ask = asked<CmdGetChallengeDropInfo>([](auto& data) { data.StageIds = {STAGE}; });
    const auto start = asked<CmdStartChallengeStage>([](auto& data) { data.StageId = STAGE; });
    // Both replies in one text, so that a failure shows which of the two was refused.
    ASSERT_EQ(send(ask) + send(start), "okok");
    const auto win = asked<CmdWinStage>(
        [&](auto& data) { data.StageId = STAGE, data.BattleRecordId = start->Result().BattleRecordId; });
    ASSERT_EQ(send(win), "ok");
    std::set<std::pair<std::string, int>> shown, paid;
    for (const auto& drop : account().challengeDropInfoGroup.GetNetObjectList())
        shown.emplace(drop->ResourceType, drop->ResourceId);
    for (const ResourceData& prize : win->Result().RewardItemArray) paid.emplace(prize.ResourceType, prize.ResourceId);
    EXPECT_EQ(paid, shown);
    // Two empty sets would be equal, too, so something must have been paid.
    EXPECT_FALSE(paid.empty());
}

TEST_F(Rules, ACashRunBringsWhatItsCardCounts)
{
    constexpr int STAGE = 30102; // without a bonus
    // Counted in the server's own copy, so the difference is what was really paid and not what a
    // reply tells.
    const int before = mine().own("Cash");
    const auto start = asked<CmdStartEventStage>([](auto& data) { data.StageId = STAGE; });
    ASSERT_EQ(send(start), "ok");
    const auto win = asked<CmdWinStage>(
        [&](auto& data) { data.StageId = STAGE, data.BattleRecordId = start->Result().BattleRecordId; });
    ASSERT_EQ(send(win), "ok");
    const RewardItemRec& drop = StaticResManager::GetInfoByID<StageInfo>(STAGE)->rewardRandomItems[0];
    // The run drops the same amount several times, and all of them are collected here.
    EXPECT_EQ(mine().own("Cash") - before, CASH_RUN_DROPS * drop.qty);
}

TEST_F(Rules, ABossOfTheFrontThatFellInTheFightIsDownForTheGuild)
{
    while (roundOf("GuildFront", server.realm.now()).phase != 1) phone.utc += std::chrono::minutes(1);
    ASSERT_EQ(send(std::make_shared<CmdGuildGetBattleFrontDetail>()), "ok");
    Guild& guild = *server.realm.guildOf(mine());
    // The boss is brought down to 31 before the fight, so that one blow can finish him.
    guild.bosses[0] = 31;
    const auto start = asked<CmdGuildStartBattleFrontStage>([](auto& data) { data.CharInfoIds = {1003, 0, 0}; });
    ASSERT_EQ(send(start), "ok");
    const StageInfo& stage = *StaticResManager::GetInfoByID<StageInfo>(start->Result().StageId);
    const auto finish = asked<CmdGuildFinishBattleFrontStage>([&](auto& data) {
        data.BattleRecordId = start->Result().BattleRecordId;
        // The start tells what is left in per cent. The blow is exactly that share of the full
        // strength, so the boss falls without a rest from rounding.
        data.DamageRecord = stage.bossMaxHP * start->Result().BossHPDisplay / 100;
    });
    // The fight began against boss 0. Naming another one is refused, and the fight stays open for
    // the right report.
    finish->Data().BossIndex = 8;
    EXPECT_EQ(send(finish), "520") << "that one he has not met";
    finish->Data().BossIndex = 0;
    // He leaves after the start and before the report. The fight must remember its guild, because
    // the account no longer has one.
    ASSERT_EQ(send(std::make_shared<CmdGuildLeave>()), "ok");
    ASSERT_EQ(send(finish), "ok") << "it counts for those he fought for";
    EXPECT_EQ(guild.bosses[0], 0);
    EXPECT_EQ(finish->Result().BossHPDisplay, 0);
    // The points told at the end are the same number that the guild's list shows for him, though
    // he isn't a member now.
    EXPECT_EQ(finish->Result().ScoreGain, guild.damage[0][mine().own("FriendCode")]) << "what the end shows is listed";
    const auto& paid = finish->Result().m_RewardItemArray;
    ASSERT_EQ(paid.size(), stage.rewardRandomItems.size()) << "what the boss's card shows";
    for (size_t place = 0; place < paid.size(); ++place) EXPECT_EQ(paid[place].Qty, stage.rewardRandomItems[place].qty);
}

TEST_F(Rules, WhoStillFightsABossOfTheFrontThatHisGuildHasBeatenIsRankedForIt)
{
    while (roundOf("GuildFront", server.realm.now()).phase != 1) phone.utc += std::chrono::minutes(1);
    ASSERT_EQ(send(std::make_shared<CmdGuildGetBattleFrontDetail>()), "ok");
    Guild& guild = *server.realm.guildOf(mine());
    guild.bosses[0] = 100;
    const auto start = asked<CmdGuildStartBattleFrontStage>([](auto& data) { data.CharInfoIds = {1003, 0, 0}; });
    ASSERT_EQ(send(start), "ok");
    // Others have beaten the boss while he was fighting. His 1000 can't take anything from the
    // boss any more, but they still go on the list in full.
    guild.bosses[0] = 0;
    ASSERT_EQ(send(asked<CmdGuildFinishBattleFrontStage>([&](auto& data) {
                  data.BattleRecordId = start->Result().BattleRecordId;
                  data.DamageRecord = 1000;
              })),
              "ok");
    EXPECT_EQ(guild.damage[0][mine().own("FriendCode")], 1000);

    guild.bosses[0] = 100;
    const auto again = asked<CmdGuildStartBattleFrontStage>([](auto& data) { data.CharInfoIds = {1004, 0, 0}; });
    ASSERT_EQ(send(again), "ok");
    // From here on `guild` refers to something that is gone and must not be used.
    server.realm.guilds.erase(guild.id);
    const auto late = asked<CmdGuildFinishBattleFrontStage>(
        [&](auto& data) { data.BattleRecordId = again->Result().BattleRecordId, data.DamageRecord = 1000; });
    EXPECT_EQ(send(late), "ok") << "though there is no guild any more";
    // The prize for the fight is his own and doesn't depend on the guild.
    EXPECT_FALSE(late->Result().m_RewardItemArray.empty());
}

TEST_F(Rules, ThePrizeOfTheFrontIsInTheMailBeforeAnybodyVisitsAGuild)
{
    while (roundOf("GuildFront", server.realm.now()).phase != 1) phone.utc += std::chrono::minutes(1);
    ASSERT_EQ(send(std::make_shared<CmdGuildGetBattleFrontDetail>()), "ok");
    // Damage is written into the guild's list directly, so that he has a place when the round
    // ends.
    server.realm.guildOf(mine())->damage[0][mine().own("FriendCode")] = 1'000'000;
    // Counted by the kind of letter, as other letters may come in during the same time.
    const auto prizes = [&] {
        return std::ranges::count_if(mine().rows("PlayerMailInfo"), [](const auto& letter) {
            return letter.second.number("DescNameId") == int(Letter::GUILD_FRONT);
        });
    };
    const auto before = prizes();
    phone.utc += std::chrono::minutes(45);
    // Signing in is the only thing sent after the end, so the settlement must happen there and not
    // on the guild's page.
    signIn();
    EXPECT_GT(prizes(), before);
}

TEST_F(Rules, WhoeverWasLetIntoAGuildReadsItInHisMailBeforeHeVisitsOne)
{
    const int me = mine().own("FriendCode");
    server.realm.guildOf(mine())->members.erase(me);
    // The request is put into another guild by hand, with the present time. Twenty seconds later
    // its master must have answered, without anybody having opened the guild.
    server.realm.guilds[2].requests[me] = server.realm.now();
    phone.utc += std::chrono::seconds(20);
    signIn();
    EXPECT_EQ(mine().rows("PlayerMailInfo").rbegin()->second.number("DescNameId"), int(Letter::GUILD_JOINED));
}

TEST_F(Rules, OthersAreFriendsOrAskOrAreStrangers)
{
    using Type = FriendSysData::FriendRequestType;
    const auto ask = [&](Type type, int code = 0) {
        return send(asked<CmdFriendSystem>([&](auto& data) { data.Type = type, data.TargetFriendCode = code; }));
    };
    const auto& friends = account().friendInfoGroup;
    const auto& requests = account().friendRequestInfoGroup;
    EXPECT_EQ(ask(Type::GetFriendList), "ok");
    // The code is read before the requests change: once he is accepted, he is no longer on that
    // list.
    const int friendCount = friends.GetNetObjectCount(), asking = requests.GetNetObjectList().at(0)->FriendCode;
    EXPECT_GT(friendCount, 0);
    EXPECT_FALSE(friends.GetNetObject(asking));
    // Accepting moves him from the requests to the friends, and both lists on the phone must show
    // it.
    EXPECT_EQ(ask(Type::AcceptFriendRequest, asking), "ok");
    EXPECT_TRUE(friends.GetNetObject(asking));
    EXPECT_FALSE(requests.GetNetObject(asking));
    EXPECT_EQ(ask(Type::SendFriendRequest, asking), "534");
    EXPECT_EQ(ask(Type::SearchFriend, 100), "535");
    EXPECT_EQ(ask(Type::RemoveFriend, asking), "ok");
    // After being removed he may be asked again, so a removed friend isn't barred.
    EXPECT_EQ(ask(Type::SendFriendRequest, asking), "ok");
    EXPECT_EQ(ask(Type::SearchFriend, asking), "ok");
    // He is one of the neighbours, who answer by themselves. The next request already brings his
    // answer.
    EXPECT_TRUE(friends.GetNetObject(asking)) << "he has said yes meanwhile";
    // This one is an account of its own and doesn't answer, so the second request finds the first
    // one still waiting.
    const int player = server.realm.player("friend", "Bella").friendCode();
    EXPECT_EQ(ask(Type::SendFriendRequest, player), "ok");
    EXPECT_EQ(ask(Type::SendFriendRequest, player), "536");
    EXPECT_EQ(ask(Type::AcceptFriendRequest, asking), "534") << "he is one already";
    Account& popular = server.realm.player("popular", "Lin");
    // Fills his list up to the limit with made-up codes, starting from 300,000,001, so that
    // there's no room left for one more.
    for (int one = 0; one < GameConfig::FRIEND_MAX; ++one) popular.others[300'000'001 + one] = Account::Bond::FRIEND;
    EXPECT_EQ(ask(Type::SendFriendRequest, popular.friendCode()), say(PopupText::THEIR_FRIENDS_FULL));
}

// The sample account is the master of a guild.
TEST_F(Rules, AGuildHasRoomAndRanks)
{
    // The same command is sent again further down; its answer then depends on whether the player
    // has a guild at that time.
    const auto mine = std::make_shared<CmdGuildGetDetail>();
    EXPECT_EQ(send(mine), "ok");
    const GuildSlot guild = *mine->Result().m_GuildDetail;
    // There must be a free place, or the request accepted below would be refused for another
    // reason.
    EXPECT_LT(guild.m_GuildOverview->MemberCount, guild.m_GuildOverview->MemberMaxCount);
    const int asking = guild.m_GuildRequestList->at(0)->FriendCode;
    const auto accept =
        asked<CmdGuildResponseRequest>([&](auto& data) { data.TargetFriendCode = asking, data.IsAccept = 1; });
    EXPECT_EQ(send(accept), "ok");
    // The request is used up by the first answer and can't be accepted again.
    EXPECT_EQ(send(accept), "503") << "he is in already";
    EXPECT_EQ(send(std::make_shared<CmdGuildLevelUp>()), "ok");
    // What the page showed before the new level, less what the realm holds now.
    const int left = guild.m_GuildOverview->GuildResource - server.realm.guilds[1].resource;
    EXPECT_GT(left, 0) << "it costs what the guild has saved";

    EXPECT_EQ(send(std::make_shared<CmdGuildLeave>()), "ok");
    EXPECT_EQ(send(mine), "560");
    EXPECT_EQ(send(asked<CmdGuildCreate>([](auto& data) { data.GuildName = "Night Boat"; })), "570")
        << "the name is taken";
    EXPECT_EQ(send(asked<CmdGuildCreate>([](auto& data) { data.GuildName = "The Longest Boat of the Night"; })), "503")
        << "longer than the screen lets anybody write";
    // This guild takes him in at once: the reply already holds its page, and asking again is
    // refused.
    const auto join = asked<CmdGuildRequestJoin>([](auto& data) { data.GuildId = 1; });
    EXPECT_EQ(send(join), "ok");
    EXPECT_TRUE(join->Result().m_GuildDetail);
    EXPECT_EQ(send(join), "570");
    EXPECT_EQ(send(std::make_shared<CmdGuildLevelUp>()), "503") << "not the master any more";

    // He founds a guild of the same name twice. The name is free again after he has left, but the
    // number must be a new one, since it is what records refer to.
    std::set<int> numbers;
    for (int time = 0; time < 2; ++time) {
        ASSERT_EQ(send(std::make_shared<CmdGuildLeave>()), "ok");
        ASSERT_EQ(send(asked<CmdGuildCreate>([](auto& data) { data.GuildName = "Ours"; })), "ok");
        numbers.insert(server.realm.guildOf(account().playerInfo.FriendCode));
    }
    EXPECT_EQ(numbers.size(), 2u) << "what was done for the first is not told of the second";
    EXPECT_EQ(send(asked<CmdGuildCreate>([](auto& data) { data.GuildName = "Another"; })),
              say(PopupText::IN_A_GUILD_ALREADY));
}

TEST_F(Rules, GuildsInviteOnlyWhoHasNone)
{
    // The newcomers' guilds are switched on and the level is set to 20, so that having a guild is
    // what keeps invitations away.
    server.realm.newbies = true;
    mine().record("PlayerInfo").set("Level", 20);
    // Signs in before counting, so the list is the one the server has just sent.
    const auto invitations = [&] {
        signIn();
        return account().guildInviteListGroup.GetNetObjectCount();
    };
    EXPECT_EQ(invitations(), 0);
    EXPECT_EQ(send(std::make_shared<CmdGuildLeave>()), "ok");
    EXPECT_GT(account().guildInviteListGroup.GetNetObjectCount(), 0) << "he hears of them at once";
    // As soon as he is in a guild, the invitations end.
    EXPECT_EQ(send(asked<CmdGuildRequestJoin>([](auto& data) { data.GuildId = 1; })), "ok");
    EXPECT_EQ(invitations(), 0);
}

TEST_F(Rules, AGuildThatAPlayerFoundsCanFightForAMoon)
{
    for (const char* name : {"Ours", "The next"}) { // whom he has left in the first one comes again
        ASSERT_EQ(send(std::make_shared<CmdGuildLeave>()), "ok");
        ASSERT_EQ(send(asked<CmdGuildCreate>([=](auto& data) { data.GuildName = name; })), "ok");
        // The outcome isn't checked, because those who have a guild may refuse. It matters only
        // that enough of them come.
        for (const Neighbour& one : server.realm.neighbours()) // who has a guild doesn't come
            send(asked<CmdGuildSendInvite>([&](auto& data) { data.TargetFriendCode = one.friendCode; }));
        while (roundOf("GuildWar", server.realm.now()).phase != SIGNING_UP) phone.utc += std::chrono::minutes(1);
        // Signing up succeeds for the second guild as well, so those who had joined the first were
        // free to come along.
        EXPECT_EQ(send(asked<CmdGuildXServerWarApply>([](auto& data) { data.PlanetId = 1; })), "ok") << name;
    }
}

TEST_F(Rules, ThePlayersOwnTeamsFight)
{
    // The ids of a team in their order, so that the comparisons also tell whether somebody has
    // changed places.
    const auto units = [](const auto& team) {
        std::vector<int> ids;
        for (const PvpTeamUnitSlot& one : team.m_TeamList) ids.push_back(one.CharInfoId);
        return ids;
    };
    // Two machines, the first with a pilot and the second without; 0 means that there is none.
    const std::vector<int> CHOSEN{1009, 1021}, PILOTS{2001, 0};
    // Fits each command that has these two lists, so the same choice is used for defence, attack
    // and the guild's war.
    const auto choose = [&](auto& data) { data.CharInfoIds = CHOSEN, data.PilotInfoIds = PILOTS; };
    EXPECT_EQ(send(asked<CmdPvpSetDefendTeam>(choose)), "ok");
    const auto detail = std::make_shared<CmdPvpGetDetail>();
    EXPECT_EQ(send(detail), "ok");
    EXPECT_EQ(units(detail->Result().m_DefendTeam), CHOSEN);
    EXPECT_EQ(detail->Result().m_DefendTeam.PlayerName, account().playerInfo.Nickname);
    ASSERT_EQ(detail->Result().m_EnemyData.size(), 3u);

    // The second function runs on the same data and adds the opponent to the team.
    const auto attack = asked<CmdPvpActionAttack>(
        choose, [&](auto& data) { data.TargetFriendCode = detail->Result().m_EnemyData[0].PlayerFriendCode; });
    EXPECT_EQ(send(attack), "ok");
    EXPECT_EQ(units(attack->Result().m_BattleResult->m_AttackTeam), CHOSEN);
    // Builds the same team as the screen does, machine by machine and then the pilot. Its points
    // must be those with which the server lets it fight.
    std::vector<PvpTeamUnitSlot> shown;
    for (int unit : CHOSEN) TeamList(shown).Choose(unit, -1);
    TeamList(shown).GivePilot(0, PILOTS[0]);
    EXPECT_GT(account().GetCharUnionBattlePoint(), 0);
    EXPECT_EQ(attack->Result().m_BattleResult->m_AttackTeam.PlayerTeamTotalBattlePoint, TeamList(shown).BattlePoint())
        << "it fights with the power that it showed before, unions and all";
    // Counted before, so that an attack on nobody can be seen to leave no entry behind.
    const size_t places = server.realm.ladder.size();
    EXPECT_EQ(send(asked<CmdPvpActionAttack>(choose)), "503") << "against nobody";
    EXPECT_EQ(server.realm.ladder.size(), places) << "who isn't there has no place";

    EXPECT_EQ(units(*RuntimeDataManager::I()->m_XServerGuildWarTeam).size(), 3u) << "the party, before he chooses";
    EXPECT_EQ(send(asked<CmdGuildXServerWarSetTeam>(choose)), "ok");
    EXPECT_EQ(units(*RuntimeDataManager::I()->m_XServerGuildWarTeam), CHOSEN);
    // One machine twice, and one that he doesn't own.
    for (const std::vector<int>& units : {std::vector{1009, 1009}, {999999}}) {
        const auto cheat = [&](auto& data) { data.CharInfoIds = units; };
        EXPECT_EQ(send(asked<CmdGuildXServerWarSetTeam>(cheat)), "503") << "each once, and only his own";
    }
}

TEST_F(Rules, AMachineBeatenByTheOthersElementIsWorthNineTenths)
{
    // The first machine with this element; 0 if there is none.
    const auto unitOf = [](DamageElementType element) {
        for (const Ref<CharInfo>& unit : StaticResManager::GetInfoList<CharInfo>())
            if (unit->defaultDamageElementType == element) return unit->charInfoId;
        return 0;
    };
    using enum DamageElementType;
    const int paper = unitOf(PAPER), shear = unitOf(SHEAR), rock = unitOf(ROCK);
    // The first side attacks with the given points and the other defends with 1000, so each call
    // asks for one number at which the outcome turns.
    const auto wins = [](int unit, int points, int other) {
        return decide({.fighters = {{.unit = unit, .points = points}}}, {.fighters = {{.unit = other, .points = 1000}}})
            .isWon;
    };
    // Beaten by the other's element, 1000 points are worth 900: 901 win against them and 900
    // don't. The other way round 1112 come to 1000 in whole numbers, which is only as strong, and
    // 1113 come to 1001 and win.
    for (const auto& [winner, loser] : {std::pair(shear, paper), {rock, shear}, {paper, rock}}) {
        EXPECT_TRUE(wins(winner, 901, loser));
        EXPECT_FALSE(wins(winner, 900, loser));
        EXPECT_FALSE(wins(loser, 1112, winner));
        EXPECT_TRUE(wins(loser, 1113, winner));
    }
    EXPECT_FALSE(wins(paper, 1000, paper)) << "who defends holds when both are as strong";
    EXPECT_TRUE(wins(paper, 1001, paper));
}

TEST_F(Rules, AFriendJoinsARaidAsHisCardShowsHim)
{
    Account& lin = server.realm.player("Lin", "Lin");
    lin.lineUps["Arena"] = {{1021}, {}};
    lin.give({{"CHAR", 1031, 1}});
    lin.record("PlayerInfo").set("HelperId", 1031); // he has chosen it for them, although it isn't in his team
    // Written only on this player's side. Signing in then brings the friend's card to the phone,
    // where it is compared further down.
    mine().others[lin.friendCode()] = Account::Bond::FRIEND;
    signIn();
    const auto targets = std::make_shared<CmdGetExpeditionStrikeList>();
    ASSERT_EQ(send(targets), "ok");
    const auto raid = asked<CmdStartExpeditionStrike>([&](auto& data) {
        data.ExpeditionUID = targets->Result().strikeList[0].Id;
        data.CharInfoIds = {1009}, data.HelperFriendCode = lin.friendCode();
    });
    ASSERT_EQ(send(raid), "ok");
    // The guest stands behind the player's own machine, at the end of the team.
    const PvpTeamUnitSlot& guest = raid->Result().m_BattleResult->m_AttackTeam.m_TeamList.back();
    const auto card = account().friendInfoGroup.GetNetObject(lin.friendCode());
    EXPECT_EQ(guest.CharInfoId, 1031);
    EXPECT_EQ(card->LeaderUnit->CharInfoId, 1031);
    // The level on the card must be the one in the friend's own account.
    EXPECT_EQ(card->MemberOnePilot->Level,
              lin.find("PlayerPilotInfo", card->MemberOnePilot->PilotInfoId)->number("Level"));
}

TEST_F(Rules, ATripCollectedTheNextMorningLeavesThatDaysTrip)
{
    const auto trip = [](auto& data) { data.ExpeditionId = 101; };
    // Sends the same trip out, waits, collects it and returns how it stands afterwards.
    const auto collect = [&](std::chrono::hours later) {
        EXPECT_EQ(send(asked<CmdStartExpedition>(trip, [](auto& data) { data.CharInfoIdA = 1001; })), "ok");
        phone.utc += later;
        EXPECT_EQ(send(asked<CmdFinishExpedition>(trip)), "ok");
        return account().expeditionHistoryGroup.GetNetObject(101)->Progress;
    };
    // Collected a day later, it counts for the day on which it began, so the trip of the new day
    // is still open. The second one begins and ends on the same day and uses that day up.
    EXPECT_EQ(collect(std::chrono::hours(24)), NetExpeditionInfo::READY);
    EXPECT_EQ(collect(std::chrono::hours(1)), NetExpeditionInfo::DONE);
}

TEST_F(Rules, WhoeverWasRobbedReadsByWhomAndGetsEvenOnce)
{
    constexpr int ROBBED = 101;
    const auto trip = [](auto& data) { data.ExpeditionId = ROBBED; };
    // Looks at the newest entry and takes it only if it is less than an hour old. Otherwise the
    // text is empty, so older entries in the log don't count as this robbery.
    const auto robber = [&] {
        const auto log = std::make_shared<CmdGetExpeditionStrikeHistory>();
        EXPECT_EQ(send(log), "ok");
        const PvpBattleHistory& last = log->Result().m_BattleHistory.front();
        return serverTime() - last.HistoryDateTime < Span::ofHours(1) ? last.TargetName : "";
    };
    EXPECT_EQ(send(asked<CmdStartExpedition>(trip, [](auto& data) { data.CharInfoIdA = 1001; })), "ok");
    EXPECT_EQ(robber(), "") << "the team is still out";
    // Half an hour is enough for the team to be robbed, and it keeps the entry within the hour
    // that robber() looks at.
    phone.utc += std::chrono::minutes(30);
    const std::string name = robber();
    EXPECT_NE(name, "");

    const auto targets = asked<CmdGetExpeditionStrikeRevengeList>(trip);
    EXPECT_EQ(send(targets), "ok");
    // Revenge has one target: whoever robbed this trip.
    ASSERT_EQ(targets->Result().strikeList.size(), 1u);
    // All machines are raised to level 100, so that the raid doesn't fail for want of strength.
    for (auto& [id, unit] : mine().rows("PlayerUnitInfo")) mine().row("PlayerUnitInfo", id).set("Level", 100);
    const auto strike = asked<CmdStartExpeditionStrike>([&](auto& data) {
        // Names the trip that was robbed, which makes this raid the answer to it and not an
        // ordinary one.
        data.ExpeditionUID = targets->Result().strikeList[0].Id, data.RevengeExpeditionId = ROBBED;
        data.CharInfoIds = {1009, 1021, 1003};
    });
    EXPECT_EQ(send(strike), "ok");
    EXPECT_EQ(strike->Result().m_BattleResult->m_DefendTeam.PlayerName, name);
    // The same question after the raid finds nobody, so one robbery can't be answered twice.
    EXPECT_EQ(send(targets), "ok");
    EXPECT_TRUE(targets->Result().strikeList.empty());
}
