/*
 * Puts weapons on the bones of a unit and switches their trails and renderers. WeaponOnHand does
 * the actual work for one object, while TwoWeaponOnHand passes each call on to its parts through
 * each(), which selects them by hand position and makes them on first use. BodyWeapon widens
 * each() by two feet, so the inherited forwarding reaches these too, and TwoGunOnHand looks up
 * bullet emitters once the parts are in place. equip() has to succeed before attachBone() gives a
 * bone.
 */
#include "game/battle/units/looks/weapons.h"

#include "engine/render/renderer.h"
#include "game/battle/effects/trail_3d.h"
#include "game/battle/projectiles/bullet.h"
#include "game/battle/units/looks/unit_models.h"

DESCRIBE(WeaponOnHand)
{
    FIELDS(attachBoneName);
    OPTIONAL_FIELDS(enhanceParticleEmitter, slotsParticleEmitter);
}

DESCRIBE(SwordOnHand) {}
DESCRIBE(BowOnHand) {}

DESCRIBE(TwoWeaponOnHand) { FIELDS(weaponOnHandLeftPrfab, weaponOnHandRightPrfab); }

DESCRIBE(TwoGunOnHand) { OPTIONAL_FIELDS(bulletEmitterLeft, bulletEmitterRight); }

DESCRIBE(BodyWeapon) { FIELDS(leftFootPrfab, rightFootPrfab); }

namespace {

using Part = AbstractWeaponOnHand::Part;
// ALL selects every part, another value only itself: LEFT_HAND selects neither the right hand nor
// a foot.
bool means(Part handPos, Part part) { return handPos == Part::ALL || handPos == part; }

}

// ---- one

void WeaponOnHand::frame()
{
    if (m_IsSwinging) keepOff();
}

void WeaponOnHand::keepOff()
{
    // Switching on elsewhere can undo an earlier setOn(false), so this is repeated from frame().
    if (forceDisable) object().setOn(false);
}

void WeaponOnHand::stopSwing()
{
    // A trail that was turned on without startSwing() is left alone here.
    if (!m_IsSwinging) return;
    m_IsSwinging = false;
    setTrail(false);
}

void WeaponOnHand::setTrail(bool on)
{
    // The flag holds the last state asked for and is not read from the trails. A repeated call
    // therefore skips the search, and does not reach trails added in between.
    if (m_IsTrailOn == on) return;
    m_IsTrailOn = on;
    for (Trail3D* trail : object().getBelow<Trail3D>(false)) trail->isTakingSample = on;
}

void WeaponOnHand::setHidden(bool hidden)
{
    if (m_IsHideRenderer == hidden) return;
    m_IsHideRenderer = hidden;
    for (Renderer* renderer : object().getBelow<Renderer>(false)) renderer->setEnabled(!hidden);
}

bool WeaponOnHand::equip(SceneObject& bipRoot, SceneObject* attachModelPrefab, int, SceneObject*,
                         const WeaponOnHandParam* weaponOnHandParam)
{
    // The name is looked up below the given root, so the same weapon fits any skeleton that has
    // such a bone. If it is missing, the weapon stays where it was.
    m_AttachBone = UnitModels::FindTransformRecursive(bipRoot, attachBoneName);
    if (!m_AttachBone) return false;
    object().setParent(m_AttachBone.get(), Keep::LOCAL);
    // A weapon without a model still counts as equipped; feet and hands that must not carry a
    // model rely on this.
    if (!attachModelPrefab) return true;
    SceneObject& model = SceneObject::copy(*attachModelPrefab, object());
    // The offset is added to the model's own place: (0, 0, 0.1) with an offset of (0, 0.2, 0)
    // gives (0, 0.2, 0.1).
    if (weaponOnHandParam) model.setLocalPosition(model.localPosition() + weaponOnHandParam->weaponMarkerOffset);
    return true;
}

void WeaponOnHand::collectEnhanceParticleEmitter(Emitters& emitters) const
{
    if (enhanceParticleEmitter) emitters.push_back(enhanceParticleEmitter);
}

void WeaponOnHand::collectSlotsParticleEmitter(Emitters& emitters) const
{
    if (slotsParticleEmitter) emitters.push_back(slotsParticleEmitter);
}

// ---- two

WeaponOnHand* TwoWeaponOnHand::part(const Ref<WeaponOnHand>& prefab, Ref<WeaponOnHand>& made)
{
    // The copy is kept in the caller's reference, so later calls return the same weapon. Without a
    // prefab the result is null, which callers must test.
    if (!made && prefab) made = &SceneObject::copy(*prefab);
    return made.get();
}

void TwoWeaponOnHand::each(Part handPos, const std::function<void(WeaponOnHand&)>& call) const
{
    if (means(handPos, LEFT_HAND) && weaponOnHandLeft()) call(*weaponOnHandLeft());
    if (means(handPos, RIGHT_HAND) && weaponOnHandRight()) call(*weaponOnHandRight());
}

void TwoWeaponOnHand::frame()
{
    // Unlike a single weapon, this does not wait for a swing: parts left out by equip() are
    // switched off in every frame.
    each(ALL, [](WeaponOnHand& part) { part.keepOff(); });
}

void TwoWeaponOnHand::startSwing()
{
    each(ALL, [](WeaponOnHand& part) { part.startSwing(); });
}

void TwoWeaponOnHand::stopSwing()
{
    each(ALL, [](WeaponOnHand& part) { part.stopSwing(); });
}

void TwoWeaponOnHand::trailOn(Part handPos)
{
    // The choice by position is already made, and a single weapon ignores its argument, so ALL is
    // enough.
    each(handPos, [](WeaponOnHand& part) { part.trailOn(ALL); });
}

void TwoWeaponOnHand::trailOff(Part handPos)
{
    each(handPos, [](WeaponOnHand& part) { part.trailOff(ALL); });
}

void TwoWeaponOnHand::rendererOn(Part handPos)
{
    each(handPos, [](WeaponOnHand& part) { part.rendererOn(ALL); });
}

void TwoWeaponOnHand::rendererOff(Part handPos)
{
    each(handPos, [](WeaponOnHand& part) { part.rendererOff(ALL); });
}

bool TwoWeaponOnHand::equip(SceneObject& bipRoot, SceneObject* attachModelPrefab, int weaponRare,
                            SceneObject* attachModelPrefab2, const WeaponOnHandParam* param)
{
    WeaponOnHand *left = weaponOnHandLeft(), *right = weaponOnHandRight();
    if (!left || !right) return false;
    const bool hasLeft = left->equip(bipRoot, param && param->leftHandDontAttachWeapon ? nullptr : attachModelPrefab,
                                     weaponRare, nullptr, param);
    // Both hands are tried before either result is tested, so one of them may already be on its
    // bone when this returns false.
    const bool hasRight = right->equip(
        bipRoot, param && param->rightHandDontAttachWeapon ? nullptr : attachModelPrefab2, weaponRare, nullptr, param);
    if (!hasLeft || !hasRight) return false;
    // setOn() hides the part now, and forceDisable lets keepOff() hide it again later.
    const auto leaveOut = [](WeaponOnHand& part) {
        part.forceDisable = true;
        part.object().setOn(false);
    };
    // Parts are left out only after they were equipped, because attachBone() of the right one is
    // needed below even when it is not shown.
    if (param && param->rightHandDontEquip) leaveOut(*right);
    if (param && param->leftHandDontEquip) leaveOut(*left);
    object().setParent(right->attachBone(), Keep::WORLD);
    return true;
}

void TwoWeaponOnHand::collectEnhanceParticleEmitter(Emitters& emitters) const
{
    // The qualified name bypasses the override, so the feet of a BodyWeapon add no emitters.
    TwoWeaponOnHand::each(ALL, [&](WeaponOnHand& part) { part.collectEnhanceParticleEmitter(emitters); });
}

void TwoWeaponOnHand::collectSlotsParticleEmitter(Emitters& emitters) const
{
    TwoWeaponOnHand::each(ALL, [&](WeaponOnHand& part) { part.collectSlotsParticleEmitter(emitters); });
}

void TwoWeaponOnHand::destroyed()
{
    // The parts hang on bones, not below this object, so they have to be destroyed explicitly. The
    // members are read directly because the getters would make missing parts just to destroy them.
    for (const Ref<WeaponOnHand>& part : {m_Left, m_Right})
        if (part) part->object().destroy();
}

// ---- two guns

bool TwoGunOnHand::equip(SceneObject& bipRoot, SceneObject* attachModelPrefab, int weaponRare,
                         SceneObject* attachModelPrefab2, const WeaponOnHandParam* param)
{
    // The parts must be on their bones first; if that fails, both emitter references keep their
    // values.
    if (!TwoWeaponOnHand::equip(bipRoot, attachModelPrefab, weaponRare, attachModelPrefab2, param)) return false;
    const auto find = [](Ref<BulletEmitter>& emitter, SceneObject* model, WeaponOnHand* part) {
        // A given model decides first, and one without an emitter clears the reference, so that
        // the search below the part follows. A reference set beforehand survives only if no model
        // is given.
        if (model) emitter = model->get<BulletEmitter>();
        if (!emitter && part) emitter = part->object().getFirstBelow<BulletEmitter>(false);
    };
    find(bulletEmitterLeft, attachModelPrefab, weaponOnHandLeft());
    find(bulletEmitterRight, attachModelPrefab2, weaponOnHandRight());
    return true;
}

// ---- hands and feet

void BodyWeapon::each(Part handPos, const std::function<void(WeaponOnHand&)>& call) const
{
    TwoWeaponOnHand::each(handPos, call);
    if (means(handPos, LEFT_FOOT) && leftFoot()) call(*leftFoot());
    if (means(handPos, RIGHT_FOOT) && rightFoot()) call(*rightFoot());
}

bool BodyWeapon::equip(SceneObject& bipRoot, SceneObject* attachModelPrefab, int weaponRare,
                       SceneObject* attachModelPrefab2, const WeaponOnHandParam* param)
{
    bool isWhole = TwoWeaponOnHand::equip(bipRoot, attachModelPrefab, weaponRare, attachModelPrefab2, param);
    // isWhole stands last so that a failure so far does not stop the foot from being equipped:
    // with false from the hands, both feet are still put on and the result stays false.
    for (WeaponOnHand* foot : {leftFoot(), rightFoot()})
        isWhole = foot && foot->equip(bipRoot, nullptr, weaponRare, nullptr, param) && isWhole;
    return isWhole;
}

void BodyWeapon::destroyed()
{
    TwoWeaponOnHand::destroyed();
    // The base call handles only the hands, so the feet need the same treatment here.
    for (const Ref<WeaponOnHand>& part : {m_LeftFoot, m_RightFoot})
        if (part) part->object().destroy();
}
