/*
 * Updates the closing flag before each fade, so that buttons react to it at once.
 */
#include "game/ui/framework/fading_popup.h"

DESCRIBE(FadingPopup) {}

void FadingPopup::FadeInPanel(float speed)
{
    m_IsClosing = false;
    Fade::in(*this, speed);
}

void FadingPopup::FadeOutPanel(float speed)
{
    m_IsClosing = true;
    Fade::out(*this, speed);
}
