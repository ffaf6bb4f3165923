/*
 * Starts the game from its login scene without a server and checks the account and the records it
 * then works with: names and pictures, parties, stages, activities and the daily reset. SetUp
 * waits until the account has finished loading and keeps pointers to it and to the runtime data.
 * The tests read both directly and, where something has to happen over time, let the engine run.
 */
#include "game_test.h"

#include "game/account/battles/boss_event_data.h"
#include "game/account/battles/event_stage_data.h"
#include "game/account/events/activity_records.h"
#include "game/account/events/event_records.h"
#include "game/account/events/tier_activity.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/shop_records.h"
#include "game/assets/references/dyn_loaded_res.h"
#include "game/net/commands/party_commands.h"
#include "game/tables/item_info.h"
#include "game/tables/ships/ship_captain_info.h"
#include "game/tables/ships/ship_info.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"

// The packed game without a server, as far as its first page.
struct DemoAccount : GameTest {
    void SetUp() override
    {
        openScene("Tarvex_LoginScene");
        // ASSERT, because the pointers below are of use only after loading; if it fails, the
        // test's body isn't run.
        ASSERT_TRUE(waitFor([] { return InventoryNet::I() && InventoryNet::I()->loadFinished; }));
        account = InventoryNet::I();
        state = RuntimeDataManager::I();
    }
    // Without bundles all assets are in the resources folder.
    template<class Info>
    static std::string lackOf(int id)
    {
        // Names the first thing that is missing, or returns an empty text. The checks under if
        // constexpr are compiled in just for records that have the member, so one function serves
        // units, pilots, items, ships and captains.
        const Info* info = StaticResManager::GetInfoByID<Info>(id);
        if (!info) return "no record";
        if constexpr (requires { info->headIcon(); })
            if (!info->headIcon() || !info->cardGraphic()) return "no picture";
        if constexpr (requires { info->iconTexture(); })
            if (!info->iconTexture()) return "no picture";
        // A reference that is set isn't enough; the model must load through it as well.
        if constexpr (requires { info->modelPrefabRef; })
            if (!info->modelPrefabRef || !info->modelPrefabRef->getResLoaded()) return "no model";
        return info->DisplayName().empty() ? "no name" : "";
    }
    InventoryNet* account = nullptr;
    RuntimeDataManager* state = nullptr;
};

TEST_F(DemoAccount, ShowsNothingThatIsNotThere)
{
    for (int id : {1004, 1009, 1032, 1050, 1058, 1062, 1068, 1157}) EXPECT_EQ(lackOf<CharInfo>(id), "") << id;
    for (int id : {2085, 2107, 2121}) EXPECT_EQ(lackOf<PilotInfo>(id), "") << id;
    // The first is the face that everybody begins with.
    for (int id : {1, 3007, 3012, 3021, 3029, 3030, 3115}) EXPECT_EQ(lackOf<ItemInfo>(id), "") << id;
    using enum ResourceDataEnum;
    // The first pair gives the type that the plain braces after it take on. The first six kinds
    // have 0 for an id, the others name a record.
    for (auto [kind, id] : {std::pair{CASH, 0},
                            {GOLDCOIN, 0},
                            {PIBOCOIN, 0},
                            {EXP, 0},
                            {ENERGY, 0},
                            {RANK_EXP, 0},
                            {CHAR_SHARD, 1004},
                            {PILOT_SHARD, 2085},
                            {CAP_SHARD, 6001},
                            {ITEM, 3007}}) {
        const ResourceData prize = ResourceData::of(kind, id, 1);
        EXPECT_FALSE(prize.GetDisplayName().empty() || prize.GetDisplayDetail().empty()) << nameOf(kind);
    }
    for (int id : {10101, 100001}) EXPECT_TRUE(StaticResManager::GetInfoByID<StageInfo>(id)) << id;
    // These ids come from the account, so a ship added to it is checked without a change here.
    for (const auto& ship : account->shipGroup.GetNetObjectList())
        EXPECT_EQ(lackOf<ShipInfo>(ship->ShipInfoId), "") << ship->ShipInfoId;
    for (const auto& captain : account->shipCaptainGroup.GetNetObjectList())
        EXPECT_EQ(lackOf<ShipCaptainInfo>(captain->ShipCaptainInfoId), "") << captain->ShipCaptainInfoId;
}

TEST_F(DemoAccount, FightsWithAnyOfFiveParties)
{
    EXPECT_EQ(account->partyGroup.GetNetObjectCount(), 5);
    // Downwards, so that party 0 is the one left in battleUnitArray for the check of the seats
    // after the loop.
    for (int party = 4; party >= 0; --party) {
        // Choosing the party comes first, as SetDefaultBattleInfo sets up the battle for the party
        // chosen.
        UpdateBattlePartyGroup(party);
        EXPECT_TRUE(state->SetDefaultBattleInfo()) << party;
        EXPECT_TRUE(state->battleUnitArray.at(0).m_UnitInfo->isUnlocked()) << party;
        EXPECT_GT(account->GetCurrentPartyBattlePoint(), 0) << party;
    }
    for (const auto& seat : state->battleUnitArray)
        EXPECT_TRUE(seat.m_UnitInfo->isUnlocked() && seat.m_PilotInfo->isUnlocked());
    // 1157 is among the units whose pictures are checked above, though the account doesn't own it.
    EXPECT_FALSE(account->GetUnitInfo(1157)->isUnlocked()) << "something is left to be won";
}

TEST_F(DemoAccount, FindsEveryStageOfTheRoadOpen)
{
    // Stages of other types are passed over. The answer is a number, and nothing but 1 counts as
    // open.
    for (const auto& stage : StaticResManager::GetInfoList<StageInfo>())
        EXPECT_TRUE(stage->stageType != StageType::Normal || account->IsStageRequirementPass(*stage) == 1)
            << stage->stageId;
}

TEST_F(DemoAccount, HasOneOfEachActivity)
{
    RuntimeDataManager& s = *state;
    const Date now = s.ServerDateTime;
    for (const TimedActivity* activity : std::initializer_list<const TimedActivity*>{
             s.DayFirstRechargeData.get(), s.SupplyBoxData.get(), s.EventCenterDataList.at(0).get(),
             s.EventCenterDataList.at(4).get(), s.LuckyRouletteData.get(), s.UnitStarRewardData.get(),
             s.TimedDrawEggDataList.at(0).get(), s.ComboGiftDataList.at(0).get()})
        EXPECT_TRUE(activity->IsRunning()) << activity->StartTime;
    for (const TierActivity& activity : TierActivity::all()) EXPECT_TRUE(activity.isRunning()) << activity.section;
    EXPECT_TRUE(s.LuckyRouletteData->CanStartDraw() && s.AccumulateLoginData->CanReward());
    EXPECT_TRUE(s.AccumulatePaymentData->CanReward());
    // at() throws when a list is too short, which fails the test instead of reading past the end.
    EXPECT_EQ(s.DayContinueRechargeData->PrizeDatas.at(1).ResourceDatas.at(0).GetTypeEnum(),
              ResourceDataEnum::PIBOCOIN);
    EXPECT_EQ(s.SupplyBoxData->PrizeDatas.size(), 9u);
    EXPECT_EQ(s.EventCenterDataList[0]->ActivityType, "EventPibocoinTreasure");
    EXPECT_EQ(s.PibocoinTreasureDataList.at(4).Rewards.at(4).RewardPibocoin, 3500);
    EXPECT_EQ(s.SpecialEventStageData->isEventOpen(now), WINDOW_OPEN);
    EXPECT_EQ(s.XServerBossEventData->isEventOpen(now), WINDOW_OPEN);
    EXPECT_EQ(s.WorldBossSeasonDetail->m_TimeSlotList.size(), 1u);
    EXPECT_EQ(s.CoopBattleEventData->isEventOpen(now), WINDOW_AHEAD) << "in three hours";
    // A failure here shows the size 0 but not which of the lists was empty.
    for (size_t rows :
         {s.EventStageDataList.size(), s.StarWarShopDataList.size(), s.DayShopDataList.size(),
          s.ItemmallGiftDataList.size(), s.EventGiftDataList.size(), s.EventGiftItemDataList.size(),
          s.OldHandDayGiftDataList.size(), s.OldHandPaymentDataList.size(), s.OldHandMissionDataList.size()})
        EXPECT_GT(rows, 0u);
    EXPECT_TRUE(account->IsTutorialPassed(1));
    EXPECT_EQ(account->GetSpecialEventMaxDamage(), 0);
}

TEST_F(DemoAccount, WhatIsBoughtIsBackOnTheShelfTheNextMorning)
{
    account->dailyStatusInfo.DayShopRecord = "1,2";
    account->dailyStatusInfo.StageCashPlayRemainCount = 0;
    account->GetStageHistory(20101)->HardModeDayPlayCount = 3;
    engine.run(3);
    EXPECT_EQ(account->dailyStatusInfo.DayShopRecord, "1,2") << "the day isn't over";
    int told = 0;
    // Added after the three seconds above, so it counts what the reset tells.
    account->dailyStatusInfo.infoUpdated.add([&] { ++told; });
    // Puts the clock on the moment of the next reset, which the running game then has to notice by
    // itself.
    state->ServerDateTime = state->ServerDateTime + state->NextResetTimeSpan;
    EXPECT_TRUE(waitFor([&] { return account->dailyStatusInfo.DayShopRecord.empty(); }, 5));
    EXPECT_EQ(account->dailyStatusInfo.StageCashPlayRemainCount, 3);
    EXPECT_EQ(account->GetStageHistory(20101)->HardModeDayPlayCount, 0);
    // One notice for the whole reset, although several values change.
    EXPECT_EQ(told, 1);
}
