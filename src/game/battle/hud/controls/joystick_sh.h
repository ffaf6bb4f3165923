#pragma once
#include "game/battle/hud/controls/virtual_joystick.h"

// The stick that moves a machine. Its base comes to wherever the thumb lands and is pulled along when the thumb goes
// further than the knob can.
class JoystickSH : public VirtualJoystick, public IDragPossible {
public:
    JoystickSH() { _spring = 25; }

    bool AllowControl = true;
    // Lessons lock it. A drag that is under way ends with it.
    void SetAllowControl(bool allow);
    void ShowTutorialArrow(bool show);

    Vector2 JoystickAxis() const override;

    // Steered by how the mouse moves, not by where it is; for as long as one drag lasts.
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
