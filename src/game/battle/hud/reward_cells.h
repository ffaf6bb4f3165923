#pragma once
#include "engine/reflect/ref.h"

class SceneObject;
class UILabel;
class UIResourceItemSlot;
class Task;
struct ResourceData;

// Adds a cell with a reward. A finger that rests on it opens its description. A closed box opens after the delay.
void addRewardCell(const UIResourceItemSlot& prefab, SceneObject& group, const ResourceData& reward,
                   bool isDoubleReward = false, float boxDelay = 0);
// Counts up to the value.
Task countUp(Ref<UILabel> label, int value);
