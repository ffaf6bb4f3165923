#pragma once
#include "engine/event/event.h"
#include "engine/object/scene_object.h"

class UIToggleButton;

// The tabs of a screen, made from their names, with a page for each. A press asks the screen, which opens the tab or
// says why not:
//
//     m_Tabs->Name({say(PanelTitleText::FRIENDS), say(PanelTitleText::REQUESTS)}, {this, &UIFriendPanel::OpenPage});
//     void UIFriendPanel::OpenPage(int page) { m_Tabs->Open(page); }
//
// In a layout: `with: {Row: , ToggleGroup: , TabBar: }`, and each page says `as: 'm_Tabs.m_Pages[0]'` or the bar names
// it.
class TabBar : public Component {
public:
    void Name(const std::vector<std::string>& names, Callback<int> pressed); // again: other names, other tabs
    void Open(int tab);                                                      // does not call `pressed`
    int OpenTab() const { return m_Open; }
    void ShowDot(int tab, bool isShown);
    const std::vector<Ref<UIToggleButton>>& Buttons() const { return m_Buttons; }

private:
    void OnPress(int tab, bool isOn);
    void Light();

    Callback<int> m_Pressed;
    int m_Open = 0;
    bool m_IsLighting = false;
    std::vector<Ref<UIToggleButton>> m_Buttons;

    // ---- authored
    Ref<UIToggleButton> m_Button; // the template
    std::vector<Ref<SceneObject>> m_Pages;

    DESCRIBED(TabBar, Component)
};
