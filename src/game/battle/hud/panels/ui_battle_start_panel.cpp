/*
 * Holds back the start of a battle while a banner with its names is on screen. The event before
 * the start suspends the battle, and two delayed calls follow: DelayStart() fills and shows the
 * banner, FinishDisplay() resumes the battle and hides it. Suspending and resuming both pass this
 * panel, and each suspension relies on the chain reaching its end.
 */
#include "engine/object/component.h"
#include "game/account/runtime_data_manager.h"
#include "game/battle/modes/battle_manager.h"
#include "game/core/text/say.h"
#include "game/core/text/text_res_lang.h"
#include "game/tables/stages/battle_kind.h"
#include "game/tables/units/unit_info.h"
#include "game/ui/widgets/parts.h"

class UILabel;

// Shows the names of place and stage. The battle starts when they are gone. Lessons begin without them.
class UIBattleStartPanel : public Component {
protected:
    void started() override;

private:
    void onBattleStart();
    void DelayStart();
    void FinishDisplay();

    Ref<UILabel> m_PlaceName, m_StageName;

    DESCRIBED(UIBattleStartPanel, Component)
};

DESCRIBE(UIBattleStartPanel) { OPTIONAL_FIELDS(m_PlaceName, m_StageName); }

// Together they hold the battle for about 2.5 seconds.
static constexpr double WAIT_SECONDS = 0.3, BANNER_SECONDS = 2.2;

void UIBattleStartPanel::started()
{
    object().setOn(false);
    BattleManager* battle = BattleManager::I();
    if (battle && !state().battleKind().isLesson)
        battle->battleBeforeStartEvent.add(this, &UIBattleStartPanel::onBattleStart);
}

void UIBattleStartPanel::onBattleStart()
{
    BattleManager::I()->SuspendBattleStart(this);
    // If the event comes again, a FinishDisplay() left from the earlier round would end the new
    // banner too soon.
    cancelAllCalls();
    callLater(&UIBattleStartPanel::DelayStart, WAIT_SECONDS);
}

// Only stages of the story have a number. Others are named after their kind, where players fight together, or after
// their boss.
static std::string nameOf(const StageInfo& stage)
{
    // Tested first, so a stage fought in a room gets its kind's title even if it has a chapter or
    // a boss.
    if (const BattleKind& kind = kindOf(stage.stageType); kind.isFoughtInRoom) return say(kind.title);
    const bool isNamed = stage.chapterNameId > 0 || stage.stageType == StageType::CharShardStage;
    // A stage with chapterNameId 0 that is no CharShardStage takes its boss's name, or its own if
    // it has no boss.
    return isNamed || !stage.bossModelInfo ? stage.DisplayName() : stage.bossModelInfo->DisplayName();
}

void UIBattleStartPanel::DelayStart()
{
    // Without a stage the labels keep their text, but the banner still runs, as the battle waits
    // for FinishDisplay().
    if (const StageInfo* stage = state().battleStageInfo.get()) {
        write(m_StageName, nameOf(*stage));
        write(m_PlaceName, stage->stageType == StageType::Normal
                               ? TextResLang::get(TextResGroupEnum::Chapter, stage->chapterNameId)
                               : "");
    }
    object().setOn(true);
    callLater(&UIBattleStartPanel::FinishDisplay, BANNER_SECONDS);
}

void UIBattleStartPanel::FinishDisplay()
{
    BattleManager::I()->ResumeBattleStart(this);
    object().setOn(false);
}
