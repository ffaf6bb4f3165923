/*
 * Gives the guild tests their common ground: SetUp enters the game online and remembers the
 * player's code, and the helpers walk through the hall and change his rank under that code.
 */
#pragma once
#include "game/rivals/rivals_test.h"

// In the hall, in one of the guilds of the server.
struct GuildTest : Rivals {
    void SetUp() override
    {
        enterOnline();
        code = me().own("FriendCode");
    }
    // Only for a player who is in a guild, since the pointer is followed unchecked. It is looked
    // up at each call, so it follows him into a new one.
    Guild& guild() { return *server.realm.guildOf(me()); }
    void openHall() { go("Bar/Guild", "GuildPanel"); }
    void openHallAs(int rank)
    {
        if (shown() != "IndexPanel") go("TitleBar/Back", "IndexPanel");
        // Set before the hall is entered, so that the page opens with this rank.
        guild().members[code] = rank;
        openHall();
    }
    void tapChild(const char* list, size_t place)
    {
        player.tap(*Player::find(list).child(place));
        engine.run(0.5);
    }
    void openTab(size_t tab) { tapChild("Ways/List/Tabs", tab); }
    void openWay(size_t tab, const char* screen)
    {
        openTab(tab);
        ASSERT_TRUE(arrives(screen)) << tab;
        engine.run(0.5);
    }
    void answer(const std::string& question, const char* button = "Buttons/Ok")
    {
        EXPECT_TRUE(waitFor([&] { return sees(question); }, 2)) << question;
        engine.run(0.5);
        press(std::string("ConfirmPanel/Box/") + button);
    }
    static bool isInView(const char* path)
    {
        // Player::find throws when there is nothing to find, which here simply means no.
        try {
            Player::find(path);
            return true;
        } catch (const std::exception&) {
            return false;
        }
    }

    int code = 0; // the player's own
};
