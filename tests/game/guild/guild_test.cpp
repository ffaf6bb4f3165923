/*
 * Walks through the guild hall and the ways into and out of it: ranks, settings, founding,
 * joining, leaving, raising and talking. Most of the tests first arrange the guild or the player's
 * rank on the server, then tap through the pages and compare the result with the server's realm. A
 * test about a player without a guild erases his code from the members, and may not call guild()
 * again until he belongs to one.
 */
#include "guild_test.h"

#include "engine/ui/button.h"
#include "engine/ui/input_field.h"
#include "game/missions/ui_daily_mission_base_panel.h"
#include "game/net/guild_manager.h"

TEST_F(GuildTest, EachRankSeesWhatItMayDo)
{
    const char* const BUTTONS[] = {"Buttons/Settings", "About/Leave", "MemberPopup/Box"};
    constexpr struct {
        int rank;
        // In the order of BUTTONS. Rank 3 is the one that cannot leave, and only ranks 2 and 3 get
        // the settings and the box over a member.
        bool sees[3];
    } RANKS[] = {
        {0, {false, true, false}}, {1, {false, true, false}}, {2, {true, true, true}}, {3, {true, false, true}}};
    for (const auto& [rank, sees] : RANKS) {
        openHallAs(rank);
        player.tap("Member/Face");
        engine.run(0.5);
        for (size_t i = 0; i < std::size(BUTTONS); ++i)
            EXPECT_EQ(isInView(BUTTONS[i]), sees[i]) << BUTTONS[i] << " for rank " << rank;
        // The tap on a face may have brought up this card; it is put away so that it does not lie
        // over the page when the next rank is tried.
        if (auto* card = PopupPanel::Instance()->GetPopup("FriendInfoPopup")) card->Hide();
    }
    // The loop ended with rank 3 and the member's box still open, which the dismissal below relies
    // on.
    savePicture("guild_member");
    const size_t members = guild().members.size();
    player.tap("MemberPopup/Box/Dismiss");
    answer(say(PopupText::DISMISS_MEMBER));
    EXPECT_EQ(guild().members.size(), members - 1);
    EXPECT_FALSE(isInView("MemberPopup/Box"));
}

TEST_F(GuildTest, SettingsChangeOnlyWhatThePlayerChanges)
{
    // Known values for everything the player will not touch; the last check must find all three as
    // they are set here.
    guild().recruitSetting = 2;
    guild().recruitLevel = 20;
    guild().icon = 1007;
    // The client forgets the guild while the server still counts him in, so the way from the
    // mission has to fetch it.
    GuildManager::I()->setMyGuild(nullptr); // this one has just let him in
    go("Bar/Missions", "MissionPanel");
    Player::find("MissionPanel/Missions")
        .get<UIDailyMissionBasePanel>()
        ->OnGoBtnPressFunction(DailyMissionSubType::Guild, 1);
    ASSERT_TRUE(arrives("GuildPanel"));
    EXPECT_TRUE(isInView("Buttons/Settings"));
    savePicture("guild_hall");
    go("Buttons/Settings", "CreateGuildPanel");
    savePicture("guild_settings");
    player.tap("Words/About");
    player.type("Come in");
    go("Emblem/Change", "GuildIconListPanel"); // and back without another one
    savePicture("guild_emblems");
    go("TitleBar/Back", "CreateGuildPanel");
    go("Words/Save", "GuildPanel");
    // Typed as "Come in": the space does not survive the input.
    EXPECT_EQ(guild().desc, "Comein");
    EXPECT_EQ(std::tuple(guild().recruitSetting, guild().recruitLevel, guild().icon), std::tuple(2, 20, 1007));
}

TEST_F(GuildTest, WhoLeavesFoundsAGuildOfHisOwn)
{
    openHallAs(0);
    press("About/Leave");
    answer(say(PopupText::LEAVE_GUILD));
    expectNotice(say(PopupText::GUILD_LEFT));
    ASSERT_TRUE(arrives("IndexPanel"));
    // guildOf gives null for a player in no guild, so guild() must not be called from here until
    // one has been founded.
    EXPECT_FALSE(server.realm.guildOf(me()));

    openHall();
    savePicture("guild_others");
    openWay(7, "CreateGuildPanel");
    // Tries one name and waits for the notice it should bring. It goes back to the founding page
    // if the last try ended in the hall, and empties the field first so that the new name is not
    // added to the old one.
    const auto found = [&](const std::string& name, const std::string& notice) {
        if (shown() == "GuildPanel") openWay(7, "CreateGuildPanel");
        Player::find("Words/Name").get<UIInputField>()->setValue("");
        player.tap("Words/Name");
        player.type(name);
        press("Words/Found");
        EXPECT_TRUE(waitFor([&] { return sees(notice); }, 2)) << notice;
        engine.run(0.5);
        agree();
        engine.run(1);
    };
    found("Seventeenletters", say(PopupText::TEXT_TOO_LONG, GameConfig::GUILD_MAX_LENGTH / 2));
    found("低價代充", say(PopupText::BANNED_NAME));
    // An existing guild gets the name first, so that it is surely taken.
    server.realm.guilds.at(1).name = "Lantern";
    found("Lantern", say(PopupText::GUILD_NAME_TAKEN));
    // None of the three refusals may have left a guild behind.
    EXPECT_FALSE(server.realm.guildOf(me()));
    server.realm.newbies = true; // a world that nobody has stocked
    found("Aurora", say(PopupText::GUILD_FOUNDED));
    ASSERT_TRUE(server.realm.guildOf(me()));
    EXPECT_EQ(guild().name, "Aurora");
    EXPECT_EQ(guild().members, (std::map<int, int>{{code, GameConfig::GUILD_MASTER_RANK}}));
    EXPECT_EQ(guild().resource, 0) << "what it owns has to be brought in";
    EXPECT_EQ(shown(), "GuildPanel");
    EXPECT_TRUE(sees("Aurora")) << "his own guild, no longer the list";
    EXPECT_TRUE(guild().log.empty()) << "nobody welcomes him";
}

TEST_F(GuildTest, OthersSeeTheGuildInWhichSomebodyIsNow)
{
    const auto moving = std::ranges::find_if(
        guild().members, [this](const auto& member) { return server.realm.neighbour(member.first) != nullptr; });
    ASSERT_NE(moving, guild().members.end());
    // Both numbers are copied out before the erase below, which makes the iterator invalid. The
    // other guild is the one with the highest id.
    const int friendCode = moving->first, other = server.realm.guilds.rbegin()->first;
    const auto seen = [&] { return server.realm.profileOf(friendCode)["GuildId"].as<int>(); };
    guild().members.erase(moving);
    EXPECT_EQ(seen(), 0);
    server.realm.guilds.at(other).members[friendCode] = 0;
    EXPECT_EQ(seen(), other);
}

TEST_F(GuildTest, WhoHasNoGuildLooksForOneAndJoins)
{
    guild().members.erase(code);
    // Ids of two guilds that both ask for level 99. He may still join the second, because an
    // invitation counts for more than the level.
    constexpr int TOO_HIGH = 5, INVITES_HIM = 7;
    for (int id : {TOO_HIGH, INVITES_HIM}) server.realm.guilds[id].recruitLevel = 99;
    server.realm.guilds[TOO_HIGH].recruitSetting = 1;
    openHall();
    const auto canJoin = [this](int id) { // the newest guild stands first
        // Turns an id into a row: with 8 guilds, id 8 is child 0 and id 5 is child 3. This holds
        // only while the ids run from 1 without a gap.
        const SceneObject& row = *Player::find("Guilds/Found").child(server.realm.guilds.size() - size_t(id));
        return row.findChild("Join")->get<UIButton>()->isInteractable();
    };
    EXPECT_FALSE(canJoin(TOO_HIGH));
    EXPECT_TRUE(canJoin(INVITES_HIM));
    press("Bar/Sort");
    press("Ways/Open");
    press("Levels/Mine");
    press("Box/Done");
    // The filter has to leave some rows and drop others, so the count lies between 0 and the
    // number of all guilds.
    const int open = rowsIn("Guilds/Found");
    EXPECT_GT(open, 0);
    EXPECT_LT(open, int(server.realm.guilds.size()));
    press("Join");
    ASSERT_TRUE(server.realm.guildOf(me()));
    // Setting 1 shows that the row he pressed had come through the filter for open guilds; he
    // starts there with the lowest rank.
    EXPECT_EQ(guild().recruitSetting, 1);
    EXPECT_EQ(guild().members[code], 0);
    press("ConfirmPanel/Box/Buttons/Green");
    ASSERT_TRUE(arrives("IndexPanel"));
    openHall();
    EXPECT_TRUE(isInView("About/Leave")) << "his own guild, no longer the list";
}

TEST_F(GuildTest, WhoIsLetInMeanwhileIsLedToHisGuild)
{
    guild().members.erase(code);
    openHall();
    // Let in while the list is still open, so the page goes on offering Join to somebody who is a
    // member already.
    server.realm.guilds.at(2).members[code] = 0;
    press("Join");
    answer(say(PopupText::IN_A_GUILD_ALREADY), "Buttons/Green");
    EXPECT_TRUE(waitFor([] { return isInView("About/Leave"); }));
}

TEST_F(GuildTest, TheMasterRaisesTheGuildWithItsStores)
{
    openHallAs(3);
    const int level = guild().level, stores = guild().resource;
    press("Buttons/LevelUp");
    savePicture("guild_levels");
    press("Raise");
    EXPECT_EQ(guild().level, level + 1);
    EXPECT_LT(guild().resource, stores);
    // The stores are emptied on the server, and the hall is refreshed before the second try. That
    // one must change nothing, so the level stays at level + 1.
    guild().resource = 0;
    press("Levels/Close");
    press("Buttons/Refresh");
    press("Buttons/LevelUp");
    press("Raise");
    expectNotice(say(PopupText::GUILD_STORES_SHORT));
    EXPECT_EQ(guild().level, level + 1);
}

TEST_F(GuildTest, SomeWaysOpenWithTheLevelOfThePlayer)
{
    // The hall is opened before the level is lowered, so the refusals come from the ways and not
    // from the door.
    openHall();
    ::player().Level = 1;
    const std::pair<size_t, std::string> WAYS[] = {
        {2, say(PopupText::SUPPLY_LEVEL, GameConfig::GUILD_RESOURCES_LEVEL_LIMIT)},
        {4, say(PopupText::GUILD_FRONT_LEVEL, GameConfig::GUILD_EVENT_STAGE_LEVEL_LIMIT)}};
    for (const auto& [tab, notice] : WAYS) {
        openTab(tab);
        expectNotice(notice);
        EXPECT_EQ(shown(), "GuildPanel");
    }
}

TEST_F(GuildTest, TheGuildTalks)
{
    openHall();
    openWay(1, "ChatRoomPanel");
    player.tap("Foot/Field");
    player.type("Morning");
    press("Foot/Send");
    engine.run(1);
    savePicture("guild_chat");
    // The word has to reach the server too; seeing it on the screen alone would not show that it
    // was sent.
    ASSERT_FALSE(guild().chat.empty());
    EXPECT_TRUE(sees("Morning"));
}
