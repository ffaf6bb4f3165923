/*
 * Tests the ranking screen against a test server: which tabs it offers, when it asks for a page,
 * what a refusal leaves behind and how prizes are paid. The fixture goes online and empties the
 * client's tab settings; its helpers read what is shown and count the list requests that were
 * sent. A test changes records, clock or answers first and then refreshes or reopens the screen.
 */
#include "rivals_test.h"

#include "engine/crypto/bytes.h"
#include "engine/net/address.h"
#include "game/account/battles/ranking_records.h"
#include "game/account/events/activity_records.h"
#include "game/account/server_status_data.h"
#include "server/world/contests.h"
#include "server/world/rankings.h"
#include "texts/PanelTitleText.h"

struct Rankings : Rivals {
    void SetUp() override
    {
        enterOnline();
        // With no settings the screen falls back on its own tabs, so a test starts from a known
        // set.
        state().GameLoginSetting->RankSettingList.clear();
    }
    static std::string ofFirst(const std::string& part) { return text("All/RankingRow/" + part); }
    // Lists that the game has asked for so far.
    int asked() const
    {
        return int(std::ranges::count_if(device.server.requests(), [](const Request& request) {
            // The command travels as escaped base64 behind "p=". Without that mark find gives
            // npos, min turns it into size - 2, and adding 2 yields an empty string instead of an
            // exception.
            const size_t at = request.address.find("p=");
            const auto sent =
                fromBase64(unescape(request.address.substr(std::min(at, request.address.size() - 2) + 2), true));
            return sent && textOf(*sent).starts_with("c=Ranking&m=get");
        }));
    }
    static std::vector<std::string> tabs()
    {
        std::vector<std::string> names;
        for (const SceneObject* tab : Player::find("Column/Tabs").children())
            if (tab->isOn()) names.push_back(tab->findChild("Text")->get<UILabel>()->text());
        return names;
    }
    // Taps by the shown name; a name that no visible tab bears taps nothing and fails only in
    // later checks.
    void openTab(const std::string& name)
    {
        for (SceneObject* tab : Player::find("Column/Tabs").children())
            if (tab->isOn() && tab->findChild("Text")->get<UILabel>()->text() == name) player.tap(*tab);
    }
};

TEST_F(Rankings, EachPageHasItsOwnOrderAndAsksOnce)
{
    UIMiddlePanel::Instance()->ShowRankingPanel(RankingType::LevelRank);
    ASSERT_TRUE(arrives("RankingPanel"));
    engine.run(0.5);
    EXPECT_EQ(asked(), 1) << "though the page was chosen before the screen came";
    EXPECT_EQ(ofFirst("Score"), "55");
    savePicture("ranking");
    openTab(say(PanelTitleText::FORTRESS));
    engine.run(0.5);
    const int best = std::stoi(ofFirst("Score"));
    EXPECT_LT(best, 30);
    EXPECT_EQ(asked(), 2);
    EXPECT_TRUE(sees(say(UIText::GO_TAKE_IT_ON)));
    // Only the server's record changes, to one more than the leader's: with a best of 20 he gets
    // 21. The first rank below therefore has to come from a new request.
    me().record("PlayerStatusInfo").set("FortressMaxWaveNum", best + 1);
    press("Buttons/Refresh");
    EXPECT_EQ(text("Mine/Rank"), say(UIText::MY_RANK, "1"));
    EXPECT_TRUE(ofFirst("Name").ends_with(::player().Nickname));

    // The text comes from the realm's settings, because SetUp has emptied the client's copy.
    const std::string payDay = rankingSettings(server.realm)["RankSettingList"][0]["PrizeTitle"].text();
    EXPECT_TRUE(payDay.starts_with("每周三")) << payDay; // when the seasons of the world boss end
    state().GameLoginSetting->RankSettingList = {{"FortressRank", true, true, payDay}};
    press("Buttons/Prizes");
    EXPECT_TRUE(sees(say(UIText::FORTRESS_PRIZES)) && sees(payDay));
    savePicture("ranking_prizes");
    press("Prizes/Box/Close");
    server.troubles.push_back({.command = "Ranking getFortressRankPrize", .code = 533});
    press("Buttons/Prizes");
    expectNotice(say(PopupText::SERVER_REFUSED));

    openTab(say(PanelTitleText::GUILD_POWER_RANKING));
    engine.run(0.5);
    savePicture("ranking_guilds");
    EXPECT_TRUE(sees("Lantern Keepers"));

    const size_t letters = me().rows("PlayerMailInfo").size();
    // Seven days pass a weekly pay day whatever weekday the clock showed before.
    moveBy(7 * 86400);
    keepUpWithContests(server.realm, me());
    const size_t paid = me().rows("PlayerMailInfo").size();
    EXPECT_GT(paid, letters) << "he led the fortress when the week was over";
    // The clock stands still between the two calls, so a second payment would show as another
    // letter.
    keepUpWithContests(server.realm, me());
    EXPECT_EQ(me().rows("PlayerMailInfo").size(), paid) << "once";
}

TEST_F(Rankings, AFailedPageShowsNothingFalseAndTheFormerOneIsStillThere)
{
    openScreen("RankingPanel");
    const std::string score = ofFirst("Score");
    // A trouble is used up by one refused request, which is why the same page can be loaded at the
    // end.
    server.troubles.push_back({.command = "Ranking getLevelRank", .code = 533});
    openTab(say(PanelTitleText::LEVEL_RANKING));
    engine.run(0.5);
    EXPECT_FALSE(sees(score));
    EXPECT_FALSE(sees(say(UIText::MY_RANK, "")));
    // Counted after the refusal, so that the failed request is already in it and going back to the
    // arena must add nothing.
    const int before = asked();
    openTab(say(PanelTitleText::ARENA));
    engine.run(0.5);
    EXPECT_EQ(ofFirst("Score"), score);
    EXPECT_EQ(asked(), before) << "it is known";
    // A refused page is not kept as known: choosing it again sends a new request.
    openTab(say(PanelTitleText::LEVEL_RANKING));
    engine.run(0.5);
    EXPECT_EQ(ofFirst("Score"), "55");
}

TEST_F(Rankings, TheServerSaysWhichTabsThereAre)
{
    auto& settings = state().GameLoginSetting->RankSettingList;
    state().SpecialEventStageData->Id = 0;
    openScreen("RankingPanel");
    const std::vector<std::string> all = tabs();
    EXPECT_EQ(all.size(), 11u) << "without those of the event";
    goBack("IndexPanel");

    // Of the eleven tabs PvpRank goes, the unknown name is ignored, and LevelRank is removed and
    // put at the end. That leaves ten, and the event brings two more: twelve.
    settings = {{"PvpRank", false}, {"Nonsense", true}, {"LevelRank", false}, {"LevelRank", true}};
    state().SpecialEventStageData->Id = 1;
    openScreen("RankingPanel");
    const std::vector<std::string> now = tabs();
    EXPECT_EQ(now.size(), 12u);
    EXPECT_EQ(now[0], say(PanelTitleText::POWER_RANKING));
    EXPECT_EQ(now.back(), say(PanelTitleText::LEVEL_RANKING)) << "taken away, and added at the end";
    EXPECT_TRUE(sees(say(UIText::COLUMN_POWER)));
    openTab(state().SpecialEventStageData->Name);
    // The event ends while its page is open, so the button has to look at the end time when it is
    // pressed.
    state().SpecialEventStageData->EndTime = "2001-01-01";
    engine.run(0.5);
    press("Buttons/Go");
    expectNotice(say(PopupText::EVENT_OVER));
}

TEST_F(Rankings, ThoseOfAnEventBeginWithItAndGrow)
{
    constexpr double DAY = 24 * 3600;
    moveTo("WorldBossSeason", 0, 30);
    UIMiddlePanel::Instance()->ShowRankingPanel(RankingType::SpecialEventRank);
    ASSERT_TRUE(arrives("RankingPanel"));
    engine.run(0.5);
    EXPECT_TRUE(sees(say(UILabelText::NO_RANKING)));
    int before = 0;
    // Both days count from the start of the season. They must go upward, since moveTo would take
    // an earlier day from the next season and the scores would not be comparable.
    for (int day : {1, 6}) {
        moveTo("WorldBossSeason", 0, day * DAY);
        press("Buttons/Refresh");
        const int best = std::stoi(ofFirst("Score"));
        EXPECT_GT(best, before) << day;
        before = best;
    }
}
