#pragma once
#include "engine/math/vector.h"

class GroundMark;

// Marks whom something will reach that strikes at a place later; `share` is how much of the time until then is over.
void markPlace(GroundMark& mark, const Vector3& place, float reach, float share);
