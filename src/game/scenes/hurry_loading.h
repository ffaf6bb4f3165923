#pragma once
#include "engine/object/task.h"

// Gives loading all the time that a slow picture leaves, until the answer goes, in whatever way its task ends.
[[nodiscard]] AtEnd hurryLoading();
