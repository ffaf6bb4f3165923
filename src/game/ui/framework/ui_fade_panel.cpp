#include "game/ui/framework/ui_fade_panel.h"

#include "engine/animation/animator.h"
#include "engine/object/scene_object.h"
#include "engine/ui/group.h"

DESCRIBE(UIFadeBase) {}
DESCRIBE(UIFadePanel)
{
    OVERLOAD(FadeInPanel, float);
    OVERLOAD(FadeOutPanel, float);
}
DESCRIBE(UIPopupFadePanel)
{
    OVERLOAD(FadeInPanel, float);
    OVERLOAD(FadeOutPanel, float);
}

std::string UIFadeBase::whatIsWrong() const
{
    return get<Animator>() && get<UIGroup>() ? "" : "what fades needs a Group and an Animator beside it";
}

void UIFadeBase::created()
{
    m_PanelAnimator = object().need<Animator>();
    m_PanelCanvasGroup = object().need<UIGroup>();
}

bool UIFadeBase::IsReadyFade() const { return m_PanelCanvasGroup && m_PanelCanvasGroup->isInteractable(); }

bool UIFadeBase::StartShow(float speed)
{
    if (object().isActive()) return false;
    stopAllTasks();
    object().setOn(true);
    m_PanelAnimator->speed = speed;
    m_PanelAnimator->setBool("isHidden", false);
    return true;
}

bool UIFadeBase::StartHide(float speed)
{
    if (!object().isActive()) return false;
    stopAllTasks();
    m_PanelAnimator->speed = speed;
    m_PanelAnimator->setBool("isHidden", true);
    return true;
}

Task UIFadeBase::CheckAlphaDisable()
{
    while (m_PanelCanvasGroup->alpha() > 0) co_await nextFrame();
    object().setOn(false);
}

// ---- screens

void UIFadePanel::created()
{
    UIFadeBase::created();
    m_PanelCanvasGroup->setInteractable(false);
    m_PanelCanvasGroup->setAlpha(0);
}

void UIFadePanel::FadeInPanel(float speed)
{
    if (StartShow(speed)) start(CheckReadyToInteract());
}

void UIFadePanel::FadeOutPanel(float speed)
{
    if (!StartHide(speed)) return;
    object().sendToChildren("FadeOutStart");
    start(CheckAlphaDisable());
}

Task UIFadePanel::CheckReadyToInteract()
{
    while (!IsReadyFade()) co_await nextFrame();
    object().sendToChildren("FadeInFinish");
}

// ---- popups

void UIPopupFadePanel::created()
{
    UIFadeBase::created();
    m_PanelAnimator->speed = DEFAULT_FADE_SPEED;
}

void UIPopupFadePanel::FadeInPanel(float speed) { StartShow(speed); }

void UIPopupFadePanel::FadeOutPanel(float speed)
{
    if (StartHide(speed)) start(CheckAlphaDisable());
}
