/*
 * Plays the event stage pages: which kinds are open, how single stages come and go with time, what
 * a sweep costs, and how challenges are begun, reset and rewarded. Connected tests deal with two
 * copies of the player, the game's and the server's, and write both where page and server have to
 * agree. Time moves by running the engine or, for long waits, by shifting the device clock. The
 * check of Roman numerals at the end needs no hub.
 */
#include "game/hub_test.h"

#include "engine/ui/label.h"
#include "engine/ui/player.h"
#include "engine/ui/scroll_view.h"
#include "game/account/server_clock.h"
#include "game/core/text/roman.h"
#include "game/net/commands/stage_commands.h"
#include "game/roster/drop_sources.h"
#include "game/story/event_stages.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"
#include "game/team/team_page.h"
#include "game/ui/framework/ui_transition_manager.h"
#include "server/world/timetable.h"
#include "texts/PanelTitleText.h"
#include "texts/PopupText.h"
#include "texts/UILabelText.h"
#include "texts/UIText.h"

namespace {
// Gives access to both copies of the player and to the list of stage windows. Its player() hides
// the member of the same name in HubTest, so taps go through fingers().
class EventStagePages : public HubTest {
protected:
    // The lookup is dereferenced at once, so the server must already know the player's id; the
    // tests call it after enterOnline().
    Account& serverAccount() { return *server.realm.account(account().playerInfo.Id); }
    // Sets the level in the game and on the server.
    void beAtLevel(int level)
    {
        // With only one copy changed, the page would judge by one level and the server by another.
        // infoUpdated() comes last, so that whoever it tells reads the new level.
        serverAccount().record("PlayerInfo").set("Level", level);
        player().Level = level;
        player().infoUpdated();
    }
    NetPlayerInfo& player() { return account().playerInfo; }
    Player& fingers() { return HubTest::player; }
    // Opens a stage in the account, from and to in minutes from now.
    static void openFor(int stage, int from, int to)
    {
        // Negative minutes lie in the past: -5 and 2 give a window that opened five minutes ago
        // and closes in two. Windows are appended, so a test that wants none but its own clears
        // the list first.
        EventStageData window;
        window.EventStageId = stage;
        window.StartTime = (serverTime() + Span::ofMinutes(from)).text();
        window.EndTime = (serverTime() + Span::ofMinutes(to)).text();
        RuntimeDataManager::I()->EventStageDataList.push_back(window);
    }
    void showKind(const std::string& card)
    {
        UIMiddlePanel::Instance()->GoTo("EventStagePanel");
        // A failed ASSERT leaves this helper only; the calling test goes on.
        ASSERT_TRUE(arrives("EventStagePanel"));
        go(card, "EventStageDetail");
    }
};
}

TEST_F(EventStagePages, OpenByLevelAndAsOftenAsTheDayAllows)
{
    enterAlone();
    player().Level = 13;
    // Two different locks: at level 13 the cash kind is still shut, as it opens at 22, while the
    // shard kind passes the level and is stopped by its plays.
    today().StageCharShardPlayRemainCount = 0;
    UIMiddlePanel::Instance()->GoTo("EventStagePanel");
    ASSERT_TRUE(arrives("EventStagePanel"));
    EXPECT_TRUE(sees(say(UIText::OPENS_AT_LEVEL, 22)));
    fingers().tap("Kinds/Cash");
    expectNotice(say(PopupText::OPENS_AT_LEVEL, 22));
    fingers().tap("Kinds/Shards");
    expectNotice(say(PopupText::NO_PLAYS_LEFT_TODAY));
    savePicture("event_kinds");
}

TEST_F(EventStagePages, StagesComeAndGoWhileThePlayerLooks)
{
    enterAlone();
    today().StageCharShardPlayRemainCount = 1;
    RuntimeDataManager::I()->EventStageDataList.clear();
    // Easy is open from -5 to 2 minutes, normal from 1 to 5. So easy stands alone at first, both
    // show after 65 seconds, and after 125 only normal is left, which is why the start below must
    // lead to 40032.
    openFor(40031, -5, 2);
    openFor(40032, 1, 5);
    showKind("Kinds/Shards");
    EXPECT_TRUE(sees(say(PanelTitleText::EASY)));
    EXPECT_FALSE(sees(say(PanelTitleText::NORMAL)));
    engine.run(65);
    EXPECT_TRUE(sees(say(PanelTitleText::EASY)) && sees(say(PanelTitleText::NORMAL)));
    engine.run(60);
    EXPECT_FALSE(sees(say(PanelTitleText::EASY)));
    fingers().tap("Go/Start");
    EXPECT_TRUE(waitFor([&] { return engine.scenes().isOpen("Tarvex_LoadingScene"); })) << shown();
    EXPECT_EQ(RuntimeDataManager::I()->battleStageInfo->stageId, 40032);
}

TEST_F(EventStagePages, WhoLooksForShardsArrivesWhereTheseAre)
{
    enterOnline();
    const auto shards = ResourceData::of(ResourceDataEnum::CHAR_SHARD, 1062, 1);
    UIDropInfoPopup::Open(shards, 0, 1);
    engine.run(0.7);
    fingers().tap("DropInfoPopup/Box/Sources/List/All/Buttons/DropSource");
    ASSERT_TRUE(arrives("EventStageDetail"));
    engine.run(0.5);
    // Arriving is not enough: the name of the shard shows that the page stands at a stage which
    // gives it.
    EXPECT_TRUE(sees(shards.GetDisplayName()));
    savePicture("event_shards_found");
}

TEST_F(EventStagePages, TheServerLetsNobodyIntoAClosedStage)
{
    enterOnline();
    beAtLevel(60);
    std::vector<int> shards;
    for (const Ref<StageInfo>& stage : StaticResManager::GetInfoList<StageInfo>())
        if (stage->stageType == StageType::CharShardStage) shards.push_back(stage->stageId);
    // Counts from the end of the table, which must hold at least three shard stages, or the
    // unsigned index wraps round.
    const int guest = shards[shards.size() - 3]; // comes by now and then
    // Moves the clock to the next round, on to the given phase, and 5 seconds past its edge. If
    // the next round begins in 600 seconds and the phase lies 3600 into it, that is 4205 seconds.
    // Then it sends the start without using the page, so the answer is the server's own.
    const auto startsIn = [&](int phase) {
        const Round round = roundOf("EventStage", server.realm.now());
        const double wait = round.next() - server.realm.now() + round.begin(phase) - round.begin(0);
        device.utc += std::chrono::seconds(int64_t(wait) + 5);
        Sending<CmdStartEventStage> go;
        go->StageId = guest;
        // The leader goes alone; the other two places are empty.
        go->CharInfoIds = {account().GetCurrentPartyInfo()->LeaderCharInfoId, 0, 0};
        go.send();
        engine.run(1);
        return !go.failed();
    };
    EXPECT_TRUE(startsIn(1));
    EXPECT_FALSE(startsIn(0));
    expectNotice(say(PopupText::CLOSED_NOW));
}

TEST_F(EventStagePages, ASweepCostsWhatTheStarsSay)
{
    enterOnline();
    beAtLevel(34);
    showKind("Kinds/Shards");
    savePicture("event_shards");
    Row& won = serverAccount().row("PlayerStageInfo", 40031);
    // Writes the same stars to both copies. With 2, star counts 0, 1, 2 and the comparison gives
    // true, true, false. The short run lets the page take in the new history.
    const auto earn = [&](int stars) {
        int star = 0;
        for (const char* name : {"StarOne", "StarTwo", "StarThree"}) won.set(name, star++ < stars);
        const auto history = std::make_shared<NetStageInfo>();
        history->StageId = 40031;
        history->WinCount = 1;
        history->StarOne = stars > 0, history->StarTwo = stars > 1, history->StarThree = stars > 2;
        account().stageHistoryGroup.UpdateNetObject(history);
        engine.run(0.1);
    };
    // The energy price is read from the label before the tap and compared with what the server has
    // really taken. Only a sweep that costs coins asks first, so a price of 0 must go through
    // without the confirmation.
    const auto sweep = [&](int price) {
        const int before = serverAccount().own("Pibocoin"), energy = serverAccount().own("Energy");
        const std::string says = Player::find("Sweep/Once/EnergyCount").get<UILabel>()->text();
        fingers().tap("Sweep/Once");
        engine.run(0.5);
        if (price) fingers().tap("ConfirmPanel/Box/Buttons/Ok");
        EXPECT_TRUE(waitFor([&] { return sees(say(UILabelText::RUNS_DONE)); }, 3));
        EXPECT_EQ(before - serverAccount().own("Pibocoin"), price);
        EXPECT_EQ(std::to_string(energy - serverAccount().own("Energy")), says);
        engine.run(3);
        fingers().tap("SweepResults/Box/Close");
        engine.run(0.5);
    };
    earn(0);
    fingers().tap("Sweep/Once");
    expectNotice(say(PopupText::SWEEP_NEEDS_STAR));
    earn(1);
    // The fewer the stars, the dearer the sweep: one star costs 100 coins, two cost 60, three cost
    // nothing.
    sweep(100);
    earn(2);
    sweep(60);
    earn(3);
    sweep(0);
}

TEST_F(EventStagePages, AChallengeTakesThreeFreshMachinesAndBringsStarsForTheChests)
{
    enterOnline();
    beAtLevel(24); // below what the first one was made for
    UIMiddlePanel::Instance()->GoTo("EventStageDetail.SetupPanel 3");
    ASSERT_TRUE(arrives("EventStageDetail"));
    ASSERT_TRUE(waitFor([&] { return sees(say(UIText::MAY_DROP)); }, 3));
    savePicture("event_challenge");
    go("Go/Start", "EventTeamPanel");
    // An empty team and one of two machines are refused with different notices, so both are tried
    // before the full team goes.
    fingers().tap("Team/Start");
    expectNotice(say(PopupText::CHOOSE_UNIT_FIRST));
    fingers().tap("Team/Best");
    engine.run(0.2);
    // Noted before the leader is taken out. The second tap on Best has to bring the same machine
    // back, since the server's count is looked up under this id.
    const int leader = Player::find("EventTeamPanel/Fight/Team").get<TeamPage>()->team[0].tarvexId;
    fingers().tap("Leader/Out");
    engine.run(0.1);
    fingers().tap("Team/Start");
    expectNotice(say(PopupText::CHALLENGE_NEEDS_THREE));
    fingers().tap("Team/Best");
    engine.run(0.2);
    fingers().tap("Team/Start");
    ASSERT_TRUE(waitFor([&] { return engine.scenes().isOpen("Tarvex_LoadingScene"); })) << shown();
    EXPECT_EQ(serverAccount().row("PlayerChallengeUnitInfo", leader).number("DayPlayCount"), 1);

    // Once a day, and once more for money.
    UITransitionManager::m_TransitionParam = std::make_shared<TransitionParamString>("EventStageDetail", "Challenge");
    // The parameter has to be set before the hub opens, which then comes up on the challenges.
    openHub();
    ASSERT_EQ(shown(), "EventStageDetail");
    const int gold = serverAccount().own("Goldcoin");
    fingers().tap("Go/Again");
    engine.run(0.5);
    EXPECT_TRUE(sees(say(PopupText::CHALLENGE_RESET, GameConfig::ChallengeResetReqGoldcoin)));
    fingers().tap("ConfirmPanel/Box/Buttons/Ok");
    engine.run(1);
    // Read from the server's copy, so it shows that the reset was paid for and not merely
    // displayed.
    EXPECT_EQ(gold - serverAccount().own("Goldcoin"), GameConfig::ChallengeResetReqGoldcoin);
    go("Go/Start", "EventTeamPanel");
}

TEST_F(EventStagePages, ABattleComesBackToTheChallengesAndTheChestsOpen)
{
    enterOnline();
    beAtLevel(40);
    UITransitionManager::m_TransitionParam = std::make_shared<TransitionParamString>("EventStageDetail", "Challenge");
    openHub();
    ASSERT_EQ(shown(), "EventStageDetail");
    EXPECT_TRUE(sees(say(UIText::MAY_DROP)));
    int stars = 0;
    for (const EventStages::Open& open : EventStages::open(EventStagePanelType::Challenge)) {
        const auto won = std::make_shared<NetChallengeMissionInfo>();
        won->StageId = open.stage->stageId;
        // Three stars for each open stage, in both copies: the page adds up the game's, while the
        // server needs its own to hand out a chest. Ten stages are open at level 40, which makes
        // 30.
        won->StarOne = won->StarTwo = won->StarThree = 1;
        for (const char* star : {"StarOne", "StarTwo", "StarThree"})
            serverAccount().row("PlayerChallengeStageInfo", won->StageId).set(star, 1);
        account().challengeStageGroup.UpdateNetObject(won);
        stars += 3;
    }
    EXPECT_EQ(stars, 30);
    engine.run(0.1);
    EXPECT_TRUE(sees("30/30"));
    fingers().tap("Go/Chests");
    engine.run(0.6);
    savePicture("event_chests");
    const int cash = serverAccount().own("Cash");
    fingers().tap(*Player::find("Boxes/Box/Row").child(0)->findChild("Take"));
    // Waits for the game to learn that chest 0 is taken; by then the server has paid.
    ASSERT_TRUE(waitFor([&] { return today().IsChallengeChestTaken(0); }, 3));
    EXPECT_EQ(serverAccount().own("Cash") - cash, 50000);
}

TEST_F(EventStagePages, AllRunsOfAKindCanBeLookedAt)
{
    enterOnline();
    UIMiddlePanel::Instance()->GoTo("EventStageList.SetupPanel 1");
    ASSERT_TRUE(arrives("EventStageList"));
    engine.run(0.3);
    savePicture("event_list");
    EXPECT_TRUE(sees("现金争夺战I"));
    fingers().tap("Runs/Right");
    // One tap leaves the list at 0.1; the tolerance is for rounding.
    EXPECT_NEAR(Player::find("Runs/Cash").get<UIScrollView>()->position().x, 0.1f, 0.001f);
}

TEST(RomanNumbers, AreThoseOfOldClocks)
{
    // The edges matter here: 0 has no numeral and gives an empty text, and 3999 is the last number
    // accepted, as 4000 and -1 throw. 1994 shows the subtracting pairs: M, CM, XC, IV.
    const std::pair<int, const char*> NUMBERS[] = {{0, ""}, {14, "XIV"}, {1994, "MCMXCIV"}, {3999, "MMMCMXCIX"}};
    for (const auto& [number, roman] : NUMBERS) EXPECT_EQ(ToRoman(number), roman);
    EXPECT_THROW(ToRoman(4000), std::out_of_range);
    EXPECT_THROW(ToRoman(-1), std::out_of_range);
}
