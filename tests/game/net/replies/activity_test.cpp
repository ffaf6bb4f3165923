#include "game/account/account_fixture.h"

#include "engine/net/address.h"
#include "engine/render/texture.h"
#include "game/account/battles/boss_event_data.h"
#include "game/account/battles/event_stage_data.h"
#include "game/account/events/activity_records.h"
#include "game/account/events/event_records.h"
#include "game/account/guild/guild_war_records.h"
#include "game/account/server_status_data.h"
#include "game/account/shop_records.h"
#include "game/account/social/announcement_data.h"
#include "game/core/config/game_config_manager.h"
#include "game/net/guild_manager.h"
#include "game/net/news_agent.h"
#include "game/net/replies/cmd_helper.h"

struct Activities : AccountTest {
    Activities()
    {
        phone.server.serve([](const Request& request) -> StandInTransport::Reply {
            if (request.address.ends_with("missing.png")) return {.status = 404};
            const Bytes picture =
                *fromBase64("iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJ"
                            "RU5ErkJggg==");
            return {.body = std::string(picture.begin(), picture.end()), .polls = 3};
        });
    }
    void read(const std::string& text) { EXPECT_TRUE(CmdHelper::ReadJsonActivityData(Json::parse(text))); }
};

// ---- the payload

TEST_F(Activities, EverySectionReachesItsPlace)
{
    RuntimeDataManager& s = *state;
    const auto info = [](std::string rest = "") {
        return R"("Info":{"StartTime":"2026-05-04"},)" + rest +
               R"("Prizes":[["GroupId","Qty"],["2","1"],["1","2"],["2","3"]])";
    };
    struct Row {
        std::string section;
        std::function<int()> stored;
        int expected;
    };
    const Row rows[] = {
        {R"("DayGift":[["Day"],["2"],["1"]])", [&] { return s.DayGiftDataList.at(0).Day; }, 1},
        {R"("DayGift":[["Day"]])", [&] { return int(s.DayGiftDataList.size()); }, 2},
        {R"("DayShop":[["Id","OrderIndex"],["7","2"],["8","1"]])", [&] { return s.DayShopDataList.at(0).Id; }, 8},
        {R"("DayShop":{"Id":1})", [&] { return int(s.DayShopDataList.size()); }, 2},
        {R"("DayShop":[["Id"]])", [&] { return int(s.DayShopDataList.size()); }, 0},
        {R"("RankTitleShop":[["Id","OrderIndex"],["7","2"],["8","1"]])",
         [&] { return s.RankTitleShopDataList.at(0).Id; }, 8},
        {R"("PvpShop":[["Id","OrderIndex"],["7","2"],["8","1"]])", [&] { return s.PvpShopDataList.at(0).Id; }, 8},
        {R"("GuildShop":[["Id","OrderIndex"],["7","2"],["8","1"]])", [&] { return s.GuildShopDataList.at(0).Id; }, 8},
        {R"("StarWarShop":{"Info":{"StarWarShopGroupId":4},"ItemList":[["Id","OrderIndex"],["7","2"],["8","1"]]})",
         [&] { return s.StarWarShopInfo->StarWarShopGroupId + s.StarWarShopDataList.at(0).Id; }, 12},
        {R"("EventStage":[["EventStageId"],["7"]])", [&] { return s.EventStageDataList.at(0).EventStageId; }, 7},
        {R"("EventStageDrop":[["GroupId"],["7"]])", [&] { return s.EventStageDropDataList.at(0).GroupId; }, 7},
        {R"("EventGiftItem":[["ItemGroupId"],["7"]])", [&] { return s.EventGiftItemDataList.at(0).ItemGroupId; }, 7},
        {R"("Announcement":[["LoopEveryMinutes"],["7"]])",
         [&] { return s.AnnouncementDataList.at(0).LoopEveryMinutes; }, 7},
        {R"("AccumulatePayment":{"Info":{},"Prizes":[["GroupId","ReqMoney"],["2","300"],["1","100"],["2","300"]]})",
         [&] {
             return s.AccumulatePaymentData->PrizeDatas.at(0).Requirement +
                    int(s.AccumulatePaymentData->PrizeDatas.at(1).ResourceDatas.size());
         },
         102},
        {R"("DailyPayment":{"Info":{"DailyPaymentId":3},"Prizes":[["GroupId","ReqMoney"],["2","300"],["1","100"]]})",
         [&] { return s.DailyPaymentData->PrizeDatas.at(0).Requirement + s.DailyPaymentData->DailyPaymentId; }, 103},
        {R"("AccumulatePibocoinUsage":{"Info":{},"Prizes":[["GroupId","ReqPibocoinUsage"],["2","300"],["1","100"]]})",
         [&] { return s.AccumulatePibocoinUsageData->PrizeDatas.at(0).Requirement; }, 100},
        {R"("DailyPibocoinUsage":{"Info":{},"Prizes":[["GroupId","ReqPibocoinUsage"],["2","300"],["1","100"]]})",
         [&] { return s.DailyPibocoinUsageData->PrizeDatas.at(0).Requirement; }, 100},
        {R"("AccumulateLogin":{"Info":{},"Prizes":[["LoginDay"],["7"],["1"],["7"]]})",
         [&] {
             return s.AccumulateLoginData->PrizeDatas.at(0).Requirement +
                    int(s.AccumulateLoginData->PrizeDatas.at(1).ResourceDatas.size());
         },
         3},
        {R"("SpecialEventStage":{"SpecialEventTime":{"Id":3},"SpecialEventSetting":{"SeriesIndex":4},"BonusUnitGroup":[["BonusDamage"],["5"]]})",
         [&] {
             return s.SpecialEventStageData->Id + s.SpecialEventStageData->SeriesIndex +
                    s.SpecialEventStageData->m_BonusUnitList.at(0).BonusDamage;
         },
         12},
        {R"("WorldBossDetail":{"SeasonDetail":{"Id":3},"TimeSlotDetail":[["StartTime"],["11:30"]]})",
         [&] { return s.WorldBossSeasonDetail->Id + int(s.WorldBossSeasonDetail->m_TimeSlotList.size()); }, 4},
        {R"("LuckyRoulette":{)" + info() + "}", [&] { return int(s.LuckyRouletteData->PrizeDatas.size()); }, 3},
        {R"("EventCenter":[["Id"],["7"]])", [&] { return s.EventCenterDataList.at(0)->Id; }, 7},
        {R"("EventCenterExtra":{"EventCollect":[["GroupId","Type","Id"],["2","Collect","1"],["2","Reward","2"],["1","Collect","3"],["2","Reward","4"],["2","Collect","5"]]})",
         [&] {
             return s.CollectDataList.at(0).RewardItem->Id + s.CollectDataList[0].CollectItems.at(1).Id +
                    s.CollectDataList.at(1).RewardItem.has_value();
         },
         7},
        {R"("EventCenterExtra":{"EventPibocoinTreasure":[["RequirePibocoin","RewardPibocoin"],["100","10"],["200","30"],["100","20"]]})",
         [&] { return s.PibocoinTreasureDataList.at(0).Rewards.at(1).RewardPibocoin + int(s.CollectDataList.size()); },
         22},
        {R"("XServerBossEvent":{"EventInfo":{"Id":3},"SoloRankRewardGroup":[["RankFrom","RankTo"],["1","1"],["2","9"],["1","3"]]})",
         [&] {
             return s.XServerBossEventData->Id +
                    int(s.XServerBossEventData->m_SoloRankRewardList.at(0).ResourceDataList.size());
         },
         5},
        {R"("XServerGuildWarEventDetail":{"EventInfo":{"Id":3}})", [&] { return s.XServerGuildWarEventDetail->Id; }, 3},
        {R"("XServerGuildWarPlanetList":[["Id"],["3"]])",
         [&] { return s.XServerGuildWarPlanetList.at(0).Id + s.XServerGuildWarPlanetList[0].Rank; }, 4},
        {R"("XServerGuildWarRewardGroup":{"Info":{"RewardGroupId":3},"RewardList":[["Qty"],["3"]]})",
         [&] { return int(s.XServerGuildWarRewardGroupList.size()); }, 1},
        {R"("XServerGuildWarRewardGroup":{"Info":{"RewardGroupId":3},"RewardList":[["Qty"],["4"]]})",
         [&] {
             return s.XServerGuildWarRewardGroupList.at(0).RewardList.at(0).Qty +
                    int(s.XServerGuildWarRewardGroupList.size());
         },
         5},
        {R"("XServerGuildWarTeam":{"PlayerId":3,"TeamDetail":[["Level"],["4"]]})",
         [&] { return s.m_XServerGuildWarTeam->PlayerId + s.m_XServerGuildWarTeam->m_TeamList.at(0).Level; }, 7},
        {R"("DayFirstRecharge":{)" + info() + "}", [&] { return int(s.DayFirstRechargeData->PrizeDatas.size()); }, 3},
        {R"("DaySingleRecharge":{)" + info() + "}",
         [&] {
             return s.DaySingleRechargeData->PrizeDatas.at(0).GroupId +
                    int(s.DaySingleRechargeData->PrizeDatas[0].ResourceDatas.size());
         },
         4},
        {R"("DayContinueRecharge":{"Info":{},"Record":{"CurContinueDays":4},"Prizes":[["ContinueDays"],["6"],["6"]]})",
         [&] {
             return s.DayContinueRechargeRecord->CurContinueDays +
                    s.DayContinueRechargeData->PrizeDatas.at(0).Requirement;
         },
         10},
        {R"("EnergyPurchase":{)" + info() + "}", [&] { return int(s.EnergyPurchaseData->PrizeDatas.size()); }, 2},
        {R"("ActPibocoinDrawEgg":{)" + info() + "}",
         [&] { return int(s.ActPibocoinDrawEggData->PrizeDatas.at(0).ResourceDatas.size()); }, 2},
        {R"("DailyStage":{)" + info(R"("Missions":[["Counter"],["5"]],)") + "}",
         [&] { return s.DailyStageData->MissionDatas.at(0).Counter + int(s.DailyStageData->PrizeDatas.size()); }, 7},
        {R"("FactionWar":{"Joined":3,"BonusScoreUnitGroup":[["BonusScore"],["4"]]})",
         [&] { return s.FactionWarDetailData->Joined + s.FactionWarDetailData->m_BonusScoreUnitList.at(0).BonusScore; },
         7},
        {R"("DailyCashUsage":{)" + info() + "}",
         [&] { return int(s.DailyCashUsageData->PrizeDatas.at(0).ResourceDatas.size()); }, 2},
        {R"("SupplyBox":{)" + info() + "}", [&] { return int(s.SupplyBoxData->PrizeDatas.size()); }, 3},
        {R"("ComboGift":{"Infos":[["ComboGiftId"],["3"],["4"]],"Records":[["ComboGiftId"],["3"]],"Prizes":[["ComboGiftId","Qty"],["4","5"],["3","6"],["4","7"]]})",
         [&] { return s.ComboGiftDataList.at(1)->PrizeDatas.at(1).Qty + s.ComboGiftRecordList.at(0).ComboGiftId; }, 10},
        {R"("CoopBattleEvent":{"StageId":3,"PrizeDisplay":[["ResourceType"],["pibocoin"]]})",
         [&] {
             return s.CoopBattleEventData->StageId + int(s.CoopBattleEventData->m_PrizeDisplayList.at(0).GetTypeEnum());
         },
         6},
        {R"("UnitStarReward":{)" + info(R"("Settings":[["ReqStar"],["5"]],"Records":[["ReqStar"],["5"]],)") + "}",
         [&] {
             return s.UnitStarRewardData->Settings.at(0).ReqStar + int(s.UnitStarRewardRecordList.size()) +
                    int(s.UnitStarRewardData->PrizeDatas.size());
         },
         8},
        {R"("UnitStarReward":{"Info":{}})", [&] { return int(s.UnitStarRewardRecordList.size()); }, 0},
    };
    for (const Row& row : rows) {
        read("{" + row.section + "}");
        EXPECT_EQ(row.stored(), row.expected) << row.section;
    }
    EXPECT_ANY_THROW(read(
        R"({"DayShop":[["Id"],["5"]],"AccumulatePayment":{"Prizes":[]},"AccumulateLogin":{"Info":{"AccumulateLoginId":9}}})"));
    EXPECT_EQ(s.DayShopDataList.size(), 1u) << "what came before the broken section is in place";
    EXPECT_EQ(s.AccumulateLoginData->AccumulateLoginId, 0);
    EXPECT_ANY_THROW(read(R"({"DailyStage":{"Info":{"DailyStageId":9},"Missions":[["Counter"],["many"]]}})"));
    EXPECT_EQ(s.DailyStageData->PrizeDatas.size(), 2u) << "half a record never takes the place of a whole one";
}

TEST_F(Activities, PicturesFollowToWhatIsHeldThen)
{
    read(
        R"({"LuckyRoulette":{"Info":{"Id":1,"ImgUrl":"http://pictures/a.png"}},"EventCenter":[["Id","ImgUrl"],["1","http://pictures/b.png"],["2","http://pictures/missing.png"]],
             "EventGift":[["EventGiftId","LogoURL"],["5","http://pictures/c.png"],["6",""]],"EventDrawEgg":[["DrawEggEventId","LogoURL"],["5","http://pictures/missing.png"]]})");
    const auto shown = state->EventCenterDataList;
    EXPECT_TRUE(state->EventGiftDataList.empty()) << "not before its logos are there";
    read(R"({"LuckyRoulette":{"Info":{"Id":2}},"EventCenter":[["Id"],["1"]]})");
    engine.run(1);
    EXPECT_EQ(state->LuckyRouletteData->Id, 2);
    EXPECT_TRUE(state->LuckyRouletteData->Image) << "the newer record gets the banner";
    EXPECT_TRUE(shown[0]->Image) << "rows keep their own";
    EXPECT_FALSE(shown[1]->Image || state->EventCenterDataList[0]->Image);
    ASSERT_EQ(state->EventGiftDataList.size(), 2u);
    EXPECT_TRUE(state->EventGiftDataList[0].m_LogoImage);
    EXPECT_TRUE(state->EventDrawEggDataList.empty());
}

TEST_F(Activities, NewsAppearOnceTheirPicturesAreThere)
{
    int told = 0;
    state->OnNewsDataLoaded.add([&] { ++told; });
    EXPECT_TRUE(CmdHelper::ReadJsonNewsData(Json::parse(R"({"News":[["OrderIndex","Msg"],["2","last"],
        ["1","Hello\\n[img#http://pictures/a.png]redirect:Shop[/img] x\\nsee [url#http://a]here[/url]!\\n[url#a]b[/url][url#c]d[/url]"]]})")));
    engine.run(1);
    EXPECT_EQ(told, 1);
    ASSERT_EQ(state->NewsDataFormattedList.size(), 2u);
    const auto& parts = state->NewsDataFormattedList[0].NewsContentList;
    ASSERT_EQ(parts.size(), 4u);
    EXPECT_EQ(parts[1].Text, "redirect:Shop");
    EXPECT_TRUE(parts[1].Image);
    EXPECT_EQ(parts[2].Text, "see here!");
    EXPECT_EQ(parts[3].Text, "bd") << "two links are read as one";
    EXPECT_EQ(parts[3].Url, "a");
    NewsData endless;
    endless.Msg = "[url#" + std::string(1 << 20, 'a') + "]" + std::string(1 << 20, 'b');
    EXPECT_EQ(NewsAgent::NewsDataToNewsDataFormated(endless).NewsContentList.at(0).Text, endless.Msg);

    for (const char* reply : {R"({"News":[["Msg"],["[img#http://pictures/missing.png][/img]"]]})", "{}"}) {
        CmdHelper::ReadJsonNewsData(Json::parse(reply));
        engine.run(1);
        EXPECT_TRUE(state->NewsDataFormattedList.empty()) << reply;
    }
    EXPECT_EQ(told, 1);
}

// ---- the sign-in

static const char* const LOGIN =
    R"({"ServerTime":"1777867200","Token":"t0ken","PlayerInfo":{"Id":12,"ServerId":3,"Level":8},
    "PlayerUnitInfo":[["CharInfoId","Level"],["1001","1"],["1001","2"],["9","9"]],"PlayerItemInfo":[["ItemInfoId","Qty"],["3001","5"]],
    "PlayerMailInfo":[["Id","Qty"],["1","1"],["1","2"]],"ItemmallRecord":[["ItemmallId"],["5"]],"GameLoginSetting":{"RankSettingList":[]},
    "PlayerGuildOverview":{"Name":"Lamps","Createon":"2026-01-02"},"PlayerGuildActivityStatus":{"GuildBattleFrontBonusCount":4},
    "PlayerOldHandStatusInfo":{"LoginCount":2},"PlayerOldHandActivityInfo":{"Setting":{"BannerUrlDayGift":"http://pictures/a.png","ImgUrlReward":"http://pictures/b.png"},
        "DayGift":[["LoginDay","Qty"],["3","1"],["1","1"],["3","2"],["2","1"]],"Payment":[["GroupId","ReqMoney"],["1","500"],["1","900"],["2","100"]]},
    "ActivityData":{"DayShop":[["Id"],["1"]],"TimedDrawEgg":{"Infos":[["TimedDrawEggId","PlayerDrawCountBonusGroupId","ServerDrawCountBonusGroupId","ImgUrl"],
        ["1","7","8","http://pictures/c.png"]],"Bonus":[["GroupId","DrawCount"],["7","10"],["8","99"],["7","20"]]}}})";

TEST_F(Activities, ASignInBringsTheWholeAccount)
{
    EXPECT_FALSE(account->loadFinished);
    EXPECT_TRUE(CmdHelper::ReadPlayerLoginInfo(Json::parse(LOGIN)));
    engine.run(1);
    EXPECT_TRUE(account->loadFinished);
    EXPECT_EQ(state->loginToken, "t0ken");
    EXPECT_EQ(state->lastPlayerLevel, 8);
    EXPECT_EQ(phone.preferences.text("LoginServerId", ""), "3");
    EXPECT_EQ(account->GetUnitInfo(1001)->Level, 1) << "the first of two";
    EXPECT_EQ(account->unitGroup.GetNetObjectCount(), 1);
    EXPECT_EQ(account->mailGroup.GetNetObject(1)->Qty, 2) << "the last of two";
    EXPECT_EQ(state->DayShopDataList.size(), 1u);
    EXPECT_EQ(GuildManager::I()->MyGuild()->m_GuildOverview->CreateDateTime, Date(2026, 1, 2));
    EXPECT_EQ(GuildManager::I()->ActivityStatus->GuildBattleFrontBonusCount, 4);

    std::string days;
    for (const auto& tier : state->OldHandDayGiftDataList)
        days += toText(tier.Requirement) + ":" + toText(tier.ResourceDatas.size()) + " ";
    EXPECT_EQ(days, "1:1 2:1 3:2 ");
    EXPECT_EQ(state->OldHandPaymentDataList.at(1).Requirement, 500) << "the first row of a group says what it takes";
    EXPECT_TRUE(state->OldHandReturnSettingData->BannerDayGift && state->OldHandReturnSettingData->ImgReward);
    EXPECT_FALSE(state->OldHandReturnSettingData->BannerPayment);
    const TimedDrawEggData& draw = *state->TimedDrawEggDataList.at(0);
    EXPECT_EQ(draw.PlayerDrawCountBonusPrizes.size() * 10 + draw.ServerDrawCountBonusPrizes.size(), 21u);
    EXPECT_TRUE(draw.Image);

    // The next account has no units, and its reply says nothing of mails.
    CmdHelper::ReadPlayerLoginInfo(Json::parse(R"({"PlayerInfo":{"Id":13},"ActivityData":{},"Token":"b"})"));
    EXPECT_EQ(account->unitGroup.GetNetObjectCount(), 0);
    EXPECT_EQ(account->mailGroup.GetNetObjectCount(), 1);
    EXPECT_EQ(state->TimedDrawEggDataList.size(), 1u);
}

TEST_F(Activities, ASignInThatCannotBeWholeChangesNothing)
{
    account->playerInfo.Level = 50;
    for (const char* missing : {R"("Token")", R"("PlayerInfo")", R"("ActivityData")"}) {
        std::string reply = LOGIN;
        reply.replace(reply.find(missing), 2, "\"X");
        EXPECT_ANY_THROW(CmdHelper::ReadPlayerLoginInfo(Json::parse(reply))) << missing;
    }
    manager.loadFinished = false;
    EXPECT_ANY_THROW(CmdHelper::ReadPlayerLoginInfo(Json::parse(LOGIN)));
    EXPECT_EQ(account->playerInfo.Level, 50);
}
