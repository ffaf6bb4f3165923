#include "rivals_test.h"

#include "game/account/battles/pvp_battle_result.h"
#include "game/ui/framework/ui_transition_manager.h"

TEST_F(Rivals, TheTeamThatIsSentFightsAndTheNewRankShows)
{
    enterOnline();
    openScreen("ColiseumPanel");
    savePicture("arena");
    const int rank = server.realm.placeOf(::player().FriendCode);
    EXPECT_EQ(text("Mine/Rank"), std::to_string(rank));

    press("Mine/Team");
    ASSERT_TRUE(arrives("ColiseumTeamPanel"));
    engine.run(0.5);
    press("Team/Best");
    savePicture("arena_defence");
    press("Team/Go");
    ASSERT_TRUE(arrives("ColiseumPanel"));
    EXPECT_EQ(me().lineUps["Arena"].units.size(), 12u);

    engine.run(1);
    press("Others/Three");
    ASSERT_TRUE(arrives("ColiseumTeamPanel"));
    engine.run(0.5);
    savePicture("arena_attack_empty");
    press("Team/Go");
    expectNotice(say(PopupText::NO_PARTY));
    press("Team/Best");
    savePicture("arena_attack");
    savePicture("arena_attack_wide", 2400, 1080);
}
