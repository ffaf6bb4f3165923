#pragma once
#include "engine/math/vector.h"
#include "engine/object/task.h"
#include "game/account/resource_data.h"
#include "game/ui/widgets/item_slot_ui_type.h"

class UIRect;

// The bubble that tells what lies in a cell, for as long as this runs: a cell starts it when it is pressed, and stops
// it.
Task showItemBubble(ResourceData item, Ref<UIRect> cell, ItemSlotUIType layer, Vector2 finger);
// Any bubble, also that of another cell.
void hideItemBubble();
