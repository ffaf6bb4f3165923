#include "game/battle/hud/ui_losing_panel.h"

#include "engine/object/scene_object.h"
#include "game/account/runtime_data_manager.h"
#include "game/battle/modes/battle_manager.h"
#include "game/tables/stages/battle_kind.h"

DESCRIBE(UILosingPanel) {}

void UILosingPanel::created()
{
    BattleManager* battle = BattleManager::I();
    if (battle && !state().battleKind().isLesson) battle->battleLoseEvent.add(this, &UILosingPanel::ShowPanel);
    object().setOn(false);
}

void UILosingPanel::ShowPanel() { object().setOn(true); }
