#pragma once
#include "engine/reflect/type.h"

class SafeModVector;

// What a unit can take and deal, in plain numbers. Fractions are dropped after each step.
struct UnitAttrib {
    int hpMax = 0;
    int luck = 0;
    int phyAtk = 0;
    int phyDef = 0;
    int spAtk = 0;
    int spDef = 0;
    int moveSpeed = 0;
    int orderSpeed = 0;

    // The six that make the strength of a unit, in the order of their modifiers.
    static constexpr int UnitAttrib::*SIX[] = {&UnitAttrib::hpMax,  &UnitAttrib::luck,  &UnitAttrib::phyAtk,
                                               &UnitAttrib::phyDef, &UnitAttrib::spAtk, &UnitAttrib::spDef};

    // What a unit has at a level (`lvInc` above the first), star and quality. The speeds stay as they are.
    void applyLevel(const UnitAttrib& initUnitAttrib, const UnitAttrib& incUnitAttrib, int lvInc, int star,
                    int quality);
    // `srcAttrib` with everything that gems, pilots, buffs and traps add.
    static int attribAddGain(int baseValue, int addValue, int gainValue, int minValue); // gain in per cent
    void applyModifier(const UnitAttrib& srcAttrib, const SafeModVector& modifierVector);
    int GetTotalBattlePoint() const;

    UnitAttrib operator+(const UnitAttrib& other) const;
    bool operator==(const UnitAttrib&) const = default;

    DESCRIBED(UnitAttrib)
};
