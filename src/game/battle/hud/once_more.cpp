#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "game/account/battles/stage_plays.h"
#include "game/account/runtime_data_manager.h"
#include "game/core/config/game_config.h"
#include "game/core/text/say.h"
#include "game/tables/stages/battle_kind.h"
#include "game/ui/framework/night_stage.h"
#include "texts/UIText.h"

// Beside the button for the same fight again: promises none on a day on which there is none left.
class OnceMore : public Component {
protected:
    void started() override // as soon as it is seen
    {
        const Ref<StageInfo> stage = state().battleStageInfo;
        if (!GameConfig::EnableOnlineMode || !stage) return;
        // Its page sells another try, and "back" leads there, too.
        if (kindOf(stage->stageType).again == BattleKind::Again::NEVER) return object().setOn(false);
        if (!isSpentToday(*stage) && !NightStage::isSpent(*stage)) return;
        object().get<UIButton>()->setInteractable(false);
        object().getFirstBelow<UILabel>()->setText(say(UIText::BACK_TOMORROW));
    }

    DESCRIBED(OnceMore, Component)
};
DESCRIBE(OnceMore) {}
