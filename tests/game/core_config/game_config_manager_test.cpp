/*
 * Checks the settings that a player keeps on his device. The manager reads them from the
 * preferences when it is made and writes each assignment back, so its values outlive the scene
 * object that carries it. Whatever a test puts into `kept` must be there before the first I().
 */
#include "game/core/config/game_config_manager.h"

#include "engine/app/engine.h"

#include <gtest/gtest.h>

struct LocalSettings : testing::Test {
    Engine engine;
    Preferences& kept = device().preferences;
};

TEST_F(LocalSettings, AreReadOnceAndWrittenAtEachAssignment)
{
    // Halves go to the even neighbour: 0.5 becomes 0 and 1.5 becomes 2. A text in place of a
    // number gives the default, and 3e9, beyond the 2147483647 of an int, gives 0.
    kept.set("BattleAIMode", 0.5f);
    kept.set("TeamShipID", 1.5f);
    kept.set("SavedRankTitle", "seven");
    kept.set("ChallengeTeamShipId", 3e9f);
    Ref<GameConfigManager> settings = GameConfigManager::I();
    EXPECT_EQ(settings->EnableAIPlay, 0);
    EXPECT_EQ(settings->TeamShipId, 2);
    EXPECT_EQ(settings->SavedRankTitle, -1);
    EXPECT_EQ(settings->ChallengeShipId, 0);
    EXPECT_TRUE(settings->EnableSkillSlowMotion);
    EXPECT_EQ(kept.number("BattleSkillZoom", -1), -1);

    int told = 0;
    // Adds what is already stored when the event comes. A sum of 2 shows that writing comes before
    // telling, and that assigning the same value tells again.
    settings->EnableSkillSlowMotion.editEvent.add([&] { told += int(kept.number("BattleSkillZoom")); });
    settings->EnableSkillSlowMotion = true;
    settings->EnableSkillSlowMotion = true;
    EXPECT_EQ(told, 2);
    settings->LoginServerId = "s7";
    EXPECT_EQ(kept.text("LoginServerId"), "s7");
}

TEST_F(LocalSettings, EndWithTheirSceneAndComeBack)
{
    EXPECT_FALSE(GameConfigManager::IsValid());
    Ref<GameConfigManager> first = GameConfigManager::I();
    first->EnableBGM = 0.25f;
    // A second manager does not take the place of the first one.
    auto& second = SceneObject::make("another").add<GameConfigManager>();
    EXPECT_TRUE(first->CheckInstance());
    EXPECT_FALSE(second.CheckInstance());

    first->object().destroy();
    // The object is gone only after a step; the next I() makes a new one, which reads 0.25 back.
    engine.step(0);
    EXPECT_FALSE(GameConfigManager::IsValid());
    EXPECT_EQ(GameConfigManager::I()->EnableBGM, 0.25f);
}

TEST_F(LocalSettings, KeepTeams)
{
    // "#" parts the members and ":" their numbers. An entry without ":" is skipped, letters count
    // as 0, and a third number is ignored.
    const std::pair<const char*, std::vector<std::pair<int, int>>> teams[] = {
        {"101:5#102:0", {{101, 5}, {102, 0}}}, {"7", {}}, {"", {}}, {"a:b", {{0, 0}}}, {"1:2:3#", {{1, 2}}},
    };
    Ref<GameConfigManager> settings = GameConfigManager::I();
    for (const auto& [text, members] : teams) {
        settings->ServerBossTeamStr = text;
        std::vector<std::pair<int, int>> read;
        for (const UnitPilotObj& member : settings->GetSavedTeamList(SavedTeamType::SeverBossTeam))
            read.emplace_back(member.tarvexId, member.pilotId);
        EXPECT_EQ(read, members) << text;
    }

    settings->SaveTeam({{101, 5}, {102, 0}}, SavedTeamType::FactionWarTeam);
    EXPECT_EQ(kept.text("FactionWarTeam"), "101:5#102:0");
    settings->SaveTeam({}, SavedTeamType::FactionWarTeam);
    // An empty team is stored as an empty text. Were the entry missing, "none" would come back.
    EXPECT_EQ(kept.text("FactionWarTeam", "none"), "");
    settings->SaveTeam({{1, 2}}, SavedTeamType::ExpeditionAttackTeam);
    EXPECT_TRUE(settings->GetSavedTeamList(SavedTeamType::ExpeditionAttackTeam).empty());
}
