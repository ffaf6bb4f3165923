#pragma once
#include "engine/reflect/kind.h"

#include <array>

// What buffs and passive skills can change. An ADD is added first, then a GAIN adds per cent.
enum class UnitAttribModifierEnum {
    HP_MAX_ADD,
    HP_MAX_GAIN,
    LUCK_ADD,
    LUCK_GAIN,
    PHY_ATK_ADD,
    PHY_ATK_GAIN,
    PHY_DEF_ADD,
    PHY_DEF_GAIN,
    SP_ATK_ADD,
    SP_ATK_GAIN,
    SP_DEF_ADD,
    SP_DEF_GAIN,
    ATK_SPEED_ADD,
    ATK_SPEED_GAIN,
    MOVE_SPEED_ADD,
    MOVE_SPEED_GAIN,
    ORDER_SPEED_ADD,
    ORDER_SPEED_GAIN,
    HP_REGEN_ADD,    // each second
    HP_REGEN_PERMAX, // per cent of the maximum each second
    SP_REGEN_ADD,
    SP_REGEN_GAIN,
    SP_ABSORB_ADD, // for each hit that lands
    SP_ABSORB_GAIN,
    PAIN_DEF_ADD,
    INVINCIBLE, // above 0 the unit takes no damage
    DP_REGEN_ADD,
    DP_REGEN_GAIN,
    ACCURACY_ADD,
    EVADE_ADD,
    SP_COST_DOWN,   // per cent
    FREE_SP_CHANCE, // per cent
    COUNT,
};
ENUM_NAMES(UnitAttribModifierEnum, HP_MAX_ADD, HP_MAX_GAIN, LUCK_ADD, LUCK_GAIN, PHY_ATK_ADD, PHY_ATK_GAIN, PHY_DEF_ADD,
           PHY_DEF_GAIN, SP_ATK_ADD, SP_ATK_GAIN, SP_DEF_ADD, SP_DEF_GAIN, ATK_SPEED_ADD, ATK_SPEED_GAIN,
           MOVE_SPEED_ADD, MOVE_SPEED_GAIN, ORDER_SPEED_ADD, ORDER_SPEED_GAIN, HP_REGEN_ADD, HP_REGEN_PERMAX,
           SP_REGEN_ADD, SP_REGEN_GAIN, SP_ABSORB_ADD, SP_ABSORB_GAIN, PAIN_DEF_ADD, INVINCIBLE, DP_REGEN_ADD,
           DP_REGEN_GAIN, ACCURACY_ADD, EVADE_ADD, SP_COST_DOWN, FREE_SP_CHANCE, COUNT)

// The sum of all modifiers of a unit. To remove one, clear it and add the others again.
class SafeModVector {
public:
    using Modifier = UnitAttribModifierEnum;

    // An index past the last modifier reads 0, and setting it does nothing.
    int GetValue(int modifierIndex) const
    {
        return size_t(modifierIndex) < m_ModifierVector.size() ? m_ModifierVector[size_t(modifierIndex)] : 0;
    }
    void SetValue(int modifierIndex, int value)
    {
        if (size_t(modifierIndex) < m_ModifierVector.size()) m_ModifierVector[size_t(modifierIndex)] = value;
    }
    int operator[](Modifier modifier) const { return GetValue(int(modifier)); }
    void Add(Modifier modifier, int value) { SetValue(int(modifier), GetValue(int(modifier)) + value); }
    void ClearModifier() { m_ModifierVector.fill(0); }

private:
    std::array<int, size_t(Modifier::COUNT)> m_ModifierVector{};
};
