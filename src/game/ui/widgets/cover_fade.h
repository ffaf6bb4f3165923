#pragma once
#include "engine/math/color.h"
#include "engine/object/task.h"
#include "engine/reflect/ref.h"

class UIImage;

// Lifts the cover that lies over a scene while it is set up: 0.3 seconds from its colour to nothing.
Task fadeCover(Ref<UIImage> cover, Color from);
