#pragma once
#include "engine/math/rectangle.h"

#include <vector>

class UIControl;

// Where keys and gamepads can move the selection: to whatever a finger could press. A card with a button on it counts
// once.
namespace KeyWay {
std::vector<UIControl*> stops(); // in reach
// The nearest one in this direction; none at the end. A list may have to scroll to show it.
UIControl* next(const UIControl& from, const Vector2& direction);

Rectangle placeOf(const UIControl& control); // on the screen
bool fillsScreen(const UIControl& control);  // any touch closes such a notice or dialog
}
