#include "game/hub_test.h"

#include "game/core/config/game_config_manager.h"
#include "game/net/guild_manager.h"
#include "texts/PopupText.h"

// In the hall, in one of the guilds of the server.
struct GuildTest : HubTest {
    void SetUp() override
    {
        enterOnline();
        me = server.realm.account(1)->own("FriendCode");
    }
    Guild& guild() { return *server.realm.guildOf(*server.realm.account(1)); }
    void openHall() { go("Bar/Guild", "GuildPanel"); }
    void openHallAs(int rank)
    {
        if (shown() != "IndexPanel") go("TitleBar/Back", "IndexPanel");
        guild().members[me] = rank;
        openHall();
    }
    void tapChild(const char* list, size_t place)
    {
        player.tap(*Player::find(list).child(place));
        engine.run(0.5);
    }
    void openTab(size_t tab) { tapChild("Ways/List/Tabs", tab); }
    void answer(const std::string& question, const char* button = "Buttons/Ok")
    {
        EXPECT_TRUE(waitFor([&] { return sees(question); }, 2)) << question;
        engine.run(0.5);
        player.tap(std::string("ConfirmPanel/Box/") + button);
        engine.run(0.5);
    }
    bool isInView(const char* path)
    {
        try {
            Player::find(path);
            return true;
        } catch (const std::exception&) {
            return false;
        }
    }

    int me = 0;
};

TEST_F(GuildTest, EachRankSeesWhatItMayDo)
{
    const char* const BUTTONS[] = {"Buttons/Settings", "About/Leave", "MemberPopup/Box"};
    constexpr struct {
        int rank;
        bool sees[3];
    } RANKS[] = {
        {0, {false, true, false}}, {1, {false, true, false}}, {2, {true, true, true}}, {3, {true, false, true}}};
    for (const auto& [rank, sees] : RANKS) {
        openHallAs(rank);
        player.tap("Member/Face");
        engine.run(0.5);
        for (size_t i = 0; i < std::size(BUTTONS); ++i)
            EXPECT_EQ(isInView(BUTTONS[i]), sees[i]) << BUTTONS[i] << " for rank " << rank;
        if (auto* card = PopupPanel::Instance()->GetPopup("FriendInfoPopup")) card->Hide();
    }
    savePicture("guild_member");
    const size_t members = guild().members.size();
    player.tap("MemberPopup/Box/Dismiss");
    answer(say(PopupText::DISMISS_MEMBER));
    EXPECT_EQ(guild().members.size(), members - 1);
    EXPECT_FALSE(isInView("MemberPopup/Box"));
}

TEST_F(GuildTest, SettingsChangeOnlyWhatThePlayerChanges)
{
    guild().recruitSetting = 2;
    guild().recruitLevel = 20;
    guild().icon = 1007;
    openHall();
    savePicture("guild_hall");
    go("Buttons/Settings", "CreateGuildPanel");
    savePicture("guild_settings");
    player.tap("Words/About");
    player.type("Come in");
    go("Emblem/Change", "GuildIconListPanel"); // and back without another one
    savePicture("guild_emblems");
    go("TitleBar/Back", "CreateGuildPanel");
    go("Words/Save", "GuildPanel");
    EXPECT_EQ(guild().desc, "Comein");
    EXPECT_EQ(std::tuple(guild().recruitSetting, guild().recruitLevel, guild().icon), std::tuple(2, 20, 1007));
}
