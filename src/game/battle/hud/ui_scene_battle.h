#pragma once
#include "engine/math/vector.h"
#include "engine/object/component.h"

// The controls of a battle, as whoever steers a machine hears of them.
class UISceneBattle : public Component {
public:
    static UISceneBattle* I(); // the newest one; none outside a battle

    Event<Vector2> joystickValueChangedEvent; // each part from -1 to 1
    Event<Vector2> joystickQuickDragEvent;
    Event<bool> attackButtonPressedEvent; // pressed, released
    Event<> attackButtonOneTimePressedEvent;
    Event<bool> skillOneButtonPressedEvent;
    Event<bool> skillTwoButtonPressedEvent;
    Event<bool> skillThreeButtonPressedEvent;
    Event<bool> skillTransformButtonPressedEvent;
    Event<bool> dashButtonPressedEvent;

protected:
    void created() override;
    void destroyed() override;

    DESCRIBED(UISceneBattle, Component)
};
