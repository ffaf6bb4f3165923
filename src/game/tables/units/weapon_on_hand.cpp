#include "game/tables/units/weapon_on_hand.h"

#include "game/tables/skills/skill_info.h"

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
