/*
 * Opens the loading scene, first leaving the wanted panel and argument in a static parameter; an
 * empty panel name leaves that parameter untouched.
 */
#include "game/battle/hud/battle_return.h"

#include "engine/scene/scenes.h"
#include "game/core/config/scene_names.h"
#include "game/ui/framework/ui_transition_manager.h"

void leaveBattleFor(const std::string& panel, const std::string& argument)
{
    if (!panel.empty())
        UITransitionManager::m_TransitionParam = std::make_shared<TransitionParamString>(panel, argument);
    Scenes::current().open(SceneNames::Loading);
}
