#pragma once
#include "engine/reflect/kind.h"

// On which layer a cell with an item lies; without one a long press tells nothing.
enum class ItemSlotUIType { Null, Main, Overlay, Popup, Battle };
ENUM_NAMES(ItemSlotUIType, Null, Main, Overlay, Popup, Battle)
