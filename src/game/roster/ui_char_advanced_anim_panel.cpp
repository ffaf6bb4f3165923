/*
 * Hands the callback to the base class through Begin, then fills two cards, one from each record,
 * so that the refit can be compared.
 */
#include "game/roster/ui_char_advanced_anim_panel.h"

#include "game/team/ui_card_panel.h"

DESCRIBE(UICharAdvancedAnimPanel) { FIELDS(m_CardPanel_After, m_CardPanel_Before); }

void UICharAdvancedAnimPanel::SetupPanel(const NetUnitInfo& afterChar, const NetUnitInfo& beforeChar,
                                         Callback<> okHandler)
{
    Begin(std::move(okHandler));
    m_CardPanel_After->SetCardDetail(afterChar);
    m_CardPanel_Before->SetCardDetail(beforeChar);
}
