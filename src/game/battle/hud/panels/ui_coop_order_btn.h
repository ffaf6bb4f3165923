#pragma once
#include "engine/object/component.h"

class UIButton;
class UILabel;

// One of the calls to the other players.
class UICoopOrderBtn : public Component {
public:
    void SetButton(int OrderID); // its text in the group of co-op messages
    int getCoopOrderId() const { return m_orderId; }

    Ref<UIButton> m_Btn;

private:
    Ref<UILabel> m_OrderText;
    Ref<SceneObject> m_SpeakerIcon;
    int m_orderId = 0;

    DESCRIBED(UICoopOrderBtn, Component)
};
