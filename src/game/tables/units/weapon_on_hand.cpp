/*
 * Names the fields of the weapon types for the object system, and gathers particle emitters by
 * letting a virtual collector append to a new list, so a weapon that overrides no collector gives
 * an empty one.
 */
#include "game/tables/units/weapon_on_hand.h"

#include "game/tables/skills/skill_info.h"

DESCRIBE(WeaponOnHandCategory) { FIELDS(weaponType, idleAnimName, normalAttackSeq); }

DESCRIBE(AbstractWeaponOnHand) { FIELDS(weaponType, forceDisable); }

DESCRIBE(WeaponOnHandParam)
{
    FIELDS(rightHandDontEquip, leftHandDontEquip, rightHandDontAttachWeapon, leftHandDontAttachWeapon,
           weaponMarkerOffset);
}

AbstractWeaponOnHand::Emitters AbstractWeaponOnHand::getEnhanceParticleEmitter() const
{
    Emitters emitters;
    collectEnhanceParticleEmitter(emitters);
    return emitters;
}

AbstractWeaponOnHand::Emitters AbstractWeaponOnHand::getSlotsParticleEmitter() const
{
    Emitters emitters;
    collectSlotsParticleEmitter(emitters);
    return emitters;
}
