#include "engine/ui/label.h"
#include "game/account/runtime_data_manager.h"
#include "game/core/text/say.h"
#include "game/tables/stages/battle_kind.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"
#include "game/ui/widgets/parts.h"
#include "texts/UILabelText.h"

#include <algorithm>

// After the last stage of the story, by day or by night, the map has nothing new to show.
static bool isEndOfRoad()
{
    const auto& chapters = StaticResManager::GetInfoList<ChapterInfo>();
    return !chapters.empty() && std::ranges::any_of(chapters.back()->stageModeArray, [](const auto& mode) {
        return !mode.stageInfoArray.empty() && mode.stageInfoArray.back() == state().battleStageInfo;
    });
}

// The last wave of the Fortress.
static bool isTopOfFortress()
{
    const Ref<StageInfo> stage = state().battleStageInfo;
    if (!stage || stage->stageType != StageType::FortressStage) return false;
    const auto* next = StaticResManager::GetInfoByID<StageInfo>(stage->stageId + 1);
    return !next || next->stageType != StageType::FortressStage;
}

// The ways out of a victory. Where no stage follows this one, both lead to the same page: one button is left, which
// says so.
class WayOn : public Component {
protected:
    void started() override // as soon as it is seen
    {
        if (isEndOfRoad()) write(m_NextText, say(UILabelText::TO_STAGES));
        if (state().battleKind().leadsOn && !isTopOfFortress()) return;
        show(m_Leave, false);
        write(m_NextText, say(UILabelText::BACK));
    }

private:
    Ref<SceneObject> m_Leave;
    Ref<UILabel> m_NextText;

    DESCRIBED(WayOn, Component)
};
DESCRIBE(WayOn) { FIELDS(m_Leave, m_NextText); }
