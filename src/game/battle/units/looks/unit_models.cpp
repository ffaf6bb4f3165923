/*
 * Builds the bodies a unit can show and changes between them, along with weapon, equipment, trails
 * and sound. prepareModel comes first: it fills one slot per display type, makes the normal body
 * the current one and reports the unit as ready. switchDisplayModel then moves
 * targetAnimatorComponent and modelFeatureComponent to another slot and carries over animation
 * parameters and part states. Hiding the renderers works on whichever body is current at that
 * time.
 */
#include "game/battle/units/looks/unit_models.h"

#include "engine/animation/animator.h"
#include "engine/audio/sound_source.h"
#include "engine/device/log.h"
#include "engine/math/numbers.h"
#include "engine/render/blob_shadow.h"
#include "engine/render/mesh_renderer.h"
#include "engine/text/format.h"
#include "game/assets/references/dyn_loaded_res.h"
#include "game/battle/units/actions/action_enum.h"
#include "game/battle/units/actions/animator_parameter.h"
#include "game/battle/units/looks/model_feature.h"
#include "game/battle/units/unit.h"
#include "game/tables/units/trail_mesh.h"
#include "game/tables/units/unit_info.h"
#include "game/tables/units/weapon_on_hand.h"

// Unchecked cast: each UnitModels must be the base of a Unit.
Unit& UnitModels::unit() { return static_cast<Unit&>(*this); }

// ---- bodies

namespace {

Animator* makeBody(const CharBaseInfo& info, const Ref<DynLoadedAnimator>& reference, SceneObject& unit,
                   const std::string& name)
{
    const Animator* prefab = reference ? reference->getResLoaded() : nullptr;
    // Without a loaded prefab the slot stays empty, which the callers have to expect.
    if (!prefab) return nullptr;
    Animator& body = SceneObject::copy(*prefab, unit.position(), unit.rotation());
    SceneObject& object = body.object();
    object.setName(name.empty() ? prefab->object().name() : format(name, prefab->object().name()));
    // Fits the model to the radius from the table: a model made for radius 1 in a unit of radius
    // 1.5 grows by 1.5. Tiny radii are left out, as they would divide by almost nothing.
    if (info.modelUnscaledRadius > 0.01f && !nearlyEqual(info.modelUnscaledRadius, info.bodyRadius))
        object.setLocalScale(object.localScale() * (info.bodyRadius / info.modelUnscaledRadius));
    object.setParent(&unit, Keep::WORLD);
    return &body;
}

// Adds the component where the prefab has none, so part states can be carried over to each body.
ModelFeature& featureOf(Animator& body)
{
    auto* feature = body.get<ModelFeature>();
    return feature ? *feature : body.object().add<ModelFeature>();
}

}

void UnitModels::prepareModel(CharBaseInfo& charInfo)
{
    SceneObject& self = unit().object();
    const auto fill = [&](UnitDisplayModelType type, const Ref<DynLoadedAnimator>& reference, const std::string& name) {
        Ref<Animator>& slot = displayModelAnimatorComponents[size_t(type)];
        // A filled slot is kept, so a second call makes no second body.
        if (slot || !reference) return;
        slot = makeBody(charInfo, reference, self, name);
        // Only the normal body starts visible; switchDisplayModel turns on the others.
        if (slot && type != UnitDisplayModelType::Normal) slot->object().setOn(false);
    };
    if (!charInfo.noTransformState) fill(UnitDisplayModelType::Transform, charInfo.transformModelPrefabRef, "");
    const size_t weapons = charInfo.altWeaponModelPrefabRef.size(),
                 room = size_t(UnitDisplayModelType::Count) - size_t(UnitDisplayModelType::AltWeapon1);
    // Weapons beyond the last slot are reported and get no body.
    if (weapons > room) Log::warning("More other weapons than a unit can change between", charInfo.pathText());
    for (size_t i = 0; i < std::min(weapons, room); ++i)
        fill(UnitDisplayModelType(size_t(UnitDisplayModelType::AltWeapon1) + i), charInfo.altWeaponModelPrefabRef[i],
             "{0} (W" + std::to_string(i + 1) + ")");
    fill(UnitDisplayModelType::Normal, charInfo.modelPrefabRef, "");

    targetAnimatorComponent = displayModelAnimatorComponents[size_t(UnitDisplayModelType::Normal)];
    curWalkVernierTerrainType = charInfo.unitWalkVernierType;
    if (Animator* body = targetAnimatorComponent.get()) {
        modelFeatureComponent = &featureOf(*body);
        if (trailMeshPrefab)
            for (MeshRenderer* renderer : body->object().getBelow<MeshRenderer>(false)) { // without particles
                TrailMesh& trail = SceneObject::copy(*trailMeshPrefab, self.position(), self.rotation());
                // Trails hang on the unit, not on the body, so they aren't switched off together
                // with the body they copy.
                trail.object().setParent(&self, Keep::WORLD);
                trail.sourceRenderer = renderer;
                trail.sampleCustomization = charInfo.bodyTrailCustomization;
                bodyTrailMeshes.push_back(&trail);
            }
    }
    // Set even if no body could be made; UnitBossEffect waits for it.
    prepareModelDone = true;
}

void UnitModels::switchDisplayModel(UnitDisplayModelType type)
{
    Ref<Animator> next = displayModelAnimatorComponents[size_t(type)];
    if (next) {
        next->object().setOn(true);
        // A copy of the reference, since the member is overwritten before the old body is turned
        // off.
        const Ref<Animator> old = targetAnimatorComponent;
        if (next != old) {
            AnimatorParameter::CopyParameters(next.get(), old.get());
            // Must follow the copying, which would otherwise bring the old body's action along.
            AnimatorParameter::SetActionEnum(next.get(), ActionEnum::IDLE);
            targetAnimatorComponent = next;
            ModelFeature& feature = featureOf(*next);
            if (modelFeatureComponent && modelFeatureComponent != &feature)
                feature.CopyAllFeatureStateFrom(*modelFeatureComponent);
            modelFeatureComponent = &feature;
            if (old) old->object().setOn(false);
        }
    }
    // Type and terrain effect change even if the slot is empty and the old body stays in view.
    curUnitDisplayModelType = type;
    if (const CharBaseInfo* info = unit().charInfo())
        curWalkVernierTerrainType =
            type == UnitDisplayModelType::Transform ? info->transformWalkVernierType : info->unitWalkVernierType;
}

void UnitModels::setTransformState(bool state)
{
    if (transformState == state) return;
    transformState = state;
    setWeaponDisplay(!state);
    const CharBaseInfo* info = state ? unit().charInfo() : nullptr;
    // Leaving the state, or having no table data, sets both speed changes back to 0.
    unit().setMoveSpeedGain(info ? info->transformMoveSpeedGain : 0, info ? info->transformMoveSpeedAdd : 0);
    if (!state) {
        setTransformStateParticle(nullptr);
        StopSound(SoundSourceUse::TRANSFORM);
    }
    // Comes last, so listeners find weapon, speed and effects already changed.
    transformEvent(state);
}

void UnitModels::setTransformStateParticle(SceneObject* effect)
{
    // The old effect is destroyed after a short delay. The new one must be a different object;
    // null just ends the old one.
    if (transformStateParticle) transformStateParticle->destroy(0.1);
    transformStateParticle = effect;
}

void UnitModels::setRendererDisplay(bool state)
{
    if (!state && targetAnimatorComponent) {
        for (Renderer* renderer : targetAnimatorComponent->object().getBelow<Renderer>(false))
            if (renderer->isEnabled()) {
                renderer->setEnabled(false);
                hideRendererList.push_back(renderer);
            }
    } else if (state) {
        // The list is emptied first, and renderers destroyed in the meantime are skipped.
        for (const Ref<Renderer>& renderer : std::exchange(hideRendererList, {}))
            if (renderer) renderer->setEnabled(true);
    }
    // Sent on each call, even if nothing was hidden or shown.
    bodyShownEvent(state);
    if (BlobShadow* shadow = blobShadow ? blobShadow->getFirstBelow<BlobShadow>() : nullptr) shadow->setEnabled(state);
}

// ---- what it holds

void UnitModels::setWeaponDisplay(bool state)
{
    if (!meleeWeapon) return;
    if (state)
        meleeWeapon->rendererOn(AbstractWeaponOnHand::ALL);
    else
        meleeWeapon->rendererOff(AbstractWeaponOnHand::ALL);
}

void UnitModels::changeMeleeWeapon(AbstractWeaponOnHand* weaponModelPrefab, SceneObject*, int, SceneObject*,
                                   const WeaponOnHandParam*)
{
    if (meleeWeapon) {
        meleeWeapon->trailOff(AbstractWeaponOnHand::ALL);
        meleeWeapon->object().destroy();
        meleeWeapon = nullptr;
    }
    const CharBaseInfo* info = unit().charInfo();
    // Without a prefab or table data the last combo category stays in place.
    if (!weaponModelPrefab || !info) return;
    // The weapon's mesh is part of the model; this object only tells which combo is played.
    meleeWeaponMotion = info->findWeaponOnHandCategory(weaponModelPrefab->weaponType);
}

void UnitModels::changeEquipmentAttachment(int equipSlot, SceneObject* attachModelPrefab,
                                           const std::string& attachBoneName)
{
    // The cast turns negative slots into huge numbers, so one comparison rejects both ends.
    if (size_t(equipSlot) >= equipmentAttachment.size()) return;
    Ref<SceneObject>& slot = equipmentAttachment[size_t(equipSlot)];
    // The old attachment goes in any case; a null prefab or an unknown bone leaves the slot empty.
    if (slot) slot->destroy();
    slot = nullptr;
    // Searched in the body shown now. A later change of body doesn't move the attachment over.
    SceneObject* root = attachModelPrefab ? findRootBone(curUnitDisplayModelType) : nullptr;
    SceneObject* bone = root ? FindTransformRecursive(*root, attachBoneName) : nullptr;
    if (!bone) return;
    slot = &SceneObject::copy(*attachModelPrefab);
    slot->setParent(bone, Keep::WORLD);
}

// ---- what one hears

void UnitModels::StopSound()
{
    if (auto* source = unit().object().get<SoundSource>()) {
        source->stop();
        // The source is shared by all uses, so the next sound must not inherit a changed volume.
        source->volume = 1;
    }
    audioPlaying = SoundSourceUse::NONE;
}

void UnitModels::StopSound(SoundSourceUse use)
{
    // Ends only the sound of this use, so leaving a state can't cut off another that has taken the
    // source since.
    if (audioPlaying == use) StopSound();
}

void UnitModels::PauseSound(bool pauseFlag)
{
    auto* source = unit().object().get<SoundSource>();
    // audioPlaying stays as it is, so a paused sound can still be stopped by its use.
    if (source && pauseFlag) source->pause();
    if (source && !pauseFlag) source->resume();
}

// Shows nothing itself: the id goes unchecked to the listeners of the event.
void UnitModels::ShowEmotion(int emotionId) { receiveEmotionEvent(emotionId); }
