#pragma once
#include "engine/math/vector.h"
#include "engine/object/scene_object.h"
#include "game/tables/units/unit_enums.h"

class SkillInfo;

// How a unit stands with one kind of weapon, and its normal attacks.
class WeaponOnHandCategory : public Component {
public:
    WeaponType weaponType = WeaponType::NONE;
    std::string idleAnimName;
    std::vector<Ref<SkillInfo>> normalAttackSeq;

    DESCRIBED(WeaponOnHandCategory, Component)
};

// Which hands hold the weapon.
struct WeaponOnHandParam {
    bool rightHandDontEquip = false;
    bool leftHandDontEquip = false;
    bool rightHandDontAttachWeapon = false;
    bool leftHandDontAttachWeapon = false;
    Vector3 weaponMarkerOffset{0, 0, 0};

    DESCRIBED(WeaponOnHandParam)
};

// The model of a weapon that a unit holds.
class AbstractWeaponOnHand : public Component {
public:
    using Emitters = std::vector<Ref<SceneObject>>;
    enum Part { ALL, LEFT_HAND, RIGHT_HAND, LEFT_FOOT, RIGHT_FOOT };

    WeaponType weaponType = WeaponType::NONE;
    bool forceDisable = false; // never shown

    virtual void startSwing() {}
    virtual void stopSwing() {}
    virtual bool IsTrailOn() const { return false; }
    virtual void trailOn(Part handPos) { (void)handPos; }
    virtual void trailOff(Part handPos) { (void)handPos; }
    virtual bool IsHideRenderer() const { return false; }
    virtual void rendererOn(Part handPos) { (void)handPos; }
    virtual void rendererOff(Part handPos) { (void)handPos; }
    // Attaches it to its bones below `bipRoot`; false if one is missing.
    virtual bool equip(SceneObject& bipRoot, SceneObject* attachModelPrefab, int weaponRare,
                       SceneObject* attachModelPrefab2, const WeaponOnHandParam* weaponOnHandParam)
    {
        (void)bipRoot, (void)attachModelPrefab, (void)weaponRare, (void)attachModelPrefab2, (void)weaponOnHandParam;
        return false;
    }
    // Where effects of enhancement and of its slots come from.
    Emitters getEnhanceParticleEmitter() const;
    Emitters getSlotsParticleEmitter() const;
    virtual void collectEnhanceParticleEmitter(Emitters&) const {}
    virtual void collectSlotsParticleEmitter(Emitters&) const {}

    DESCRIBED(AbstractWeaponOnHand, Component)
};
