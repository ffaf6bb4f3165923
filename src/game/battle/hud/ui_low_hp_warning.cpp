#include "game/battle/hud/ui_low_hp_warning.h"

#include "game/battle/modes/battle_manager.h"
#include "game/battle/units/attributes/unit_attrib_cpn.h"
#include "game/battle/units/unit.h"

DESCRIBE(UILowHPWarning) {}

void UILowHPWarning::created()
{
    if (BattleManager* battle = BattleManager::I())
        battle->playerBeingHitEvent.add(this, &UILowHPWarning::OnPlayerHurt);
    object().setOn(false);
}

void UILowHPWarning::OnPlayerHurt()
{
    const BattleManager* battle = BattleManager::I();
    if (!battle || !battle->m_ControlUnit) return;
    UnitAttribCPN& attrib = battle->m_ControlUnit->attrib();
    if (2 * int64_t(attrib.CurHp()) >= attrib.CurAttrib().hpMax) return;
    object().setOn(false);
    object().setOn(true);
}
