#pragma once
#include "engine/object/component.h"

class SkillInfo;

// Lies there until a player's unit walks over it, and gives its skill.
class ItemOnFloor : public Component {
public:
    Ref<SkillInfo> PrizeSkillInfo;
    int PrizeSkilllevel = 1;

    DESCRIBED(ItemOnFloor, Component)
};
