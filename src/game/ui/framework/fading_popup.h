#pragma once
#include "engine/scene/content.h"
#include "game/ui/framework/fade.h"
#include "game/ui/framework/popup_base.h"

// A popup that comes and goes like a screen, but can be called back while it goes.
class FadingPopup : public PopupBase, public IAuthoredCheck {
public:
    static constexpr float DEFAULT_FADE_SPEED = Fade::DEFAULT_SPEED;

    void Hide() override { FadeOutPanel(); }
    void FadeInPanel(float speed = DEFAULT_FADE_SPEED);
    void FadeOutPanel(float speed = DEFAULT_FADE_SPEED);
    std::string whatIsWrong() const override { return Fade::whatIsWrong(*this); }

protected:
    void created() override { FadeOutPanel(); }
    // From the first moment of going its buttons are dead: nothing is sent, or paid for, twice.
    bool IsClosing() const { return m_IsClosing; }

private:
    bool m_IsClosing = false;

    DESCRIBED(FadingPopup, PopupBase)
};
