#pragma once
#include "engine/math/vector.h"
#include "engine/object/component.h"

// Passes the input of all battle controls on as events: stick, buttons, gamepad and the team's faces call it, the
// controlled unit listens. Input is dropped while control is disabled.
class UISceneBattle : public Component {
public:
    using JoystickValueChangedDelegate = Event<Vector2>;
    using ButtonStateChangedDelegate = Event<bool>;  // pressed, released
    using ControlMemberChangedDelegate = Event<int>; // index in the team

    static UISceneBattle* I(); // null outside a battle

    JoystickValueChangedDelegate joystickValueChangedEvent; // x and y from -1 to 1
    JoystickValueChangedDelegate joystickQuickDragEvent;
    ButtonStateChangedDelegate attackButtonPressedEvent;
    ButtonStateChangedDelegate skillOneButtonPressedEvent;
    ButtonStateChangedDelegate skillTwoButtonPressedEvent;
    ButtonStateChangedDelegate skillThreeButtonPressedEvent;
    ButtonStateChangedDelegate skillTransformButtonPressedEvent;
    ButtonStateChangedDelegate dashButtonPressedEvent;
    Event<> shipSkillButtonPressedEvent;
    Event<> attackButtonOneTimePressedEvent;
    ControlMemberChangedDelegate controlMemberChangedEvent;
    Event<> exitGamePressedEvent;

    // For lessons. Disabling also releases a held attack button.
    void DisableControl();
    void EnableControl() { enableControl = true; }

    // ---- for the controls
    void OnJoystickValueChanged(Vector2 newValue) { pass(joystickValueChangedEvent, newValue); }
    void OnJoystickQuickDrag(Vector2 newValue) { pass(joystickQuickDragEvent, newValue); }
    void OnAttackButtonPressed(bool bPressed) { pass(attackButtonPressedEvent, bPressed); }
    void OnAttackButtonOneTimePressed() { pass(attackButtonOneTimePressedEvent); }
    void OnBtnSkillOnePressed(bool bPressed) { pass(skillOneButtonPressedEvent, bPressed); }
    void OnBtnSkillTwoPressed(bool bPressed) { pass(skillTwoButtonPressedEvent, bPressed); }
    void OnBtnSkillThreePressed(bool bPressed) { pass(skillThreeButtonPressedEvent, bPressed); }
    void OnBtnTransformPressed(bool bPressed) { pass(skillTransformButtonPressedEvent, bPressed); }
    void OnBtnDashPressed(bool bPressed) { pass(dashButtonPressedEvent, bPressed); }
    void OnBtnShipSkillPressed(bool bPressed); // used on release
    void OnControlMemberChanged(int memberOrder) { pass(controlMemberChangedEvent, memberOrder); }
    void OnExitGamePressed() { pass(exitGamePressedEvent); }

protected:
    void created() override;
    void destroyed() override;

private:
    template<class... Args>
    void pass(const Event<Args...>& event, std::type_identity_t<Args>... args) const
    {
        if (enableControl) event(args...);
    }

    bool enableControl = true;

    DESCRIBED(UISceneBattle, Component)
};
