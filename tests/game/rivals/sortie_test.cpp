#include "rivals_test.h"

#include "game/account/events/activity_records.h"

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
    player.tap(*friends[0]);
    EXPECT_EQ(text("Go/Count"), "1/2");
    player.tap(*friends[2]);
    player.tap("Go/Start");
    ASSERT_TRUE(leaves());
    EXPECT_EQ(state().battleAIUnitArray.size(), 2u);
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
    account().friendInfoGroup.InitList();
    press("Go/Start");
    ASSERT_TRUE(arrives("StarWarFriendPanel"));
    EXPECT_EQ(text("Go/Count"), "0/2");
    EXPECT_TRUE(sees(say(UILabelText::NO_FRIENDS)));
}
