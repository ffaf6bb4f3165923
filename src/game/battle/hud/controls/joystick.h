#pragma once
#include "engine/math/vector.h"
#include "engine/ui/control.h"

#include <optional>

class UIRect;

// A stick on the screen. It reports the direction in which a finger pulls its knob, with a length of 1 at most. It
// follows one finger and ignores others.
class VirtualJoystick : public UIControl, public IBeginDrag, public IDrag, public IEndDrag {
public:
    using JoystickMoveEvent = Event<Vector2>;
    using JoystickPressEvent = Event<>;

    JoystickMoveEvent OnValueChange; // in each frame of a drag, and (0, 0) when it ends
    JoystickMoveEvent OnQuickDrag;   // a flick, with its direction
    JoystickPressEvent OnPressed;
    JoystickPressEvent OnReleased; // also when control is taken away
    JoystickPressEvent OnClicked;  // released without a direction

    virtual Vector2 JoystickAxis() const = 0;
    void setJoystickAxis(const Vector2& axis);

    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;
    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;
    void OnDeselect() override { _isDragging = false; }

protected:
    void frame() override;
    void lateFrame() override;

    virtual bool isLocked() const { return false; }
    virtual void press(const Vector2& screenPoint) = 0;  // the finger has touched the stick
    virtual void follow(const Vector2& screenPoint) = 0; // moves the knob to the finger
    virtual void placeKnob(const Vector2& axis) = 0;
    // Pushes within the dead zone count as 0, longer ones than 1 as 1.
    Vector2 axisOf(const Vector2& push) const;
    void pull(const Vector2& screenPoint);

    Ref<UIRect> _joystickGraphic; // the knob
    float _spring = 0;            // how far the knob can move
    float _deadZone = 0.05f;
    float _quickDragOffest = 0.1f; // seconds; a shorter drag is a flick
    double _lastDragTime = 0;
    bool _isDragging = false;
    bool _isAxisChanged = false; // in this frame
    bool _suppressEvent = false; // this frame has raised its value already

private:
    bool isHeldBy(const PointerEvent& event);
    void raiseValue();
    void rest();

    std::optional<int> m_Finger;
    bool m_DragBegan = false;

    DESCRIBED(VirtualJoystick, UIControl)
};

// A stick with a fixed base, which moves its knob in units of the world.
class JoystickNormal : public VirtualJoystick {
public:
    JoystickNormal() { _spring = 100; }

    Vector2 JoystickAxis() const override;

protected:
    void press(const Vector2&) override { _isDragging = true; }
    void follow(const Vector2& screenPoint) override;
    void placeKnob(const Vector2& axis) override;

private:
    Vector3 baseCenter() const;

    Vector2 _stickerPos{0, 0}; // the middle of the base, relative to the stick

    DESCRIBED(JoystickNormal, VirtualJoystick)
};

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
