/*
 * Checks friend requests between the logged-in player and a second account that the test prepares
 * on the server. SetUp() goes online first and keeps that account's friend code; the tests then
 * open player cards by code, press the buttons and compare the notice with the bonds on the server
 * or the game's own friend list.
 */
#include "game/hub_test.h"

#include "game/net/commands/social_commands.h"
#include "game/people/open_player.h"
#include "texts/PopupText.h"

// Two players on one server. The test changes the other player's account directly.
struct People : HubTest {
    void SetUp() override
    {
        enterOnline();
        Account& lin = server.realm.player("lin", "Lin");
        m_Lin = lin.own("FriendCode");
    }
    bool isOpen() { return popups().GetPopup("FriendInfoPopup")->IsDisplay(); }
    int m_Lin = 0;
};

TEST_F(People, TwoWhoPlayFindEachOtherAndBecomeFriends)
{
    openPlayer(m_Lin);
    ASSERT_TRUE(waitFor([&] { return isOpen(); }));
    engine.run(1);
    EXPECT_TRUE(sees("Lin"));
    savePicture("player_card");
    player.tap("FriendInfoPopup/Box/Buttons/Add");
    expectNotice(say(PopupText::FRIEND_REQUEST_SENT));
    player.tap("FriendInfoPopup/Box/Buttons/Add");
    expectNotice(say(PopupText::FRIEND_ASKED_ALREADY));

    const int mine = ::player().FriendCode;
    std::map<int, Account::Bond>& known = server.realm.playerWith(m_Lin)->others;
    ASSERT_EQ(known.at(mine), Account::Bond::ASKED_ME);
    // Both accounts keep an entry for the other, so both halves are written. The game's own list
    // is checked after the CmdFriendSystem below has been answered.
    known[mine] = server.realm.playerWith(mine)->others[m_Lin] = Account::Bond::FRIEND; // Lin says yes
    Sending<CmdFriendSystem> friends;
    friends.send();
    ASSERT_TRUE(waitFor([&] { return friends.done(); }));
    ASSERT_TRUE(account().friendInfoGroup.GetNetObject(m_Lin));

    engine.run(0.5);
    player.tap("FriendInfoPopup/Box/Close");
    openPlayer(m_Lin);
    ASSERT_TRUE(waitFor([&] { return isOpen(); }));
    engine.run(0.5);
    player.tap("FriendInfoPopup/Box/Buttons/Remove");
    engine.run(0.5);
    player.tap("ConfirmPanel/Box/Buttons/Red");
    ASSERT_TRUE(waitFor([&] { return !isOpen(); }));
    // Removing has to delete the entry on the other side too.
    EXPECT_FALSE(server.realm.playerWith(m_Lin)->others.contains(mine));
}

TEST_F(People, TwoWhoAskEachOtherAreFriendsAtOnce)
{
    openPlayer(m_Lin);
    ASSERT_TRUE(waitFor([&] { return isOpen(); }));
    engine.run(1);
    server.realm.account(::player().Id)->others[m_Lin] = Account::Bond::ASKED_ME; // the game has not heard of it
    player.tap("FriendInfoPopup/Box/Buttons/Add");
    // The notice is the same as for a one-sided request; the friend list below tells the two cases
    // apart.
    expectNotice(say(PopupText::FRIEND_REQUEST_SENT));
    EXPECT_TRUE(account().friendInfoGroup.GetNetObject(m_Lin));
}

TEST_F(People, NobodyIsShownWhereThereIsNobody)
{
    openPlayer(150'000'000);
    expectNotice(say(PopupText::NO_SUCH_PLAYER));
    openPlayer(7); // a computer-made opponent
    openPlayer(::player().FriendCode);
    engine.run(1);
    EXPECT_FALSE(isOpen());
}
