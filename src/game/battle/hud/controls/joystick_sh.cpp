/*
 * Places a knob and a base that both move within the stick's own area; the push is the offset
 * between them, so moving either changes the direction. A touch puts both under the finger, and a
 * drag moves the knob and tows the base. In the mouse mode a position summed up from movements
 * takes the place of the pointer's, from BeginAccumulateDeltaMode() until the drag ends or the
 * stick is disabled.
 */
#include "game/battle/hud/controls/joystick_sh.h"

#include "engine/input/input.h"
#include "engine/ui/canvas.h"
#include "engine/ui/rect.h"
#include "game/ui/widgets/parts.h"

DESCRIBE(JoystickSH)
{
    FIELDS(_joystickCenterGraphic);
    OPTIONAL_FIELDS(_joystickArrowLeft);
    OPERATIONS(SetAllowControl, ShowTutorialArrow);
}

static constexpr float MOUSE_SPEED = 30;

static void place(const UIRect& part, const Vector2& place)
{
    part.object().setLocalPosition({place, part.object().localPosition().z});
}

static Vector2 placeOf(const UIRect& part) { return part.object().localPosition(); }

void JoystickSH::SetAllowControl(bool allow)
{
    AllowControl = allow;
    if (allow) return;
    // The lock is set already, so pointer events that listeners cause here are ignored. Each call
    // with false raises both events, even on a locked stick.
    OnReleased();
    placeKnob({0, 0});
    OnValueChange(JoystickAxis());
}

void JoystickSH::ShowTutorialArrow(bool show) { ::show(_joystickArrowLeft, show); }

Vector2 JoystickSH::localPoint(const Vector2& screenPoint) const
{
    Vector2 local{0, 0};
    UICanvas::toLocal(*UIRect::of(object()), screenPoint, local);
    return local;
}

Vector2 JoystickSH::JoystickAxis() const
{
    const Vector2 offset = placeOf(*_joystickGraphic) - placeOf(*_joystickCenterGraphic);
    return _spring == 0 ? normalized(offset) : axisOf(offset / _spring);
}

void JoystickSH::placeKnob(const Vector2& axis)
{
    place(*_joystickCenterGraphic, {0, 0});
    place(*_joystickGraphic, axis * _spring);
}

void JoystickSH::press(const Vector2& screenPoint)
{
    const Vector2 finger = localPoint(screenPoint);
    place(*_joystickCenterGraphic, finger);
    place(*_joystickGraphic, finger);
}

void JoystickSH::follow(const Vector2& screenPoint)
{
    const Rectangle area = UIRect::of(object())->area();
    const Vector2 low{area.x, area.y}, high = low + Vector2(area.width, area.height);
    const Vector2 finger = glm::clamp(localPoint(screenPoint), low, high);
    const Vector2 way = finger - placeOf(*_joystickCenterGraphic);
    // Tows the base so that the knob stays within reach: with 25, a base at (0, 0) and a finger at
    // (40, 0), the base goes to (15, 0). The base also keeps that distance from the edges, so the
    // area must be at least 50 wide and high.
    if (glm::length(way) > _spring)
        place(*_joystickCenterGraphic, glm::clamp(finger - normalized(way) * _spring, low + _spring, high - _spring));
    place(*_joystickGraphic, finger);
}

// ---- by the movement of the mouse

void JoystickSH::BeginAccumulateDeltaMode(const Vector2& mousePosition)
{
    // A second call during the mode must not reset the position summed up so far.
    if (!isActiveAndEnabled() || _accumulateDeltaMode) return;
    _accumulateDeltaMode = true;
    _accumulatedPosition = mousePosition;
    input().holdMouse(true);
}

void JoystickSH::EndAccumulateDeltaMode()
{
    // Lets go of the mouse only if this stick holds it, so repeated calls do no harm.
    if (std::exchange(_accumulateDeltaMode, false)) input().holdMouse(false);
}

void JoystickSH::OnDrag(PointerEvent& event)
{
    if (!_accumulateDeltaMode)
        VirtualJoystick::OnDrag(event);
    else if (AllowControl)
        pull(_accumulatedPosition);
}

void JoystickSH::OnEndDrag(PointerEvent& event)
{
    // Comes first, because the base class returns early for a locked stick and the mouse must be
    // released even then.
    EndAccumulateDeltaMode();
    VirtualJoystick::OnEndDrag(event);
}

void JoystickSH::frame()
{
    if (_accumulateDeltaMode && AllowControl) {
        const Vector2 movement{input().rawAxis("Mouse X"), input().rawAxis("Mouse Y")};
        _accumulatedPosition += movement * MOUSE_SPEED;
        // Runs before the base class's frame(), which then raises no second value for this frame.
        if (_isDragging && movement != Vector2(0)) pull(_accumulatedPosition);
    }
    VirtualJoystick::frame();
}
