#include "game/tables/skills/skill_event_info.h"

DESCRIBE(SkillEventInfo) {}
