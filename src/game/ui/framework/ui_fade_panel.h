#pragma once
#include "engine/object/component.h"
#include "engine/scene/content.h"

class Animator;
class UIGroup;

// What everything that fades has: the state machine beside it drives the group's alpha and whether it can be used.
class UIFadeBase : public Component, public IAuthoredCheck {
public:
    static constexpr float DEFAULT_FADE_SPEED = 2.0f;

    // Shown far enough that its controls can be used.
    bool IsReadyFade() const;
    std::string whatIsWrong() const override;

protected:
    void created() override;
    bool StartShow(float speed); // false when it is shown already
    bool StartHide(float speed); // false when it is hidden
    // Waits until nothing is to be seen any more, and switches the object off.
    Task CheckAlphaDisable();

    Ref<UIGroup> m_PanelCanvasGroup;
    Ref<Animator> m_PanelAnimator;

    DESCRIBED(UIFadeBase, Component)
};

// The root of every full screen. It fades the screen in and out and tells its direct children, by the messages
// "FadeInFinish" and "FadeOutStart", when it can be used and when it begins to go.
class UIFadePanel : public UIFadeBase {
public:
    // While the screen is active, also while it still fades out, this does nothing.
    void FadeInPanel(float speed = DEFAULT_FADE_SPEED);
    void FadeOutPanel(float speed = DEFAULT_FADE_SPEED);

protected:
    void created() override;

private:
    Task CheckReadyToInteract();

    DESCRIBED(UIFadePanel, UIFadeBase)
};

// The same for popups: it fades and tells nobody.
class UIPopupFadePanel : public UIFadeBase {
public:
    void FadeInPanel(float speed = DEFAULT_FADE_SPEED);
    void FadeOutPanel(float speed = DEFAULT_FADE_SPEED);

protected:
    void created() override;

private:
    DESCRIBED(UIPopupFadePanel, UIFadeBase)
};
