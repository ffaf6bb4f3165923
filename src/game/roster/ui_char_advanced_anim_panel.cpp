#include "game/roster/ui_char_advanced_anim_panel.h"

#include "engine/animation/animator.h"
#include "game/roster/ui_card_panel.h"

DESCRIBE(UICharAdvancedAnimPanel)
{
    FIELDS(m_AdvancedAnim, m_CardPanel_After, m_CardPanel_Before);
    OPERATIONS(OnCloseBtn);
}

void UICharAdvancedAnimPanel::SetupPanel(const NetUnitInfo& afterChar, const NetUnitInfo& beforeChar, Callback<> okHandler)
{
    object().setOn(true);
    m_Callback = std::move(okHandler);
    m_CardPanel_After->SetCardDetail(afterChar);
    m_CardPanel_Before->SetCardDetail(beforeChar);
}

bool UICharAdvancedAnimPanel::IsReady() const { return m_AdvancedAnim->state().time >= 0.9; }

void UICharAdvancedAnimPanel::OnCloseBtn()
{
    if (!IsReady()) return;
    object().setOn(false);
    m_Callback();
}
