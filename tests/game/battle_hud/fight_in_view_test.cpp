/*
 * Plays one battle of the story from the boss's entrance to the loading scene that follows the
 * victory, and keeps a picture at each high point. The steps build on each other: the warning has
 * to come and go before the machine is left to fight by itself, the cut-in needs the running
 * fight, and the result panels need the death of the enemies. Waiting is done by looking for a
 * panel or a clock scale, with a limit in seconds.
 */
#include "game/battle/battle_course.h"
#include "keep_picture.h"

#include "engine/input/input.h"
#include "engine/render/drawing.h"
#include "engine/render/graphics.h"
#include "game/battle/hud/ui_battle_first_clear_gift_panel.h"
#include "game/battle/hud/ui_boss_warning.h"
#include "game/battle/hud/ui_skill_cutin_panel.h"
#include "game/battle/hud/ui_winning_panel.h"
#include "game/battle/units/attributes/char_attrib_cpn.h"

// The story's own scene from the first boss to the stars; its moments are left as pictures in build/pictures.
class FightInView : public WithGameServer<BattleCourse> {
protected:
    // The graphics are made for the first picture and kept for the later ones. Drawing is on for a
    // single step, so the long stretches between pictures need not be drawn.
    void save(const std::string& name)
    {
        if (!graphics) graphics = Graphics::offscreen(1280, 720);
        Drawing::setSwitchedOn(true);
        engine.step(1.0 / 60);
        keepPicture(name);
        Drawing::setSwitchedOn(false);
    }
    // The first panel of this kind decides. One that is hidden or does not exist counts as not
    // shown.
    template<class Panel>
    static bool isShown()
    {
        for (SceneObject* root : World::current().roots())
            if (Panel* panel = root->getFirstBelow<Panel>()) return panel->object().isActive();
        return false;
    }

    std::unique_ptr<Graphics> graphics;
};

TEST_F(FightInView, FromTheBossToTheStars)
{
    beginStage();
    // The machine does not act by itself while the boss is introduced.
    GameConfigManager::I()->EnableAIPlay = 0;
    BattleManager& battle =
        openBattle("Tarvex_StoryBattleScene", STUBBORN, 1, EnemyDieEventEnum::VICTORY, NPCType::Boss);
    ASSERT_TRUE(reaches(BattleState::RUNNING));
    EXPECT_TRUE(waitFor([] { return isShown<UIBossWarning>(); }, 30));
    engine.run(0.5);
    save("fight_warning");
    // The clock stands still from the close-up on, but engine.run() still carries the close-up
    // forward.
    EXPECT_TRUE(waitFor([] { return clocks().scale() == 0; }, 5));
    engine.run(0.9);
    save("fight_boss");
    EXPECT_TRUE(waitFor([] { return !isShown<UIBossWarning>(); }, 10));
    GameConfigManager::I()->EnableAIPlay = 1;
    engine.run(5);
    save("fight");

    // Holds the key for a tenth of a second, lets it go for another, and tells the state that came
    // of it.
    const auto press = [&](const char* key) {
        for (const bool down : {true, false}) {
            input().pressKey(key, down);
            engine.run(0.1);
        }
        return battle.m_GameState;
    };
    for (const char* goesOn : {"PadStart", "PadB", "Escape"}) {
        EXPECT_EQ(press("PadStart"), BattleState::PAUSED);
        EXPECT_EQ(press(goesOn), BattleState::RUNNING) << goesOn;
    }

    SkillInfo* skill = member(0).charInfo()->skillAttacks[0].get();
    // The skill is made dear enough for a cut-in, only for this one event. Its entry belongs to
    // the tables, so the true cost is put back at once.
    const int cost = std::exchange(skill->levelInfoArray[0].spCost, UISkillCutinPanel::COSTLY);
    battle.m_ControlUnit->get<CharAttribCPN>()->skillUsedEvent(skill, 1);
    skill->levelInfoArray[0].spCost = cost;
    engine.run(0.9);
    save("fight_cutin");
    EXPECT_TRUE(waitFor([] { return !isShown<UISkillCutinPanel>(); }, 10));

    // Goes through a copy, since a kill can change the list of the living.
    for (const Ref<Unit>& unit : std::vector(Unit::livingUnits()))
        if (unit->SideId() == Unit::HOSTILE_SIDEID) kill(*unit);
    ASSERT_TRUE(reaches(BattleState::WINNING, 20));
    EXPECT_TRUE(waitFor([] { return isShown<UIBattleFirstClearGiftPanel>() || isShown<UIWinningPanel>(); }, 20));
    // The gift lies before the result and has to be taken first. Without one the result comes
    // directly.
    if (isShown<UIBattleFirstClearGiftPanel>()) player.tap("Gift/Take");
    engine.run(2);
    EXPECT_TRUE(sees(std::to_string(state->battleRecord->rewardCash)));
    for (const ResourceData& reward : state->battleRecord->rewardData)
        EXPECT_TRUE(sees(reward.GetDisplayName())) << reward.ResourceId;
    save("fight_won");
    player.tap("Won/Next");
    EXPECT_TRUE(waitFor([] { return Scenes::current().isOpen("Tarvex_LoadingScene"); }));
}
