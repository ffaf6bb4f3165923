#include "engine/object/component.h"
#include "engine/object/scene_object.h"
#include "engine/ui/label.h"
#include "game/account/roster/net_unit_info.h"
#include "game/account/runtime_data_manager.h"
#include "game/battle/modes/battle_manager.h"
#include "game/core/text/say.h"
#include "game/tables/stages/stage_info.h"
#include "texts/UILabelText.h"
#include "texts/UIText.h"

// What helps after a defeat. A team that was too weak is told so, and one that still stands that its time was up.
class LossAdvice : public Component {
protected:
    void enabled() override;

private:
    DESCRIBED(LossAdvice, Component)
};

DESCRIBE(LossAdvice) {}

void LossAdvice::enabled()
{
    const int advised = state().battleStageInfo ? state().battleStageInfo->recommandBattlePoint : 0;
    int own = 0; // where all three fight at once, the game leads the other two
    for (const auto* units : {&state().battleUnitArray, &state().battleAIUnitArray})
        for (const auto& [name, unit, pilot] : *units) own += unit ? unit->GetBattlePoint(pilot.get()) : 0;
    const BattleManager* battle = BattleManager::I();
    object().get<UILabel>()->setText(
        (battle && battle->isPastLimit() ? say(UILabelText::TIME_IS_UP) + "\n" : "") +
        (own < advised ? say(UIText::TOO_LITTLE_POWER, advised, own) : say(UILabelText::WHAT_HELPS)));
}
