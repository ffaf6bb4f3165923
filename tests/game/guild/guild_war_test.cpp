/*
 * Plays the guild war through its phases, signing up, fighting and prizes, by moving the server's
 * clock. The tests enter the map with openMap, press their way through it and compare the result
 * with the guild's moon and score and with what the account holds. One test sends only refused
 * commands to see what time alone brings, and the last needs no server, as it works out the limits
 * of a grade from plain planets.
 */
#include "guild_test.h"

#include "engine/ui/button.h"
#include "game/guild/ui_guild_war_stage_panel.h"
#include "game/net/commands/guild_commands.h"
#include "game/net/sending.h"
#include "server/world/guild_life.h"

struct GuildWar : GuildTest {
    void openMap()
    {
        engine.run(1);
        // Also used while the map is open: it then goes back to the hall and in again, so that the
        // map is entered in the phase the clock has reached.
        if (shown() != "GuildPanel") go("TitleBar/Back", "GuildPanel");
        go("Buttons/War", "GuildWarStagePanel");
        engine.run(1);
    }
};

TEST_F(GuildWar, AGuildSignsUpAndFightsForItsMoon)
{
    moveTo("GuildWar", SIGNING_UP);
    server.realm.player("friend", "Bella"); // leads the other large guild, which stays at home
    openHallAs(3);
    openMap();
    savePicture("guild_war_sign_up");
    press("Grades/Normal");
    press("Foot/SignUp");
    answer(say(PopupText::WAR_SIGN_UP_FREE));
    EXPECT_GT(guild().warPlanet, 0);
    savePicture("guild_war_signed");
    // The coins are read after the free sign-up, so the 100 below is the price of changing moons
    // alone.
    const int first = guild().warPlanet, coins = me().own("Pibocoin");
    press("Moon2");
    press("Foot/SignUp");
    answer(say(PopupText::WAR_SIGN_UP, 100)); // and the first moon is given up
    EXPECT_NE(guild().warPlanet, first);
    EXPECT_EQ(me().own("Pibocoin"), coins - 100);
    press("Foot/Signed");
    savePicture("guild_war_guilds");
    press("Guilds/Box/Close");

    press("Foot/Team");
    ASSERT_TRUE(arrives("GuildWarTeamPanel"));
    press("Team/Best");
    savePicture("guild_war_team");
    press("Team/Save");
    goWithoutPilots();
    ASSERT_TRUE(arrives("GuildWarStagePanel"));
    // A filled first place in the server's line-up shows that the team was really saved.
    EXPECT_GT(me().lineUps["GuildWar"].units[0], 0);

    moveTo("GuildWar", WAR, 200);
    openMap();
    press("Grades/Normal");
    savePicture("guild_war_on");
    press("Foot/Fight");
    ASSERT_TRUE(arrives("GuildWarPanel"));
    engine.run(1);
    savePicture("guild_war_moon");
    EXPECT_GT(rowsIn("Targets/List"), 0);
    const int score = guild().warScore;
    press("Targets/Attack");
    EXPECT_GT(guild().warScore, score);
    EXPECT_TRUE(leaves());
}

TEST_F(GuildWar, WhoHoldsAMoonIsPaidOnce)
{
    moveTo("GuildWar", PRIZES, -5);
    openHallAs(0);
    // Nobody fights here: the moon and a score high enough to hold it are written straight into
    // the guild.
    guild().warPlanet = 7;
    guild().warScore = 100000;
    openMap(); // and stays there
    moveTo("GuildWar", PRIZES, 3);
    engine.run(2);
    EXPECT_TRUE(sees(say(UIText::WAR_COUNTING)));
    // At 3 into the phase the result was still being counted; another 15 bring the prize within
    // reach of the page that has stayed open.
    moveBy(15);
    engine.run(12);
    const int before = me().holds("PIBOCOIN");
    savePicture("guild_war_prizes");
    press("Foot/Prize");
    savePicture("guild_war_prize");
    EXPECT_EQ(me().holds("PIBOCOIN"), before + 20) << "as the moon's card shows";
    agree();
    // The button stays in view but takes no second press.
    EXPECT_FALSE(Player::find("Foot/Prize").get<UIButton>()->isInteractable());
    moveTo("GuildWar", SIGNING_UP);
    engine.run(61);
    EXPECT_TRUE(isInView("Foot/Signed")) << "the next war";
}

TEST_F(GuildWar, WhereNeighboursLeadTheyDoSoForPlayersToo)
{
    openHallAs(0);
    const int bella = server.realm.player("friend", "Bella").own("FriendCode");
    // He has rank 0 and answers no request himself, so her membership at the end shows that a
    // neighbour has acted.
    guild().requests[bella] = server.realm.now();
    moveTo("GuildWar", WAR);
    openMap();
    press("Grades/Normal");
    EXPECT_TRUE(isInView("Foot/Fight"));
    EXPECT_TRUE(guild().members.contains(bella)) << "somebody has let her in";
}

TEST_F(GuildWar, WhatTimeHasBroughtStaysWhenAWishIsRefused)
{
    openHallAs(2);
    Account& lin = server.realm.player("Lin's machine", "Lin");
    const int friendCode = lin.own("FriendCode");
    guild().members[friendCode] = 0;
    // Gives Lin a share in the front as well as in the moon, so that two prizes fall due while he
    // does nothing.
    guild().damage[0][friendCode] = 1'000'000;
    guild().warPlanet = 7;
    guild().warScore = 100000;
    size_t letters = lin.rows("PlayerMailInfo").size();

    constexpr double FRONT = 45 * 60; // both the front and the war have begun anew
    moveBy(FRONT);
    // A wish that is sure to be refused, as the player has rank 2. The request makes the server
    // catch up with its clock, and what that brings has to stay although the wish itself fails.
    const auto refused = [&] {
        Sending<CmdGuildLevelUp> raise; // only the master may
        raise.send();
        EXPECT_TRUE(waitFor([&] { return raise.done(); }, 5));
        EXPECT_TRUE(raise.failed());
    };
    refused();
    // The moon that was won moves from warPlanet to heldPlanet, which leaves the guild free to
    // sign up for the next war.
    EXPECT_EQ(guild().heldPlanet, 7);
    EXPECT_EQ(guild().warPlanet, 0);
    EXPECT_GT(lin.rows("PlayerMailInfo").size(), letters) << "the prize of the front";
    EXPECT_TRUE(std::ranges::any_of(lin.rows("PlayerMailInfo"), [](const auto& letter) {
        return letter.second.text("ResourceType") == "PIBOCOIN" && letter.second.number("Qty") == 20;
    })) << "his share of the moon, which he has not collected";
    letters = lin.rows("PlayerMailInfo").size();
    refused();
    EXPECT_EQ(lin.rows("PlayerMailInfo").size(), letters) << "comes once";
}

TEST(GuildWarMap, EachGradeTellsItsLimits)
{
    using Panel = UIGuildWarStagePanel;
    const auto planet = [](int least, int most) {
        XServerGuildWarPlanet made;
        made.MinBattlePoint = least, made.MaxBattlePoint = most;
        return made;
    };
    const struct {
        std::vector<XServerGuildWarPlanet> planets;
        int least, most; // 0: no upper one
    } GRADES[] = {{{}, 0, 0},
                  {{planet(0, 100), planet(50, 200)}, 0, 200},
                  {{planet(50, 200), planet(20, 100)}, 20, 200},
                  {{planet(50, 0), planet(20, 100)}, 20, 0}};
    // A grade takes the smallest lower limit and the largest upper one: 0 and 50 give 0, 100 and
    // 200 give 200. One planet without an upper limit frees the whole grade, so in the last case 0
    // wins over 100.
    for (const auto& [planets, least, most] : GRADES) {
        const Panel::Limits limits = Panel::limitsOf(planets);
        EXPECT_EQ(std::pair(limits.least, limits.most), std::pair(least, most));
    }
}
