#pragma once
#include "engine/math/vector.h"
#include "engine/ui/control.h"

#include <optional>

class UIRect;

// A stick on the glass: a finger pulls its knob, and whoever listens hears where to, as a direction of length 1 at
// most. One finger holds it; others that come near change nothing.
class VirtualJoystick : public UIControl, public IBeginDrag, public IDrag, public IEndDrag {
public:
    using JoystickMoveEvent = Event<Vector2>;
    using JoystickPressEvent = Event<>;

    JoystickMoveEvent OnValueChange; // in each frame of a drag, and (0, 0) when it ends
    JoystickMoveEvent OnQuickDrag;   // a flick, with its direction
    JoystickPressEvent OnPressed;
    JoystickPressEvent OnReleased; // the finger has left, or control was taken away
    JoystickPressEvent OnClicked;  // it left without a direction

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
    virtual void press(const Vector2& screenPoint) = 0;  // the finger comes down
    virtual void follow(const Vector2& screenPoint) = 0; // the knob goes where the finger is
    virtual void placeKnob(const Vector2& axis) = 0;
    // What of a push counts: nothing below the dead zone, and a length of 1 at most.
    Vector2 axisOf(const Vector2& push) const;
    void pull(const Vector2& screenPoint);

    Ref<UIRect> _joystickGraphic; // the knob
    float _spring = 0;            // how far it goes
    float _deadZone = 0.05f;
    float _quickDragOffest = 0.1f; // a drag that takes less is a flick; seconds
    double _lastDragTime = 0;
    bool _isDragging = false;
    bool _isAxisChanged = false; // in this frame
    bool _suppressEvent = false; // this frame's value has been told

private:
    bool isHeldBy(const PointerEvent& event);
    void raiseValue();
    void rest();

    std::optional<int> m_Finger;
    bool m_DragBegan = false;

    DESCRIBED(VirtualJoystick, UIControl)
};
