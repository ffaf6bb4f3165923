#pragma once
#include "engine/scene/content.h"
#include "game/ui/framework/fade.h"

// The root of an overlay of a screen, such as a list to choose from or a help page. Fades it in and out.
class UIPopupFadePanel : public Component, public IAuthoredCheck {
public:
    static constexpr float DEFAULT_FADE_SPEED = Fade::DEFAULT_SPEED;

    // Does nothing while the panel is active, even if it is fading out.
    virtual void FadeInPanel(float speed = DEFAULT_FADE_SPEED);
    virtual void FadeOutPanel(float speed = DEFAULT_FADE_SPEED);
    bool IsReadyFade() const { return Fade::isReady(*this); }
    std::string whatIsWrong() const override { return Fade::whatIsWrong(*this); }

protected:
    void created() override;
    void disabled() override; // whoever leaves the screen under it finds it closed when he comes back

private:
    DESCRIBED(UIPopupFadePanel, Component)
};

// The root of every full screen. It also sends its direct children "FadeInFinish" when the screen can be used, and
// "FadeOutStart" when it begins to fade out.
class UIFadePanel : public UIPopupFadePanel {
public:
    void FadeInPanel(float speed = DEFAULT_FADE_SPEED) override;
    void FadeOutPanel(float speed = DEFAULT_FADE_SPEED) override;

protected:
    void created() override;
    void disabled() override {}

private:
    Task CheckReadyToInteract();

    DESCRIBED(UIFadePanel, UIPopupFadePanel)
};
