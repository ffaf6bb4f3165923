/*
 * Works out the values of one attack from a unit's record and its modifiers. Only the attack that
 * suits the weapon and the defence that suits the attacker's damage are written. The others keep
 * what they held, so reset an object before using it again.
 */
#include "game/battle/attack/unit_battle_attrib.h"

#include "game/tables/units/safe_mod_vector.h"
#include "game/tables/units/unit_attrib.h"

void UnitBattleAttrib::applyModifier(const UnitAttrib& srcAttrib, const SafeModVector& modifierVector,
                                     DamageType weaponDamageType, DamageType attackerDamageType,
                                     DamageElementType elementType)
{
    using Modifier = UnitAttribModifierEnum;
    const auto with = [&](int value, Modifier add, Modifier gain) {
        return UnitAttrib::attribAddGain(value, modifierVector[add], modifierVector[gain], 0);
    };
    if (weaponDamageType == DamageType::SP_MELEE)
        spAtk = with(srcAttrib.spAtk, Modifier::SP_ATK_ADD, Modifier::SP_ATK_GAIN);
    else
        phyAtk = with(srcAttrib.phyAtk, Modifier::PHY_ATK_ADD, Modifier::PHY_ATK_GAIN);
    if (attackerDamageType == DamageType::SP_MELEE)
        spDef = with(srcAttrib.spDef, Modifier::SP_DEF_ADD, Modifier::SP_DEF_GAIN);
    else
        phyDef = with(srcAttrib.phyDef, Modifier::PHY_DEF_ADD, Modifier::PHY_DEF_GAIN);
    // Whole division: a luck of 1499 gives 2, and less than 500 gives 0.
    critical = srcAttrib.luck / 500;
    accuracy = modifierVector[Modifier::ACCURACY_ADD];
    evade = modifierVector[Modifier::EVADE_ADD];
    // Grows ever more slowly with luck: 32 gives 4, while 1024 gives 16.
    extraBaseAtk = std::pow(float(srcAttrib.luck), 0.4f);
    damageElementType = elementType;
}
