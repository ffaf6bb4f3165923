/*
 * Plays a player in the chat room and compares what the screen shows with what lands in the
 * server's chat. SetUp goes online and opens the room, so a test starts in the world talk. There
 * say sends through the field and the button, while hears writes straight into the server's list
 * and the game has to fetch the line. A trouble must be pushed before the request it is meant to
 * hit.
 */
#include "game/hub_test.h"

#include "engine/render/text.h"
#include "engine/ui/input_field.h"
#include "engine/ui/scroll_view.h"
#include "game/net/commands/social_commands.h"
#include "texts/PopupText.h"
#include "texts/UILabelText.h"
#include "texts/UIText.h"

// The chat room, with a server behind it.
struct Chat : HubTest {
    void SetUp() override
    {
        enterOnline();
        go("TopBar/Money/Chat", "ChatRoomPanel");
    }
    // Hides the global say, which looks up a text; inside these tests that one is written ::say.
    void say(const std::string& words)
    {
        engine.run(0.5); // what was sent before has its answer
        Player::find("World/Talk/Foot/Field").get<UIInputField>()->setValue(words);
        player.tap("World/Talk/Foot/Send");
    }
    // Somebody else's words reach the server.
    void hears(const std::string& words)
    {
        Account& lin = server.realm.player("lin", "<color=red>Lin");
        server.realm.chat.push_back(
            {std::to_string(lin.own("FriendCode")), lin.name(), "3", "1003", "1", server.realm.date(), words, "7"});
    }
    int speakers() { return account().GetItemQty(GameConfig::WORLD_SPEAKER_ITEMID); }
};

static std::string repeated(const std::string& letter, int times)
{
    std::string text;
    while (times-- > 0) text += letter;
    return text;
}

TEST_F(Chat, WhatOneSaysAllCanRead)
{
    const int before = speakers();
    server.troubles.push_back({.command = "Community SendWorldMessage", .late = 1});
    // The comma, the space and the exclamation mark are dropped, so the line to look for is 大家好a.
    // The answer is held back, so finding the line after one short step shows that the game
    // doesn't wait for it.
    say("大家好, a!");
    engine.step(0.02);
    EXPECT_TRUE(sees("大家好a")) << "it stands there at once";
    ASSERT_TRUE(waitFor([&] { return speakers() == before - 1; }));
    hears("<b>你好");
    EXPECT_TRUE(waitFor([&] { return sees("b你好") && sees(literalText("<color=red>Lin")); }, 12)) << "as typed";
    EXPECT_FALSE(sees(::say(UIText::JOIN))) << "only a guild is called into a room";

    // New lines don't scroll the list while the player reads older ones.
    auto& list = *Player::find("World/Talk/List").get<UIScrollView>();
    list.setPosition({0, 0.5});
    engine.run(0.1);
    hears("有人吗");
    EXPECT_TRUE(waitFor([&] { return sees("有新消息"); }, 12));
    EXPECT_GT(list.position().y, 0.2);
    player.tap("World/Talk/NewLines");
    EXPECT_TRUE(sees("有人吗"));
    savePicture("chat_world");
}

TEST_F(Chat, OnlySendsWhatMayBeSaid)
{
    const auto sent = [&] { return server.realm.chat.back()[6]; };
    const std::string most = repeated("灯", 48);
    // The limit counts characters, not bytes: 灯 takes three bytes in UTF-8, yet 48 of them (144
    // bytes) pass and 49 are refused.
    say(most + "灯");
    expectNotice(::say(PopupText::MESSAGE_TOO_LONG, 48));
    say(most);
    EXPECT_TRUE(waitFor([&] { return sent() == most; }));
    for (const char* nothing : {" ...! ", "\u3000\u3000"}) {
        say(nothing);
        engine.run(0.5);
        EXPECT_EQ(sent(), most) << nothing;
    }
    server.troubles.push_back({.command = "Community SendWorldMessage", .code = 503});
    say("再见");
    engine.run(0.5);
    EXPECT_EQ(Player::find("World/Talk/Foot/Field").get<UIInputField>()->value(), "再见") << "nothing is lost";
    EXPECT_EQ(sent(), most);
}

TEST_F(Chat, EnglishSentencesStayWhole)
{
    GameConfig::GameLangVersion = GameConfig::LangVersion::ENG;
    say("Hi, all. What's up?");
    // In English, marks and spaces are replaced by look-alikes instead of dropped, except the
    // space after the full stop: "all. What" arrives as all, U+FF0E, What.
    EXPECT_TRUE(
        waitFor([&] { return server.realm.chat.back()[6] == "Hi\u201A\u00A0all\uFF0EWhat\u2032s\u00A0up\uFF1F"; }));
}

TEST_F(Chat, FriendsTalkAloneWithEachOther)
{
    const auto friends = account().friendInfoGroup.GetNetObjectList();
    Account& lin = server.realm.player("lin", "Lin");
    const int code = lin.own("FriendCode"), mine = ::player().FriendCode;
    lin.others[mine] = server.realm.playerWith(mine)->others[code] = Account::Bond::FRIEND;
    // The bond was written straight into the server's accounts, so the game must fetch its list of
    // friends before the private talk is opened.
    Sending<CmdFriendSystem> list;
    list.send();
    ASSERT_TRUE(waitFor([&] { return list.done(); }));

    UIMiddlePanel::Instance()->BackToLastPanel();
    ASSERT_TRUE(arrives("IndexPanel"));
    UIMiddlePanel::Instance()->ShowPrivateFriendMessage(code);
    ASSERT_TRUE(arrives("ChatRoomPanel"));
    engine.run(0.5);
    EXPECT_FALSE(sees("晚上一起飞？")) << "another friend's words";
    Player::find("Private/Talk/Foot/Field").get<UIInputField>()->setValue("灯下见");
    player.tap("Private/Talk/Foot/Send");
    engine.run(0.5);
    EXPECT_TRUE(sees("灯下见"));
    EXPECT_FALSE(sees("晚上一起飞？"));
    // Lin's account keeps the talk under the code of the other player, not under its own.
    ASSERT_EQ(lin.histories["Talk " + std::to_string(mine)].size(), 1u);
    savePicture("chat_private");
}
