/*
 * Plays the story as its player does: choosing stages, walking through day and night chapters,
 * opening star boxes, sweeping, buying plays, climbing the fortress, and whole journeys from the
 * sign-in to a won battle. Tests that enter alone work on the game's copy of the account. Those
 * that enter online often write the server's copy as well, since a page decides by the first and a
 * request is answered from the second. Chapter and mode are put into RuntimeDataManager before the
 * page opens, which starts from them. An entry in server.troubles spoils one answer to the command
 * it names.
 */
#include "game/hub_test.h"

#include "engine/input/input.h"
#include "engine/render/camera.h"
#include "engine/ui/event_system.h"
#include "engine/ui/group.h"
#include "game/account/battles/event_stage_data.h"
#include "game/battle/modes/battle_manager.h"
#include "game/core/config/game_config_manager.h"
#include "game/core/text/say.h"
#include "game/core/text/text_res_lang.h"
#include "game/net/commands/stage_commands.h"
#include "game/net/commands/upgrade_commands.h"
#include "game/roster/ui_upgrade_panel.h"
#include "game/story/ui_stage_btn.h"
#include "game/story/ui_stage_chapter_panel.h"
#include "game/story/ui_stage_chapter_reward_panel.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"
#include "game/ui/framework/ui_transition_manager.h"
#include "game/ui/widgets/ui_inv_item_slot.h"
#include "texts/PopupText.h"
#include "texts/UILabelText.h"

namespace {
// Finds stages on the map by their place in the chapter, recognises the start of a battle, and
// sets how far the player has come.
class Story : public HubTest {
protected:
    // Numbers count from 1, as on the map, so 0 is not allowed. The panel is looked up at each
    // call, so the answer belongs to the chapter and mode shown at that moment.
    static UIStageBtn& node(size_t number)
    {
        return *Player::find("Story/Chapter").get<UIStageChapterPanel>()->stages()[number - 1];
    }
    void chooseStage(size_t number)
    {
        player.tap(node(number).object());
        ASSERT_TRUE(arrives("StageReadyPanel"));
    }
    // Loading can be over between two looks, so it also counts when the main scene has already
    // gone.
    bool battleBegins()
    {
        return waitFor(
            [&] {
                return engine.scenes().isOpen("Tarvex_LoadingScene") || !engine.scenes().isOpen("Tarvex_MainScene");
            },
            2);
    }
    // The number of rows in the list of results.
    static int runsShown()
    {
        int count = 0;
        // Rows that are switched off stay in the list and must not count. Each active one adds 1.
        for (const SceneObject* run : Player::find("List/Runs").children()) count += run->isActive();
        return count;
    }
    // Sets all stages up to this one as won, by day.
    static void comeAsFarAs(int stageId)
    {
        auto& history = InventoryNet::I()->stageHistoryGroup;
        // Empties the history first, so the progress can be taken back as well as moved on, and
        // night stages are lost with it. Only the game's copy changes.
        history.InitList();
        // A chapter has ten stages: after 10110 comes 10110 + 91 = 10201. A stageId of 0 runs no
        // round and leaves a player who has won nothing.
        for (int id = 10101; id <= stageId; id = id % 100 == 10 ? id + 91 : id + 1) {
            auto stage = std::make_shared<NetStageInfo>();
            stage->StageId = id;
            stage->WinCount = stage->StarOne = 1;
            history.AddNetObject(stage);
        }
        // Told once at the end, so that nobody sees a history that is half filled.
        history.TriggerInfoUpdated();
    }
};

std::string chapterName(int number) { return TextResLang::get(TextResGroupEnum::Chapter, number); }
}

TEST_F(Story, AStageIsChosenAndItsBattleBegins)
{
    enterAlone();
    go("Launch", "StagePanel");
    EXPECT_TRUE(sees(chapterName(8))) << "that is how far he has come";
    // Each of the seven taps goes one chapter back, from 8 down to 1.
    for (int chapter = 7; chapter >= 1; --chapter) {
        player.tap("Story/Previous");
        EXPECT_TRUE(sees(chapterName(chapter)));
    }
    chooseStage(3);
    EXPECT_TRUE(sees("1 - 3"));
    player.tap("Ready/Next");
    EXPECT_TRUE(sees("1 - 4"));
    // From 1 - 4 three taps lead to 1 - 1, and the fourth goes round to the last stage of all. The
    // tap on Next then returns to 1 - 1, the stage whose battle is expected below.
    for (int i = 0; i < 4; ++i) player.tap("Ready/Previous");
    EXPECT_TRUE(sees("8 - 10")) << "round the end of the road";
    player.tap("Ready/Next");
    player.tap("Go/Start");
    EXPECT_TRUE(battleBegins());
    EXPECT_EQ(RuntimeDataManager::I()->battleStageInfo->stageId, 10101);
    EXPECT_EQ(RuntimeDataManager::I()->battleUnitArray.size(), 3u);
}

TEST_F(Story, TheRoadLeadsAsFarAsThePlayerHasCome)
{
    enterAlone();
    // Stage 2 - 2 is won and 2 - 3 is next: that one can be played, but the road beyond it is not
    // lit.
    comeAsFarAs(10202);
    go("Launch", "StagePanel");
    EXPECT_TRUE(sees(chapterName(2)));
    EXPECT_TRUE(node(3).isAllowToPlay());
    EXPECT_TRUE(node(2).object().findBelow("Road")->isOn());
    EXPECT_FALSE(node(3).object().findBelow("Road")->isOn());
    input().pressKey("Down", true);
    // The key has to be down for a while; pressed and released without a run between, it could
    // pass unseen.
    engine.run(0.1);
    input().pressKey("Down", false);
    engine.run(0.8);
    EXPECT_EQ(UIEventSystem::current()->selected(), &node(3).object()) << "keys begin where he goes next";
    player.tap(node(4).object());
    expectNotice(say(PopupText::WIN_TO_OPEN, "2 - 3"));
    player.tap("Story/Next");
    expectNotice(say(PopupText::NOT_YET, say(PopupText::FINISH_CHAPTER, chapterName(2))));
    // A refused step must not spoil the buttons: back and forth still ends in chapter 2.
    player.tap("Story/Previous");
    player.tap("Story/Next");
    EXPECT_TRUE(sees(chapterName(2)));

    player.tap("Modes/Night"); // opens when the chapter is finished by day
    engine.run(0.1);
    // By night only the first chapter is open, so the page leaves chapter 2, where the day stood.
    EXPECT_TRUE(sees(chapterName(1)));
    EXPECT_EQ(node(1).stageInfo()->stageId, 20101);
    player.tap("Story/Next");
    expectNotice(say(PopupText::NOT_YET, say(PopupText::FINISH_CHAPTER, chapterName(2))));
    comeAsFarAs(10210); // the second one, too, but none by night
    player.tap("Story/Next");
    expectNotice(say(PopupText::NOT_YET, say(PopupText::FINISH_CHAPTER, "1 - 10 " + say(UIText::NIGHT))));
    // Takes progress back while the page is open. Going to day and back to night makes the page
    // ask again, and the refusal has to leave the day stages in place.
    comeAsFarAs(10105);
    player.tap("Modes/Day");
    player.tap("Modes/Night");
    expectNotice(say(PopupText::NOT_YET, chapterName(1)));
    EXPECT_EQ(node(1).stageInfo()->stageId, 10101);

    // After the last battle of a chapter the next one is shown.
    comeAsFarAs(10110);
    UITransitionManager::m_TransitionParam = std::make_shared<TransitionParamString>("StagePanel", "NextStage");
    // Opens the hub with the parameter already set, as after a battle. Stage 1 - 10 is the last
    // one won, so the next stage lies in chapter 2.
    openHub();
    EXPECT_TRUE(arrived("StagePanel"));
    EXPECT_TRUE(sees(chapterName(2)));
}

TEST_F(Story, TheRoadGoesOnByDayWhereTheNightWaitsForIt)
{
    enterAlone();
    // Six day stages are enough to open the night of chapter 1, where five were not in the test
    // above. Its second stage still waits for 1 - 10.
    comeAsFarAs(10106);
    go("Launch", "StagePanel");
    player.tap("Modes/Night");
    engine.run(0.1);
    player.tap(node(2).object());
    expectNotice(say(PopupText::WIN_BY_DAY, "1 - 10"));
    // Leaves the map and opens it again, so that it chooses between day and night anew. The id of
    // the first stage tells which it took: 10101 by day, 20101 by night.
    const auto comeAgain = [&] {
        go("TitleBar/Back", "IndexPanel");
        go("Launch", "StagePanel");
        return node(1).stageInfo()->stageId;
    };
    EXPECT_EQ(comeAgain(), 20101) << "that one is still to be won";
    auto night = std::make_shared<NetStageInfo>();
    night->StageId = 20101, night->WinCount = 1;
    account().stageHistoryGroup.UpdateNetObject(night);
    // With 20101 won and the next night stage shut until 1 - 10, there is nothing to do by night,
    // so the map opens by day.
    EXPECT_EQ(comeAgain(), 10101);
}

TEST_F(Story, BoxesOpenWithStarsAndOnlyOnce)
{
    enterOnline();
    Account& mine = *server.realm.account(InventoryNet::I()->playerInfo.Id);
    // Gives StarOne to the first nine stages and takes away all other stars: nine in total, one
    // short of the box. The name is compared as a std::string, because comparing two char pointers
    // would compare addresses.
    for (int id = 10101; id <= 10110; ++id)
        for (const char* star : {"StarOne", "StarTwo", "StarThree"})
            mine.row("PlayerStageInfo", id).set(star, star == std::string("StarOne") && id < 10110 ? 1 : 0);
    // Sent without the page, so it is the server that has to count the stars.
    Sending<CmdGetChapterReward> early{{.ChapterId = 401, .HardMode = 0, .RewardIndex = 0}}; // needs ten stars
    early.send();
    engine.run(1);
    EXPECT_TRUE(early.done() && early.failed());
    // The tenth star, which makes the box due on the server. The page needs its own ten, and these
    // come from comeAsFarAs().
    mine.row("PlayerStageInfo", 10110).set("StarOne", 1);

    comeAsFarAs(10110);
    // Holds the map at the first chapter; with 1 - 10 won it would otherwise move on to the
    // second.
    RuntimeDataManager::I()->showingIndex = 0;
    go("Launch", "StagePanel");
    EXPECT_TRUE(sees("10/10"));
    player.tap("Story/Stars");
    engine.run(0.5);
    EXPECT_TRUE(sees("30"));
    // The first try fails on purpose. The box must stay shut and be ready to take again, which the
    // second tap proves.
    server.troubles.push_back({.command = "Chapter getChapterReward", .code = 533});
    player.tap("Row/StarBox/Take"); // the one that can be taken
    expectNotice(say(PopupText::CANT_DO_THAT));
    player.tap("Row/StarBox/Take");
    // There may be no chapter history until the server has answered, so the pointer is tested
    // before it is asked about the box.
    ASSERT_TRUE(waitFor(
        [&] {
            return InventoryNet::I()->GetChapterHistory(401) &&
                   !InventoryNet::I()->GetChapterHistory(401)->CanGetReward(0, 0);
        },
        3));
}

TEST_F(Story, ABoxOpensWithoutAServerToo)
{
    enterAlone();
    comeAsFarAs(10110);
    RuntimeDataManager::I()->showingIndex = 0;
    go("Launch", "StagePanel");
    player.tap("Story/Stars");
    engine.run(0.5);
    // A copy, since the slot may change once the box is taken.
    const ResourceData prize = *Player::find("Row/StarBox/Item").get<UIInvItemSlot>()->m_ItemData;
    const NetPlayerInfo& purse = account().playerInfo;
    // Adds up all four kinds of money, so the test need not know which of them the box holds. The
    // sum is 64 bits wide, so that large amounts cannot overflow it.
    const auto owned = [&] { return int64_t{purse.Energy} + purse.Cash + purse.Pibocoin + purse.Goldcoin; };
    const int64_t before = owned();
    player.tap("Row/StarBox/Take");
    engine.run(0.5);
    EXPECT_FALSE(account().GetChapterHistory(401)->CanGetReward(0, 0));
    player.tap("Buttons/Green");
    EXPECT_EQ(owned(), before + prize.Qty) << prize.ResourceType;
}

TEST_F(Story, AStageShowsWhatItGivesBeyondTheUsual)
{
    enterAlone();
    RuntimeDataManager& state = *RuntimeDataManager::I();
    const Date now = state.ServerDateTime;
    const std::string start = now.text(), end = (now + Span::ofHours(1)).text();
    // The last argument ends the window. Stage 10104 gets its own start as the end, so its event
    // is over at once.
    const auto event = [&](int stage, int drops, int cash, int exp, int count, const std::string& until) {
        EventStageData data;
        data.StartTime = start, data.EndTime = until, data.EventStageId = stage;
        data.ExtraDropGroupId = drops, data.ExtraCashModifier = cash, data.ExtraExpModifier = exp,
        data.ExtraDropCountModifier = count;
        return data;
    };
    // On the map a stage shows one mark, whatever else it gives. 10101 has more cash and more
    // drops and shows the drops; 10102 has more cash and more experience and shows the cash; 10103
    // has everything and shows its extra drops.
    state.EventStageDataList = {event(10101, 0, 200, 0, 200, end), event(10102, 0, 150, 200, 0, end),
                                event(10103, 7, 200, 200, 200, end), event(10104, 0, 200, 0, 0, start)};
    EventStageDropData drop;
    // Fills only the part that the drop has from ResourceData. Its GroupId is set after that and
    // ties it to the stage whose event names group 7.
    static_cast<ResourceData&>(drop) = ResourceData::of(ResourceDataEnum::GOLDCOIN, 0, 77);
    drop.GroupId = 7;
    state.EventStageDropDataList = {drop};
    state.showingIndex = 0;
    go("Launch", "StagePanel");
    // Collects the lit marks in the order of this list, each followed by a space, so the expected
    // texts depend on that order and end in a space. A mark that does not exist in the given place
    // is passed over.
    const auto marks = [&](SceneObject& where) {
        std::string shown;
        for (const char* mark : {"ExpHalf", "ExpTwice", "CashHalf", "CashTwice", "DropsTwice", "ExtraDrops"})
            if (const SceneObject* found = where.findBelow(mark); found && found->isOn())
                shown += std::string(mark) + " ";
        return shown;
    };
    EXPECT_EQ(marks(node(1).object()), "DropsTwice ");
    EXPECT_EQ(marks(node(2).object()), "CashHalf ");
    EXPECT_EQ(marks(node(3).object()), "ExtraDrops ");
    EXPECT_EQ(marks(node(4).object()), "") << "it is over";
    chooseStage(2);
    // The page of a single stage has room for all its marks, so the experience hidden on the map
    // appears here.
    EXPECT_EQ(marks(Player::find("StageReadyPanel/Ready")), "ExpTwice CashHalf ");
    player.tap("Ready/Next");
    EXPECT_TRUE(sees("77"));
}

// ---- the first chapters, played by a new player

namespace {
// Adds whole journeys to the story's helpers. Each step expects the page on which the one before
// it has ended. Failed assertions inside these helpers leave only the helper itself.
class Road : public Story {
protected:
    // A whole scene takes longer to come than a page, so the limit is 60 seconds.
    bool opens(const std::string& scene)
    {
        return waitFor([&] { return engine.scenes().isOpen(scene); }, 60);
    }
    void press(const std::string& button)
    {
        engine.run(0.5); // waits until the panel has stopped moving
        player.tap(button);
    }
    // Without a server the first button is all there is. With one, a guest is enrolled and named,
    // and the first battle follows at once; the lessons are skipped so that they do not hold it
    // up.
    void signIn()
    {
        openScene("Tarvex_LoginScene");
        engine.run(1);
        press("LoginPage/Start");
        if (!GameConfig::EnableOnlineMode) return;
        ASSERT_TRUE(waitFor([] { return sees("灯港快讯"); }));
        press("News/Box/Close");
        press("SignIn/Enroll");
        ASSERT_TRUE(waitFor([] { return sees("游客登录"); }));
        press("SignIn/Login");
        ASSERT_TRUE(waitFor([] { return sees("怎么称呼你"); }));
        press("ChangeNamePopup/Box/Ok");
        // The id stays 0 until the server has made the account.
        ASSERT_TRUE(waitFor([] { return account().playerInfo.Id; }));
        skipLessons();
        winByItself();
        press("Ends/Won/Leave"); // the first lesson
    }
    // Lets the computer play from the moment the battle runs until it is won. The two checks must
    // come right at the change to WINNING: controls are faded out and their camera is off before
    // the result appears. The last run gives the result time to come up.
    void winByItself()
    {
        ASSERT_TRUE(opens("Tarvex_StoryBattleScene"));
        ASSERT_TRUE(waitFor([] { return BattleManager::I()->m_GameState == BattleState::RUNNING; }, 30));
        GameConfigManager::I()->EnableAIPlay = 1;
        ASSERT_TRUE(waitFor([] { return BattleManager::I()->m_GameState == BattleState::WINNING; }, 180));
        EXPECT_EQ(Player::find("BattleHUD/Glass/Controls").get<UIGroup>()->alpha(), 0) << "the last blow can be seen";
        EXPECT_FALSE(BattleManager::I()->m_BattleUICam->object().isOn()) << "the result lies over nothing";
        engine.run(3);
    }
    // From the hub through the team page into the first battle, and back to the map.
    void goTheRoad()
    {
        // The order matters: a new player's first fight raises his level, and that notice has to
        // be dismissed before the hub counts as reached. The second machine is built there, before
        // the team page fills the party.
        signIn();
        if (server.realm.newbies) riseInLevel(); // the first fight has brought it
        waitForHub();
        if (server.realm.newbies) buildSecondMachine();
        if (!GameConfig::EnableOnlineMode) comeAsFarAs(0); // the account without a server has won all stages
        go("Launch", "StagePanel");
        EXPECT_TRUE(sees(chapterName(1)));
        player.tap(node(2).object());
        expectNotice(say(PopupText::STAGE_LOCKED));
        chooseStage(1);
        go("Go/Team", "PartyPanel");
        press("Party/Best");
        go("TitleBar/Back", "StageReadyPanel");
        go("TitleBar/Back", "StagePanel");
        // Read after the team is made and just before the fight, so that only the battle can
        // change it.
        const int cash = account().playerInfo.Cash;
        fight(1);
        // One expectation for both modes: the cash must have grown with a server and must not have
        // grown without one.
        EXPECT_EQ(account().playerInfo.Cash > cash, GameConfig::EnableOnlineMode)
            << "only a server pays what the battle has shown";
    }
    void riseInLevel()
    {
        // Fails if no rise in level is shown, so it may be called only where one is due.
        ASSERT_TRUE(waitFor([] { return sees(say(UILabelText::LEVEL_UP_TITLE)); }));
        engine.run(0.6);
        press("LevelUp");
        engine.run(0.5);
    }
    // For which he has all shards from the beginning; the lessons lead there.
    void buildSecondMachine()
    {
        // Sent as a bare command, since the pages for it are not what this journey is about.
        Sending<CmdUpgradeUnit> build;
        build->CharInfoId = 1096;
        build.send();
        // Waits for the answer first and then asks whether it was a refusal.
        ASSERT_TRUE(waitFor([&] { return build.done(); }) && !build.failed());
        engine.run(0.5);
    }
    // To victory, and back to the map.
    void fight(size_t stage)
    {
        // Expects the map to be shown and ends there too, so fights can follow one another.
        chooseStage(stage);
        press("Go/Start");
        winByItself();
        // These pages come only when something is won for the first time, so they are passed
        // through if they are there.
        if (sees(say(UILabelText::FIRST_CLEAR_WAY))) {
            press("FirstClear/Way/On");
            engine.run(1.5);
            press("FirstClear/Gift/Take");
        }
        ASSERT_TRUE(waitFor([] { return sees(say(UILabelText::NEXT_STAGE)); }));
        press("Won/Next");
        ASSERT_TRUE(opens("Tarvex_MainScene"));
        ASSERT_TRUE(arrives("StagePanel"));
        // The road lit beyond the stage shows that the map has taken in the victory.
        EXPECT_TRUE(node(stage).object().findBelow("Road")->isOn());
        engine.run(0.5);
    }
};
}

TEST_F(Road, LeadsFromTheSignInThroughABattleToAStrongerMachine)
{
    // Has to be set before the journey, as the sign-in and the later steps branch on it.
    GameConfig::EnableOnlineMode = false;
    goTheRoad();
    go("TitleBar/Back", "IndexPanel");
    go("Bar/Units", "TarvexListPanel");
    engine.run(0.5);
    player.tap(*Player::find("Machines/List/All/Owned").child(0));
    ASSERT_TRUE(arrives("TarvexPanel"));
    // The level is noted for the machine that the panel has selected, so the check below does not
    // depend on which one is first in the list.
    const int machine = Player::find("TarvexPanel").getFirstBelow<UIUpgradePanel>()->SelectedId(),
              before = account().GetUnitInfo(machine)->Level;
    // The tabs stand in the order of the enum, so its value serves as the index.
    player.tap(*Player::find("Machine/Side/Tabs").child(UIUpgradePanel::LEVEL_UP));
    press("Level/Pay/Up");
    EXPECT_EQ(account().GetUnitInfo(machine)->Level, before + 1);
}

TEST_F(Road, LeadsANewcomerToHisNextLevel)
{
    // Set before the server is started, so that the account made at the sign-in is a newcomer's.
    server.realm.newbies = true;
    serve();
    goTheRoad();
    const NetPlayerInfo& me = account().playerInfo;
    size_t next = 2;
    // Stage 1 was fought on the road. This goes on from 2 until the level rises, with 4 as the
    // last try; me is a reference and follows the account. HasFailure() stops it, because a failed
    // fight() returns here as if nothing had happened. If stage 3 brings the level, next is 4,
    // which has just opened.
    for (; me.Level == 2 && next < 5 && !HasFailure(); ++next) fight(next);
    riseInLevel();
    ASSERT_TRUE(arrived("StagePanel"));
    chooseStage(next);
    go("TitleBar/Back", "StagePanel");
    go("TitleBar/Back", "IndexPanel");
}

// ---- refusals

TEST_F(Story, WhoCannotStartIsToldWhyAndNothingIsSent)
{
    enterOnline();
    RuntimeDataManager::I()->showingIndex = 0;
    go("Launch", "StagePanel");
    chooseStage(1);
    InventoryNet& account = *InventoryNet::I();
    NetPartyInfo& party = *account.GetCurrentPartyInfo();
    const int leader = party.LeaderCharInfoId, member = party.MemberOneCharInfoId, other = party.MemberTwoCharInfoId;
    // Asks the server's records, where a start that was really sent would be counted.
    const auto played = [&] {
        return server.realm.account(account.playerInfo.Id)->row("PlayerStageInfo", 10101).number("PlayCount");
    };
    const int before = played();

    // Refusals in their order: the first one hides the others.
    constexpr int NONE = -1'000'000'000; // more than can have recovered since
    // exchange() puts in the bad value and hands back the old one to be restored later. Energy,
    // machines and the leader's pilot are now all missing, and they are given back one at a time,
    // so each tap meets the next refusal.
    const int energy = std::exchange(account.playerInfo.Energy, NONE),
              pilot = std::exchange(party.LeaderPilotInfoId, 0);
    party.LeaderCharInfoId = party.MemberOneCharInfoId = party.MemberTwoCharInfoId = 0;
    player.tap("Go/Start");
    expectNotice(say(UILabelText::REFILL_ENERGY));
    account.playerInfo.Energy = energy;
    player.tap("Go/Start");
    expectNotice(say(PopupText::BATTLE_WITHOUT_UNITS));
    party.LeaderCharInfoId = leader, party.MemberOneCharInfoId = member, party.MemberTwoCharInfoId = other;
    player.tap("Go/Start");
    engine.run(0.2);
    EXPECT_TRUE(sees(say(PopupText::GO_WITHOUT_PILOTS)));
    // The offer leads to the team page. The pilot is put back while that page is open, so the next
    // start has nothing left to complain about.
    go("ResetHardModePanel/Box/Choose", "PartyPanel");
    party.LeaderPilotInfoId = pilot;
    go("TitleBar/Back", "StageReadyPanel");
    EXPECT_EQ(played(), before);

    // What the server refuses can be tried again.
    server.troubles.push_back({.command = "Stage startStage", .code = 533});
    player.tap("Go/Start");
    ASSERT_TRUE(waitFor([&] { return sees(say(PopupText::REQUEST_FAILED)); }, 3));
    engine.run(0.5);
    player.tap("ConfirmPanel/Box/Buttons/Ok");
    // Confirming the failure sends the start again, without another tap on the button.
    EXPECT_TRUE(battleBegins());
    // One more play and not two: the refused try must not count.
    EXPECT_EQ(played(), before + 1);
}

TEST_F(Story, ASweepIsAsLongAsEnergyTicketsCoinsAndTheDayAllow)
{
    enterAlone();
    RuntimeDataManager::I()->showingIndex = 0;
    go("Launch", "StagePanel");
    chooseStage(1);
    InventoryNet& account = *InventoryNet::I();
    account.playerInfo.MaxEnergy = 0; // so that none recovers during the test
    constexpr int DAY = 10101, NIGHT = 20101;
    const auto stageOf = [](int id) { return StaticResManager::GetInfoByID<StageInfo>(id); };
    const int ticket = stageOf(DAY)->autoTicketItemId, cost = stageOf(DAY)->energyCost;
    // Here times is what is asked for and runs what must come of it. Where runs is 0, says holds
    // the notice or the question that appears instead.
    const struct {
        // Runs end with the scarcest thing: 2 tickets give 2 runs, and energy for two less one
        // point gives 1. The order of refusals shows as well: without stars and energy the star is
        // named, without energy, tickets and coins the energy.
        int stage, stars, vip, energy, tickets, coins, played, times, runs;
        // With one star a run costs 50, so 49 coins buy none and 120 buy 2 for 100. With two stars
        // ten runs cost 30 each, 300 in all. Without tickets ten runs cost 10 each. The last row
        // has used 2 of its 3 night plays and gets 1 run.
        std::string says;
    } CASES[] = {
        {DAY, 3, 3, 99 * cost, 99, 0, 0, 10, 10, ""},
        {DAY, 3, 3, 99 * cost, 2, 0, 0, 10, 2, ""},
        {DAY, 3, 3, 2 * cost - 1, 99, 0, 0, 10, 1, ""},
        {DAY, 3, 2, 99 * cost, 99, 0, 0, 10, 0, say(PopupText::VIP_NEEDED, 3)},
        {NIGHT, 3, 4, 999, 99, 0, 0, 10, 0, say(PopupText::VIP_NEEDED, 5)},
        {DAY, 0, 3, 0, 99, 0, 0, 10, 0, say(PopupText::SWEEP_NEEDS_STAR)},
        {DAY, 1, 3, 0, 0, 0, 0, 10, 0, say(UILabelText::REFILL_ENERGY)},
        {DAY, 1, 3, 99 * cost, 99, 49, 0, 10, 0, say(PopupText::PIBO_SHORT)},
        {DAY, 1, 3, 99 * cost, 99, 120, 0, 10, 0, say(PopupText::SWEEP_PRICE, 50, 2, 100)},
        {DAY, 2, 3, 99 * cost, 99, 999, 0, 10, 0, say(PopupText::SWEEP_PRICE, 30, 10, 300)},
        {DAY, 3, 3, 99 * cost, 0, 999, 0, 10, 0, say(PopupText::SWEEP_WITHOUT_TICKETS, 10, 10, 100)},
        {NIGHT, 3, 5, 999, 99, 0, 2, 10, 1, ""},
    };
    // Every value that a case depends on is set anew, because all cases share one account and one
    // open page, and the sweeps before have used some of it up.
    for (const auto& now : CASES) {
        RuntimeDataManager::I()->battleStageInfo = stageOf(now.stage);
        RuntimeDataManager::I()->showingHardMode = now.stage == NIGHT;
        NetStageInfo& history = *account.GetStageHistory(now.stage);
        history.StarOne = now.stars > 0, history.StarTwo = now.stars > 1, history.StarThree = now.stars > 2;
        history.HardModeDayPlayCount = now.played;
        account.playerInfo.VipLevel = now.vip;
        account.playerInfo.Energy = now.energy;
        account.playerInfo.Pibocoin = now.coins;
        account.itemGroup.GetNetObject(ticket)->Qty = now.tickets;
        player.tap(now.times > 1 ? "Sweep/Many" : "Sweep/Once");
        engine.run(0.5);
        // The play counter goes up once for each run, by day too, so its growth is the number of
        // runs.
        EXPECT_EQ(history.HardModeDayPlayCount - now.played, now.runs) << now.stage << " " << now.says;
        if (now.runs) {
            EXPECT_TRUE(sees(say(UILabelText::RUNS_DONE)));
            EXPECT_EQ(runsShown(), now.runs);
            EXPECT_EQ(sees(say(UILabelText::SKIP)), now.runs > 3) << "where all is in view, nothing passes by";
            player.tap("SweepResults/Box/Close");
        } else {
            expectNotice(now.says);
        }
    }
    // The last case has brought this stage from 2 plays to 3.
    account.playerInfo.Pibocoin = 999; // no plays of this night stage are left today
    player.tap("Plays/More");
    engine.run(0.2);
    player.tap("ResetHardModePanel/Box/Reset");
    EXPECT_EQ(account.GetStageHistory(NIGHT)->HardModeDayPlayCount, 0);
}

TEST_F(Story, TheServerSweepsForTicketsOrSaysNo)
{
    enterOnline();
    RuntimeDataManager::I()->showingIndex = 0;
    go("Launch", "StagePanel");
    chooseStage(1);
    const StageInfo& stage = *StaticResManager::GetInfoByID<StageInfo>(10101);
    // Read before the sweep, so that the checks below measure what ten runs have changed: ten more
    // wins and ten times the tickets of one run.
    const int tickets = account().GetItemQty(stage.autoTicketItemId), wins = account().GetStageHistory(10101)->WinCount;
    player.tap("Sweep/Many");
    ASSERT_TRUE(waitFor([] { return sees(say(UILabelText::RUNS_DONE)); }, 3));
    EXPECT_EQ(runsShown(), 10);
    EXPECT_EQ(account().GetItemQty(stage.autoTicketItemId), tickets - 10 * stage.autoTicketCost);
    EXPECT_EQ(account().GetStageHistory(10101)->WinCount, wins + 10);
    engine.run(0.5);
    // By keys: past "skip" to the way out, never to the things won.
    for (int press = 0; press < 5 && sees(say(UILabelText::RUNS_DONE)); ++press)
        for (const bool isDown : {true, false}) {
            // Each press is a key down and a key up, with time after it for the page to move on.
            // The outer loop gives up after five presses, so results that never close fail the
            // test and do not hang it.
            input().pressKey("Return", isDown);
            engine.run(isDown ? 0.1 : 0.8);
        }
    EXPECT_FALSE(sees(say(UILabelText::RUNS_DONE)));
    // This code has a text of its own, unlike the general refusal used elsewhere.
    server.troubles.push_back({.command = "Stage startStageAuto", .code = 545});
    player.tap("Sweep/Once");
    expectNotice(say(PopupText::SWEEP_REFUSED));
}

TEST_F(Story, ANightIsFoughtThreeTimesAndAgainForCoins)
{
    enterOnline();
    Row& row = server.realm.account(InventoryNet::I()->playerInfo.Id)->row("PlayerStageInfo", 20101);
    for (const char* count : {"WinCount", "StarOne"}) row.set(count, 1);
    row.set("HardModeDayPlayCount", 3);
    // Must come before the night stage is added, because it empties the list. The server's row
    // above gets the same 3 plays, so both sides agree that the day is used up.
    comeAsFarAs(10110);
    auto night = std::make_shared<NetStageInfo>();
    night->StageId = 20101;
    night->HardModeDayPlayCount = 3;
    InventoryNet::I()->stageHistoryGroup.UpdateNetObject(night);
    InventoryNet::I()->playerInfo.VipLevel = 6;
    RuntimeDataManager::I()->showingIndex = 0;
    RuntimeDataManager::I()->showingHardMode = 1;
    go("Launch", "StagePanel");
    chooseStage(1);
    EXPECT_TRUE(sees("/3"));

    // The first reset costs 20: with 19 coins it is refused at once, with 20 it is offered.
    InventoryNet::I()->playerInfo.Pibocoin = 19;
    player.tap("Go/Start");
    expectNotice(say(PopupText::PIBO_SHORT));
    InventoryNet::I()->playerInfo.Pibocoin = 20;
    player.tap("Go/Start");
    engine.run(0.2);
    player.tap("ResetHardModePanel/Box/Reset");
    ASSERT_TRUE(waitFor([&] { return InventoryNet::I()->GetStageHistory(20101)->HardModeDayPlayCount == 0; }, 3));
    engine.run(0.5);
    // Changed in the game only, to leave one play over and so reach the button that buys more in
    // advance.
    InventoryNet::I()->GetStageHistory(20101)->HardModeDayPlayCount = 2;
    InventoryNet::I()->itemGroup.infoUpdated(); // redraws the page
    player.tap("Go/Plays/More");                // another one, before all plays are used up
    engine.run(0.5);
    // The second reset of the day costs twice the first.
    EXPECT_TRUE(sees(say(PopupText::RESET_NIGHT_STAGE, 40)));
    player.tap("ConfirmPanel/Box/Buttons/Ok");
    ASSERT_TRUE(waitFor([&] { return InventoryNet::I()->GetStageHistory(20101)->HardModeDayResetCount == 2; }, 3));
    engine.run(0.5);
    server.troubles.push_back({.command = "Stage startStage", .code = 544}); // another device has played them
    player.tap("Go/Start");
    engine.run(0.5);
    // The server's refusal brings up the offer of a reset. It is closed without buying, and the
    // next start meets a server that no longer refuses.
    player.tap("ResetHardModePanel/Box/Close");
    engine.run(0.5);
    player.tap("Go/Start");
    EXPECT_TRUE(battleBegins());
}

TEST_F(Story, ANightThatStaysOpenUntilMorningCanBeFoughtAgain)
{
    enterOnline();
    auto night = std::make_shared<NetStageInfo>();
    night->StageId = 20101;
    night->HardModeDayPlayCount = 3;
    InventoryNet::I()->stageHistoryGroup.UpdateNetObject(night);
    // The server gets the same 3 plays, so that neither side believes there are any left today.
    server.realm.account(InventoryNet::I()->playerInfo.Id)
        ->row("PlayerStageInfo", night->StageId)
        .set("HardModeDayPlayCount", night->HardModeDayPlayCount);
    RuntimeDataManager::I()->showingIndex = 0;
    RuntimeDataManager::I()->showingHardMode = 1;
    go("Launch", "StagePanel");
    chooseStage(1);
    // The page counts what is left and not what is used, so 3/3 may appear only after the day has
    // changed.
    EXPECT_FALSE(sees("3/3"));
    device.utc += std::chrono::days(1);
    // The shifted clock reaches the game through this call. The page stays open meanwhile and has
    // to notice the new day by itself.
    RuntimeDataManager::I()->setServerTime(server.realm.now());
    EXPECT_TRUE(waitFor([] { return sees("3/3"); }, 8));
}

TEST_F(Story, TheFortressIsClimbedWaveByWave)
{
    enterAlone();
    UIMiddlePanel::Instance()->ShowFadePanelByName("FortressPanel");
    ASSERT_TRUE(arrives("FortressPanel"));
    const NetStatusInfo& status = InventoryNet::I()->statusInfo;
    // The ladder is listed from the top, so the first wave is the last child: with 50 rungs, wave
    // 1 is child 49.
    const auto rung = [](int wave) {
        return Player::find("Ladder/Rungs").child(size_t(Player::find("Ladder/Rungs").childCount()) - size_t(wave));
    };
    // The waves below are counted from this moment, while status is a reference and follows the
    // sweep. The account must have won a wave and must have been higher once, or there would be
    // nothing to refuse and nothing to sweep.
    const int next = status.FortressCurWaveNum + 1, best = status.FortressMaxWaveNum;
    player.tap(*rung(next - 1));
    player.tap("Go/Start");
    expectNotice(say(PopupText::FORTRESS_WAVE_WON));
    player.tap(*rung(next + 1));
    player.tap("Go/Start");
    expectNotice(say(PopupText::FORTRESS_WAVE_LOCKED));
    player.tap("Go/Sweep");
    engine.run(0.2);
    // A sweep climbs to the best wave reached so far and stops, so a second one has nothing to do.
    EXPECT_EQ(status.FortressCurWaveNum, best);
    player.tap("SweepResults/Box/Close");
    player.tap("Go/Sweep");
    expectNotice(say(PopupText::FORTRESS_AT_RECORD));
    player.tap("Go/Reset");
    engine.run(0.1);
    player.tap("Go/Start");
    EXPECT_TRUE(battleBegins());
    // After the reset the climb begins again with the first stage.
    EXPECT_EQ(RuntimeDataManager::I()->battleStageInfo->stageId, 60101);
}

TEST_F(Story, TheSecondResetOfTheFortressTakesCoins)
{
    enterOnline();
    Account& mine = *server.realm.account(account().playerInfo.Id);
    mine.record("PlayerStatusInfo").set("FortressCurWaveNum", 2);
    // The free reset is used up in both copies, so this one has to be paid for.
    mine.record("PlayerDailyInfo").set("FortressFreeResetRemainCount", 0);
    // The coins are set on the server only, one short of the price of 50.
    mine.record("PlayerInfo").set("Pibocoin", 49);
    account().statusInfo.FortressCurWaveNum = 2;
    account().dailyStatusInfo.FortressFreeResetRemainCount = 0;
    UIMiddlePanel::Instance()->ShowFadePanelByName("FortressPanel");
    ASSERT_TRUE(arrives("FortressPanel"));
    player.tap("Go/Reset");
    expectNotice(say(PopupText::PIBO_SHORT));
    mine.record("PlayerInfo").set("Pibocoin", 50);
    player.tap("Go/Reset");
    EXPECT_TRUE(waitFor([] { return account().statusInfo.FortressCurWaveNum == 0; }, 3));
    // The server has taken exactly the 50 that were there.
    EXPECT_EQ(mine.own("Pibocoin"), 0);
}

TEST_F(Story, ARewardComesOutOfItsBall)
{
    enterAlone();
    SceneObject& panel = content.make("popups/ChapterReward");
    panel.get<UIStageChapterRewardPanel>()->SetDisplayResource(ResourceData::of(ResourceDataEnum::PIBOCOIN, 0, 77), 2);
    // The amount stays hidden for the first 1.1 seconds and has to be readable 0.2 later, so the
    // two checks enclose the moment when the ball opens.
    engine.run(1.1);
    EXPECT_FALSE(sees("77"));
    engine.run(0.2);
    EXPECT_TRUE(sees("77"));
    // The move takes half a second, and by 0.7 the amount must be gone again.
    panel.getFirstBelow<DrawEggEffectSlot>()->MoveTo({5, -700, 0}, 0.5f);
    engine.run(0.7);
    EXPECT_FALSE(sees("77"));
}
