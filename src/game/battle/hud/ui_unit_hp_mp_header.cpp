#include "game/battle/hud/ui_unit_hp_mp_header_base.h"
#include "game/battle/modes/battle_manager.h"
#include "game/battle/units/unit.h"
#include "game/ui/widgets/ui_face_icon.h"

// The large header, for the machine that the player steers.
class UIUnitHpMpHeader : public UIUnitHpMpHeaderBase {
public:
    void OnControlUnitChanged(Unit* oldUnit, Unit* nextUnit);

protected:
    void started() override;

private:
    DESCRIBED(UIUnitHpMpHeader, UIUnitHpMpHeaderBase)
};

DESCRIBE(UIUnitHpMpHeader) {}

void UIUnitHpMpHeader::started()
{
    BattleManager* battle = BattleManager::I();
    if (!battle) return;
    OnControlUnitChanged(nullptr, battle->m_ControlUnit.get());
    battle->controlUnitChangedEvent.add(this, &UIUnitHpMpHeader::OnControlUnitChanged);
}

void UIUnitHpMpHeader::OnControlUnitChanged(Unit* oldUnit, Unit* nextUnit)
{
    if (m_TargetUnit) UpdateDamageRank();
    if (oldUnit == nextUnit) return;
    Leave(oldUnit);
    if (m_TargetUnit.get() == nextUnit) Leave(nextUnit); // rooms raise the event twice for the same machine
    Follow(nextUnit);
    if (m_UnitFace) m_UnitFace->SetFaceColor({});
    ShowFace();
    UpdateDamageRank();
}
