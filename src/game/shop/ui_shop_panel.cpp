/*
 * Switches between named shop panels. The first entry is opened on creation, and a string request
 * on enabling can replace it; otherwise the current choice stays.
 */
#include "game/shop/ui_shop_panel.h"
#include "engine/ui/button.h"

DESCRIBE(UIShopPanel::UIShopSubPanel) { FIELDS(m_PanelName, m_SubBtn, m_SubPanel); }
DESCRIBE(UIShopPanel)
{
    FIELDS(m_SubPanelArray);
    OPERATIONS(ShowPanel);
}

void UIShopPanel::ShowPanel(const std::string& name)
{
    // Goes through all entries, so the previous panel is closed as well. A name that fits none
    // closes every panel and leaves every button pressable.
    for (UIShopSubPanel& panel : m_SubPanelArray) {
        const bool isIt = panel.m_PanelName == name;
        panel.m_SubBtn->setInteractable(!isIt);
        panel.m_SubPanel->setOn(isIt);
    }
}

void UIShopPanel::created()
{
    if (!m_SubPanelArray.empty()) ShowPanel(m_SubPanelArray.front().m_PanelName);
}

// Shows the panel that the request names; without a request, the last one stays.
void UIShopPanel::enabled()
{
    if (const auto request = std::dynamic_pointer_cast<TransitionParamString>(m_TransitionParam))
        ShowPanel(request->m_Param);
    else
        m_TransitionParam = nullptr;
}
