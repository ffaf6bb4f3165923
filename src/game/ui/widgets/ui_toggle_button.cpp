/*
 * Drives a tab made of a toggle, two labels with the same words and a red dot. InitToggleBtn
 * prepares it; the other methods change it afterwards.
 */
#include "game/ui/widgets/ui_toggle_button.h"

#include "engine/ui/toggle.h"
#include "game/ui/widgets/parts.h"

DESCRIBE(UIToggleButton) { FIELDS(m_BtnText, m_BtnText_Selected, m_ToggleBtn, m_redPoint); }

void UIToggleButton::InitToggleBtn(const std::string& toggleText, UIToggleGroup* toggleGroup,
                                   Callback<bool> onValueChanged)
{
    SetText(toggleText);
    m_ToggleBtn->setGroup(toggleGroup);
    // Added after the group is set, so a change made by joining does not reach this handler.
    m_ToggleBtn->onChange->add(this, [handler = std::move(onValueChanged)](bool isOn) { handler(isOn); });
    ShowRedPoint(false);
}

void UIToggleButton::SetText(const std::string& text)
{
    m_BtnText->setText(text);
    m_BtnText_Selected->setText(text);
}

void UIToggleButton::SetToggleOn(bool isOn)
{
    // Asking for the present state leaves toggle and label alone.
    if (m_ToggleBtn->isOn() == isOn) return;
    m_ToggleBtn->setOn(isOn);
    show(m_BtnText_Selected, isOn);
}

void UIToggleButton::ShowRedPoint(bool isShow) { show(m_redPoint, isShow); }
