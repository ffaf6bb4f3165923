/*
 * Draws the expeditions of one chapter and lets the player turn to other chapters, jump to those
 * with teams out, send a team, or raid. m_Index holds the chapter on the screen. SetupPanel builds
 * the chapter map on first use, so it has to run before the arrows have anything to draw. The
 * slots report back through two callbacks set in created(): one leads to the team page, the other
 * to the same search for targets that a plain raid uses. The list of chapters with teams out
 * serves both for jumping between teams and for the limit on how many may go.
 */
#include "game/story/ui_expedition_panel.h"

#include "engine/text/format.h"
#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/core/config/game_config.h"
#include "game/core/text/text_res_lang.h"
#include "game/story/chapter_picture.h"
#include "game/story/ui_expedition_attack_panel.h"
#include "game/story/ui_expedition_mission_slot.h"
#include "game/story/ui_expedition_team_panel.h"
#include "game/tables/expedition_info.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/tutor_mode.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/parts.h"
#include "texts/PanelTitleText.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

DESCRIBE(UIExpeditionPanel)
{
    FIELDS(m_Place, m_ExpeditionTitleText, m_ExpeditionTeamCount, m_ExpeditionMissionSlots, m_LeftBtn, m_RightBtn,
           m_SelectTeamPanel, m_ExpeditionAttackPanel);
    OPTIONAL_FIELDS(m_CheckLesson);
    OPERATIONS(SetupPanel, OnLeftBtnPress, OnRightBtnPress, OnAttackOtherTeamBtnPress, OnTeamCountInfoBtnPress,
               OnNextTeamBtnPress, OnLastTeamBtnPress);
}

// ---- chapters

static bool isCleared(const ChapterInfo& chapter)
{
    // Only stages easier than hard mode count. A chapter with no such stage passes as cleared,
    // since all_of is true for an empty range.
    return std::ranges::all_of(chapter.stagesEasierThan(ExpeditionInfo::HARD_MODE),
                               [](const StageInfo* stage) { return account().IsStageWon(stage->stageId); });
}

// Gives the last cleared chapter in table order, and 0 if there is none. An uncleared chapter does
// not end the search: with 1 and 3 cleared but not 2, the answer is 3.
static int lastClearedChapter()
{
    int last = 0;
    for (const Ref<ChapterInfo>& chapter : StaticResManager::GetInfoList<ChapterInfo>())
        if (chapter && isCleared(*chapter)) last = chapter->chapterNameId;
    return last;
}

static int teamLimit() { return GameConfig::GetExpeditionMissionCount(player().Level, player().VipLevel); }

// ---- coming

void UIExpeditionPanel::created()
{
    for (const Ref<UIExpeditionMissionSlot>& slot : m_ExpeditionMissionSlots) {
        slot->m_OpenSelectTeamUI = {this, &UIExpeditionPanel::OpenSelectTeamMemberPanel};
        slot->m_OpenRevengePanelFunc = {this, &UIExpeditionPanel::OnRevengeBtnPress};
    }
    // A change in the trips refreshes the list of teams and the count, but does not redraw the
    // slots.
    follow(this, &UIExpeditionPanel::CheckExpeditionTeam, account().expeditionHistoryGroup);
}

void UIExpeditionPanel::enabled()
{
    // What an earlier raid left in the shared state is dropped here, or the next raid could be
    // sent with an old target, team or revenge.
    m_TransitionParam = nullptr;
    state().RevengeExpeditonID = state().SelectExpeditonStrikeTarget = 0;
    state().ExpeditionStrikeUnitList.clear();
    UIMiddlePanel::ShowPanelTitle(true, say(PanelTitleText::EXPEDITION));

    // A negative LastShowChapter means that none is remembered. Zero, from either source, leads to
    // the message below.
    const int chapter = state().LastShowChapter >= 0 ? state().LastShowChapter : lastClearedChapter();
    if (!chapter) {
        for (const Ref<UIExpeditionMissionSlot>& slot : m_ExpeditionMissionSlots) show(slot, false);
        show(m_LeftBtn, false);
        show(m_RightBtn, false);
        // Both answers of the popup get the same handler, so either way the player leaves this
        // empty screen.
        const Callback<> leave{this, [this] { UIMiddlePanel::LeavePanel(object().getAbove<UIFadePanel>()); }};
        popups().ConfirmOKAndClose(say(PopupText::EXPEDITION_STORY_FIRST), leave, leave);
        return;
    }
    SetupPanel(chapter);
    m_CheckLesson();
}

void UIExpeditionPanel::SetupPanel(int chapterID)
{
    // Filled once and kept. The map holds plain pointers into the table, so the table has to
    // outlive this panel. Table order within a chapter decides which slot an expedition gets.
    if (m_ChapterExpeditionList.empty())
        for (const Ref<ExpeditionInfo>& info : StaticResManager::GetInfoList<ExpeditionInfo>())
            m_ChapterExpeditionList[info->reqChapterId].push_back(info.get());
    // A chapter without expeditions leaves m_Index as it was, and the old chapter is drawn again.
    if (m_ChapterExpeditionList.contains(chapterID)) m_Index = chapterID;
    CheckExpeditionTeam();
    updateMission();
}

// ---- what is shown

void UIExpeditionPanel::CheckExpeditionTeam()
{
    m_TeamChapterList.clear();
    // A chapter is entered once for each team, so the size of the list is also the number of teams
    // out. Two teams in chapter 2 and one in 5 give 2, 2, 5.
    for (const auto& trip : account().expeditionHistoryGroup.GetNetObjectList())
        if (trip->Progress == NetExpeditionInfo::OUT && trip->expeditionInfo())
            m_TeamChapterList.push_back(trip->expeditionInfo()->reqChapterId);
    std::ranges::sort(m_TeamChapterList);
    const auto here = std::ranges::find(m_TeamChapterList, m_Index);
    // Points at the first team of this chapter, or at 0 if none is here. It is set together with
    // the list, so it stays within the list's range.
    m_TeamIndex = here == m_TeamChapterList.end() ? 0 : int(here - m_TeamChapterList.begin());
    write(m_ExpeditionTeamCount, say(UIText::EXPEDITION_TEAMS, teamLimit()));
}

void UIExpeditionPanel::updateMission()
{
    const auto missions = m_ChapterExpeditionList.find(m_Index);
    if (missions == m_ChapterExpeditionList.end()) return;
    state().LastShowChapter = m_Index;
    m_Place->ShowChapter(m_Index, false);
    write(m_ExpeditionTitleText,
          format("{0} - {1}", say(PanelTitleText::EXPEDITION), TextResLang::get(TextResGroupEnum::Chapter, m_Index)));
    show(m_LeftBtn, m_Index > 1);
    // The arrows take chapters to be numbered from 1 up to the size of the map without gaps.
    show(m_RightBtn, m_Index < int(m_ChapterExpeditionList.size()));
    for (size_t place = 0; place < m_ExpeditionMissionSlots.size(); ++place) {
        // Slots beyond the number of expeditions are hidden, and expeditions beyond the number of
        // slots are not shown.
        const bool isThere = place < missions->second.size();
        show(m_ExpeditionMissionSlots[place], isThere);
        if (isThere) m_ExpeditionMissionSlots[place]->SetupSlot(missions->second[place]);
    }
}

// ---- from chapter to chapter

void UIExpeditionPanel::OnLeftBtnPress()
{
    m_Index = std::max(m_Index - 1, 1);
    updateMission();
}

void UIExpeditionPanel::OnRightBtnPress()
{
    if (m_Index >= int(m_ChapterExpeditionList.size())) return;
    // Going forward needs the next chapter to be cleared, while going back asks nothing. A chapter
    // that is not in the table does not block the way.
    if (const ChapterInfo* next = chapterOf(m_Index + 1); next && !isCleared(*next)) {
        popups().Confirm(say(PopupText::EXPEDITION_STORY_FIRST));
        return;
    }
    ++m_Index;
    updateMission();
}

void UIExpeditionPanel::GoToTeam(int way)
{
    const int teams = int(m_TeamChapterList.size());
    if (teams == 0) {
        popups().Confirm(say(PopupText::EXPEDITION_NONE_OUT));
        return;
    }
    // Teams of the chapter on the screen are in view already.
    int next = m_TeamIndex;
    // Adding the number of teams keeps the remainder from going negative when way is -1. With
    // teams in 2, 2, 5, chapter 2 on the screen and m_TeamIndex 0, a step forward passes index 1,
    // which is chapter 2 again, and stops at index 2, chapter 5. Coming back round to m_TeamIndex
    // ends the loop when all teams are in one chapter.
    do {
        next = (next + way + teams) % teams;
    } while (m_TeamChapterList[size_t(next)] == m_Index && next != m_TeamIndex);
    SetupPanel(m_TeamChapterList[size_t(next)]);
}

void UIExpeditionPanel::OnTeamCountInfoBtnPress() { popups().Confirm(say(UIText::EXPEDITION_RULES)); }

// ---- sending a team

void UIExpeditionPanel::OpenSelectTeamMemberPanel(const ExpeditionInfo* info)
{
    if (!info) return;
    const ChapterInfo* chapter = chapterOf(info->reqChapterId);
    const auto* stage = StaticResManager::GetInfoByID<StageInfo>(info->reqStageId);
    // The chapter and the required stage must both be won. A missing table row counts as no
    // condition. The story is checked before the limit, so its message comes first.
    if ((chapter && !isCleared(*chapter)) || (stage && !account().IsStageWon(stage->stageId))) {
        popups().Confirm(say(PopupText::EXPEDITION_STORY_FIRST));
    } else if (int(m_TeamChapterList.size()) >= teamLimit()) {
        popups().Confirm(say(PopupText::EXPEDITION_ALL_OUT));
    } else {
        UIMiddlePanel::Instance()->ShowPanel(m_SelectTeamPanel->object().getAbove<UIFadePanel>());
        m_SelectTeamPanel->UpdateDetailBoxes(*info);
    }
}

// ---- raiding others, or those who have raided an expedition of the player

void UIExpeditionPanel::OnAttackOtherTeamBtnPress() { FindTargets(0); }
void UIExpeditionPanel::OnRevengeBtnPress(int expeditionId) { FindTargets(expeditionId); }

void UIExpeditionPanel::FindTargets(int revenge)
{
    // Runs when the targets are known. The revenge is noted in the state here, not before the
    // search, and 0 marks a plain raid.
    const auto open = [this, revenge](const std::vector<ExpeditionStrikeData>& targets) {
        state().RevengeExpeditonID = revenge;
        UIMiddlePanel::Instance()->ShowPanel(m_ExpeditionAttackPanel->object().getAbove<UIFadePanel>());
        m_ExpeditionAttackPanel->Open(revenge > 0, targets);
    };
    // Lessons use the made-up target for plain raids only. Without a server a revenge gets it too.
    if (!GameConfig::EnableOnlineMode || (!revenge && UITutorSystem::InTutorMode))
        return open({{.Id = 1, .ExpeditionId = 101, .CharInfoIdA = 1004, .BattlePoint = 100}}); // a made-up target
    // The other outcome of the search still opens the raid screen, with an empty list of targets.
    const auto openEmpty = [open](int) { open({}); };
    start(findRaidTargets(revenge, {this, open}, {this, openEmpty}));
}
