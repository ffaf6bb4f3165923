#pragma once
#include "engine/object/component.h"

// How panels and popups come and go: the state machine beside them moves their group and says when its controls can be
// used. `owner` is any component of the object; what it was doing meanwhile ends.
namespace Fade {
inline constexpr float DEFAULT_SPEED = 2.0f;

// Also calls back what is going.
void in(Component& owner, float speed);
// Switches the object off when nothing is to be seen any more.
void out(Component& owner, float speed);
// Shown far enough that its controls can be used.
bool isReady(const Component& owner);
// For the packer.
std::string whatIsWrong(const Component& owner);
}
