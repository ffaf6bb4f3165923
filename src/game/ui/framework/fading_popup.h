#pragma once
#include "game/ui/framework/popup_base.h"

class Animator;
class UIGroup;

// A popup that comes and goes like a screen, but can be called back while it goes.
class FadingPopup : public PopupBase {
public:
    static constexpr float DEFAULT_FADE_SPEED = 2.0f;

    void Hide() override { FadeOutPanel(); }
    void FadeInPanel(float speed = DEFAULT_FADE_SPEED);
    void FadeOutPanel(float speed = DEFAULT_FADE_SPEED);

protected:
    void created() override;
    // From the first moment of going its buttons are dead: nothing is sent, or paid for, twice.
    bool IsClosing() const { return m_IsClosing; }

private:
    Task CheckAlphaDisable();

    Ref<UIGroup> m_PanelCanvasGroup;
    Ref<Animator> m_PanelAnimator;
    bool m_IsClosing = false;

    DESCRIBED(FadingPopup, PopupBase)
};
