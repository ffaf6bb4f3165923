/*
 * Plays the guild's supply runs, quest and front through their pages while the tests set the clock
 * and the server's records by hand. Rounds are moved with moveTo, points, damage and stores are
 * written straight into the guild, and the pages are then opened anew or left running to see
 * whether they follow. Checks look at the screen as well as at the server's data, so a page that
 * merely looks right is not enough.
 */
#include "guild_test.h"

#include "game/account/guild/guild_activity_records.h"
#include "game/net/commands/stage_commands.h"
#include "game/ui/widgets/ui_face_icon.h"
#include "server/world/guild_life.h"

TEST_F(GuildTest, SupplyShipsPayWhenTheyAreHome)
{
    const auto coins = [&] { return me().holds("ITEM", GameConfig::GUILD_COIN_ITEM_ID); };
    openHall();
    openWay(2, "GuildSupplyPanel");
    const int before = coins();
    press("Short/Card/Offer/Send");
    ASSERT_TRUE(arrives("GuildSupplyTeamPanel"));
    press("Team/Best");
    savePicture("guild_supply_team");
    press("Team/Start");
    ASSERT_TRUE(arrives("GuildSupplyPanel"));
    EXPECT_FALSE(isInView("Short/Card/Run/Unload"));
    savePicture("guild_supply");

    // Two hours in seconds, 7200, after which the ship can be unloaded.
    moveBy(2 * 3600);
    engine.run(1.5); // the clock of the way looks once a second
    press("Short/Card/Run/Unload");
    EXPECT_GT(coins(), before);
    // Looked for before the reward is agreed to, which gives the later check its meaning: a name
    // that stood there from the start would pass that one too.
    EXPECT_FALSE(sees(::player().Nickname));
    agree();
    EXPECT_TRUE(isInView("Short/Card/Offer/Send"));
    EXPECT_TRUE(sees(::player().Nickname)) << "among those who have helped";
}

TEST_F(GuildTest, ChestsOfTheQuestOpenOneAfterTheOther)
{
    moveTo("GuildQuest", 1);
    openHall();
    // A single point opens no chest.
    guild().questPoints = {{code, 1}};
    openWay(3, "GuildQuestPanel");
    savePicture("guild_quest");
    EXPECT_FALSE(isInView("Chest/Take"));

    go("TitleBar/Back", "GuildPanel");
    // More than enough points from here on, so that only the order of the chests can still hold
    // one back. The page was left before the change and reads the new sum when it is entered
    // again.
    guild().questPoints = {{code, 100000}};
    openWay(3, "GuildQuestPanel");
    press("Chest/Right");
    EXPECT_FALSE(isInView("Chest/Take")) << "the first one is still shut";
    press("Chest/Left");
    press("Chest/Take");
    agree();
    EXPECT_FALSE(isInView("Chest/Take"));
    savePicture("guild_quest_open");
    press("Chest/Right");
    EXPECT_TRUE(isInView("Chest/Take"));
}

TEST_F(GuildTest, ChestsThatNobodyOpenedInTimeComeByMail)
{
    // Counts the letters that bring one kind of thing, so that the test can compare numbers before
    // and after instead of looking for one letter.
    const auto sent = [&](const char* what, int qty = 0) { // 0: any
        return std::ranges::count_if(me().rows("PlayerMailInfo"), [=](const auto& letter) {
            return letter.second.text("ResourceType") == what && (qty == 0 || letter.second.number("Qty") == qty);
        });
    };
    moveTo("GuildQuest", 1);
    openHall();
    guild().questPoints = {{code, 350}}; // enough for two of them
    openWay(3, "GuildQuestPanel");
    press("Chest/Take");
    agree();
    // Counted after the first chest was taken by hand: its 5000 cash must not come a second time
    // by mail, while the energy of the chest left shut must.
    const auto firstBefore = sent("CASH", 5000), energyBefore = sent("ENERGY");
    // The second pass shows that the letter is sent once: the count stays at energyBefore + 1 and
    // does not go on to + 2.
    for (int quest = 0; quest < 2; ++quest) { // he has done nothing for the next one
        moveTo("GuildQuest", 1);
        openHub();
        EXPECT_EQ(sent("ENERGY"), energyBefore + 1) << "of the second chest, and of those that the others opened";
        EXPECT_EQ(sent("CASH", 5000), firstBefore) << "he has had the first";
    }
}

TEST_F(GuildTest, SweptStagesBringPointsToTheQuestThatIsOn)
{
    // Sends the command without any page, waits for its answer and returns the points that the
    // server then holds for the player.
    const auto sweep = [&](int times) {
        Sending<CmdStartStageAuto> sending;
        sending->StageId = 10101;
        sending->PlayCount = times;
        sending.send();
        EXPECT_TRUE(waitFor([&] { return sending.done(); }, 5));
        return guild().questPoints[code];
    };
    moveTo("GuildQuest", 0);
    EXPECT_EQ(sweep(1), 0) << "it has not begun";
    moveTo("GuildQuest", 1);
    // Four points for each sweep, so two give 8. The next quest counts from nothing: one sweep
    // there gives 4, not 12.
    EXPECT_EQ(sweep(2), 8);
    moveTo("GuildQuest", 1, 1); // the next one
    EXPECT_EQ(sweep(1), 4);
    engine.run(0.5);
    openHall();
    EXPECT_EQ(guild().questPoints[code], 4) << "still there when he looks";
}

TEST_F(GuildTest, TheHallMarksWhatWaitsBehindWaysThatNobodyHasOpened)
{
    // Places in the row of tabs, counted from 0; openWay takes the same numbers.
    constexpr size_t QUEST = 3, FRONT = 4;
    const auto isMarked = [](size_t way) {
        return Player::find("Ways/List/Tabs").child(way)->findChild("Dot")->isActive();
    };
    moveTo("GuildFront", 1);
    openHall(); // the quest of this hour begins
    guild().questPoints = {{code, 100000}};
    // The hall is left and entered again so that its dots are worked out with the new points,
    // while neither way has been opened yet.
    go("TitleBar/Back", "IndexPanel");
    openHall();
    EXPECT_TRUE(waitFor([&] { return isMarked(QUEST) && isMarked(FRONT); }, 1));
    openWay(QUEST, "GuildQuestPanel");
    // Takes one chest after the other until none is offered. HasFailure ends the loop when a press
    // goes wrong, since the button could then stay in view and keep it turning for ever.
    while (isInView("Chest/Take") && !HasFailure()) {
        press("Chest/Take");
        agree();
        if (isInView("Chest/Right")) press("Chest/Right");
    }
    go("TitleBar/Back", "GuildPanel");
    engine.run(0.2);
    // Emptying the quest clears its own dot and no other: the front has still not been visited.
    EXPECT_FALSE(isMarked(QUEST));
    EXPECT_TRUE(isMarked(FRONT));
}

TEST_F(GuildTest, TheFrontOpensPathByPath)
{
    // Health in per cent, path after path; the first of each path stands open, others after the one before them on
    // their own path or on the next harder one.
    const struct {
        // May be empty: the answer is then the same as when nobody is down, with only 0, 3 and 6
        // open.
        std::vector<int> health;
        std::set<int> open;
    } FRONTS[] = {{{9, 9, 9, 9, 9, 9, 9, 9, 9}, {0, 3, 6}},
                  {{0, 9, 9, 9, 9, 9, 9, 9, 9}, {0, 1, 3, 6}},
                  {{9, 9, 9, 9, 9, 9, 0, 0, 9}, {0, 3, 4, 5, 6, 7, 8}},
                  {{}, {0, 3, 6}}};
    // Three paths of three, from the easiest to the hardest: 0 to 2, 3 to 5, 6 to 8. In the third
    // case 6 and 7 are down, so 7 and 8 open along their own path and 4 and 5 through the harder
    // one beside them, while 1 and 2 stay shut because 0, 1, 3 and 4 still have health.
    for (const auto& [health, open] : FRONTS)
        for (int boss = 0; boss < 9; ++boss) EXPECT_EQ(isFrontBossOpen(health, boss), open.contains(boss)) << boss;

    moveTo("GuildFront", 1);
    openHall();
    openWay(4, "GuildFrontPanel");
    savePicture("guild_front");
    press("Paths/EasyChest");
    savePicture("guild_front_chests");
    press("Box/Close");
    press("Normal/FrontWindow");
    ASSERT_TRUE(arrives("GuildFrontBossPanel"));
    savePicture("guild_front_boss");
    press("About/Go");
    ASSERT_TRUE(arrives("GuildFrontTeamPanel"));
    savePicture("guild_front_team");
}

TEST_F(GuildTest, NoGuildLeadsAFrontThatHasNotBegun)
{
    moveTo("GuildFront", 0);
    openHall();
    openWay(4, "GuildFrontPanel");
    go("Front/Ranking", "RankingPanel");
    EXPECT_TRUE(waitFor([] { return sees(say(UILabelText::NO_RANKING)); }, 2));
}

TEST_F(GuildTest, TheNextFrontAndTheNextQuestComeByThemselves)
{
    const struct {
        const char *round, *screen;
        size_t tab;
    } EVENTS[] = {{"GuildQuest", "GuildQuestPanel", 3}, {"GuildFront", "GuildFrontPanel", 4}};
    for (const auto& [round, screen, tab] : EVENTS) {
        // The page is opened shortly before the round ends, at -5, and stays open while the clock
        // passes to 1 after the end.
        moveTo(round, 2, -5);
        openHall();
        openWay(tab, screen);
        moveTo(round, 2, 1);
        engine.run(2);
        EXPECT_TRUE(sees(say(PopupText::EVENT_OVER))) << round;
        moveTo(round, 1);
        liveOn(server.realm);
        guild().questPoints = {{code, 7}};
        // No tap and no new entry here: the open page has to find the new round and take the
        // notice down by itself.
        engine.run(12);
        EXPECT_FALSE(sees(say(PopupText::EVENT_OVER))) << round;
        // Asked of the quest alone, because the 7 points count there; the front has no damage yet
        // and may well show an empty ranking.
        EXPECT_FALSE(tab == 3 && sees(say(UILabelText::NO_RANKING))) << "the points of the new one";
        // Points are what the quest ranks by and damage is what the front ranks by; writing both
        // lets one loop serve the two pages.
        guild().questPoints[code] = 77777;
        guild().damage[0][code] = 77777;
        engine.run(61);
        EXPECT_TRUE(sees("77777")) << round << ": what members do meanwhile";
        go("TitleBar/Back", "GuildPanel");
        go("TitleBar/Back", "IndexPanel");
    }
}

TEST_F(GuildTest, APageThatStaysOpenWithoutAConnectionAsksOnceWhenItIsBack)
{
    moveTo("GuildFront", 1);
    openHall();
    openWay(4, "GuildFrontPanel");
    server.troubles = {{.times = 1000, .silent = true}};
    engine.run(600);
    server.troubles = {{.command = "Guild GetBattleFrontDetail", .times = 1000}}; // only counts
    agree();
    engine.run(5);
    // Has to stop the test when it fails, since the next line reads the first element. Each
    // request that meets the trouble takes one off its count, so 999 left of 1000 means exactly
    // one request.
    ASSERT_EQ(server.troubles.size(), 1u);
    EXPECT_EQ(server.troubles[0].times, 999);
}

TEST_F(GuildTest, WhoeverWasSentAwayReadsThatHeIsInNoGuild)
{
    openHall();
    // Kept now, because guild() finds the guild through its member and cannot be called once he
    // has been erased.
    const int id = guild().id;
    for (size_t tab : {3, 4}) {
        // Taken out on the server while the hall stays open, so the tab is tapped on a page that
        // was opened by a member.
        guild().members.erase(code);
        openTab(tab);
        expectNotice(say(PopupText::NO_GUILD));
        server.realm.guilds[id].members[code] = 0;
        openHall();
        openTab(0);
    }
}

TEST_F(GuildTest, TheGuildPaysForABonusAndForNewBosses)
{
    moveTo("GuildFront", 1);
    guild().resource = 20000;
    openHallAs(3);
    openWay(4, "GuildFrontPanel");
    press("Bonus/Stores");
    EXPECT_GT(guild().frontBonusEnd, server.realm.now());
    EXPECT_FALSE(isInView("Bonus/Coins")) << "one at a time";
    EXPECT_FALSE(isInView("Foot/Reset"));

    // The reset is offered once all bosses are down; the page is entered again to see them so.
    guild().bosses.fill(0);
    go("TitleBar/Back", "GuildPanel");
    openWay(4, "GuildFrontPanel");
    savePicture("guild_front_cleared");
    // Read after the bonus was bought, so that the 8000 below is the price of the reset alone.
    const int stores = guild().resource;
    press("Foot/Reset");
    EXPECT_EQ(guild().resource, stores - 8000);
    EXPECT_EQ(guild().bosses[0], 100);
    EXPECT_FALSE(isInView("Foot/Reset"));
}

TEST_F(GuildTest, AMachineThatIsDownIsMendedForItsPrice)
{
    moveTo("GuildFront", 1);
    openHall();
    me().notes.set("FrontRound", guild().frontRound);
    // Every machine he owns is down, so whichever one the team page shows first needs mending.
    for (const auto& [unit, row] : me().rows("PlayerUnitInfo")) me().notes.set("Down" + std::to_string(unit), 1);
    // Counts only the notes that hold "1", so a machine is mended whether its note is erased or
    // given another value.
    const auto down = [&] {
        return std::ranges::count_if(
            me().notes.values(), [](const auto& note) { return note.first.starts_with("Down") && note.second == "1"; });
    };
    openWay(4, "GuildFrontPanel");
    press("Normal/FrontWindow");
    ASSERT_TRUE(arrives("GuildFrontBossPanel"));
    press("About/Go");
    ASSERT_TRUE(arrives("GuildFrontTeamPanel"));
    savePicture("guild_front_down");

    const int cash = me().holds("CASH");
    const auto before = down();
    player.tap(Player::find("Fight/Team/Machines").getFirstBelow<UIFaceIcon>(false)->object());
    engine.run(0.5);
    agree();
    EXPECT_LT(me().holds("CASH"), cash);
    EXPECT_EQ(down(), before - 1);
}
