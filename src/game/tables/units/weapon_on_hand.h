#pragma once
#include "engine/object/component.h"
#include "engine/math/vector.h"
#include "game/tables/units/unit_enums.h"

class SkillInfo;

// How a unit stands and strikes with one kind of weapon.
class WeaponOnHandCategory : public Component {
public:
    WeaponType weaponType = WeaponType::NONE;
    std::string idleAnimName;
    std::vector<Ref<SkillInfo>> normalAttackSeq;

    DESCRIBED(WeaponOnHandCategory, Component)
};

// The model of a weapon that is held.
class AbstractWeaponOnHand : public Component {
public:
    WeaponType weaponType = WeaponType::NONE;
    bool forceDisable = false;

    virtual void startSwing() {}
    virtual void stopSwing() {}

    DESCRIBED(AbstractWeaponOnHand, Component)
};

// What each hand does with it.
struct WeaponOnHandParam {
    bool rightHandDontEquip = false;
    bool leftHandDontEquip = false;
    bool rightHandDontAttachWeapon = false;
    bool leftHandDontAttachWeapon = false;
    Vector3 weaponMarkerOffset{0, 0, 0};

    DESCRIBED(WeaponOnHandParam)
};
