/*
 * Lays the stages of a chapter out on one of several maps of positions. SetByChapterInfo picks the
 * list of stages for day or night and the map that goes with it, and SetupPanel gives each
 * position a button, with or without a stage. Buttons are copied from the prefab once and used
 * again for later chapters; those beyond the present map are hidden, not destroyed.
 */
#include "game/story/ui_stage_chapter_panel.h"

#include "engine/object/scene_object.h"
#include "game/core/text/text_res_lang.h"
#include "game/story/chapter_picture.h"
#include "game/story/ui_stage_btn.h"
#include "game/tables/stages/stage_info.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/parts.h"

DESCRIBE_AS(UIStageChapterPanel::StageIconPos, "UIStageChapterPanel.StageIconPos", __COUNTER__) { FIELDS(IconPos); }
DESCRIBE(UIStageChapterPanel)
{
    FIELDS(m_StageName, m_StageName_Hand, m_NormalTitle, m_HandTitle, m_StageBtnPrefab, m_MissionIcons, m_IconPos,
           m_Place, ShowStageDetailPanel);
}

int UIStageChapterPanel::ChapterNameId() const { return m_ChapterInfo ? m_ChapterInfo->chapterNameId : 0; }

void UIStageChapterPanel::SetByChapterInfo(const ChapterInfo* chapter, int hardMode)
{
    m_ChapterInfo = chapter;
    m_StageInfoList.clear();
    if (!chapter) return SetupPanel(m_IconPos.front().IconPos);
    m_HasHardMode = chapter->stageModeArray.size() > 1;
    const bool isHard = hardMode > 0 && m_HasHardMode;
    write(isHard ? m_StageName_Hand : m_StageName, TextResLang::get(TextResGroupEnum::Chapter, chapter->chapterNameId));

    size_t map = 0;
    if (!chapter->stageModeArray.empty()) {
        // isHard serves as the index, 0 or 1. It is true only with more than one mode, so 1 is
        // within the array.
        const ChapterInfo::ChapterModeGroup& mode = chapter->stageModeArray[isHard];
        m_StageInfoList = mode.stageInfoArray;
        // A map number outside the list falls back to the first map; a negative one turns huge in
        // the cast and fails the test too.
        if (size_t(mode.stageIconPosType) < m_IconPos.size()) map = size_t(mode.stageIconPosType);
    }
    SetupPanel(m_IconPos[map].IconPos);
    m_Place->ShowChapter(chapter->chapterNameId, isHard);
    SwitchDisplayMode(hardMode);
}

void UIStageChapterPanel::SwitchDisplayMode(int hardMode)
{
    const bool isHard = hardMode >= 1 && m_HasHardMode;
    show(m_HandTitle, isHard);
    show(m_NormalTitle, !isHard);
    UIMiddlePanel::SwitchHandBg(isHard);
}

UIStageBtn& UIStageChapterPanel::StageAt(size_t place)
{
    // Grows by one button at a time, so places have to be asked for in rising order, as SetupPanel
    // does.
    if (place == m_StageBtnList.size()) m_StageBtnList.push_back(&SceneObject::copy(*m_StageBtnPrefab, object()));
    return *m_StageBtnList[place];
}

void UIStageChapterPanel::SetupPanel(const std::vector<Vector2>& positions)
{
    // Icons of places that have no stage.
    static constexpr size_t PLACEHOLDERS[] = {3, 1, 4, 0, 4, 1, 2};
    for (size_t i = positions.size(); i < m_StageBtnList.size(); ++i) show(m_StageBtnList[i], false);
    for (size_t i = 0; i < positions.size(); ++i) {
        UIStageBtn& node = StageAt(i);
        node.object().setOn(true);
        // Position, then road, then stage, then refresh: the road is measured from this position,
        // and the refresh reads both the stage and whether it is the last.
        node.object().setLocalPosition(Vector3(positions[i], 0));
        node.SetBtnEvent(ShowStageDetailPanel);
        const bool isLast = i + 1 == positions.size();
        const Vector2 next = isLast ? Vector2(0) : positions[i + 1];
        node.SetNextStagePos(next.x, next.y, isLast);
        StageInfo* stage = i < m_StageInfoList.size() ? m_StageInfoList[i].get() : nullptr;
        const size_t icon = stage                         ? size_t(stage->stageButtonIconType)
                            : i < std::size(PLACEHOLDERS) ? PLACEHOLDERS[i]
                                                          : 0;
        if (icon < m_MissionIcons.size()) node.SetBtnImage(m_MissionIcons[icon]);
        node.setStageInfo(stage);
        node.RefreshDisplay();
    }
}
