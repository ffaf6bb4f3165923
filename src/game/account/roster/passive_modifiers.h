#pragma once
#include "game/tables/units/pilot_info.h"

class SafeModVector;

// A passive skill of a pilot that depends on what happens in a fight.
struct BattlePasiveSkillInfo {
    int skillLevel = 0;
    PilotPassiveSkillInfo::PassiveSkillEffect skillInfo;
};

// Adds a passive effect of a pilot or captain to the modifiers of a unit. Effects without a modifier are ignored.
// Pilots and captains use the same numbers for the effects that both have.
void addPassiveEffect(SafeModVector& modifiers, PilotPassiveSkillInfo::EffectType effect, bool isPlain, int amount);
