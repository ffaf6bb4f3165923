#pragma once
#include "engine/scene/content.h"
#include "game/ui/framework/fade.h"

// On the root of what lies over a screen and comes and goes with it: lists to choose from, boards, help.
class UIPopupFadePanel : public Component, public IAuthoredCheck {
public:
    static constexpr float DEFAULT_FADE_SPEED = Fade::DEFAULT_SPEED;

    // While it is active, also while it still fades out, this does nothing.
    virtual void FadeInPanel(float speed = DEFAULT_FADE_SPEED);
    virtual void FadeOutPanel(float speed = DEFAULT_FADE_SPEED);
    bool IsReadyFade() const { return Fade::isReady(*this); }
    std::string whatIsWrong() const override { return Fade::whatIsWrong(*this); }

protected:
    void created() override;

private:
    DESCRIBED(UIPopupFadePanel, Component)
};

// The root of every full screen. It also tells its direct children, by the messages "FadeInFinish" and "FadeOutStart",
// when the screen can be used and when it begins to go.
class UIFadePanel : public UIPopupFadePanel {
public:
    void FadeInPanel(float speed = DEFAULT_FADE_SPEED) override;
    void FadeOutPanel(float speed = DEFAULT_FADE_SPEED) override;

protected:
    void created() override;

private:
    Task CheckReadyToInteract();

    DESCRIBED(UIFadePanel, UIPopupFadePanel)
};
