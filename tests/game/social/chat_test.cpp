#include "game/hub_test.h"

#include "engine/render/text.h"
#include "engine/ui/input_field.h"
#include "engine/ui/scroll_view.h"
#include "game/net/guild_manager.h"
#include "texts/PopupText.h"
#include "texts/UILabelText.h"

// The chat room, with a server behind it.
struct Chat : HubTest {
    void SetUp() override
    {
        enterOnline();
        go("TopBar/Money/Chat", "ChatRoomPanel");
    }
    void say(const std::string& words)
    {
        Player::find("World/Talk/Foot/Field").get<UIInputField>()->setValue(words);
        player.tap("World/Talk/Foot/Send");
    }
    // Somebody else's words reach the server.
    void hears(const std::string& words)
    {
        Account& lin = server.realm.player("lin", "<color=red>Lin");
        server.realm.chat.push_back(
            {std::to_string(lin.own("FriendCode")), lin.name(), "3", "1003", "0", server.realm.date(), words, "0"});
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
    say("大家好, a!");
    engine.step(0.02);
    EXPECT_TRUE(sees("大家好a")) << "it stands there at once";
    ASSERT_TRUE(waitFor([&] { return speakers() == before - 1; }));
    EXPECT_TRUE(sees("x" + std::to_string(before - 1)));
    hears("<b>你好");
    EXPECT_TRUE(waitFor([&] { return sees("b你好") && sees(literalText("<color=red>Lin")); }, 12)) << "as typed";
    hears(repeated("灯", 48));
    hears("好");
    waitFor([&] { return sees("好"); }, 12);
    savePicture("chat_world");
}
