#pragma once
#include "engine/math/rectangle.h"

#include <vector>

class UIControl;

// Where keys and gamepads lead: to whatever a finger could press, a card with a picture in it counts once.
namespace KeyWay {
std::vector<UIControl*> stops(); // in reach
// The nearest one that a push in this direction means, which a list may not show yet; none at an end.
UIControl* next(const UIControl& from, const Vector2& direction);

Rectangle placeOf(const UIControl& control); // on the screen
bool fillsScreen(const UIControl& control);  // a notice that any touch puts away, or the ground of a dialog
}
