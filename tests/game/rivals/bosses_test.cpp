/*
 * Puts the world boss, the cross-server boss and the faction war into chosen phases and checks
 * what their screens show and allow. moveTo() and moveBy() shift the time of a round; then a
 * screen is opened, or the engine runs so that an open one can catch up. Scores are written
 * straight into the player's notes on the server, after which the tests go back to IndexPanel and
 * open the screen again to see them. launch() leads through the team page into a fight. The last
 * test visits the same screens without a server and uses Rivals, because Bosses logs in by itself.
 */
#include "rivals_test.h"

#include "engine/ui/button.h"
#include "game/account/battles/boss_event_data.h"
#include "game/account/battles/client_battle_result.h"
#include "game/net/guild_manager.h"
#include "game/ui/widgets/tab_bar.h"
#include "server/world/contests.h"

struct Bosses : Rivals {
    void SetUp() override { enterOnline(); }
    // Counted before and after a round ends, to see whether a letter has come.
    static int post(Account& account) { return int(account.rows("PlayerMailInfo").size()); }
    // Through the team page, into the fight.
    void launch(const std::string& button)
    {
        press(button);
        ASSERT_TRUE(arrives("EventTeamPanel"));
        engine.run(0.5);
        press("Team/Best");
        player.tap("Team/Start");
        // The question about missing pilots does not have to come; if it is not there within half
        // a second, the fight is taken to start without it.
        if (waitFor([] { return sees(say(PopupText::GO_WITHOUT_PILOTS)); }, 0.5)) press("ResetHardModePanel/Box/Reset");
        ASSERT_TRUE(leaves());
    }
};

// ---- the boss of this server

TEST_F(Bosses, TheWorldBossIsFoughtWhileItIsAwake)
{
    // Without a best score, full power must be refused further down, whatever the account brought
    // along.
    me().notes.set({{"WorldBossMaxScore", 0}, {"WorldBossSeasonScore", 0}});
    moveTo("WorldBoss", 0, 40); // asleep
    openScreen("WorldBossPanel");
    EXPECT_TRUE(text("Clock/Text").ends_with(say(UIText::STARTS_IN)));
    press("Side/Start");
    expectNotice(say(PopupText::WORLD_BOSS_NOT_OUT));
    moveTo("WorldBoss", 1, 1);
    // The screen stays open while the boss wakes, so its clock has to change by itself.
    engine.run(2);
    EXPECT_TRUE(text("Clock/Text").ends_with(say(UIText::ENDS)));
    EXPECT_EQ(text("Card/Left"), "100%");
    press("Side/Full");
    expectNotice(say(PopupText::FULL_POWER_NEEDS_SCORE));
    press("Side/More"); // nothing is missing
    EXPECT_FALSE(sees(say(PopupText::ONE_MORE_ENERGY, 10)));

    moveTo("WorldBoss", 1, 300);
    // Full power enters the best score without a fight, for 30 coins. With 500 here, the score of
    // this round must read 500 afterwards. The screen is reopened first so that it learns of the
    // new best.
    me().notes.set("WorldBossMaxScore", 500);
    goBack("IndexPanel");
    openScreen("WorldBossPanel");
    savePicture("world_boss");
    const int coins = ::player().Pibocoin;
    press("Side/Full");
    EXPECT_TRUE(sees(say(UILabelText::YOU_GOT)));
    savePicture("world_boss_full_power");
    agree();
    EXPECT_EQ(::player().Pibocoin, coins - 30);
    EXPECT_EQ(text("Now/Score"), "500");
    press("Side/Heroes");
    savePicture("world_boss_heroes");
    press("Heroes/Box/Close");
    press("Side/Prizes");
    savePicture("world_boss_prizes");
    press("Prizes/Box/Close");

    server.realm.contests.set("WorldBossBlows", 30); // others have been at it
    // The screen was open when the boss fell. The press gets the notice, and afterwards the start
    // button has to be dead.
    press("Side/Full");
    expectNotice(say(PopupText::WORLD_BOSS_JUST_DOWN));
    engine.run(0.5);
    savePicture("world_boss_down");
    EXPECT_FALSE(Player::find("Side/Start").get<UIButton>()->isInteractable());

    me().notes.set("WorldBossScore", 9000); // among the best of so many
    // Counted before the time moves on, since the letter is due once the round is over.
    const int letters = post(me());
    moveTo("WorldBoss", 2, 5);
    server.realm.contests.set("WorldBossBlows", 0);
    goBack("IndexPanel");
    openScreen("WorldBossPanel");
    EXPECT_GT(post(me()), letters) << "his place was worth something";
    press("Side/Start");
    expectNotice(say(PopupText::WORLD_BOSS_ROUND_OVER));
}

TEST_F(Bosses, WhoeverStaysAtHomeReadsThereWhichBossesAreUp)
{
    const auto isUp = [&](const std::string& boss) {
        // The clock of a boss that is up is coloured, so its text ends with the closing tag; that
        // of a sleeping one does not. The names here are those of the hub's cards: ServerBoss is
        // the contest that moveTo() calls XServerBoss.
        return waitFor([&] { return text("Battles/" + boss + "/Clock").ends_with(say(UIText::ENDS) + "</color>"); },
                       70);
    };
    moveTo("WorldBoss", 0, 50); // asleep
    openHub();
    EXPECT_FALSE(text("Battles/WorldBoss/Clock").ends_with("</color>"));
    moveTo("WorldBoss", 1);
    EXPECT_TRUE(isUp("WorldBoss"));
    moveTo("XServerBoss", 2);
    EXPECT_TRUE(waitFor([&] { return text("Battles/ServerBoss/Clock") == say(UIText::BEATEN); }, 5));
    moveTo("XServerBoss", 3);
    engine.run(5);
    moveTo("XServerBoss", 1); // the next one
    EXPECT_TRUE(isUp("ServerBoss"));
    for (int halfHour = 0; halfHour < 4; ++halfHour) { // he knows more of the world boss's hours than the first ones
        // Four steps of 1800 seconds make two hours. The engine runs after each step, so the hub
        // can look at the time on the way instead of meeting one big jump.
        moveBy(1800);
        engine.run(2);
    }
    moveTo("WorldBoss", 1);
    EXPECT_TRUE(isUp("WorldBoss"));
}

TEST_F(Bosses, AFightWithTheWorldBossCountsAndLeadsBack)
{
    moveTo("WorldBoss", 1, 60);
    openScreen("WorldBossPanel");
    // Read before the start, to prove that the whole fight costs one energy.
    const int energy = ::player().DisplayWorldBossEnergy();
    launch("Side/Start");
    ASSERT_TRUE(waitFor([&] { return engine.scenes().isOpen("Tarvex_WorldBossBattleScene"); }, 60));
    engine.run(1);
    press("Controls/Pause");
    EXPECT_TRUE(sees(say(UILabelText::TRY_IS_SPENT)));
    // Leads from the pause back into the fight, which then runs to its end; hence the wait of up
    // to 400 seconds.
    press("Ways/Back");
    ASSERT_TRUE(waitFor([] { return sees(say(UILabelText::WELL_FOUGHT)); }, 400));
    engine.run(3);
    press("WorldBoss/Leave");
    waitForHub();
    ASSERT_TRUE(arrives("WorldBossPanel"));
    engine.run(1);
    EXPECT_EQ(::player().DisplayWorldBossEnergy(), energy - 1);
    EXPECT_GE(std::stoi(text("Side/Best")), 100);
}

// ---- the boss of several servers

TEST_F(Bosses, TheCrossServerBossComesFallsAndGoes)
{
    const struct {
        int phase;
        std::string clock;
        const TextName<>* refusal; // none: one may fight
    } PHASES[] = {{0, "", &PopupText::CROSS_BOSS_NOT_HERE},
                  {2, say(PopupText::CROSS_BOSS_DOWN), &PopupText::CROSS_BOSS_DOWN},
                  {3, say(PopupText::EVENT_OVER), &PopupText::CROSS_BOSS_LEFT}};
    // The loop follows refusal without testing it, so every row needs one. Phase 1, in which one
    // may fight, is therefore played separately below.
    for (const auto& now : PHASES) {
        moveTo("XServerBoss", now.phase);
        openScreen("ServerBossPanel");
        EXPECT_NE(text("Clock/Text").find(now.clock), std::string::npos) << now.phase;
        for (const char* button : {"Bar/Start", "Bar/Full", "Bar/More", "Bar/MoreOfGuild"}) {
            press(button);
            expectNotice(say(*now.refusal));
        }
        // Leaving the screen makes the next pass open it afresh in the new phase.
        goBack("IndexPanel");
    }
    openScreen("ServerBossPanel"); // the next one comes while one waits
    moveTo("XServerBoss", 0, 50);
    // Nothing is pressed from here until phase 1, so the open screen has to follow the change on
    // its own.
    engine.run(62);
    moveBy(10);
    engine.run(2);
    moveTo("XServerBoss", 1, 400);
    engine.run(2);
    press("Shown/Many");
    savePicture("cross_boss");
    EXPECT_EQ(text("Bar/Energy"), "3");
    EXPECT_GT(rowsIn("Around/Players"), 90);
    press("Bar/Full");
    expectNotice(say(PopupText::FULL_POWER_NEEDS_SCORE));

    // There are two ways to one more energy, one through the guild and one of his own. Together
    // they raise it from 3 to 4 and then to 5.
    press("Bar/MoreOfGuild"); // he leads a guild
    agree();
    ASSERT_TRUE(waitFor([] { return text("Bar/Energy") == "4"; }, 3));
    press("Bar/More");
    agree();
    ASSERT_TRUE(waitFor([] { return text("Bar/Energy") == "5"; }, 3));
    me().notes.set("XServerBossMaxScore", 700);
    goBack("IndexPanel");
    openScreen("ServerBossPanel");
    press("Bar/Full");
    agree();
    EXPECT_EQ(text("Bar/Now"), say(UIText::SCORE_NOW, 700));

    press("Bar/Ranking");
    ASSERT_TRUE(arrives("ServerBossRankingPanel"));
    engine.run(0.5);
    savePicture("cross_boss_ranking");
    press("Mine/Prizes");
    press("Guilds/Second");
    savePicture("cross_boss_guild_prizes");
    press("Prizes/Box/Close");
    const auto& tabs = Player::find("Rankings/Tabs").children();
    // Starts at 1 because the ranking was already pictured as it opens.
    for (size_t tab = 1; tab < 4; ++tab) {
        player.tap(*tabs[tab]);
        engine.run(0.5);
        savePicture("cross_boss_ranking_" + std::to_string(tab));
    }
    EXPECT_EQ(text("Rewards/Page"), "1/2");
    press("Rewards/Right");
    // The second press finds no further page and must stay at 2/2.
    press("Rewards/Right");
    EXPECT_EQ(text("Rewards/Page"), "2/2");
}

TEST_F(Bosses, NobodyIsListedInASeasonBeforeItsFirstRound)
{
    moveTo("WorldBossSeason", 0, 20);
    EXPECT_TRUE(seasonStandings(server.realm).empty());
    // Still phase 0, just later, so the standings depend on the time that has passed and not on
    // the phase.
    moveTo("WorldBossSeason", 0, 300);
    EXPECT_FALSE(seasonStandings(server.realm).empty());
}

// ---- the war

TEST_F(Bosses, WhoJoinsInTimeIsInTheWar)
{
    moveTo("FactionWar", 2, 115);
    openScreen("FactionWarPanel");
    EXPECT_FALSE(sees(say(UILabelText::JOIN)));
    moveBy(4);
    // 115 + 4 + 8 = 127 carries the open screen past the end of the old round, so it has to offer
    // the new one without being reopened.
    engine.run(8); // the next one begins by itself
    EXPECT_FALSE(sees(say(UILabelText::NO_RANKING))) << "the best of the last war";
    savePicture("faction_war_joining");
    press("Prepare/Join");
    ASSERT_TRUE(arrives("EventTeamPanel"));
    engine.run(0.5);
    press("Team/Best");
    player.tap("Team/Start");
    if (waitFor([] { return sees(say(PopupText::GO_WITHOUT_PILOTS)); }, 0.5)) press("ResetHardModePanel/Box/Reset");
    // Before the war begins, Team/Start leads back to this panel and not into a fight, which is
    // why launch() does not fit here.
    ASSERT_TRUE(arrives("FactionWarPanel"));
    engine.run(0.5);
    EXPECT_TRUE(sees(say(UILabelText::CHANGE_TEAM)));

    // Just before the war starts, so the three seconds that follow cross its beginning while the
    // screen is open.
    moveTo("FactionWar", 1, -1);
    engine.run(3);
    // Which side he gets differs from war to war, so either greeting will do.
    EXPECT_TRUE(sees(say(UIText::YOU_ARE_WITH, say(UIText::BLUE_TEAM))) ||
                sees(say(UIText::YOU_ARE_WITH, say(UIText::RED_TEAM))));
    engine.run(0.5);
    agree();
    moveBy(240);
    goBack("IndexPanel");
    openScreen("FactionWarPanel");
    savePicture("faction_war");
    EXPECT_EQ(text("Fight/Energy"), "10/10");
    EXPECT_FALSE(Player::find("Fight/Full").get<UIButton>()->isInteractable()) << "he has not fought yet";
    EXPECT_FALSE(Player::find("Fight").findChild("More")->isOn()) << "he has all ten";
    press("Middle/Prizes");
    savePicture("faction_war_prizes");
    press("Prizes/Box/Close");
    player.tap("Fight/Start");
    ASSERT_TRUE(leaves());
    // Energy is taken when the fight begins, not when it ends: one of ten is gone already.
    EXPECT_EQ(me().notes.number("FactionWarEnergy"), 9);
    // The cast gives null for a record of any other kind, so this checks that the fight will be
    // counted for the war.
    EXPECT_TRUE(std::dynamic_pointer_cast<FactionWarResult>(state().battleRecord));
}

TEST_F(Bosses, FreshOnesStandForTheNextWarOnceThisOneIsOver)
{
    constexpr int RED = 2;
    const auto war = [&] { return contestOf("FactionWar").round(server.realm).number; };
    // The side follows from the friend code and the number of the war. The loop relies on moveTo()
    // reaching another war each time; with the same number it would never end. At 590 the war is
    // nearly over, so the 15 seconds run below are enough to finish it.
    do moveTo("FactionWar", 1, 590);
    while (sideOf(me().friendCode(), war()) != RED);
    openHub(); // a player who looks at it begins the round
    // Written after the loop, because war() gives a new number with every war and he must have
    // joined the current one.
    me().notes.set("FactionWarJoined", war());
    openScreen("FactionWarPanel");
    agree(); // his team greets him
    EXPECT_NE(text("Blue/Left"), "100%");
    engine.run(15);
    EXPECT_TRUE(sees(say(UIText::RANKING_LAST_WAR)));
    EXPECT_EQ(text("Blue/Left"), "100%");
    EXPECT_EQ(text("Red/Left"), "100%");
    goBack("IndexPanel");
    openScreen("FactionWarPanel");
    // Tabs count from 0 and sides from 1, so the open tab must be 1 for RED, which is 2.
    EXPECT_EQ(Player::find("Middle/Sides").get<TabBar>()->OpenTab() + 1, RED) << "his own team's places";
}

TEST_F(Bosses, WhoeverStaysOnTheirPagesSeesTheOthersFight)
{
    const struct {
        const char *round, *screen, *health;
    } PAGES[] = {{"WorldBoss", "WorldBossPanel", "Card/Left"}, {"FactionWar", "FactionWarPanel", "Red/Left"}};
    for (const auto& [round, screen, health] : PAGES) {
        moveTo(round, 1, 20);
        openScreen(screen);
        const std::string before = text(health);
        moveBy(200);
        // Nothing is pressed meanwhile, so a changed number proves that the open page asks again
        // by itself. How much health is lost does not matter, only that it differs.
        engine.run(61);
        EXPECT_NE(text(health), before) << round;
        goBack("IndexPanel");
    }
}

// ---- without a server

TEST_F(Rivals, BossesAndTheWarCanBeTriedAlone)
{
    enterAlone();
    openScreen("WorldBossPanel");
    EXPECT_EQ(text("Card/Left"), "100%");
    press("Side/Full");
    expectNotice(say(PopupText::FULL_POWER_NEEDS_SCORE));
    press("Side/Start");
    ASSERT_TRUE(arrives("EventTeamPanel"));
    goBack("WorldBossPanel");
    goBack("IndexPanel");
    openScreen("ServerBossPanel");
    savePicture("cross_boss_alone");
    // Alone there is one row, where the server's list has more than 90.
    EXPECT_EQ(rowsIn("Around/Players"), 1);
    press("Bar/Start");
    ASSERT_TRUE(arrives("EventTeamPanel"));
    goBack("ServerBossPanel");
    goBack("IndexPanel");

    openScreen("FactionWarPanel");
    press("Prepare/Join");
    ASSERT_TRUE(arrives("EventTeamPanel"));
    goBack("FactionWarPanel");
    // Alone the side is not drawn but is the blue one, even though he left the team page without
    // pressing start.
    EXPECT_TRUE(waitFor([] { return sees(say(UIText::YOU_ARE_WITH, say(UIText::BLUE_TEAM))); }, 15));
    engine.run(0.5);
    agree();
    savePicture("faction_war_alone");
    // Works here before any fight of his, whereas online the button is dead until he has fought.
    press("Fight/Full");
    EXPECT_TRUE(sees(say(PopupText::FULL_POWER_SCORE, 300)));
    agree();
    EXPECT_TRUE(waitFor([] { return sees(say(UIText::NEXT_WAR, "---")); }, 15)) << "it is over";
    goBack("IndexPanel");
    openScreen("FactionWarPanel");
    EXPECT_TRUE(sees(say(UILabelText::JOIN))) << "and begins anew";
    press("Prepare/Join");
    ASSERT_TRUE(arrives("EventTeamPanel"));
    goBack("FactionWarPanel");
    ASSERT_TRUE(waitFor([] { return sees(say(UILabelText::LAUNCH)); }, 15));
    player.tap("Fight/Start");
    EXPECT_TRUE(leaves());
}
