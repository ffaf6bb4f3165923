/*
 * Fills one message button: the number picks its text and is kept for whoever asks
 * getCoopOrderId() after a press.
 */
#include "game/battle/hud/panels/ui_coop_order_btn.h"

#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "game/core/text/text_res_lang.h"

DESCRIBE(UICoopOrderBtn) { FIELDS(m_Btn, m_OrderText, m_SpeakerIcon); }

void UICoopOrderBtn::SetButton(int OrderID)
{
    m_orderId = OrderID;
    m_OrderText->setText(TextResLang::get(TextResGroupEnum::CoopMessage, OrderID));
    m_SpeakerIcon->setOn(true);
}
