#pragma once
#include "engine/object/component.h"

// Fades panels and popups in and out. The Animator beside them changes the alpha of their UIGroup and whether its
// controls can be used. `owner` is any component of the object; its running tasks are stopped.
namespace Fade {
inline constexpr float DEFAULT_SPEED = 2.0f;

// Also brings back an object that is fading out.
void in(Component& owner, float speed);
// Switches the object off once it is invisible.
void out(Component& owner, float speed);
// Whether its controls can be used.
bool isReady(const Component& owner);
// What the object lacks, or an empty text; see IAuthoredCheck.
std::string whatIsWrong(const Component& owner);
}
