#include "game/hub/home_gestures.h"

#include "engine/animation/animator.h"

DESCRIBE(UIMainMenuBotBar) { OPERATIONS(FadePanel, ShowPanel, HidePanel); }
DESCRIBE(UIIndexDragHandler)
{
    FIELDS(m_Offset);
    OPTIONAL_FIELDS(OnDragLeft, OnDragRight);
}

void UIMainMenuBotBar::started()
{
    m_PanelAnimator = get<Animator>();
    if (m_PanelAnimator) m_PanelAnimator->speed = 2;
}

void UIMainMenuBotBar::Switch(bool isAside)
{
    m_ShowingPanel = isAside;
    if (m_PanelAnimator) m_PanelAnimator->setBool("isHidden", isAside);
}

bool UIMainMenuBotBar::IsShowing() const { return m_PanelAnimator && m_PanelAnimator->state().name == "FadeInBotBar"; }

void UIIndexDragHandler::OnEndDrag(PointerEvent& event)
{
    const float way = event.position.x - m_LastPosition.x;
    if (way < -m_Offset) OnDragLeft();
    if (way > m_Offset) OnDragRight();
    m_LastPosition = event.position;
}
