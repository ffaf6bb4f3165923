#include "game/battle/modes/battle_coop_manager.h"

DESCRIBE(BattleCoopManager) {}
