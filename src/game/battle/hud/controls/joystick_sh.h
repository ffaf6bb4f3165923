#pragma once
#include "game/battle/hud/controls/virtual_joystick.h"

// The stick that moves a machine. Its base appears under the thumb and follows when the thumb moves farther than the
// knob can.
class JoystickSH : public VirtualJoystick, public IDragPossible {
public:
    JoystickSH() { _spring = 25; }

    bool AllowControl = true;
    // Lessons lock the stick. That ends a drag.
    void SetAllowControl(bool allow);
    void ShowTutorialArrow(bool show);

    Vector2 JoystickAxis() const override;

    // For one drag the stick follows the mouse's movements instead of its position.
    void BeginAccumulateDeltaMode(const Vector2& mousePosition);
    void EndAccumulateDeltaMode();

    void OnDragPossible(PointerEvent& event) override { event.usesThreshold = false; }
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;

protected:
    void frame() override;
    void disabled() override { EndAccumulateDeltaMode(); }

    bool isLocked() const override { return !AllowControl; }
    void press(const Vector2& screenPoint) override;
    void follow(const Vector2& screenPoint) override;
    void placeKnob(const Vector2& axis) override;

private:
    Vector2 localPoint(const Vector2& screenPoint) const;

    Ref<UIRect> _joystickCenterGraphic; // the base
    Ref<UIRect> _joystickArrowLeft;
    bool _accumulateDeltaMode = false;
    Vector2 _accumulatedPosition{0, 0};

    DESCRIBED(JoystickSH, VirtualJoystick)
};
