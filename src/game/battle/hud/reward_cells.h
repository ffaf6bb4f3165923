#pragma once
#include "engine/reflect/ref.h"

class SceneObject;
class UILabel;
class UIResourceItemSlot;
class Task;
struct ResourceData;

// One more cell with something that a battle brought; a finger that rests on it is told what it is. A closed box opens
// after the delay.
void addRewardCell(const UIResourceItemSlot& prefab, SceneObject& group, const ResourceData& reward,
                   bool isDoubleReward = false, float boxDelay = 0);
// The number runs up to its value.
Task countUp(Ref<UILabel> label, int value);
