/*
 * Drives the screen of friends through its tabs, rows and search field, and checks the notices and
 * the counts that follow. The helpers press the first row of a page, so a test works through a
 * list from the top. Online, a test can change the server's accounts behind the game's back to
 * make the two disagree; the last test runs the same buttons with no server.
 */
#include "game/hub_test.h"

#include "engine/ui/input_field.h"
#include "game/people/player_row.h"
#include "game/ui/widgets/tab_bar.h"
#include "game/ui/widgets/ui_toggle_button.h"
#include "texts/PopupText.h"

// The screen of friends, with a server and without.
struct Friends : HubTest {
    void open(size_t page)
    {
        player.tap(Player::find("FriendPanel/Friends/Body/Tabs").get<TabBar>()->Buttons()[page]->object());
        engine.run(0.5);
    }
    // Of the first player in the list of this page.
    SceneObject& row(const std::string& page) { return *Player::find(page + "/List/Players").child(0); }
    // The row is looked up anew for each press. An answered request leaves the list, so the next
    // press meets the next player; the page must still have a row.
    void press(const std::string& page, const std::string& button)
    {
        player.tap(*row(page).findChild("Buttons/" + button));
        engine.run(0.5);
    }
    void search(const std::string& code)
    {
        Player::find("Recommended/Field").get<UIInputField>()->setValue(code);
        player.tap("Recommended/Search");
    }
    // These two count what the game holds, which can differ from the server's accounts.
    static int friends() { return account().friendInfoGroup.GetNetObjectCount(); }
    static int requests() { return account().friendRequestInfoGroup.GetNetObjectCount(); }
};

TEST_F(Friends, RequestsAreAnswered)
{
    enterOnline();
    go("Bar/Friends", "FriendPanel");
    const int before = friends(), asked = requests();
    EXPECT_TRUE(sees(std::to_string(before) + "/50"));
    savePicture("friends");
    open(2);
    const int first = row("Requests").get<PlayerRow>()->FriendCode();
    press("Requests", "Accept");
    expectNotice(say(PopupText::FRIEND_ADDED));
    EXPECT_TRUE(account().friendInfoGroup.GetNetObject(first));
    EXPECT_NE(row("Requests").get<PlayerRow>()->FriendCode(), first);

    // If the server has no such request, its row disappears. After a network error the row stays.
    press("Requests", "Decline");
    server.troubles.push_back({.command = "Friend RemoveFriendRequest", .code = 535});
    press("Requests", "Decline");
    // One request accepted, one declined and one declined with code 535 make three gone.
    EXPECT_EQ(requests(), asked - 3);
    const Account::Bond bond = Account::Bond::FRIEND;
    // Fills the server's side up to 50. friends() stands still meanwhile, because only the
    // server's map changes. With 4 friends the codes run from 300000001 to 300000046: 46 new
    // bonds, and 4 + 46 = 50.
    for (int code = 300'000'001; friends() + code < 300'000'051; ++code)
        server.realm.account(::player().Id)->others[code] = bond;
    press("Requests", "Accept");
    expectNotice(say(PopupText::THEIR_FRIENDS_FULL)); // the game counts fewer than the server
    EXPECT_EQ(requests(), asked - 3);
    savePicture("friend_requests");
}

TEST_F(Friends, AreFoundByTheirCode)
{
    enterOnline();
    const int lin = server.realm.player("lin", "Lin").own("FriendCode");
    go("Bar/Friends", "FriendPanel");
    open(1);
    savePicture("friends_recommended");
    // Eight digits, eleven digits, no digit and nothing at all are refused for their form. The
    // nine digits searched for afterwards pass that check and fail because nobody has them.
    for (const char* code : {"99999999", "12345678901", "灯", ""}) {
        search(code);
        expectNotice(say(PopupText::FRIEND_CODE_FORM));
    }
    search("150000000");
    expectNotice(say(PopupText::NO_SUCH_PLAYER));
    search(std::to_string(lin));
    EXPECT_TRUE(waitFor([&] { return popups().GetPopup("FriendInfoPopup")->IsDisplay(); }));
    popups().GetPopup("FriendInfoPopup")->Hide();
    engine.run(0.5);
    press("Recommended", "Add");
    expectNotice(say(PopupText::FRIEND_REQUEST_SENT));
    // Counted after the first request, so the one friend more at the end comes from opening the
    // screen again.
    const int before = friends();
    press("Recommended", "Add");
    expectNotice(say(PopupText::FRIEND_ASKED_ALREADY)); // he has agreed, but the list doesn't show him yet
    go("TitleBar/Back", "IndexPanel");
    go("Bar/Friends", "FriendPanel");
    EXPECT_EQ(friends(), before + 1);
}

TEST_F(Friends, AreThereWithoutAServer)
{
    enterAlone();
    go("Bar/Friends", "FriendPanel");
    open(2);
    press("Requests", "Accept");
    expectNotice(say(PopupText::FRIEND_ADDED));
    press("Requests", "Decline");
    EXPECT_EQ(friends(), 3);
    EXPECT_EQ(requests(), 0);
    EXPECT_TRUE(sees("现在没有好友申请"));
    open(1);
    EXPECT_TRUE(sees("tester6"));
    search("100000002"); // no player has this code
}
