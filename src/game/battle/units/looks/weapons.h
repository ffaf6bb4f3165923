/*
 * Declares weapons that hang on the bones of a unit, singly or as a group behind the same
 * interface. A caller can swing, hide or equip either kind alike; a group picks the parts
 * concerned by hand position and hands the call on. Groups create their parts lazily from prefabs,
 * even through const getters, and own them until destroyed() runs. Derived groups change which
 * parts are reached by overriding each(), not by repeating the forwarding methods.
 */
#pragma once
#include "game/tables/units/weapon_on_hand.h"

#include <functional>

class BulletEmitter;

// One weapon on one bone.
class WeaponOnHand : public AbstractWeaponOnHand {
public:
    // equip() searches for this exact name and fails when the skeleton has no such bone.
    std::string attachBoneName = "RMarker";
    Ref<SceneObject> enhanceParticleEmitter;
    Ref<SceneObject> slotsParticleEmitter;

    // Sets only the flag; the trail is started separately with trailOn(), though stopSwing() ends
    // both.
    void startSwing() override { m_IsSwinging = true; }
    void stopSwing() override;
    bool IsTrailOn() const override { return m_IsTrailOn; }
    // There is just one part, so the position is ignored here and in the next methods. Selecting
    // is the group's task.
    void trailOn(Part) override { setTrail(true); }
    void trailOff(Part) override { setTrail(false); }
    bool IsHideRenderer() const override { return m_IsHideRenderer; }
    void rendererOn(Part) override { setHidden(false); }
    void rendererOff(Part) override { setHidden(true); }
    bool equip(SceneObject& bipRoot, SceneObject* attachModelPrefab, int weaponRare, SceneObject* attachModelPrefab2,
               const WeaponOnHandParam* weaponOnHandParam) override;
    void collectEnhanceParticleEmitter(Emitters& emitters) const override;
    void collectSlotsParticleEmitter(Emitters& emitters) const override;
    SceneObject* attachBone() const { return m_AttachBone.get(); }
    void keepOff(); // hides it if it must not be shown

protected:
    void frame() override;

private:
    void setTrail(bool on);
    void setHidden(bool hidden);

    bool m_IsSwinging = false;
    bool m_IsTrailOn = false;
    bool m_IsHideRenderer = false;
    // Null before equip() and after an equip() that did not find the bone.
    Ref<SceneObject> m_AttachBone;

    DESCRIBED(WeaponOnHand, AbstractWeaponOnHand)
};

// Behaves exactly as its base; only the type differs.
class SwordOnHand : public WeaponOnHand {
    DESCRIBED(SwordOnHand, WeaponOnHand)
};

class BowOnHand : public WeaponOnHand {
    DESCRIBED(BowOnHand, WeaponOnHand)
};

// One in each hand. Its parts are made when they are first needed and go with it.
class TwoWeaponOnHand : public AbstractWeaponOnHand {
public:
    Ref<WeaponOnHand> weaponOnHandLeftPrfab, weaponOnHandRightPrfab;

    // Makes the weapon on the first call, so even asking for it can create an object. Null means
    // that no prefab is set.
    WeaponOnHand* weaponOnHandLeft() const { return part(weaponOnHandLeftPrfab, m_Left); }
    WeaponOnHand* weaponOnHandRight() const { return part(weaponOnHandRightPrfab, m_Right); }

    void startSwing() override;
    void stopSwing() override;
    void trailOn(Part handPos) override;
    void trailOff(Part handPos) override;
    void rendererOn(Part handPos) override;
    void rendererOff(Part handPos) override;
    bool equip(SceneObject& bipRoot, SceneObject* attachModelPrefab, int weaponRare, SceneObject* attachModelPrefab2,
               const WeaponOnHandParam* weaponOnHandParam) override;
    void collectEnhanceParticleEmitter(Emitters& emitters) const override;
    void collectSlotsParticleEmitter(Emitters& emitters) const override;

protected:
    void frame() override;
    void destroyed() override;
    // Calls `each` for the weapons that belong to a hand position: left before right, hands before feet.
    virtual void each(Part handPos, const std::function<void(WeaponOnHand&)>& call) const;
    // Static, with the place to fill passed in, so that hands and feet share one way of being
    // made.
    static WeaponOnHand* part(const Ref<WeaponOnHand>& prefab, Ref<WeaponOnHand>& made);

private:
    // Mutable because the const getters fill them on first use.
    mutable Ref<WeaponOnHand> m_Left, m_Right;

    DESCRIBED(TwoWeaponOnHand, AbstractWeaponOnHand)
};

class TwoGunOnHand : public TwoWeaponOnHand {
public:
    // equip() settles these for each hand: from the given model if it has an emitter, otherwise
    // from the weapon itself. They can still be null afterwards, so test them before firing.
    Ref<BulletEmitter> bulletEmitterLeft, bulletEmitterRight;

    BulletEmitter* BulletEmitterLeft() const { return bulletEmitterLeft.get(); }
    BulletEmitter* BulletEmitterRight() const { return bulletEmitterRight.get(); }
    bool equip(SceneObject& bipRoot, SceneObject* attachModelPrefab, int weaponRare, SceneObject* attachModelPrefab2,
               const WeaponOnHandParam* weaponOnHandParam) override;

    DESCRIBED(TwoGunOnHand, TwoWeaponOnHand)
};

// Hands and feet.
class BodyWeapon : public TwoWeaponOnHand {
public:
    Ref<WeaponOnHand> leftFootPrfab, rightFootPrfab;

    WeaponOnHand* leftFoot() const { return part(leftFootPrfab, m_LeftFoot); }
    WeaponOnHand* rightFoot() const { return part(rightFootPrfab, m_RightFoot); }
    bool equip(SceneObject& bipRoot, SceneObject* attachModelPrefab, int weaponRare, SceneObject* attachModelPrefab2,
               const WeaponOnHandParam* weaponOnHandParam) override;

protected:
    void destroyed() override;
    // Overriding this is what makes swings, trails, renderers and frame() of the base class
    // include the feet.
    void each(Part handPos, const std::function<void(WeaponOnHand&)>& call) const override;

private:
    // Kept apart from the base's references, so destroyed() has to release them as well.
    mutable Ref<WeaponOnHand> m_LeftFoot, m_RightFoot;

    DESCRIBED(BodyWeapon, TwoWeaponOnHand)
};
