#include "game/ui/framework/fading_popup.h"

#include "engine/animation/animator.h"
#include "engine/object/scene_object.h"
#include "engine/ui/group.h"

DESCRIBE(FadingPopup) {}

void FadingPopup::created()
{
    m_PanelAnimator = object().need<Animator>();
    m_PanelCanvasGroup = object().need<UIGroup>();
    m_PanelAnimator->speed = DEFAULT_FADE_SPEED;
    FadeOutPanel();
}

void FadingPopup::FadeInPanel(float speed)
{
    stopAllTasks();
    m_IsClosing = false;
    object().setOn(true);
    m_PanelAnimator->speed = speed;
    m_PanelAnimator->setBool("isHidden", false);
}

void FadingPopup::FadeOutPanel(float speed)
{
    if (!object().isActive()) return;
    stopAllTasks();
    m_IsClosing = true;
    m_PanelAnimator->speed = speed;
    m_PanelAnimator->setBool("isHidden", true);
    start(CheckAlphaDisable());
}

Task FadingPopup::CheckAlphaDisable()
{
    while (m_PanelCanvasGroup->alpha() > 0) co_await nextFrame();
    object().setOn(false);
}
