/*
 * Keeps one button for each name and lights the one that matches m_Open. A press only reports the
 * tab; the open tab changes when the callback calls Open, and Light then brings all toggles back
 * in line with it.
 */
#include "game/ui/widgets/tab_bar.h"

#include "engine/ui/toggle.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_toggle_button.h"

DESCRIBE(TabBar)
{
    FIELDS(m_Button);
    OPTIONAL_FIELDS(m_Pages);
    NEEDS(UIToggleGroup);
}

void TabBar::Name(const std::vector<std::string>& names, Callback<int> pressed)
{
    m_Pressed = std::move(pressed);
    // Buttons are added but not removed: going from three names to two hides the third, ready for
    // later use.
    for (int tab = int(m_Buttons.size()); tab < int(names.size()); ++tab) {
        UIToggleButton& button = SceneObject::copy(*m_Button, object());
        m_Buttons.push_back(&button);
        button.InitToggleBtn({}, object().get<UIToggleGroup>(), {this, [this, tab](bool isOn) { OnPress(tab, isOn); }});
    }
    for (size_t tab = 0; tab < m_Buttons.size(); ++tab) {
        m_Buttons[tab]->object().setOn(tab < names.size());
        if (tab < names.size()) m_Buttons[tab]->SetText(names[tab]);
    }
    Light();
}

void TabBar::Open(int tab)
{
    m_Open = tab;
    for (int page = 0; page < int(m_Pages.size()); ++page) show(m_Pages[size_t(page)], page == tab);
    Light();
}

void TabBar::ShowDot(int tab, bool isShown)
{
    // A negative tab becomes a huge size_t, so one check covers both ends.
    if (size_t(tab) < m_Buttons.size()) m_Buttons[size_t(tab)]->ShowRedPoint(isShown);
}

void TabBar::OnPress(int tab, bool isOn)
{
    if (!isOn || m_IsLighting || tab == m_Open) return;
    m_Pressed(tab);
    Light(); // the screen may have refused
}

void TabBar::Light()
{
    // Keeps toggle calls that come back through OnPress during the loop from counting as presses.
    m_IsLighting = true;
    for (int tab = 0; tab < int(m_Buttons.size()); ++tab) m_Buttons[size_t(tab)]->SetToggleOn(tab == m_Open);
    m_IsLighting = false;
}
