/*
 * Tests the sortie from its shop through the choice of friends to the reward for a battle. The
 * first test plays it online in one go: it buys something, fills the two seats, starts the battle
 * and then sends the result itself instead of fighting. The second shows that a choice of friends
 * does not outlast the friendship.
 */
#include "rivals_test.h"

#include "game/account/battles/client_battle_result.h"
#include "game/account/events/activity_records.h"
#include "game/net/commands/stage_commands.h"
#include "game/net/sending.h"
#include "game/tables/stages/stage_info.h"

struct Sorties : Rivals {
    static int goods() { return rowsIn("List/All"); }
};

TEST_F(Sorties, TwoFriendsComeAlongAndTheShopTakesWhatTheyBringHome)
{
    enterOnline();
    openScreen("StarWarPanel");
    savePicture("sortie");
    const int shown = goods(), money = account().GetItemQty(3029);
    press("All/SortieGoods/Buy");
    agree();
    ASSERT_TRUE(waitFor([] { return sees(say(UILabelText::YOU_GOT)); }, 3));
    engine.run(0.5);
    // The first yes confirmed the purchase; this one closes the box that shows what was bought.
    agree();
    EXPECT_EQ(account().GetItemQty(3029), money - 20);
    EXPECT_EQ(goods(), shown - 1) << "once a day";
    press("Go/More");
    expectNotice(say(PopupText::PLAYS_STILL_LEFT));

    press("Go/Start");
    ASSERT_TRUE(arrives("StarWarFriendPanel"));
    engine.run(0.5);
    press("Go/Start");
    expectNotice(say(PopupText::SORTIE_NEEDS_FRIENDS));
    const auto& friends = Player::find("List/All").children();
    for (size_t one : {0, 1, 2}) player.tap(*friends[one]); // the third one has no seat
    EXPECT_EQ(text("Go/Count"), "2/2");
    savePicture("sortie_friends");
    // A second tap on a chosen friend frees the seat, which the third one, ignored before, can now
    // take.
    player.tap(*friends[0]);
    EXPECT_EQ(text("Go/Count"), "1/2");
    player.tap(*friends[2]);
    player.tap("Go/Start");
    ASSERT_TRUE(leaves());
    EXPECT_EQ(state().battleAIUnitArray.size(), 2u);
    const StageInfo& stage = *state().battleStageInfo;
    EXPECT_LE(stage.reqKingLevel, ::player().Level) << "none that he is not up to";

    // Half of them fell before he did.
    Sending<CmdWinStarWarStage> home;
    // The result names the record and the stage of the battle that was just started.
    home->BattleRecordId = state().battleRecord->battleRecordId;
    home->StageId = stage.stageId;
    home->BattleEnemyKilled = 5;
    home.send();
    ASSERT_TRUE(waitFor([&] { return home.done(); }, 3));
    ASSERT_FALSE(home.failed());
    std::vector<int> bonuses;
    for (const ResourceData& bonus : home.result().RewardItemArray) bonuses.push_back(bonus.Qty);
    // Half the kills bring half the first reward, rounded down: a quantity of 7 would give 3. The
    // other two bonuses come back as zero.
    EXPECT_EQ(bonuses, (std::vector{stage.rewardRandomItems[0].qty / 2, 0, 0}));
}

TEST_F(Sorties, WhoIsNoFriendAnyMoreWasPickedInVain)
{
    enterAlone();
    openScreen("StarWarPanel");
    EXPECT_TRUE(sees("9999"));
    press("Go/Start");
    ASSERT_TRUE(arrives("StarWarFriendPanel"));
    engine.run(0.5);
    const auto& friends = Player::find("List/All").children();
    for (size_t one : {0, 1}) player.tap(*friends[one]);
    EXPECT_EQ(text("Go/Count"), "2/2");
    goBack("StarWarPanel");
    // The list is emptied after both were picked, so the reopened screen must drop the picks as
    // well as the rows.
    account().friendInfoGroup.InitList();
    press("Go/Start");
    ASSERT_TRUE(arrives("StarWarFriendPanel"));
    EXPECT_EQ(text("Go/Count"), "0/2");
    EXPECT_TRUE(sees(say(UILabelText::NO_FRIENDS)));
}
