/*
 * Drives the visibility of overlays and full screens through Fade, and lets a screen's direct
 * children know when it becomes usable and when it starts to leave.
 */
#include "game/ui/framework/ui_fade_panel.h"

#include "engine/animation/animator.h"
#include "engine/object/scene_object.h"
#include "engine/ui/group.h"

DESCRIBE(UIPopupFadePanel)
{
    OVERLOAD(FadeInPanel, float);
    OVERLOAD(FadeOutPanel, float);
}
DESCRIBE(UIFadePanel) {}

void UIPopupFadePanel::created() { object().need<Animator>()->speed = DEFAULT_FADE_SPEED; }

void UIPopupFadePanel::disabled() { object().setOn(false); }

void UIPopupFadePanel::FadeInPanel(float speed)
{
    if (!object().isActive()) Fade::in(*this, speed);
}

void UIPopupFadePanel::FadeOutPanel(float speed) { Fade::out(*this, speed); }

// ---- screens

void UIFadePanel::created()
{
    UIGroup& group = *object().need<UIGroup>();
    group.setInteractable(false);
    group.setAlpha(0);
}

void UIFadePanel::FadeInPanel(float speed)
{
    // Without this a second call would start another CheckReadyToInteract(), and the children
    // would get "FadeInFinish" twice.
    if (object().isActive()) return;
    Fade::in(*this, speed);
    start(CheckReadyToInteract());
}

void UIFadePanel::FadeOutPanel(float speed)
{
    if (!object().isActive()) return;
    // Sent only on the way out of an active screen, so a repeated call on one that is already off
    // reaches nobody.
    object().sendToChildren("FadeOutStart");
    Fade::out(*this, speed);
}

Task UIFadePanel::CheckReadyToInteract()
{
    while (!IsReadyFade()) co_await nextFrame();
    object().sendToChildren("FadeInFinish");
}
