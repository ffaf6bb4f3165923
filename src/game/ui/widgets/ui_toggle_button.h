#pragma once
#include "engine/event/event.h"
#include "engine/object/component.h"

class UILabel;
class UIToggle;
class UIToggleGroup;

// A tab with a name of its own for the time when it is chosen, and a dot.
class UIToggleButton : public Component {
public:
    void InitToggleBtn(const std::string& toggleText, UIToggleGroup* toggleGroup, Callback<bool> onValueChanged);
    void SetText(const std::string& text);
    void SetToggleOn(bool isOn); // its handlers run when that changes something
    void ShowRedPoint(bool isShow);

private:
    Ref<UILabel> m_BtnText, m_BtnText_Selected;
    Ref<UIToggle> m_ToggleBtn;
    Ref<SceneObject> m_redPoint;

    DESCRIBED(UIToggleButton, Component)
};
