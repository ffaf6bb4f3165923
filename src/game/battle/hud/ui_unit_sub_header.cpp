/*
 * Ties a small header to one unit and shows the messages that unit sends, each for
 * EMOTION_SECONDS.
 */
#include "game/battle/hud/ui_unit_sub_header.h"

#include "engine/ui/image.h"
#include "game/battle/hud/ui_unit_state_bar.h"
#include "game/battle/units/unit.h"
#include "game/core/text/text_res_lang.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_face_icon.h"

DESCRIBE(UIUnitSubHeader) { OPTIONAL_FIELDS(m_SelectedArrow, m_IconBg, m_EmotionPanel, m_EmotionText); }

void UIUnitSubHeader::enabled() { show(m_EmotionPanel, false); }

void UIUnitSubHeader::AssignTargetUnit(Unit* targetUnit)
{
    if (m_TargetUnit.get() == targetUnit) return;
    if (m_TargetUnit) {
        // The old unit must be left while m_TargetUnit still names it; otherwise its messages
        // would keep arriving here.
        Leave(m_TargetUnit.get());
        m_TargetUnit->receiveEmotionEvent.remove(this, &UIUnitSubHeader::OnreceiveEmotion);
    }
    Follow(targetUnit);
    if (!targetUnit) return;
    targetUnit->receiveEmotionEvent.add(this, &UIUnitSubHeader::OnreceiveEmotion);
    ShowFace();
}

void UIUnitSubHeader::OnreceiveEmotion(int emotionId)
{
    if (!m_EmotionPanel || !m_EmotionText) return;
    // The earlier timer has to go first: with messages at 0 and 3 seconds, it would hide the
    // second at 5 instead of 8.
    stop(m_ShowEmotionCoroutine);
    show(m_EmotionPanel, false); // hidden and shown again, so that its animation restarts
    m_EmotionText->setText(TextResLang::get(TextResGroupEnum::CoopMessage, emotionId));
    m_ShowEmotionCoroutine = start(ShowEmotion());
}

Task UIUnitSubHeader::ShowEmotion()
{
    show(m_EmotionPanel, true);
    co_await realSeconds(EMOTION_SECONDS);
    show(m_EmotionPanel, false);
}
