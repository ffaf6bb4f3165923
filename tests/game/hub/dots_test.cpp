/*
 * Checks when the hub shows its dots, by asking HubDots and the activity data directly, without
 * opening a screen. The fixture fills small mission tables, and the tests then write to the
 * account, to the shared state and to singletons such as GuildManager. HubDots takes no clock or
 * account as an argument, so a result depends on all that was set earlier in the same test. Most
 * steps therefore change one thing and ask again, often one second or one coin to either side of a
 * limit.
 */
#include "game/account/account_fixture.h"

#include "game/account/battles/boss_event_data.h"
#include "game/account/events/event_records.h"
#include "game/core/config/game_config_manager.h"
#include "game/hub/hub_dots.h"
#include "game/net/guild_manager.h"
#include "game/tables/cost_groups.h"
#include "game/tables/gift_info.h"
#include "game/tables/mission_info.h"

namespace {
struct Dots : AccountTest {
    Dots()
    {
        // The required count equals the id, so mission 4 is fulfilled by a CurCount of 4. Missions
        // 1 to 3 keep their default type and have no rank condition.
        fill<DailyMissionInfoRes>(&DailyMissionInfoRes::missionInfoArray, &DailyMissionInfo::missionId, {1, 2, 3, 4},
                                  [](DailyMissionInfo& mission) {
                                      mission.reqCount = mission.missionId;
                                      if (mission.missionId < 4) return;
                                      mission.missionType = DailyMissionType::PIBOCOIN_CONSUME;
                                      mission.minRankExpReq = 300;
                                  });
        fill<NewbieDailyMissionInfoRes>(
            &NewbieDailyMissionInfoRes::newbieMissionInfoArray, &NewbieDailyMissionInfo::missionId, {10, 11, 12},
            [](NewbieDailyMissionInfo& mission) {
                using enum NewbieDailyMissionInfo::NewbieDailyMissionType;
                // The ids 10, 11 and 12 become the days 0, 1 and 2, which also pick the type from
                // the array. An id outside this range would read past its three entries.
                mission.dayGroup = mission.missionId - 10;
                mission.reqCount = 5;
                mission.missionType = std::array{LOGIN_BONUS, PLAYER_LEVEL, GOLDCOIN_GAIN}[size_t(mission.dayGroup)];
            });
    }
    void SetUp() override
    {
        AccountTest::SetUp();
        // High enough that no level condition hides a dot; tests that are about such a condition
        // lower it themselves.
        account->playerInfo.Level = 50;
    }
    void at(int hour, int minute = 0, int second = 0)
    {
        // Only the time of day varies. The dates written as text in the tests are chosen around
        // this day, 4 May 2026.
        state->ServerDateTime = Date(2026, 5, 4, hour, minute, second);
    }
    // Puts a record with this key into a group of the account. `id` names the member that holds
    // the key, as it differs from type to type. Tests go on writing through the returned
    // reference, which works because the group keeps the same shared record.
    template<class T, class Group>
    T& add(Group& group, int T::*id, int value)
    {
        // The key is written before the group gets the record, so that it can be found under it.
        auto record = std::make_shared<T>();
        (*record).*id = value;
        group.UpdateNetObject(record);
        return *record;
    }
};
}

TEST_F(Dots, MealsAreServedThreeTimesADay)
{
    // With nothing claimed, the dot is on from 6:00:00 to the end of the day. The cases at 12:00
    // and 18:00 make sure that there is no gap where one meal follows another.
    struct {
        int hour, minute, second;
        bool isServed;
    } const cases[] = {{0, 0, 0, false}, {5, 59, 59, false}, {6, 0, 0, true},   {11, 59, 59, true},
                       {12, 0, 0, true}, {18, 0, 0, true},   {23, 59, 59, true}};
    for (const auto& [hour, minute, second, isServed] : cases) {
        at(hour, minute, second);
        EXPECT_EQ(HubDots::Missions(), isServed) << hour << ":" << minute;
    }
    at(11, 59, 59);
    // With the first meal claimed, the last second before noon has nothing to offer. One second
    // later the next meal lights the dot again.
    add(account->dailyMissionGroup, &NetDailyMissionInfo::MissionId, 1).Rewarded = 1;
    EXPECT_FALSE(HubDots::Missions());
    at(12);
    EXPECT_TRUE(HubDots::Missions());
    // No meal is served at three, so only mission 4 can light the dot. Its count is reached, and
    // the rank experience of 299 or 300 decides.
    at(3);
    add(account->dailyMissionGroup, &NetDailyMissionInfo::MissionId, 4).CurCount = 4;
    account->playerInfo.RankExp = 299;
    EXPECT_FALSE(HubDots::Missions());
    account->playerInfo.RankExp = 300;
    EXPECT_TRUE(HubDots::Missions());
}

TEST_F(Dots, TheFirstWeekHasOneMissionADay)
{
    // ResetCount selects the day, counted from 0: on(1) asks for the mission with dayGroup 1,
    // which is number 11.
    const auto on = [&](int day) {
        account->dailyStatusInfo.ResetCount = day;
        return HubDots::SevenDays();
    };
    EXPECT_TRUE(on(0)) << "whoever comes gets it, also without a record";
    add(account->newbieDailyMissionGroup, &NetNewbieDailyMissionInfo::MissionId, 10).Rewarded = 1;
    EXPECT_FALSE(on(0));
    EXPECT_TRUE(on(1));
    // The mission of day 1 compares the level itself with the required 5, so 4 is too low and no
    // record is needed.
    account->playerInfo.Level = 4;
    EXPECT_FALSE(on(1));
    EXPECT_FALSE(on(2));
    // Day 2 is about a counted amount. Without a record it counts as not reached; with 5 of 5 it
    // can be claimed.
    add(account->newbieDailyMissionGroup, &NetNewbieDailyMissionInfo::MissionId, 12).CurCount = 5;
    EXPECT_TRUE(on(2));
}

TEST_F(Dots, ModesGlowWhileTheyRunOnlyForAWhile)
{
    using enum HubDots::Mark;
    EXPECT_EQ(HubDots::Modes(), NONE);
    account->dailyStatusInfo.PvpBattleRemainCount = 1;
    // One second too recent: the arena lights its dot only when the full wait since the last fight
    // is over, as the next time shows.
    account->dailyStatusInfo.PvpBattleLastTime = "2026-05-04 11:55:01";
    EXPECT_EQ(HubDots::Modes(), NONE);
    account->dailyStatusInfo.PvpBattleLastTime = "2026-05-04 11:55:00";
    EXPECT_EQ(HubDots::Modes(), DOT);
    account->playerInfo.Level = 9;
    EXPECT_EQ(HubDots::Modes(), NONE);
    // From here on the arena has its dot again. In the cases below, DOT is therefore what remains
    // when the war adds no glow.
    account->playerInfo.Level = 50;

    FactionWarDetailData& war = *state->FactionWarDetailData;
    war.Id = 7;
    war.PrepareTime = "2026-05-04 08:00:00";
    war.StartTime = "2026-05-04 14:00:00";
    war.EndTime = "2026-05-04 20:00:00";
    // Whoever has not joined sees the glow during the preparation, whoever has joined sees it
    // during the fight. The fight includes both 14:00:00 and 20:00:00; at 20:00:01 it is over.
    struct {
        int hour, second, joined;
        HubDots::Mark mark;
    } const cases[] = {{8, 0, 0, GLOWING_DOT},  {13, 0, 1, DOT},         {14, 0, 0, DOT},
                       {14, 0, 1, GLOWING_DOT}, {20, 0, 1, GLOWING_DOT}, {20, 1, 1, DOT}};
    for (const auto& [hour, second, joined, mark] : cases) {
        at(hour, 0, second);
        war.Joined = joined;
        EXPECT_EQ(HubDots::Modes(), mark) << hour << " " << joined;
    }
    // Joined is still 1 from the last case, so at this hour the war would glow. The stored id
    // equals that of the war and takes the glow away.
    at(15);
    GameConfigManager::I()->JoinedFactionWarId = 7; // he has visited the page
    EXPECT_EQ(HubDots::Modes(), DOT);
}

TEST_F(Dots, FriendsAskWhileThereIsRoom)
{
    // One request waits all the time. With 49 friends it can still be accepted, with 50 it cannot,
    // so the dot goes off although the request is still there.
    add(account->friendRequestInfoGroup, &NetFriendInfo::FriendCode, 1000);
    for (int code = 1; code <= 49; ++code) add(account->friendInfoGroup, &NetFriendInfo::FriendCode, code);
    EXPECT_TRUE(HubDots::Friends());
    add(account->friendInfoGroup, &NetFriendInfo::FriendCode, 50);
    EXPECT_FALSE(HubDots::Friends());
}

TEST_F(Dots, TwoKindsOfStockForARefitThatAreTheSameAddUp)
{
    NetUnitInfo& unit = add(account->unitGroup, &NetUnitInfo::CharInfoId, 1001);
    EXPECT_FALSE(HubDots::CheckTarvexIconNew(unit));
    unit.ShardCount = unit.charInfo()->GetShardUnlockCost();
    EXPECT_TRUE(HubDots::CheckTarvexCanUnlock(unit));
    // Without shards, the material below is the only reason left for a dot.
    unit.ShardCount = 0;
    unit.Level = account->playerInfo.Level;
    auto& costs = SceneObject::makeTemplate("costs", &tables).add<CharQualityMaterialGroup>();
    ItemInfo* stock = StaticResManager::GetInfoByID<ItemInfo>(3001);
    CharQualityMaterial cost;
    // Two of the slots name the same item, and the second one stays empty. The need is 3 + 4 = 7.
    // A stock of 6 would cover each slot by itself but not both together, so the slots must be
    // summed before comparing.
    cost.materialInfo1 = cost.materialInfo3 = stock;
    cost.reqQty1 = 3;
    cost.reqQty3 = 4;
    costs.qualityMaterialCost = {cost};
    unit.charInfo()->qualityMaterialCostGroup = &costs;
    NetItemInfo& owned = add(account->itemGroup, &NetItemInfo::ItemInfoId, 3001);
    owned.Qty = 6;
    EXPECT_FALSE(HubDots::CheckTarvexIconNew(unit));
    owned.Qty = 7;
    EXPECT_TRUE(HubDots::CheckTarvexIconNew(unit));
}

TEST_F(Dots, TheGuildCallsForWhatIsReady)
{
    GuildManager& guild = *GuildManager::I();
    add(account->guildInviteListGroup, &NetGuildInviteInfo::Id, 1);
    EXPECT_TRUE(HubDots::CheckGuildNewIcon());
    // The invitation has to go, or it would light the dot for the supply as well.
    account->guildInviteListGroup.InitList();
    add(account->guildSupplyInfoGroup, &NetGuildSupplyInfo::SupplyTypeId, 1).ArriveTime = "2026-05-04 11:59:59";
    EXPECT_FALSE(HubDots::CheckGuildNewIcon()) << "he has none";
    guild.setMyGuild(std::make_shared<GuildSlot>());
    EXPECT_TRUE(HubDots::CheckGuildNewIcon());
    account->guildSupplyInfoGroup.GetNetObject(1)->ArriveTime = "2026-05-04 14:00:00";
    EXPECT_FALSE(HubDots::CheckGuildNewIcon());

    // The reward needs 100 points, so 99 leave the dot off. The quest is removed afterwards, since
    // its open reward would hide what the battle front does.
    guild.QuestSetting = std::make_shared<GuildQuestSetting>();
    guild.QuestSetting->Id = 3;
    guild.QuestSetting->EndTime = "2026-05-05";
    guild.QuestSetting->GuildQuestPoint = 99;
    guild.QuestSetting->m_RewardList = {{.ReqQuestPoint = 100}};
    EXPECT_FALSE(HubDots::CheckGuildNewIcon());
    guild.QuestSetting->GuildQuestPoint = 100;
    EXPECT_TRUE(HubDots::CheckGuildNewIcon());
    guild.QuestSetting = nullptr;

    guild.BattleFrontSetting = std::make_shared<GuildBattleFrontSetting>();
    guild.BattleFrontSetting->StartTime = "2026-05-04 12:00:00";
    guild.BattleFrontSetting->EndTime = "2026-05-04 13:00:00";
    EXPECT_TRUE(HubDots::CheckGuildNewIcon());
    // The end of the battle front is exclusive: at 13:00:00 it is closed.
    at(13);
    EXPECT_FALSE(HubDots::CheckGuildNewIcon());
    at(12);
    guild.BattleOverviewRecord = std::make_shared<GuildBattleFrontOverviewRecord>();
    // Damage under the player's own friend code counts as having fought. The bonus below brings
    // the dot back while its time runs and its count is not used up.
    guild.BattleOverviewRecord->m_GuildDamageRecord = {{account->playerInfo.FriendCode, 5}};
    EXPECT_FALSE(HubDots::CheckGuildNewIcon()) << "he has fought";
    guild.ActivityStatus = std::make_shared<GuildActivityStatus>();
    guild.ActivityStatus->GuildBattleFrontBonusEndTime = "2026-05-04 12:30:00";
    guild.ActivityStatus->GuildBattleFrontBonusCount = 1;
    EXPECT_TRUE(HubDots::CheckGuildNewIcon());
}

TEST_F(Dots, TheFirstRunningActivityDecidesForTheWholeEventCenter)
{
    const auto runs = [](TimedActivity& activity) {
        activity.StartTime = "2026-05-01";
        activity.EndTime = "2026-06-01";
    };
    account->playerInfo.InviteCode = -1;
    EXPECT_FALSE(HubDots::CheckEventCenterRedPoint()) << "nothing runs";
    account->playerInfo.InviteCode = 0;
    EXPECT_TRUE(HubDots::CheckEventCenterRedPoint()) << "he has no code yet";

    // The invite code is still 0, which lit the dot a moment ago. Now a running activity comes
    // first, and its answer stands even when it is no.
    DailyPaymentData& payment = *state->DailyPaymentData;
    runs(payment);
    payment.PrizeDatas = {{.GroupId = 1, .Requirement = 600}};
    EXPECT_FALSE(HubDots::CheckEventCenterRedPoint());
    account->dailyStatusInfo.PaymentCount = 600;
    EXPECT_TRUE(HubDots::CheckEventCenterRedPoint());
    // Ending the payment activity lets the next one decide. Its reached prize no longer counts,
    // and neither does the missing invite code.
    payment.EndTime = "2026-05-02";

    auto packets = std::make_shared<EventCenterData>();
    runs(*packets);
    packets->ActivityType = "EventRedPack";
    state->EventCenterDataList = {packets};
    EXPECT_FALSE(HubDots::CheckEventCenterRedPoint());
    add(account->itemGroup, &NetItemInfo::ItemInfoId, 3073).Qty = 1;
    EXPECT_TRUE(HubDots::CheckEventCenterRedPoint());
}

TEST_F(Dots, ActivitiesKnowWhatCanBeClaimed)
{
    DaySingleRechargeData single;
    // The start is inclusive and the end exclusive, as the charges at 10:00:00 and 13:00:00 show.
    single.StartTime = "2026-05-04 10:00:00";
    single.EndTime = "2026-05-04 13:00:00";
    // For this activity GroupId is the amount that a single charge must match.
    single.PrizeDatas = {{.GroupId = 64800}};
    const auto charged = [](const char* when, int rmb) { return RechargeList{{when, rmb}}; };
    EXPECT_TRUE(single.CanReward(charged("2026-05-04 10:00:00", 64800)));
    EXPECT_FALSE(single.CanReward(charged("2026-05-04 13:00:00", 64800)));
    EXPECT_FALSE(single.CanReward(charged("2026-05-04 10:00:00", 600))) << "no prize is for that";
    // A time that cannot be read makes the charge count for nothing instead of failing.
    EXPECT_FALSE(single.CanReward(charged("soon", 64800)));

    DailyCashUsageData usage;
    usage.PrizeDatas = {{100, 100}, {300, 300}};
    // 150 reaches the prize at 100 but not the one at 300: something can be claimed, yet not
    // everything.
    account->dailyStatusInfo.CashUsageCount = 150;
    EXPECT_TRUE(usage.CanReward());
    EXPECT_FALSE(usage.IsAllReward());

    ComboGiftData gift;
    gift.ComboGiftId = 5;
    gift.StartTime = "2026-05-01";
    gift.EndTime = "2026-06-01";
    state->ComboGiftRecordList = {{.ComboGiftId = 5, .PlayerBuyQtyDaily = 1}};
    // One was bought today, which matters only once a daily limit is set.
    EXPECT_TRUE(gift.CanBuy());
    gift.PlayerLimitBuyQtyDaily = 1;
    EXPECT_FALSE(gift.CanBuy());
}
