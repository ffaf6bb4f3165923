#include "newcomer_test.h"

#include "game/battle/stage/enemy_spawner.h"

namespace {
class FirstFight : public NewcomerTest {
protected:
    void begin()
    {
        signIn();
        ASSERT_TRUE(opens("Tarvex_StoryBattleScene"));
        ASSERT_TRUE(waitFor([] { return BattleManager::I()->m_GameState == BattleState::RUNNING; }, 30));
    }
};
}

TEST_F(FirstFight, TeachesEachControlWhenItIsNeeded)
{
    begin();
    ASSERT_TRUE(hears(1));
    savePicture("lesson_fight_1");
    goOn(1);
    goOn(2);
    hears(3);
    savePicture("lesson_fight_2");
    player.drag("Controls/Stick", {60, 60}, 20);
    engine.run(0.5);
    hears(4);
    savePicture("lesson_fight_3");
    player.hold("Controls/Attack", 10);
    GameConfigManager::I()->EnableAIPlay = 1;
    hears(5, 30);
    savePicture("lesson_fight_4");
    player.hold("Controls/Skill1", 10);
    hears(38, 30);
    savePicture("lesson_fight_5");
    player.hold("Controls/Dash", 10);
    hears(54, 60);
    savePicture("lesson_fight_6");
    goOn(54);
    for (int i = 0; i < 7; ++i) {
        engine.run(1.5);
        savePicture("film_" + std::to_string(i));
    }
    goOn(55);
    savePicture("lesson_fight_7");
    goOn(56);
    for (int i = 7; i < 12; ++i) savePicture("film_" + std::to_string(i));
    goOn(57);
    goOn(58);
    savePicture("lesson_fight_8");
    hears(59, 30);
    savePicture("lesson_fight_9");
    goOn(59);
    hears(7);
    savePicture("lesson_fight_10");
    follow(7, "Leave");
    EXPECT_FALSE(UITutorSystem::InTutorMode);
    ASSERT_TRUE(opens("Tarvex_MainScene"));
    waitForHub();
    engine.run(3);
    savePicture("lesson_home");
}
