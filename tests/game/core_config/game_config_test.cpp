/*
 * Checks what the game derives from its build settings and the fixed rules of its economy. The
 * settings are looked up when a value is read, so a test sets them first and reads afterwards. The
 * rules are plain functions of numbers, asked mostly at the edges of their ranges.
 */
#include "game/core/config/game_config.h"

#include "engine/device/memory_device.h"
#include "engine/device/settings.h"

#include <gtest/gtest.h>

using Target = GameConfig::BuildTarget;

TEST(GameConfig, FollowsTheSettingsOfTheBuild)
{
    settings().set("build_target", "DOVEVI");
    settings().set("frontend_host", "front.example:81");
    EXPECT_TRUE(GameConfig::EnableAmigo);
    EXPECT_FALSE(GameConfig::EnableVeskal);
    EXPECT_FALSE(GameConfig::EnableDebug);
    EXPECT_FALSE(GameConfig::EnableUMPushAndroid());
    EXPECT_EQ(*GameConfig::FrontEndServerUrl, "http://front.example:81/TarvexFrontEnd.php?");

    EXPECT_EQ(GameConfig::GetChannelId(), "DOVEVI");
    // An id from the plugin takes precedence over the name of the build target.
    GameConfig::PluginChannelId = "amigo-7";
    EXPECT_EQ(GameConfig::GetChannelId(), "amigo-7");

    GameConfig::AssetBundleVersion = 12;
    EXPECT_EQ(GameConfig::DisplayVersionNumber(), "V 4.1.7689.12D");
}

TEST(GameConfig, KnowsWhatABuildWithoutEntriesIs)
{
    // The settings are shared by the whole process, so entries from another test are wiped before
    // the defaults are read.
    settings() = Settings();
    EXPECT_EQ(GameConfig::GameBuildTarget, Target::VESKAL_DEFAULT);
    EXPECT_TRUE(GameConfig::EnableOnlineMode);
    EXPECT_TRUE(GameConfig::EnableAssetBundleMode);
}

TEST(GameConfig, RefusesAStoreThatDoesNotExist)
{
    settings().set("build_target", "XIAOMAI");
    // Setting a wrong name does no harm yet; the exception comes when the target is read.
    EXPECT_THROW(*GameConfig::GameBuildTarget, std::runtime_error);
}

TEST(GameConfig, SpeaksTheLanguageOfTheMachine)
{
    // The region decides between the two Chinese scripts, and an ending such as ".UTF-8" does not
    // matter. Everything else, the empty name included, falls back to English.
    const std::pair<const char*, const char*> locales[] = {
        {"zh_CN.UTF-8", "CHS"}, {"zh_SG", "CHS"}, {"zh_TW.UTF-8", "CHT"}, {"zh_HK", "CHT"}, {"de_DE.UTF-8", "ENG"},
        {"C", "ENG"},           {"", "ENG"}};
    for (const auto& [locale, language] : locales)
        EXPECT_EQ(nameOf(GameConfig::LanguageOf(locale)), language) << locale;
}

TEST(GameConfig, LeavesAPlaceForTheAddressOfTheBundles)
{
    MemoryDevice phone;
    const std::vector<std::string>& urls = GameConfig::AssetBundleUrls();
    ASSERT_EQ(urls.size(), 2u);
    EXPECT_TRUE(urls[0].starts_with("file:///")) << urls[0];
    EXPECT_TRUE(urls[0].ends_with("/AssetBundle/")) << urls[0];
    // The second place stays empty until an address is known, and it is the one that
    // masterAssetBundleUrl() points to.
    EXPECT_EQ(urls[1], "");
    EXPECT_EQ(GameConfig::masterAssetBundleUrl(), 1);
    EXPECT_EQ(GameConfig::ExternalAssetBundleUrl("http://cdn/{0}/7/"), "http://cdn/Android/7/");
}

TEST(GameConfig, KnowsTheRules)
{
    struct Case {
        int (*rule)(int);
        std::vector<std::pair<int, int>> answers;
    };
    // Each pair is a question and its answer, chosen around the steps and beyond both ends. For
    // the team size, levels 9 and 10 give 1 and 2, which fits level / 5, and level 200 stops at
    // 12. The strike experience rounds down: -7 gives -4, where -7 / 2 in C++ would give -3.
    const Case cases[] = {
        {GameConfig::GetPlayerTitleRank, {{-5, 0}, {199, 0}, {200, 1}, {205029, 17}, {205030, 18}, {999999, 18}}},
        {GameConfig::GetPlayerNextRankExp, {{-9, 0}, {0, 200}, {17, 205030}, {18, 205030}, {40, 205030}}},
        {GameConfig::GetGuildEventStageReviveCost, {{0, 25000}, {1, 50}, {2, 100}, {3, 150}, {4, 200}, {5, 200}}},
        {GameConfig::GetPvpLevelTeamUnitCount, {{0, 1}, {9, 1}, {10, 2}, {14, 2}, {60, 12}, {200, 12}}},
        {GameConfig::GetEventEnergyCost, {{-1, 50}, {0, 50}, {1, 100}, {9, 900}, {50, 1000}}},
        {GameConfig::GetRankMissionCount, {{4, 3}, {5, 6}, {10, 9}, {13, 9}, {14, 12}}},
        {GameConfig::GetRedPocketEventCount, {{-1, 2}, {1, 3}, {2, 5}, {20, 10}}},
        {GameConfig::GetShipItemExp, {{3103, 0}, {3104, 100}, {3107, 5000}}},
        {GameConfig::GetExpeditionStrikeExp, {{7, 3}, {-7, -4}}},
    };
    // The address of the row minus the start of the table is its index, so a failure names the
    // rule by its place.
    for (const Case& one : cases)
        for (auto [asked, answer] : one.answers)
            EXPECT_EQ(one.rule(asked), answer) << "case " << &one - cases << " of " << asked;

    EXPECT_EQ(GameConfig::GetGemItemIdByType(6, 0), 0);
    EXPECT_EQ(GameConfig::GetGemItemIdByType(0, 5), 3116);
    EXPECT_EQ(GameConfig::GetExpeditionBattleBonusChance(90, 100), 40);
    // Numbers this large times 100 no longer fit into 32 bits, and the answer must still be right.
    // The zero in the next check must give 100 as well.
    EXPECT_EQ(GameConfig::GetExpeditionBattleBonusChance(50'000'000, 50'000'001), 50);
    EXPECT_EQ(GameConfig::GetExpeditionBattleBonusChance(1, 0), 100);
    EXPECT_EQ(GameConfig::GetExpeditionMissionCount(28, 10), 5);
    EXPECT_EQ(GameConfig::GetExpeditionMissionCount(27, 2), 3);
    EXPECT_EQ(GameConfig::GetPilotSkillMaxLevel(TarvexRareEnum::MAX), 1);
    EXPECT_EQ(GameConfig::GetPilotSkillPointExchangeCount(3, CharacterPanelType::Pilot), 5);
    EXPECT_EQ(GameConfig::GetPilotSkillPointExchangeCount(7, CharacterPanelType::Tarvex), 0);
}
