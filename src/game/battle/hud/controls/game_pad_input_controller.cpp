#include "game/battle/hud/controls/game_pad_input_controller.h"

#include "engine/ui/control.h"
#include "engine/ui/event_system.h"
#include "game/battle/hud/battle_freeze.h"
#include "game/battle/hud/controls/input_mapper.h"
#include "game/battle/hud/controls/joystick.h"

DESCRIBE(GamePadInputController::SubButton)
{
    FIELDS(m_AxisName, m_OnlyButtonDownTrigger, buttonPressedEvent);
    OPTIONAL_FIELDS(m_Control);
}
DESCRIBE(GamePadInputController)
{
    FIELDS(m_JoystickInputAxisNameX, m_JoystickInputAxisNameY, m_ButtonArray);
    OPTIONAL_FIELDS(joystickValueChangedEvent, m_KeysFollow, m_Stick);
}

// Keys go either to the machine or to the interface, where they would move the selection.
static void giveKeysToInterface(bool toInterface)
{
    if (UIEventSystem* system = UIEventSystem::current()) system->sendsKeys = toInterface;
}

void GamePadInputController::frame()
{
    const bool isInHand = !m_KeysFollow || m_KeysFollow->isInReach(); // a close-up hides it, too
    giveKeysToInterface(!isInHand);
    followStick(isInHand && isStickFree() ? Vector2(InputMapper::GetAxis(m_JoystickInputAxisNameX),
                                                    InputMapper::GetAxis(m_JoystickInputAxisNameY))
                                          : Vector2(0));
    for (size_t i = 0; i < m_ButtonArray.size(); ++i) {
        const Ref<UIControl>& control = m_ButtonArray[i].m_Control;
        followButton(m_ButtonArray[i], isInHand && (!control || control->object().isActive()));
    }
}

bool GamePadInputController::isStickFree() const
{
    return !m_Stick || (m_Stick->AllowControl && m_Stick->object().isActive());
}

// Whatever is held is released here, because no later frame would notice it.
void GamePadInputController::disabled()
{
    giveKeysToInterface(true);
    followStick({0, 0});
    for (SubButton& button : m_ButtonArray) followButton(button, false);
}

void GamePadInputController::followStick(const Vector2& value)
{
    const bool isPushed = value != Vector2(0);
    if (isPushed || bNeedReturnZero) {
        bNeedReturnZero = isPushed;
        joystickValueChangedEvent(value);
    }
}

// What is held when a boss comes is still held after his close-up, as under a finger.
void GamePadInputController::followButton(SubButton& button, bool isInHand)
{
    if (!button.bIsPressed) {
        if (!isInHand || !InputMapper::GetButtonDown(button.m_AxisName)) return;
        if (button.m_Control && !button.m_Control->isInReach()) return; // a lesson allows only another button
        button.bIsPressed = true;
        button.buttonPressedEvent(true);
    } else if ((!isInHand && !BattleFreeze::isHeld()) || !InputMapper::GetButton(button.m_AxisName)) {
        button.bIsPressed = false;
        if (!button.m_OnlyButtonDownTrigger) button.buttonPressedEvent(false);
    }
}
