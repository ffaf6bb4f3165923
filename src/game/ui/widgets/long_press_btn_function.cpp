/*
 * Turns a press into a start call, then a bubble or a repeating step, and a release into an end
 * call. A new press stops the tasks of the one before, so two never run side by side.
 */
#include "game/ui/widgets/long_press_btn_function.h"

#include "engine/time/clocks.h"
#include "engine/ui/rect.h"
#include "game/ui/widgets/item_bubble.h"

#include <algorithm>

DESCRIBE(LongPressBtnFunction)
{
    FIELDS(m_UIType, isShowPopup, m_StartWaitSecond, m_WaitSecond);
    OPTIONAL_FIELDS(m_ItemRectTran);
}

void LongPressBtnFunction::OnPointerDown(PointerEvent& event)
{
    if (m_UIType == ItemSlotUIType::Null || !m_ItemData) return;
    StopTheCoroutine();
    m_StartLongPressBtnCallBack(*m_ItemData);
    start(isShowPopup ? showItemBubble(*m_ItemData, m_ItemRectTran, m_UIType, event.position) : Repeat());
}

void LongPressBtnFunction::OnPointerUp(PointerEvent&)
{
    StopTheCoroutine();
    if (isShowPopup) hideItemBubble();
    // Runs also after a press that was ignored, then with a default record if there is no item.
    m_EndLongPressBtnCallBack(m_ItemData.value_or(ResourceData()));
}

// By the clock: what a frame comes too late does not make the next wait longer.
Task LongPressBtnFunction::Repeat()
{
    m_LongPressBtnCallBack(*m_ItemData);
    double next = clocks().game() + m_StartWaitSecond;
    while (true) {
        co_await seconds(next - clocks().game());
        // With a wait of 0.1, a step due at 2.0 puts the next at 2.1; if the clock already says
        // 2.3, it is due at 2.3, so missed steps do not pile up.
        next = std::max(next + m_WaitSecond, clocks().game());
        m_LongPressBtnCallBack(*m_ItemData);
    }
}
