#pragma once
#include "engine/object/component.h"

class UIButton;
class UILabel;

// A button that sends one of these messages.
class UICoopOrderBtn : public Component {
public:
    void SetButton(int OrderID); // the text's number in TextResGroupEnum::CoopMessage
    int getCoopOrderId() const { return m_orderId; }

    Ref<UIButton> m_Btn;

private:
    Ref<UILabel> m_OrderText;
    Ref<SceneObject> m_SpeakerIcon;
    int m_orderId = 0;

    DESCRIBED(UICoopOrderBtn, Component)
};
