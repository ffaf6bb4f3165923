#include "engine/object/component.h"
#include "engine/object/scene_object.h"
#include "game/account/runtime_data_manager.h"
#include "game/battle/modes/battle_manager.h"
#include "game/tables/stages/battle_kind.h"

// Appears after a defeat and offers what to do next. Lessons don't show it.
class UILosingPanel : public Component {
public:
    void ShowPanel();

protected:
    void created() override;

private:
    DESCRIBED(UILosingPanel, Component)
};

DESCRIBE(UILosingPanel) {}

void UILosingPanel::created()
{
    BattleManager* battle = BattleManager::I();
    if (battle && !state().battleKind().isLesson) battle->battleLoseEvent.add(this, &UILosingPanel::ShowPanel);
    object().setOn(false);
}

void UILosingPanel::ShowPanel() { object().setOn(true); }
