#pragma once

// Redraws a screen whenever one of these parts of the account changes while the screen is visible:
//
//     void UIFortressPanel::created() { follow(this, &UIFortressPanel::SetupPanel, account().statusInfo, today()); }
template<class Screen, class... Parts>
void follow(Screen* screen, void (Screen::*redraw)(), Parts&... parts)
{
    const auto update = [screen, redraw] {
        if (screen->isActiveAndEnabled()) (screen->*redraw)();
    };
    (parts.infoUpdated.add(screen, update), ...);
}
