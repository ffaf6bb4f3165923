/*
 * Stores a machine's health, tells listeners whenever it is set, and decides which of two machines
 * acts first.
 */
#include "game/workbench/demo/bs_battle_unit_attrib.h"

#include "game/battle/units/unit.h"

#include <tuple>

DESCRIBE(BSBattleUnitAttrib) { FIELDS(ActionUnit); }

void BSBattleUnitAttrib::setMaxHP(int value)
{
    m_MaxHp = value;
    hpMpChangedEvent(ActionUnit.get());
}

void BSBattleUnitAttrib::setCurHP(int value)
{
    m_CurHp = value;
    hpMpChangedEvent(ActionUnit.get());
}

int BSBattleUnitAttrib::CompareTo(const BSBattleUnitAttrib& other) const
{
    const auto turn = [](const BSBattleUnitAttrib& unit) {
        // Side and place break ties: at an equal delay of 42 the player's machine goes before the
        // enemy's.
        return std::tuple(unit.TimeDelay, unit.SideIndex, unit.PosIndex);
    };
    return turn(*this) < turn(other) ? -1 : turn(*this) > turn(other);
}
