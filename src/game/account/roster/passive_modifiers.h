#pragma once
#include "game/tables/units/pilot_info.h"

class SafeModVector;

// An effect of a pilot that only shows in the middle of a fight.
struct BattlePasiveSkillInfo {
    int skillLevel = 0;
    PilotPassiveSkillInfo::PassiveSkillEffect skillInfo;
};

// Adds an effect of a pilot or captain to what changes a unit; nothing for an effect that no modifier stands for.
// Pilots and captains number their effects alike, as far as they share them.
void addPassiveEffect(SafeModVector& modifiers, PilotPassiveSkillInfo::EffectType effect, bool isPlain, int amount);
