#include "engine/object/component.h"
#include "game/battle/modes/battle_manager.h"
#include "game/battle/units/attributes/unit_attrib_cpn.h"
#include "game/battle/units/unit.h"

// Flashes at each hit that leaves the player's machine with less than half of its hit points. The animation hides it
// again.
class UILowHPWarning : public Component {
public:
    void OnPlayerHurt();

protected:
    void created() override;

private:
    DESCRIBED(UILowHPWarning, Component)
};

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
