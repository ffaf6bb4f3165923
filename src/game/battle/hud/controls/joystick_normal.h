#pragma once
#include "game/battle/hud/controls/virtual_joystick.h"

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
