#pragma once
#include "game/tables/units/unit_enums.h"

class SafeModVector;
struct UnitAttrib;

// Values for the calculation of one attack: attack from the attacker's record, defence from the defender's.
struct UnitBattleAttrib {
    int phyAtk = 0;
    int phyDef = 0;
    int spAtk = 0;
    int spDef = 0;
    int critical = 0; // per cent
    int accuracy = 0; // hundredths of a per cent
    int evade = 0;
    float extraBaseAtk = 0; // from luck
    DamageElementType damageElementType = DamageElementType::NONE;

    void applyModifier(const UnitAttrib& srcAttrib, const SafeModVector& modifierVector, DamageType weaponDamageType,
                       DamageType attackerDamageType, DamageElementType elementType);
    void resetSafeValue() { *this = {}; }
};
