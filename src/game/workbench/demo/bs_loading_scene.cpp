/*
 * Loads the map in the background to replace the current scene, lets it become active once its
 * progress reaches 0.9, and then requests the demo scene.
 */
#include "engine/object/component.h"
#include "engine/scene/scenes.h"
#include "game/workbench/demo/bs_battle_manager.h"

// Leads into the turn-based battle: first its map, then all that fights there.
class BSLoadingScene : public Component {
protected:
    void started() override { start(Load()); }

private:
    static Task Load()
    {
        SceneRequest map =
            Scenes::current().open(BSBattleManager::MAP_SCENE, Scenes::Mode::REPLACE, Scenes::Timing::BACKGROUND);
        map.allowActivation(false);
        while (map.progress() < 0.9f) co_await nextFrame();
        map.allowActivation(true);
        // Added rather than replacing, because the battle needs the map to stay open.
        Scenes::current().open(BSBattleManager::DEMO_SCENE, Scenes::Mode::ADD);
    }

    DESCRIBED(BSLoadingScene, Component)
};
DESCRIBE(BSLoadingScene) {}
