#include "game/battle/hud/ui_losing_panel.h"

#include "engine/object/scene_object.h"
#include "game/account/runtime_data_manager.h"
#include "game/battle/modes/battle_manager.h"
#include "game/tables/stages/stage_info.h"

DESCRIBE(UILosingPanel) {}

void UILosingPanel::created()
{
    BattleManager* battle = BattleManager::I();
    if (battle && state().battleStageType() != StageType::Tutorial)
        battle->battleLoseEvent.add(this, &UILosingPanel::ShowPanel);
    object().setOn(false);
}

void UILosingPanel::ShowPanel() { object().setOn(true); }
