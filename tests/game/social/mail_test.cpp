/*
 * Opens the mail box, takes what the letters hold and turns its pages, comparing the screen with
 * the letters left on the server. Opening the panel asks the server anew, so a test that posts a
 * letter goes back to IndexPanel and opens again to see it. Refused requests show what the player
 * keeps seeing when an overview, a page or the letters themselves don't come.
 */
#include "game/hub_test.h"

#include "engine/ui/label.h"
#include "texts/PopupText.h"

// The mail box, with a server that has letters for the player and one that has none.
struct MailBox : HubTest {
    void open()
    {
        go("Bar/Mail", "MailPanel");
        engine.run(1);
    }
    SceneObject& letter(size_t place) { return *Player::find("Mail/Body/List/Letters").child(place); }
    static std::string title(const SceneObject& letter) { return letter.findChild("Title")->get<UILabel>()->text(); }
    // Counts the letters in the server's account, on all pages, not the rows on the screen.
    int waiting() { return int(server.realm.account(::player().Id)->rows("PlayerMailInfo").size()); }
    void closeGifts()
    {
        engine.run(1);
        player.tap("ConfirmPanel/Box/Buttons/Green");
        engine.run(1);
    }
};

TEST_F(MailBox, LettersAreReadAndEmptied)
{
    enterOnline();
    open();
    EXPECT_TRUE(sees("1/3"));
    EXPECT_TRUE(sees("欢迎来到灯廊"));
    EXPECT_TRUE(sees("Tasu请你的机甲助战，打赢了。这是谢礼。"));
    savePicture("mail");

    // Copied as text, because the rows move up: once the first letter is taken, this title must
    // stand at place 0.
    const std::string second = title(letter(1));
    const int cash = ::player().Cash;
    player.tap(*letter(0).findChild("Take"));
    EXPECT_TRUE(waitFor([&] { return ::player().Cash == cash + 14000; }));
    savePicture("mail_taken");
    closeGifts();
    EXPECT_EQ(title(letter(0)), second);

    // Older ones come when the page is turned; a page that does not come leaves the one before.
    server.troubles.push_back({.command = "Mail GetMailBoxDetail", .code = 503});
    player.tap("Foot/Next");
    expectNotice(::say(PopupText::CANT_DO_THAT));
    EXPECT_TRUE(sees("1/3"));
    // The refused turn must not count: the next tap brings page 2, not page 3.
    for (int page : {2, 3}) {
        player.tap("Foot/Next");
        engine.run(1);
        EXPECT_TRUE(sees(std::to_string(page) + "/3"));
    }
    EXPECT_TRUE(sees("刚才是我们出了错"));
    // One tap need not empty the box, so it is repeated. Each round has to lower the count, and
    // the ASSERT ends the test if one doesn't, which keeps the loop from running forever.
    for (int left = waiting(); left > 0; left = waiting()) {
        player.tap("Foot/All");
        closeGifts();
        ASSERT_LT(waiting(), left);
    }
    EXPECT_TRUE(sees("还没有邮件"));
    server.realm.account(::player().Id)->post("<color=red>x", {"CASH", 0, 1}, server.realm.date());
    UIMiddlePanel::Instance()->BackToLastPanel();
    ASSERT_TRUE(arrives("IndexPanel"));
    open();
    EXPECT_TRUE(sees("1/1"));
    EXPECT_EQ(waiting(), 1);
}

TEST_F(MailBox, ALetterThatDidNotComeIsAskedForAgain)
{
    enterOnline();
    open();
    server.realm.account(::player().Id)
        ->post("刚刚寄出的信，从灯港一直写到雪线，又从雪线写回灯港", {"CASH", 0, 1}, server.realm.date());
    // The first opening loses the letter's text, the second gets it. This relies on a trouble
    // being used up by the one request it spoils.
    for (bool fails : {true, false}) {
        UIMiddlePanel::Instance()->BackToLastPanel();
        ASSERT_TRUE(arrives("IndexPanel"));
        if (fails) server.troubles.push_back({.command = "Mail GetMailBoxDetail", .code = 503});
        open();
        if (fails) expectNotice(::say(PopupText::CANT_DO_THAT));
        EXPECT_EQ(sees("刚刚寄出"), !fails);
    }
    EXPECT_TRUE(sees("欢迎来到灯廊")) << "each letter is as high as its words, also the second time";
    UIMiddlePanel::Instance()->BackToLastPanel();
    ASSERT_TRUE(arrives("IndexPanel"));
    // Here the overview fails instead of the letters, so what was loaded before has to remain.
    server.troubles.push_back({.command = "BackgroundRequest GetMailOverview", .code = 503});
    open();
    EXPECT_TRUE(sees("刚刚寄出")) << "without an answer they stay as they were";
}

TEST_F(MailBox, IsEmptyWithoutAServer)
{
    enterAlone();
    open();
    EXPECT_TRUE(sees("没人给你写信"));
}

TEST_F(MailBox, HomeTellsOfLettersThatWait)
{
    enterOnline();
    EXPECT_TRUE(waitFor([] { return Player::find("Bar/Mail/News").isActive(); }, 5));
}
