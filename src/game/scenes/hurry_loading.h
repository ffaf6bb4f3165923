#pragma once
#include "engine/object/task.h"

// Draws few frames, so that loading has more time, until the returned guard is destroyed.
[[nodiscard]] AtEnd hurryLoading();
