/*
 * Lists what the runs of a sweep have brought and scrolls through them once. SetupItemList fills
 * the rows and starts the scroll task, which moves on each frame until it reaches the end or the
 * stop button is off. Both ways finish in OnStopBtnPress, which jumps to the end.
 */
#include "game/team/ui_auto_play_result_popup.h"

#include "engine/time/clocks.h"
#include "engine/ui/rect.h"
#include "engine/ui/scroll_view.h"
#include "game/net/commands/stage_commands.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_inv_item_slot.h"
#include "texts/UIText.h"

DESCRIBE(UIAutoPlayResultSlot) { FIELDS(m_TitleText, m_ExpText, m_GCoinText, m_ItemGrid); }
DESCRIBE(UIAutoPlayResultPopup)
{
    FIELDS(m_ScrollRect, m_ScrollGrid, m_StopBtn);
    OPERATIONS(OnStopBtnPress);
}

void UIAutoPlayResultSlot::SetupSlot(int index, const WinStageResult& result, int fortressStart)
{
    const bool isStage = fortressStart == UIAutoPlayResultPopup::NO_FORTRESS;
    // Both titles count from 1: the first row of a fortress sweep that starts at 10 is wave 11.
    write(m_TitleText, isStage ? say(UIText::SWEEP_RUN, index + 1) : say(UIText::WAVE, index + fortressStart + 1));
    write(m_ExpText, result.RewardExp);
    write(m_GCoinText, result.RewardCash);
    m_ItemGrid->Fill<UIInvItemSlot>(
        result.RewardItemArray, [](UIInvItemSlot& slot, const ResourceData& item) { slot.SetItemInfo(&item, true); });
}

void UIAutoPlayResultPopup::SetupItemList(const std::vector<WinStageResult>& results, int fortressStart)
{
    object().setOn(true);
    show(m_StopBtn, true);
    int index = 0;
    m_ScrollGrid->Fill<UIAutoPlayResultSlot>(results, [&](UIAutoPlayResultSlot& row, const WinStageResult& result) {
        row.SetupSlot(index++, result, fortressStart);
    });
    m_RowCount = std::max(m_RowCount, results.size());
    // A scroll left over from an earlier list would move the same view.
    stopAllTasks();
    start(StartAutoScroll());
}

Task UIAutoPlayResultPopup::StartAutoScroll()
{
    const bool passesBy = m_ScrollRect->content()->height() > UIRect::of(m_ScrollRect->object())->height();
    // Position 1 is the start and 0 the end. With a row count of 10 the way takes 0.7 * 10 = 7
    // seconds, whatever the frame rate. A list that fits into the view skips the loop.
    for (float place = 1; passesBy && place > 0 && m_StopBtn->isOn();) {
        m_ScrollRect->setPosition({0, place});
        co_await endOfFrame();
        place -= float(clocks().step()) / (AUTO_SCROLL_SPEED * float(m_RowCount));
    }
    OnStopBtnPress();
}

void UIAutoPlayResultPopup::OnStopBtnPress()
{
    m_ScrollRect->setPosition({0, 0});
    show(m_StopBtn, false);
}

void UIAutoPlayResultPopup::disabled() { object().setOn(false); }
