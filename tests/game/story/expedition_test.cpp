/*
 * Sends teams on expeditions, calls them back, raids other players and takes revenge on those who
 * robbed. A trip goes from READY to OUT when a team leaves; a recall makes it READY again, while
 * taking the pay makes it DONE. Pages hand their choices to each other through RuntimeDataManager,
 * and some tests fill these in by hand to skip pages. Refusals come from changing the server's
 * copy of the account alone or from queueing an entry in server.troubles.
 */
#include "game/hub_test.h"

#include "game/account/battles/client_battle_result.h"
#include "game/account/battles/pvp_battle_result.h"
#include "game/account/server_clock.h"
#include "game/story/ui_expedition_attack_panel.h"
#include "game/tables/expedition_info.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"
#include "game/team/busy.h"
#include "game/team/team_page.h"
#include "game/ui/widgets/ui_face_icon.h"
#include "texts/PopupText.h"
#include "texts/UILabelText.h"
#include "texts/UIText.h"

namespace {
// Holds the ways that the tests share: opening the page at a chapter, sending a team out, and
// reading a trip from the game's or the server's records.
class Expeditions : public HubTest {
protected:
    static std::shared_ptr<NetExpeditionInfo> trip(int id) { return account().expeditionHistoryGroup.GetNetObject(id); }
    static TeamPage& page(const std::string& path) { return *Player::find(path).get<TeamPage>(); }
    Account& serverAccount() { return *server.realm.account(account().playerInfo.Id); }
    void showExpeditions(int chapter)
    {
        // Set before the page is opened, because the page starts from this chapter.
        RuntimeDataManager::I()->LastShowChapter = chapter;
        UIMiddlePanel::Instance()->GoTo("ExpeditionPanel");
        ASSERT_TRUE(arrives("ExpeditionPanel"));
    }
    // Goes from a card to the team page and back again. The question about missing pilots depends
    // on what Best has found, so it is answered only if it is there. Ending on ExpeditionPanel is
    // the sign that the team was accepted.
    void send(const std::string& card)
    {
        go(card + "/Start", "ExpeditionTeamPanel");
        player.tap("Trip/Team/Best");
        engine.run(0.3);
        player.tap("Trip/Team/Start");
        engine.run(0.3);
        if (sees(say(PopupText::GO_WITHOUT_PILOTS))) player.tap("ConfirmPanel/Box/Buttons/Ok");
        ASSERT_TRUE(arrives("ExpeditionPanel"));
    }
};
}

TEST_F(Expeditions, ATeamComesHomeWhileThePlayerIsElsewhere)
{
    enterAlone();
    showExpeditions(1);
    savePicture("expeditions");
    go("First/Start", "ExpeditionTeamPanel");
    savePicture("expedition_team");
    // No team is chosen yet, so this start has to be refused, and the way back leaves the card
    // free for send().
    player.tap("Trip/Team/Start");
    expectNotice(say(PopupText::EXPEDITION_ELEMENT_MISSING));
    player.tap("TitleBar/Back");
    ASSERT_TRUE(arrives("ExpeditionPanel"));
    send("First");
    EXPECT_EQ(busyUnits(SelectGridPanelType::Expedition).size(), 3u);
    engine.run(2);
    savePicture("expedition_out");
    go("TitleBar/Back", "IndexPanel");
    // Together with the 2 seconds above this is longer than the trip, so it ends while another
    // page is shown.
    engine.run(16);

    showExpeditions(1);
    savePicture("expedition_home");
    const ExpeditionInfo& errand = *StaticResManager::GetInfoByID<ExpeditionInfo>(101);
    // Starts from zero, so that the cash found afterwards is the pay alone.
    const int cash = account().playerInfo.Cash = 0;
    player.tap("First/Home/Take");
    engine.run(1);
    EXPECT_EQ(trip(101)->Progress, NetExpeditionInfo::DONE);
    EXPECT_EQ(account().playerInfo.Cash - cash, errand.rewardCash / 2) << "somebody waited on the way";
    // The machines are free only now: taking the pay releases them, not the end of the trip.
    EXPECT_TRUE(busyUnits(SelectGridPanelType::Expedition).empty());
}

TEST_F(Expeditions, ATeamThatIsHomeIsNotCalledBack)
{
    enterAlone();
    showExpeditions(1);
    send("First");
    // The team is still out when the question opens and home before it is answered about 4 seconds
    // later. So the time has to be looked at again on the answer.
    engine.run(14);
    player.tap("First/Out/Recall");
    engine.run(4); // the player thinks about it
    player.tap("ConfirmPanel/Box/Buttons/Ok");
    engine.run(0.5);
    // A team that is home stays OUT in the records until its pay is taken; only the page tells the
    // difference.
    EXPECT_EQ(trip(101)->Progress, NetExpeditionInfo::OUT);
    EXPECT_TRUE(sees(say(UIText::TEAM_IS_HOME)));
}

TEST_F(Expeditions, AsManyTeamsAreOutAsTheServerAllowsAndAllAreFound)
{
    enterOnline();
    serverAccount().record("PlayerInfo").set("Level", 12);
    // Level and VIP level are the same in both copies, so that the game and the server judge the
    // second team by the same numbers.
    account().playerInfo.Level = 12, account().playerInfo.VipLevel = 0;
    serverAccount().record("PlayerInfo").set("VipLevel", 0);
    showExpeditions(1);
    send("First");
    send("Second");
    EXPECT_EQ(serverAccount().row("PlayerExpeditionInfo", 101).number("Progress"), NetExpeditionInfo::OUT);
    player.tap("Below/NextTeam");
    // Both teams are out in chapter 1, so going to the next one must not leave the chapter.
    EXPECT_EQ(RuntimeDataManager::I()->LastShowChapter, 1);
    player.tap("Cards/Second/Out/Recall");
    engine.run(0.5);
    player.tap("ConfirmPanel/Box/Buttons/Ok");
    ASSERT_TRUE(waitFor([&] { return trip(102)->Progress == NetExpeditionInfo::READY; }, 3));
    // Only the second team was called back; the first is still out and can be recalled.
    EXPECT_TRUE(sees(say(UIText::RECALL_TEAM)));
}

TEST_F(Expeditions, TheServerSendsNobodyWhereThePlayerHasNotBeen)
{
    enterOnline();
    const auto& days = StaticResManager::GetInfoByID<ChapterInfo>(401)->stageModeArray[0].stageInfoArray;
    // Only the server's copy loses the win. The game still believes that the chapter is finished
    // and sends the request, so the refusal comes from the server.
    serverAccount().row("PlayerStageInfo", days.back()->stageId).set("WinCount", 0);
    showExpeditions(1);
    go("First/Start", "ExpeditionTeamPanel");
    player.tap("Trip/Team/Best");
    engine.run(0.3);
    player.tap("Trip/Team/Start");
    engine.run(0.3);
    if (sees(say(PopupText::GO_WITHOUT_PILOTS))) player.tap("ConfirmPanel/Box/Buttons/Ok");
    expectNotice(say(PopupText::CANT_DO_THAT));
    // The refused team must leave no trace in the server's records.
    EXPECT_EQ(serverAccount().row("PlayerExpeditionInfo", 101).number("Progress"), NetExpeditionInfo::READY);
}

TEST_F(Expeditions, ARaidRunsFromItsTargetToTheBattleAndBack)
{
    enterOnline();
    showExpeditions(1);
    go("Below/Raid", "ExpeditionRaidPanel");
    engine.run(0.5);
    savePicture("raid");
    player.tap("Below/Log");
    engine.run(1);
    savePicture("raid_log");
    EXPECT_TRUE(sees(say(UIText::DEFENCE_HELD)));
    player.tap("Log/Box/Close");
    engine.run(0.5);
    player.tap(*Player::find("Raid/Targets").child(0)->findChild("Attack"));
    ASSERT_TRUE(arrives("ExpeditionRaidTeamPanel"));
    player.tap("Raiders/Team/Best");
    engine.run(1);
    savePicture("raid_team");
    player.tap("Raiders/Team/Start");
    engine.run(0.3);
    if (sees(say(PopupText::GO_WITHOUT_PILOTS))) player.tap("ConfirmPanel/Box/Buttons/Ok");
    ASSERT_TRUE(arrives("ExpeditionHelpPanel"));
    player.tap(*Player::find("Help/List/Friends").child(0));
    engine.run(0.3);
    savePicture("raid_help");
    // Read just before the start, as the server takes one raid off when the battle begins and not
    // when it ends.
    const int raids = serverAccount().about("PlayerDailyInfo").number("ExpeditionStrikeRemainCount");
    player.tap("Help/Start");
    ASSERT_TRUE(waitFor([&] { return engine.scenes().isOpen("Tarvex_LoadingScene"); }, 20));
    EXPECT_EQ(serverAccount().about("PlayerDailyInfo").number("ExpeditionStrikeRemainCount"), raids - 1);
    const PvpBattleResult& raid = *RuntimeDataManager::I()->ExpeditionAttackResult;
    // Three machines of the player's own and the one lent by the friend. The result already stands
    // while the battle is only loading.
    EXPECT_EQ(raid.m_AttackTeam.m_TeamList.size(), 4u);
    EXPECT_GT(raid.NewRank, 1) << "among all who raid";
    EXPECT_EQ(RuntimeDataManager::I()->battleStageInfo->stageId, GameConfig::EXPEDITION_PVP_STAGE_ID);

    // Nobody taps during the battle; it has to reach its end by itself, hence the long limit.
    ASSERT_TRUE(waitFor([] { return sees(say(UILabelText::STRIKE_WON)); }, 240));
    engine.run(2);
    player.tap("Expedition/Leave");
    waitForHub();
    ASSERT_TRUE(arrives("ExpeditionPanel"));
    go("Below/Raid", "ExpeditionRaidPanel");
}

TEST_F(Expeditions, NoRaidBeginsWhenTheServerSaysWhyNot)
{
    enterOnline();
    showExpeditions(1);
    const Json why = object({{"PopupIndex", PopupText::CLOSED_NOW.number}});
    // The refusal carries the number of a text in its param, and that text has to appear in place
    // of a general one. An entry in troubles is used up by one answer.
    server.troubles.push_back({.command = "Stage getExpeditionStrikeList", .code = 1102, .param = why});
    player.tap("Below/Raid");
    EXPECT_TRUE(waitFor([] { return sees(say(PopupText::CLOSED_NOW)); }, 2));
    engine.run(0.5);
    player.tap("ConfirmPanel/Box/Buttons/Ok");
    engine.run(0.5);
    EXPECT_EQ(shown(), "ExpeditionPanel");
}

TEST_F(Expeditions, WhoIsRefusedTargetsKeepsThoseThatHeSees)
{
    enterOnline();
    showExpeditions(1);
    // Spoils the next answer to this command only, so the same tap succeeds the second time.
    const auto refuse = [&](const char* what) { server.troubles.push_back({.command = what, .code = 533}); };
    const auto targets = [] { return Player::find("Raid/Targets").getBelow<UIExpeditionEnemySlot>(false).size(); };
    refuse("Stage getExpeditionStrikeList");
    go("Below/Raid", "ExpeditionRaidPanel");
    EXPECT_TRUE(sees(say(UILabelText::NO_TEAMS_TO_RAID)));
    player.tap("Below/Others");
    // Asking for others fills the page that came up empty after the first refusal. The next
    // refusal must leave these four standing.
    ASSERT_TRUE(waitFor([&] { return targets() == 4; }, 2));
    engine.run(0.5);
    refuse("Stage getExpeditionStrikeList");
    player.tap("Below/Others");
    expectNotice(say(PopupText::CANT_DO_THAT));
    EXPECT_EQ(targets(), 4u);

    go("TitleBar/Back", "ExpeditionPanel");
    send("First");
    engine.run(65); // it comes home robbed
    refuse("Stage getExpeditionStrikeRevengeList");
    player.tap("First/Pay/Robbed/Revenge");
    expectNotice(say(PopupText::SCORE_SETTLED));
    // The same tap as before, now without a refusal waiting for it.
    go("First/Pay/Robbed/Revenge", "ExpeditionRaidPanel");
    engine.run(0.5);
    refuse("Stage getExpeditionStrikeRevengeList");
    player.tap("Below/Others");
    expectNotice(say(PopupText::SCORE_SETTLED));
    EXPECT_GT(targets(), 0u);
}

TEST_F(Expeditions, RevengeIsFreeAndOnlyOnWhoHasRobbed)
{
    enterOnline();
    showExpeditions(1);
    send("First");
    engine.run(65);
    serverAccount().record("PlayerDailyInfo").set("ExpeditionStrikeRemainCount", 0);
    // No raids are left in either copy. Revenge must go ahead all the same, while the plain raid
    // at the end has to offer a refill.
    today().ExpeditionStrikeRemainCount = 0;
    engine.run(1);
    savePicture("expedition_robbed");
    go("First/Pay/Robbed/Revenge", "ExpeditionRaidPanel");
    engine.run(0.5);
    EXPECT_EQ(RuntimeDataManager::I()->RevengeExpeditonID, 101);
    player.tap(*Player::find("Raid/Targets").child(0)->findChild("Revenge"));
    EXPECT_TRUE(arrives("ExpeditionRaidTeamPanel"));
    go("TitleBar/Back", "ExpeditionRaidPanel");
    go("TitleBar/Back", "ExpeditionPanel");
    // The id outlives the step back from the team page to the targets and is cleared once the
    // expeditions are shown again. If it stayed, the plain raid would be taken for revenge.
    EXPECT_EQ(RuntimeDataManager::I()->RevengeExpeditonID, 0) << "the next raid is a plain one";
    go("Below/Raid", "ExpeditionRaidPanel");
    player.tap(*Player::find("Raid/Targets").child(0)->findChild("Attack"));
    engine.run(0.5);
    EXPECT_TRUE(sees(say(PopupText::REFILL_PLAYS, GameConfig::RESET_EXPEDITION_COUNT_COST, RAIDS_A_DAY)));
}

// The server has counted it by then.
TEST_F(Expeditions, ARaidGoesOnWithoutTheShowBeforeIt)
{
    enterOnline();
    engine.scenes().open("deployedmap", Scenes::Mode::ADD);
    engine.run(0.1);
    // The scene stays open but empty, so there is nothing left in it that could play the show.
    for (SceneObject* root : engine.scenes().roots("deployedmap")) root->destroy();
    // Target and team are set by hand, because the pages on which they are chosen are skipped.
    RuntimeDataManager::I()->SelectExpeditonStrikeTarget = 1;
    RuntimeDataManager::I()->ExpeditionStrikeUnitList = {{1003, 0}};
    UIMiddlePanel::Instance()->GoTo("ExpeditionHelpPanel");
    ASSERT_TRUE(arrives("ExpeditionHelpPanel"));
    player.tap("Help/Start");
    EXPECT_TRUE(waitFor([&] { return engine.scenes().isOpen("Tarvex_LoadingScene"); }));
}

TEST_F(Expeditions, AFriendIsAskedAlongAlsoByWhoShopsMeanwhile)
{
    enterOnline();
    showExpeditions(1);
    go("First/Start", "ExpeditionTeamPanel");
    go("Trip/Friend", "ExpeditionHelpPanel");
    UIMiddlePanel::Instance()->GoTo("ShopPanel"); // coins were short
    ASSERT_TRUE(arrives("ShopPanel"));
    // After the detour the help page must still know that it was opened for a trip, or the friend
    // would not turn up on that trip's page.
    go("TitleBar/Back", "ExpeditionHelpPanel");
    player.tap(*Player::find("Help/List/Friends").child(0));
    engine.run(0.1);
    go("TitleBar/Back", "ExpeditionTeamPanel");
    EXPECT_TRUE(Player::find("Trip/Friend").findChild("Chosen")->isActive());
}

TEST_F(Expeditions, WhoHasClearedNoChapterIsSentBack)
{
    enterAlone();
    RuntimeDataManager::I()->LastShowChapter = -1;
    // The entries stay and only their wins go, so a page that merely looked for entries would let
    // the player in.
    for (const auto& stage : account().stageHistoryGroup.GetNetObjectList()) stage->WinCount = 0;
    UIMiddlePanel::Instance()->GoTo("ExpeditionPanel");
    ASSERT_TRUE(waitFor([&] { return sees(say(PopupText::EXPEDITION_STORY_FIRST)); }, 3));
    engine.run(0.5);
    player.tap("ConfirmPanel/Box/Buttons/Green");
    EXPECT_TRUE(arrives("IndexPanel"));
}
