/*
 * Turns the events of one finger into a direction for listeners. Press, begin and drag events go
 * through pull(), which moves the knob and raises the value, and frame() raises it again while the
 * drag lasts. A drag ends in two steps: pointer up reports the release, then the end of the drag
 * frees the finger and centres the knob.
 */
#include "game/battle/hud/controls/virtual_joystick.h"

#include "engine/time/clocks.h"
#include "engine/ui/event_system.h"
#include "engine/ui/rect.h"

DESCRIBE(VirtualJoystick)
{
    FIELDS(_joystickGraphic, _spring, _deadZone, _quickDragOffest);
    OPTIONAL_FIELDS(OnValueChange, OnQuickDrag, OnPressed, OnReleased, OnClicked);
}

Vector2 VirtualJoystick::axisOf(const Vector2& push) const
{
    // The push is not rescaled past the dead zone: with 0.05, a length of 0.04 gives 0, 0.5 stays
    // 0.5 and 3 becomes 1.
    return glm::length(push) < _deadZone ? Vector2(0) : limitLength(push, 1);
}

void VirtualJoystick::setJoystickAxis(const Vector2& axis)
{
    placeKnob(limitLength(axis, 1));
    _isAxisChanged = true;
    raiseValue();
}

void VirtualJoystick::raiseValue()
{
    if (!_suppressEvent) OnValueChange(JoystickAxis());
}

void VirtualJoystick::pull(const Vector2& screenPoint)
{
    follow(screenPoint);
    raiseValue();
    _suppressEvent = true;
}

// Listeners need the final (0, 0) even if this frame has raised a value already.
void VirtualJoystick::rest()
{
    _suppressEvent = false;
    setJoystickAxis({0, 0});
}

// ---- the finger

bool VirtualJoystick::isHeldBy(const PointerEvent& event)
{
    // A free stick goes to the first finger that asks, so the handlers that begin a hold test
    // isLocked() before this.
    if (!m_Finger) m_Finger = event.id;
    return m_Finger == event.id;
}

void VirtualJoystick::OnPointerDown(PointerEvent& event)
{
    if (isLocked() || !object().isActive() || !isHeldBy(event)) return;
    // Set before pull(), so that the press moves the knob without raising a value.
    _suppressEvent = true;
    press(event.position);
    pull(event.position);
    OnPressed();
}

void VirtualJoystick::OnBeginDrag(PointerEvent& event)
{
    if (isLocked() || !object().isActive() || !isHeldBy(event)) return;
    if (UIEventSystem* system = UIEventSystem::current()) system->select(&object());
    pull(event.position);
    _isDragging = m_DragBegan = true;
    _lastDragTime = clocks().real();
}

// A thumb that stayed down while a menu was open drags on.
void VirtualJoystick::OnDrag(PointerEvent& event)
{
    if (isLocked() || !isHeldBy(event)) return;
    _isDragging = true;
    pull(event.position);
}

// The end of a drag comes after this event and needs the knob's direction, so the knob stays until then.
void VirtualJoystick::OnPointerUp(PointerEvent& event)
{
    if (!isHeldBy(event)) return;
    if (!m_DragBegan) m_Finger.reset();
    if (isLocked() || !object().isActive()) return;
    OnReleased();
    if (JoystickAxis() == Vector2(0)) OnClicked();
    if (m_DragBegan) return;
    _isDragging = false;
    rest();
}

void VirtualJoystick::OnEndDrag(PointerEvent& event)
{
    if (!isHeldBy(event)) return;
    m_Finger.reset();
    _isDragging = m_DragBegan = false;
    if (isLocked()) return;
    // _lastDragTime is set when the drag begins, so this measures the whole drag: with 0.1, 0.08
    // seconds is a flick and 0.3 is not. It must come before rest(), which clears the direction.
    if (clocks().real() - _lastDragTime < double(_quickDragOffest)) OnQuickDrag(JoystickAxis());
    rest();
}

// ---- frames

void VirtualJoystick::frame()
{
    if (_isDragging && !isLocked()) raiseValue();
}

void VirtualJoystick::lateFrame()
{
    if (isLocked()) return;
    // An axis set by code lasts for one frame unless it is set again; _isAxisChanged spares it
    // until then.
    if (!_isDragging && !_isAxisChanged && JoystickAxis() != Vector2(0)) setJoystickAxis({0, 0});
    _suppressEvent = _isAxisChanged = false;
}
