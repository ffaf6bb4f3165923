#pragma once
#include "engine/event/event.h"
#include "engine/object/component.h"

class UIButton;
class UILabel;

// One way to pay among several; whoever lists them hears which was pressed.
class UIGoldcoinRadPayMethod : public Component {
public:
    int PayMethodId = 0;
    Event<int> m_ButtonClickEvent;
    void OnButtonClick() { m_ButtonClickEvent(PayMethodId); }

private:
    Ref<UIButton> m_Button;
    Ref<UILabel> m_PayMethodName, m_DiscountText;

    DESCRIBED(UIGoldcoinRadPayMethod, Component)
};
