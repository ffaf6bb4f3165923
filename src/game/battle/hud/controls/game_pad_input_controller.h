#pragma once
#include "engine/math/vector.h"
#include "engine/object/component.h"

class JoystickSH;
class UIControl;

// A gamepad or the keyboard in a battle: the same events as those of the stick and the buttons on the glass.
class GamePadInputController : public Component {
public:
    using JoystickMoveEvent = Event<Vector2>;
    using GamePadPressEvent = Event<bool>;

    struct SubButton {
        std::string m_AxisName;               // a button of the input table
        bool m_OnlyButtonDownTrigger = false; // nobody needs to hear of the release
        Ref<UIControl> m_Control;             // on the glass; while it is hidden the key does nothing
        GamePadPressEvent buttonPressedEvent;
        bool bIsPressed = false;

        DESCRIBED(SubButton)
    };

    JoystickMoveEvent joystickValueChangedEvent;
    std::vector<SubButton> m_ButtonArray;

    // While something lies over this control, such as a menu, the keys belong to that.
    Ref<UIControl> m_KeysFollow;

protected:
    void frame() override;
    void disabled() override;

private:
    void followStick(const Vector2& value);
    void followButton(SubButton& button, bool isInHand);

    bool isStickFree() const;

    Ref<JoystickSH> m_Stick; // on the glass; while it is hidden or locked keys don't walk
    std::string m_JoystickInputAxisNameX = "Horizontal";
    std::string m_JoystickInputAxisNameY = "Vertical";
    bool bNeedReturnZero = false;

    DESCRIBED(GamePadInputController, Component)
};
