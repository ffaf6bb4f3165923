/*
 * Turns the events of one finger into a direction. The base class decides which finger counts and
 * when events are raised, while the two sticks derived from it place the knob and read the
 * direction back from where the knob stands, so the knob's position is the only record of the
 * push. Pointer events pull the knob and raise a value, frame() repeats the value while a drag
 * lasts, and lateFrame() then clears the marks of the frame and lets an idle knob return to the
 * centre.
 */
#include "game/battle/hud/controls/joystick.h"

#include "engine/input/input.h"
#include "engine/time/clocks.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "engine/ui/rect.h"
#include "game/ui/widgets/parts.h"

DESCRIBE(VirtualJoystick)
{
    FIELDS(_joystickGraphic, _spring, _deadZone, _quickDragOffest);
    OPTIONAL_FIELDS(OnValueChange, OnQuickDrag, OnPressed, OnReleased, OnClicked);
}

Vector2 VirtualJoystick::axisOf(const Vector2& push) const
{
    // There is no rescaling after the dead zone: with 0.05 a push of 0.04 gives 0, and one of 0.05
    // passes unchanged.
    return glm::length(push) < _deadZone ? Vector2(0) : limitLength(push, 1);
}

void VirtualJoystick::setJoystickAxis(const Vector2& axis)
{
    placeKnob(limitLength(axis, 1));
    // Keeps lateFrame() from centring the knob in this frame. A caller without a finger, such as
    // one that reads keys, must therefore call again in each frame to hold the stick.
    _isAxisChanged = true;
    raiseValue();
}

void VirtualJoystick::raiseValue()
{
    if (!_suppressEvent) OnValueChange(JoystickAxis());
}

void VirtualJoystick::pull(const Vector2& screenPoint)
{
    // The knob has to move first, because the value raised next is read from its position.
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
    // The first pointer that asks while the stick is free becomes its owner, so callers check the
    // lock before they ask wherever a locked stick must not be claimed.
    if (!m_Finger) m_Finger = event.id;
    return m_Finger == event.id;
}

void VirtualJoystick::OnPointerDown(PointerEvent& event)
{
    if (isLocked() || !object().isActive() || !isHeldBy(event)) return;
    // A touch raises OnPressed but no value in this frame. The mark is set before pull(), which
    // would raise one otherwise.
    _suppressEvent = true;
    // Comes before pull(), since a stick may move its base under the finger here and follow()
    // measures from the base.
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
    // Real time, so a slowed or paused game doesn't change what counts as a flick.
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
    // After a drag the finger stays the owner until OnEndDrag, which would otherwise not know it.
    // This runs before the check of the lock, so that a locked stick lets go of its finger too.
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
    // Must precede rest(), which centres the knob and so loses the direction of the flick.
    if (clocks().real() - _lastDragTime < double(_quickDragOffest)) OnQuickDrag(JoystickAxis());
    rest();
}

// ---- frames

void VirtualJoystick::frame()
{
    // A finger that rests sends no drag events, so the value is repeated here. If pull() has
    // raised one in this frame, the mark suppresses the second.
    if (_isDragging && !isLocked()) raiseValue();
}

void VirtualJoystick::lateFrame()
{
    if (isLocked()) return;
    // Nobody holds the stick or has set it in this frame, so it goes back and listeners get (0,
    // 0). The marks are cleared after this, as setJoystickAxis() sets one of them again.
    if (!_isDragging && !_isAxisChanged && JoystickAxis() != Vector2(0)) setJoystickAxis({0, 0});
    _suppressEvent = _isAxisChanged = false;
}

DESCRIBE(JoystickNormal) { FIELDS(_stickerPos); }

Vector3 JoystickNormal::baseCenter() const { return object().world().pointToWorld({_stickerPos, 0}); }

// One unit of the world is a full push.
Vector2 JoystickNormal::JoystickAxis() const
{
    return axisOf(Vector2(_joystickGraphic->object().position() - baseCenter()));
}

void JoystickNormal::placeKnob(const Vector2& axis)
{
    _joystickGraphic->object().setPosition(baseCenter() + Vector3(limitLength(axis * _spring, _spring), 0));
}

void JoystickNormal::follow(const Vector2& screenPoint)
{
    Vector2 local;
    // A point that can't be converted leaves the knob, and so the direction, as it was.
    if (!UICanvas::toLocal(*UIRect::of(object()), screenPoint, local)) return;
    const Vector3 way = object().world().pointToWorld({local, 0}) - baseCenter();
    _joystickGraphic->object().setPosition(baseCenter() + limitLength(way, _spring));
}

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
    OnReleased();
    placeKnob({0, 0});
    // Raised directly, because raiseValue() would swallow it if this frame had raised a value
    // already.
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
    // Divides by the reach of the knob: with 25 an offset of (15, 20) becomes (0.6, 0.8), a full
    // push. A reach of 0 can't be divided by and gives the bare direction, without a dead zone.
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
    if (glm::length(way) > _spring)
        place(*_joystickCenterGraphic, glm::clamp(finger - normalized(way) * _spring, low + _spring, high - _spring));
    place(*_joystickGraphic, finger);
}

// ---- by the movement of the mouse

void JoystickSH::BeginAccumulateDeltaMode(const Vector2& mousePosition)
{
    if (!isActiveAndEnabled() || _accumulateDeltaMode) return;
    _accumulateDeltaMode = true;
    _accumulatedPosition = mousePosition;
    input().holdMouse(true);
}

void JoystickSH::EndAccumulateDeltaMode()
{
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
    EndAccumulateDeltaMode();
    VirtualJoystick::OnEndDrag(event);
}

void JoystickSH::frame()
{
    if (_accumulateDeltaMode && AllowControl) {
        const Vector2 movement{input().rawAxis("Mouse X"), input().rawAxis("Mouse Y")};
        _accumulatedPosition += movement * MOUSE_SPEED;
        if (_isDragging && movement != Vector2(0)) pull(_accumulatedPosition);
    }
    VirtualJoystick::frame();
}
