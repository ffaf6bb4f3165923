#pragma once
#include "engine/math/vector.h"
#include "engine/object/component.h"

class JoystickSH;
class UIControl;

// Keyboard and gamepad in a battle. They raise the same events as the stick and the buttons on the screen.
class GamePadInputController : public Component {
public:
    using JoystickMoveEvent = Event<Vector2>;
    using GamePadPressEvent = Event<bool>;

    struct SubButton {
        std::string m_AxisName;               // a button in content/input.yaml
        bool m_OnlyButtonDownTrigger = false; // the release raises no event
        Ref<UIControl> m_Control;             // its button on the screen; while that is hidden the key does nothing
        GamePadPressEvent buttonPressedEvent;
        bool bIsPressed = false;

        DESCRIBED(SubButton)
    };

    JoystickMoveEvent joystickValueChangedEvent;
    std::vector<SubButton> m_ButtonArray;

    // While something covers this control, such as a menu, keys go to the interface.
    Ref<UIControl> m_KeysFollow;

protected:
    void frame() override;
    void disabled() override;

private:
    void followStick(const Vector2& value);
    void followButton(SubButton& button, bool isInHand);

    bool isStickFree() const;

    Ref<JoystickSH> m_Stick; // the stick on the screen; while that is hidden or locked keys don't walk
    std::string m_JoystickInputAxisNameX = "Horizontal";
    std::string m_JoystickInputAxisNameY = "Vertical";
    bool bNeedReturnZero = false;

    DESCRIBED(GamePadInputController, Component)
};
