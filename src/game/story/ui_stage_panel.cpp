/*
 * Turns the pages of the story map and decides which one to open with. The page and the mode live
 * in state(), the page as chapter number minus one; m_LastProgressChapter holds the furthest open
 * page as last calculated. SwitchToNormalMode and SwitchToHardMode have it calculated again,
 * because day and night progress differ and NextChapter takes it as its limit. ReloadDisplay draws
 * the page and mode that are stored.
 */
#include "game/story/ui_stage_panel.h"

#include "engine/ui/toggle.h"
#include "game/account/battles/event_stage_data.h"
#include "game/account/battles/stage_plays.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/server_clock.h"
#include "game/core/text/text_res_lang.h"
#include "game/story/ui_stage_chapter_panel.h"
#include "game/story/ui_stage_ready_panel.h"
#include "game/story/ui_stage_star_reward.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/parts.h"
#include "texts/PopupText.h"

DESCRIBE(UIStagePanel)
{
    FIELDS(m_ChapterObj, m_StageReadyPanel, m_PrevChapterBtn, m_NextChapterBtn, m_NormalModeBtn, m_HardModeBtn,
           m_StarBox, m_ExpeditionRedPoint, OpenChallengePanelEvent);
    OPERATIONS(ChooseMode, LeaveLockedNight, ShowPageByStageID, PrevChapter, NextChapter, SwitchToNormalMode,
               SwitchToHardMode, ShowStage, OnChallengeBtnPressed, OnExpeditionPanelPress);
}

static const std::vector<Ref<ChapterInfo>>& chapters() { return StaticResManager::GetInfoList<ChapterInfo>(); }
static const std::string& chapterName(int number) { return TextResLang::get(TextResGroupEnum::Chapter, number); }
static void refuse(const std::string& reason) { popups().Confirm(say(PopupText::NOT_YET, reason)); }

static const ChapterInfo::ChapterModeGroup* modeOf(const ChapterInfo& chapter, int hardMode)
{
    for (const ChapterInfo::ChapterModeGroup& mode : chapter.stageModeArray)
        if (mode.hardMode == hardMode) return &mode;
    return nullptr;
}

// ---- coming

void UIStagePanel::enabled()
{
    ShowMode();
    const bool goesOn = paramOf(m_TransitionParam) == "NextStage"; // out of a battle
    // Cleared once read, so the next opening isn't taken for a return from battle.
    m_TransitionParam = nullptr;
    if (goesOn || state().showingIndex < 0) return ShowProgressChapter();
    CalculateLastChapter();
    ReloadDisplay();
}

void UIStagePanel::ChooseMode(int stageId)
{
    const StageInfo* stage = StaticResManager::GetInfoByID<StageInfo>(stageId);
    state().showingHardMode = stage ? stage->hardMode : 0;
    // -1 makes enabled() open the furthest chapter instead of a remembered page.
    if (!stage) state().showingIndex = -1;
}

void UIStagePanel::LeaveLockedNight()
{
    const size_t index = size_t(state().showingIndex);
    if (state().showingHardMode < 1 || index >= chapters().size()) return;
    const ChapterInfo::ChapterModeGroup* night = modeOf(*chapters()[index], 1);
    if (!night) return;
    // The first night stage not yet won, in the order of the list. If all are won, the night
    // stays.
    const auto next = std::ranges::find_if(
        night->stageInfoArray, [](const Ref<StageInfo>& stage) { return !account().IsStageWon(stage->stageId); });
    if (next != night->stageInfoArray.end() && waitsForDay(**next)) ChooseMode(0);
}

// Quietly, because the switch methods call this themselves and a reported change would run them
// again.
void UIStagePanel::ShowMode() { (state().showingHardMode >= 1 ? m_HardModeBtn : m_NormalModeBtn)->setOnQuietly(true); }

// ---- how far the player has come

StageInfo* UIStagePanel::CalculateLastChapter()
{
    // Finds the highest chapter with an open stage, whatever the order of the list, and returns
    // the first open stage in it. With stages open in chapters 1 to 3, m_LastProgressChapter
    // becomes 2. If nothing is open it keeps its value.
    StageInfo* last = nullptr;
    for (const Ref<ChapterInfo>& chapter : chapters()) {
        const ChapterInfo::ChapterModeGroup* mode = chapter ? modeOf(*chapter, state().showingHardMode) : nullptr;
        if (!mode) continue;
        for (const Ref<StageInfo>& stage : mode->stageInfoArray) {
            if (!stage || (last && last->chapterNameId >= chapter->chapterNameId)) continue;
            if (account().IsStageRequirementPass(*stage) <= 0) continue;
            last = stage.get();
            m_LastProgressChapter = last->chapterNameId - 1;
        }
    }
    return last;
}

void UIStagePanel::ShowProgressChapter()
{
    StageInfo* stage = CalculateLastChapter();
    // No night stage is open yet: fall back to day and calculate again, so that the page, the
    // limit and the chapter named in the message all belong to the day.
    if (!stage && state().showingHardMode >= 1) {
        state().showingHardMode = 0;
        ShowMode();
        stage = CalculateLastChapter();
        refuse(chapterName(m_LastProgressChapter + 1));
    }
    if (!stage) return;
    state().showingIndex = stage->chapterNameId - 1;
    ReloadDisplay();
}

// ---- what is shown

void UIStagePanel::ReloadDisplay()
{
    CheckExpeditionRedPoint();
    const int count = int(chapters().size()), index = std::max(0, state().showingIndex);
    const bool isThere = index < count;
    show(m_PrevChapterBtn, isThere && index > 0);
    show(m_NextChapterBtn, isThere && index < count - 1);
    show(m_StarBox, isThere);
    show(m_ChapterObj, isThere);
    const ChapterInfo* chapter = isThere ? chapters()[size_t(index)].get() : nullptr;
    // A chapter with a single mode can't be shown by night. The mode is corrected before the map
    // and the star box read it.
    if (!chapter || chapter->stageModeArray.size() <= 1) {
        state().showingHardMode = 0;
        ShowMode();
    }
    if (!chapter) return;
    m_ChapterObj->SetByChapterInfo(chapter, state().showingHardMode);
    m_StarBox->SetInfo(chapter->chapterId, state().showingHardMode);
}

void UIStagePanel::CheckExpeditionRedPoint()
{
    const auto& trips = account().expeditionHistoryGroup.GetNetObjectList();
    show(m_ExpeditionRedPoint,
         std::any_of(trips.begin(), trips.end(), [](const std::shared_ptr<NetExpeditionInfo>& trip) {
             // A trip counts when it is still marked as out but its arrival time has come.
             return trip->Progress == NetExpeditionInfo::OUT && dateOrPast(trip->ArriveTime) <= serverTime();
         }));
}

void UIStagePanel::ShowPageByStageID(int id)
{
    const StageInfo* stage = StaticResManager::GetInfoByID<StageInfo>(id);
    if (!stage) return;
    state().showingIndex = stage->chapterNameId - 1;
    ReloadDisplay();
}

// ---- turning pages

void UIStagePanel::PrevChapter()
{
    state().showingIndex = std::max(0, state().showingIndex - 1);
    ReloadDisplay();
}

void UIStagePanel::NextChapter()
{
    const int index = std::max(0, state().showingIndex), hardMode = state().showingHardMode;
    // Below the limit this is one step: page 2 with limit 4 goes to 3. A page beyond the limit,
    // say 6, comes back to 4.
    if (index != m_LastProgressChapter) {
        state().showingIndex = std::min(m_LastProgressChapter, index + 1);
        return ReloadDisplay();
    }
    // At the limit no page is turned; the rest only picks the reason to give, the first that
    // applies.
    if (const ChapterInfo* next =
            StaticResManager::GetInfoByID<ChapterInfo>(ChapterInfoRes::FIRST_CHAPTER_ID + index + 1)) {
        if (size_t(hardMode) >= next->stageModeArray.size()) return refuse(say(PopupText::NO_NIGHT_HERE));
        const ChapterInfo::ChapterModeGroup* mode = modeOf(*next, hardMode);
        const StageInfo* first = mode && !mode->stageInfoArray.empty() ? mode->stageInfoArray.front().get() : nullptr;
        if (first && player().Level < first->reqKingLevel)
            return refuse(say(PopupText::OPENS_AT_LEVEL, first->reqKingLevel));
        const StageInfo* before = first ? StaticResManager::GetInfoByID<StageInfo>(first->reqStageId) : nullptr;
        // A night that waits for the day falls through to the last message instead. With limit 4
        // that names chapter 6 by night and chapter 5 by day.
        if (hardMode >= 1 && before && !waitsForDay(*first))
            return refuse(say(PopupText::FINISH_CHAPTER, before->DisplayName()));
    }
    // The next chapter by night opens once the same chapter is finished by day, and the one before it by night.
    refuse(say(PopupText::FINISH_CHAPTER, chapterName(m_LastProgressChapter + (hardMode >= 1 ? 2 : 1))));
}

void UIStagePanel::SwitchToNormalMode(bool on)
{
    if (!on) return;
    state().showingHardMode = 0;
    ShowMode();
    ShowProgressChapter();
}

void UIStagePanel::SwitchToHardMode(bool on)
{
    if (!on) return;
    state().showingHardMode = 1;
    ShowMode();
    ShowProgressChapter();
}

// ---- ways on

void UIStagePanel::ShowStage()
{
    // The panel to open is the fade panel that holds the ready panel, not the ready panel itself.
    UIMiddlePanel::Instance()->ShowPanel(m_StageReadyPanel->object().getAbove<UIFadePanel>());
}

void UIStagePanel::OnExpeditionPanelPress(Ref<UIFadePanel> panel)
{
    if (panel) UIMiddlePanel::Instance()->ShowPanel(panel.get());
}

void UIStagePanel::OnChallengeBtnPressed()
{
    constexpr int CHALLENGE_PAGE = 3;
    if (isChallengeOpen())
        (*OpenChallengePanelEvent)(CHALLENGE_PAGE);
    else
        popups().Confirm(say(PopupText::CHALLENGE_SOON));
}
