/*
 * Places the knob of a stick with a fixed base in world space and reads the push back as the
 * knob's distance from the middle of that base.
 */
#include "game/battle/hud/controls/joystick_normal.h"

#include "engine/ui/canvas.h"
#include "engine/ui/rect.h"

DESCRIBE(JoystickNormal) { FIELDS(_stickerPos); }

// Computed anew at each call, so the base stays right when the stick is moved or scaled.
Vector3 JoystickNormal::baseCenter() const { return object().world().pointToWorld({_stickerPos, 0}); }

// One unit of the world is a full push.
Vector2 JoystickNormal::JoystickAxis() const
{
    return axisOf(Vector2(_joystickGraphic->object().position() - baseCenter()));
}

void JoystickNormal::placeKnob(const Vector2& axis)
{
    // The axis is multiplied by the reach of the knob: (0.5, 0) with 100 puts it 50 units to the
    // right.
    _joystickGraphic->object().setPosition(baseCenter() + Vector3(limitLength(axis * _spring, _spring), 0));
}

void JoystickNormal::follow(const Vector2& screenPoint)
{
    Vector2 local;
    if (!UICanvas::toLocal(*UIRect::of(object()), screenPoint, local)) return;
    const Vector3 way = object().world().pointToWorld({local, 0}) - baseCenter();
    _joystickGraphic->object().setPosition(baseCenter() + limitLength(way, _spring));
}
