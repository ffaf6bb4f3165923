#pragma once
#include "engine/scene/content.h"
#include "game/ui/framework/fade.h"
#include "game/ui/framework/popup_base.h"

// A popup that fades in and out like a screen, but can be shown again while it still fades out.
class FadingPopup : public PopupBase, public IAuthoredCheck {
public:
    static constexpr float DEFAULT_FADE_SPEED = Fade::DEFAULT_SPEED;

    void Hide() override { FadeOutPanel(); }
    void FadeInPanel(float speed = DEFAULT_FADE_SPEED);
    void FadeOutPanel(float speed = DEFAULT_FADE_SPEED);
    std::string whatIsWrong() const override { return Fade::whatIsWrong(*this); }

protected:
    void created() override { FadeOutPanel(); }
    // True as soon as it begins to fade out. Buttons then do nothing, so that nothing is sent or paid for twice.
    bool IsClosing() const { return m_IsClosing; }

private:
    bool m_IsClosing = false;

    DESCRIBED(FadingPopup, PopupBase)
};
