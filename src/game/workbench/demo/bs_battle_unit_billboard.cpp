/*
 * Feeds the common billboard with the health of a machine in the turn-based battle. The overrides
 * read it from BSBattleUnitAttrib, while name, height and element belong to the Unit. attachTarget
 * subscribes to hpMpChangedEvent, so that each change of health reaches the base class, and
 * detachTarget ends that.
 */
#include "engine/ui/image.h"
#include "game/battle/hud/battle_base_billboard.h"
#include "game/battle/units/attributes/unit_attrib_cpn.h"
#include "game/battle/units/unit.h"
#include "game/tables/units/unit_info.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_char_element_type.h"
#include "game/workbench/demo/bs_battle_unit_attrib.h"

// Over a machine of the turn-based battle, at all times: what is left of it there.
class BSBattleUnitBillboard : public BattleBaseBillboard {
protected:
    bool isTargetAvailable() const override { return bool(m_TargetUnit); }
    // Uses the unit without a test, so isTargetAvailable has to be true first.
    bool isTargetInited() const override { return m_TargetUnit->PrepareModelDone(); }
    int CurHp() override { return m_UnitAttrib->m_CurHp; }
    int MaxHp() override { return m_UnitAttrib->m_MaxHp; }
    bool ReportBossChainDamage() const override { return false; }
    void attachTarget() override;
    void detachTarget() override;

private:
    // Drops the event's argument, since the base method takes none.
    void OnUnitHPMPChanged(Unit*) { BattleBaseBillboard::OnUnitHPMPChanged(); }

    Ref<Unit> m_TargetUnit;
    Ref<BSBattleUnitAttrib> m_UnitAttrib;
    Color m_EnemyColor; // of the bar

    DESCRIBED(BSBattleUnitBillboard, BattleBaseBillboard)
};
DESCRIBE(BSBattleUnitBillboard) { FIELDS(m_TargetUnit, m_UnitAttrib, m_EnemyColor); }

void BSBattleUnitBillboard::attachTarget()
{
    m_UnitAttrib->hpMpChangedEvent.add(this, &BSBattleUnitBillboard::OnUnitHPMPChanged);
    m_IsBoss = false;
    show(m_UnitName, false);
    show(m_UnitHPBarRoot, true);
    m_HPBarAppearAlways = true;
    // Only enemies get this colour; a player's bar keeps the one it has.
    if (m_UnitHPBar && m_UnitAttrib->SideIndex == SideIndex::ENEMY_SIDE) m_UnitHPBar->setColor(m_EnemyColor);
    if (m_UnitElementTypeIcon) m_UnitElementTypeIcon->SetByElementType(m_TargetUnit->attrib().damageElementType());
    object().setLocalPosition({0, m_TargetUnit->charInfo()->bodyHeight, 0});
}

void BSBattleUnitBillboard::detachTarget()
{
    // With either reference empty there is no subscription that could be removed.
    if (m_TargetUnit && m_UnitAttrib)
        m_UnitAttrib->hpMpChangedEvent.remove(this, &BSBattleUnitBillboard::OnUnitHPMPChanged);
}
