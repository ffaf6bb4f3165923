/*
 * Lists the described fields of the weapon types, among them the hand flags and marker offset that
 * equipping reads.
 */
#include "game/battle/units/model/weapon_on_hand.h"

#include "game/core/tables/skill_info.h"

DESCRIBE(WeaponOnHandCategory)
{
    FIELDS(weaponType, idleAnimName, normalAttackSeq);
}

DESCRIBE(AbstractWeaponOnHand)
{
    FIELDS(weaponType, forceDisable);
}

DESCRIBE(WeaponOnHandParam)
{
    FIELDS(rightHandDontEquip, leftHandDontEquip, rightHandDontAttachWeapon, leftHandDontAttachWeapon, weaponMarkerOffset);
}
