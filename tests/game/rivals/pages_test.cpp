/*
 * Opens the contest screens one after another in a single online session and saves a picture of
 * each. The clock is moved into the wanted phase before a timed screen is opened.
 */
#include "rivals_test.h"

TEST_F(Rivals, Pictures)
{
    enterOnline();
    openScreen("RankingPanel");
    savePicture("ranking");
    goBack("IndexPanel");
    openScreen("StarWarPanel");
    savePicture("sortie");
    press("Go/Start");
    ASSERT_TRUE(arrives("StarWarFriendPanel"));
    engine.run(0.5);
    savePicture("sortie_friends");
    goBack("StarWarPanel");
    goBack("IndexPanel");
    moveTo("WorldBoss", 1, 200);
    openScreen("WorldBossPanel");
    savePicture("world_boss");
    goBack("IndexPanel");
    moveTo("XServerBoss", 1, 200);
    openScreen("ServerBossPanel");
    savePicture("cross_boss");
    press("Bar/Ranking");
    ASSERT_TRUE(arrives("ServerBossRankingPanel"));
    engine.run(0.5);
    savePicture("cross_boss_ranking");
    goBack("ServerBossPanel");
    goBack("IndexPanel");
    // moveTo goes forward in time, so a phase already past is sought in the next round.
    moveTo("FactionWar", 0, 20);
    openScreen("FactionWarPanel");
    savePicture("faction_war");
}
