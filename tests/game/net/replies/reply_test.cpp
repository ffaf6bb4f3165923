#include "game/account/account_fixture.h"

#include "engine/render/texture.h"
#include "expect_error.h"
#include "game/account/events/activity_records.h"
#include "game/account/events/event_records.h"
#include "game/account/shop_records.h"
#include "game/net/replies/cmd_helper.h"

struct ReadReplies : AccountTest {
    void read(const std::string& text) { EXPECT_TRUE(CmdHelper::ReadJsonUpdatePlayerInfo(Json::parse(text))); }
};

// Two records in each list, of which one names something that no table knows, where tables are asked.
TEST_F(ReadReplies, EachSectionReachesItsPlaceAndTellsItsScreens)
{
    InventoryNet& a = *account;
    struct Row {
        const char* reply;
        Event<>& told;
        int times;
        std::function<int()> stored;
        int expected;
    };
    const Row rows[] = {
        {R"({"PlayerInfo":{"Level":7}})", a.playerInfo.infoUpdated, 1, [&] { return a.playerInfo.Level; }, 7},
        {R"({"PlayerQuantityInfo":{"Cash":50}})", a.playerInfo.infoUpdated, 1,
         [&] { return a.playerInfo.Cash + a.playerInfo.Level; }, 57},
        {R"({"PlayerPilotInfo":[["PilotInfoId","Level"],["2001","4"],["9","9"],["2002","5"]]})",
         a.pilotGroup.infoUpdated, 2, [&] { return a.pilotGroup.GetNetObjectCount(); }, 2},
        {R"({"PlayerUnitInfo":[["CharInfoId","Level"],["1001","4"],["9","9"],["1001","5"]]})", a.unitGroup.infoUpdated,
         2, [&] { return a.GetUnitInfo(1001)->Level; }, 5},
        {R"({"PlayerShipInfo":[["ShipInfoId","Level"],["5001","4"],["9","9"]]})", a.shipGroup.infoUpdated, 1,
         [&] { return a.shipGroup.GetNetObjectCount(); }, 1},
        {R"({"PlayerShipCaptainInfo":[["ShipCaptainInfoId","Star"],["6001","4"],["9","9"]]})",
         a.shipCaptainGroup.infoUpdated, 1, [&] { return a.GetShipCaptainInfo(6001)->Star; }, 4},
        {R"({"PlayerItemInfo":[["ItemInfoId","Qty"],["3001","4"],["9","9"]]})", a.itemGroup.infoUpdated, 1,
         [&] { return a.GetItemQty(3001) + a.GetItemQty(9); }, 4},
        {R"({"PlayerChapterInfo":[["ChapterId","NormalRewardFlag"],["401","3"],["402","1"]]})",
         a.chapterHistoryGroup.infoUpdated, 1, [&] { return a.GetChapterHistory(401)->NormalRewardFlag; }, 3},
        {R"({"PlayerStageInfo":[["StageId"]]})", a.stageHistoryGroup.infoUpdated, 1,
         [&] { return a.stageHistoryGroup.GetNetObjectCount(); }, 0},
        {R"({"PlayerStageInfo":[["StageId","WinCount"],["601","1"],["601","2"]]})", a.stageHistoryGroup.infoUpdated, 1,
         [&] { return a.GetStageHistory(601)->WinCount; }, 2},
        {R"({"PlayerExpeditionInfo":[["ExpeditionId","Robbed"],["1","2"]]})", a.expeditionHistoryGroup.infoUpdated, 1,
         [&] { return a.expeditionHistoryGroup.GetNetObject(1)->Robbed; }, 2},
        {R"({"PlayerMainMissionInfo":[["MissionGroupId","Progress"],["1","2"]]})", a.mainMissionGroup.infoUpdated, 1,
         [&] { return a.mainMissionGroup.GetNetObject(1)->Progress; }, 2},
        {R"({"PlayerDailyMissionInfo":[["MissionId","CurCount"],["1","2"]]})", a.dailyMissionGroup.infoUpdated, 1,
         [&] { return a.dailyMissionGroup.GetNetObject(1)->CurCount; }, 2},
        {R"({"PlayerChallengeStageInfo":[["StageId","DayWinCount"],["1","2"]]})", a.challengeStageGroup.infoUpdated, 1,
         [&] { return a.GetChallengeStageInfo(1)->DayWinCount; }, 2},
        {R"({"PlayerChallengeUnitInfo":[["CharInfoId","DayPlayCount"],["1","2"]]})", a.challengeUnitGroup.infoUpdated,
         1, [&] { return a.GetChallengeUnitInfo(1)->DayPlayCount; }, 2},
        {R"({"PlayerChallengePilotInfo":[["PilotInfoId","DayPlayCount"],["1","2"]]})",
         a.challengePilotGroup.infoUpdated, 1, [&] { return a.challengePilotGroup.GetNetObject(1)->DayPlayCount; }, 2},
        {R"({"ChallengeChestInfo":[["chestIndex","ResourceType"],["2","item"]]})",
         a.challengeChestInfoGroup.infoUpdated, 1,
         [&] { return int(a.challengeChestInfoGroup.GetNetObject(2)->GetTypeEnum()); }, 10},
        {R"({"ChallengeDropInfo":[["Id","ResourceType"],["2","Char"]]})", a.challengeDropInfoGroup.infoUpdated, 1,
         [&] { return int(a.challengeDropInfoGroup.GetNetObject(2)->GetTypeEnum()); }, 6},
        {R"({"PlayerNewbieDailyMissionInfo":[["MissionId","CurCount"],["1","2"]]})",
         a.newbieDailyMissionGroup.infoUpdated, 1, [&] { return a.newbieDailyMissionGroup.GetNetObject(1)->CurCount; },
         2},
        {R"({"PlayerDailyInfo":{"ResetCount":7}})", a.dailyStatusInfo.infoUpdated, 1,
         [&] { return a.dailyStatusInfo.ResetCount; }, 7},
        {R"({"PlayerStatusInfo":{"PermanentLoginCount":7}})", a.statusInfo.infoUpdated, 1,
         [&] { return a.statusInfo.PermanentLoginCount; }, 7},
        {R"({"PlayerRecordSimpleInfo":[["RecordId","RewardedFlag"],["2","10,20"]]})", a.recordSimpleGroup.infoUpdated,
         1, [&] { return a.IsNewbieGiftRewarded(20); }, 1},
        {R"({"ServerRecordSimpleInfo":[["RecordId","RecordCounter"],["2","7"]]})",
         a.serverRecordSimpleGroup.infoUpdated, 1,
         [&] { return a.serverRecordSimpleGroup.GetNetObject(2)->RecordCounter; }, 7},
        {R"({"PlayerFriendInfo":[{"FriendCode":1},{"FriendCode":2,"PlayerInfo":{"Level":3}}]})",
         a.friendInfoGroup.infoUpdated, 2, [&] { return a.friendInfoGroup.GetNetObject(2)->Level; }, 3},
        {R"({"PlayerFriendRequestInfo":["",{"FriendCode":1},7]})", a.friendRequestInfoGroup.infoUpdated, 1,
         [&] { return a.friendRequestInfoGroup.GetNetObjectCount(); }, 1},
        {R"({"PlayerGuildSupplyInfo":[["SupplyTypeId","Received"],["1","2"]]})", a.guildSupplyInfoGroup.infoUpdated, 1,
         [&] { return a.guildSupplyInfoGroup.GetNetObject(1)->Received; }, 2},
        {R"({"PlayerGuildInviteList":[["Id","Level"],["1","2"]]})", a.guildInviteListGroup.infoUpdated, 1,
         [&] { return a.guildInviteListGroup.GetNetObject(1)->Level; }, 2},
        {R"({"PlayerOldHandStatusInfo":{"LoginCount":7}})", a.oldHandStatusInfo.infoUpdated, 1,
         [&] { return a.oldHandStatusInfo.LoginCount; }, 7},
        {R"({"PlayerOldHandReturnMissionInfo":[["MissionId","CurCount"],["1","2"]]})",
         a.oldHandReturnMissionGroup.infoUpdated, 1,
         [&] { return a.oldHandReturnMissionGroup.GetNetObject(1)->CurCount; }, 2},
        {R"({"PlayerOldHandStatusInfo":[["LoginCount"],["9"]],"PlayerUnitInfo":{"CharInfoId":1002},"Weather":1})",
         a.oldHandStatusInfo.infoUpdated, 0, [&] { return a.oldHandStatusInfo.LoginCount; }, 7},
    };
    for (const Row& row : rows) {
        int told = 0;
        const HandlerToken screen = row.told.add([&] { ++told; });
        read(row.reply);
        row.told.remove(screen);
        EXPECT_EQ(told, row.times) << row.reply;
        EXPECT_EQ(row.stored(), row.expected) << row.reply;
    }
}

TEST_F(ReadReplies, TheStateOfTheClientFollows)
{
    state->ItemmallRecordDataList = {{.ItemmallId = 1, .PurchasedCount = 1}, {.ItemmallId = 2, .PurchasedCount = 1}};
    state->ComboGiftRecordList = {{.ComboGiftId = 5}, {.ComboGiftId = 6}, {.ComboGiftId = 5}};
    state->UnitStarRewardRecordList.resize(2);
    state->DayContinueRechargeRecord->CurContinueDays = 4;
    read(
        R"({"ForceRelogin":false,"ServerTime":"0","ItemmallRecord":[["ItemmallId","PurchasedCount"],["2","8"],["3","1"]],
             "DayShiftedGoldcoinRechargeList":[["Createon","Rmb"],["2026-05-04","600"]],"DayContinueRechargeRecord":{"LastMaxContinueDays":9},
             "ComboGiftRecord":{"ComboGiftId":5,"PlayerBuyQty":2},"UnitStarRewardRecord":[["ReqStar"]]})");
    EXPECT_TRUE(state->ForceRelogin) << "the member alone counts";
    EXPECT_EQ(state->ServerDateTime, Date(1970, 1, 1, 8));
    ASSERT_EQ(state->ItemmallRecordDataList.size(), 3u);
    EXPECT_EQ(state->ItemmallRecordDataList[1].PurchasedCount, 8);
    EXPECT_EQ(state->DayShiftedGoldcoinRechargeDataList.at(0).Rmb, 600);
    EXPECT_EQ(state->DayContinueRechargeRecord->LastMaxContinueDays + state->DayContinueRechargeRecord->CurContinueDays,
              13);
    ASSERT_EQ(state->ComboGiftRecordList.size(), 2u);
    EXPECT_EQ(state->ComboGiftRecordList[1].PlayerBuyQty, 2);
    EXPECT_TRUE(state->UnitStarRewardRecordList.empty());
    read(R"({"ComboGiftRecord":{"ComboGiftId":0}})");
    EXPECT_EQ(state->ComboGiftRecordList.size(), 2u);
}

TEST_F(ReadReplies, ABrokenSectionStopsTheRestButATornScreenDoesNot)
{
    EXPECT_ANY_THROW(read(
        R"({"PlayerInfo":{"Level":3},"PlayerStageInfo":[["StageId"],["many"]],"PlayerStatusInfo":{"PermanentLoginCount":3}})"));
    EXPECT_EQ(account->playerInfo.Level, 3);
    EXPECT_EQ(account->statusInfo.PermanentLoginCount, 0);
    EXPECT_ANY_THROW(read(R"({"ServerTime":"noon"})"));

    account->playerInfo.infoUpdated.add([] { throw std::runtime_error("a torn screen"); });
    expectError("a torn screen");
    read(R"({"PlayerInfo":{"Level":4},"PlayerStatusInfo":{"PermanentLoginCount":4}})");
    EXPECT_EQ(account->statusInfo.PermanentLoginCount, 4);
}

// Only what the game allows can be called, whatever the reply names.
TEST_F(ReadReplies, AStuckClientIsHelpedByName)
{
    state->ServerDateTime = Date(2026, 5, 4, 2);
    read(R"({"BugRecovery":{"RecoverDatas":[["Type","Params1","Params2","Params3"],
        ["InvokeFunc","Nobody","RuntimeDataManager","StartServerTimer"],["InvokeFunc","InventoryNet","InventoryNet","destroy"],
        ["Explode","RuntimeDataManager","RuntimeDataManager","StartServerTimer"]]}})");
    engine.run(0.1);
    EXPECT_EQ(state->NextResetTimeSpan.totalHours(), 0);
    read(
        R"({"BugRecovery":{"RecoverDatas":[["Type","Params1","Params2","Params3"],["InvokeFunc","RuntimeDataManager","RuntimeDataManager","StartServerTimer"]]}})");
    EXPECT_EQ(state->NextResetTimeSpan.totalHours(), 0) << "a moment later";
    engine.run(0.1);
    EXPECT_EQ(state->NextResetTimeSpan.totalHours(), 1);
}
