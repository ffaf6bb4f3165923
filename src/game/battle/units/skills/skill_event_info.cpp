/*
 * Describes SkillEventInfo to the object system without naming any fields.
 */
#include "game/battle/units/skills/skill_event_info.h"

DESCRIBE(SkillEventInfo) {}
