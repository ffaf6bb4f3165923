#include "game/workbench/racing/unit_ai_racing.h"
#include "game/battle/units/unit.h"

DESCRIBE(UnitAIRacing) {}
