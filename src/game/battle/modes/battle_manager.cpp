#include "game/battle/modes/battle_manager.h"

#include "game/battle/units/unit.h"

DESCRIBE(BattleManager)
{
    OPTIONAL_FIELDS(m_ControlUnit);
}

BattleManager* BattleManager::I() { return nullptr; }
