/*
 * Holds what a unit shows and plays: a set of animators indexed by display model type, the melee
 * weapon, equipment attachments, trails and marks for sound and visibility. Much of the state is
 * read through plain getters, while the methods that change it are only declared here. The bone
 * helpers are static where they need no unit, so other code can use them on a bare object tree;
 * the part changer and the weapons do. Two getters derive their answer from stored data rather
 * than from a flag of their own, so those data must be kept exact.
 */
#pragma once
#include "engine/event/event.h"
#include "game/tables/skills/skill_info.h"
#include "game/tables/units/unit_enums.h"

#include <array>

class AbstractWeaponOnHand;
class Animator;
class CharBaseInfo;
class ModelFeature;
class Renderer;
class TrailMesh;
class Unit;
class WeaponOnHandCategory;
struct WeaponOnHandParam;

// The look and sound of a unit: its models, of which one is shown at a time, their bones and attached objects.
class UnitModels {
public:
    static constexpr int MaxDisplaymodelTypeCount = int(UnitDisplayModelType::Count);
    static constexpr int EQUIP_SLOT_COUNT = 5;
    static constexpr const char* ROOT_BONE_NAME = "Root_01";

    enum class SoundSourceUse { NONE, ACTION, SKILL_EVENT, TRANSFORM }; // what its sound source plays

    void prepareModel(CharBaseInfo& charInfo);
    bool PrepareModelDone() const { return prepareModelDone; }
    void switchDisplayModel(UnitDisplayModelType type);
    UnitDisplayModelType CurUnitDisplayModelType() const { return curUnitDisplayModelType; }
    TerrainMask CurWalkVernierTerrainType() const { return curWalkVernierTerrainType; }
    bool getTransformState() const { return transformState; }
    void setTransformState(bool state);
    void setTransformStateParticle(SceneObject* effect); // it ends with the state

    const auto& DisplayModelAnimatorComponents() const { return displayModelAnimatorComponents; }
    Animator* TargetAnimatorComponent() const { return targetAnimatorComponent.get(); } // of the shown model
    ModelFeature* ModelFeatureComponent() const { return modelFeatureComponent.get(); }
    const std::vector<Ref<TrailMesh>>& BodyTrailMeshes() const { return bodyTrailMeshes; }

    // Updates the pose, so that a bone can be read in the middle of a fixed step.
    void updateBones();
    // Puts back the starting value -1, which no played time should equal, so the stored time no
    // longer vouches for the pose.
    void setBonesOutdate() { lastUpdateBonePlayedTime = -1; }
    SceneObject* findRootBone(UnitDisplayModelType type) const;
    static SceneObject* FindRootBone(SceneObject& root);
    static SceneObject* FindTransformRecursive(SceneObject& root, const std::string& boneName);
    static SceneObject* FindSpineBone(SceneObject& rootBone);
    // The part changer uses this to bind a copied mesh to the skeleton of the model that receives
    // it.
    static std::vector<Ref<SceneObject>> FindMatchBones(const std::vector<Ref<SceneObject>>& srcBones,
                                                        SceneObject& rootBone);
    // Bone of a skill event, by its index in SkillInfo::attachBoneNames; the unit itself if there is none.
    SceneObject& attachBone(int boneIndex);

    void setWeaponDisplay(bool state);
    void setRendererDisplay(bool state);
    // The list doubles as the flag: an entry left in it makes the unit count as hidden, and
    // clearing it makes the unit count as shown.
    bool isRendererHidden() const { return !hideRendererList.empty(); }
    AbstractWeaponOnHand* MeleeWeapon() const { return meleeWeapon.get(); }
    WeaponOnHandCategory* MeleeWeaponMotion() const { return meleeWeaponMotion.get(); } // the combo
    void changeMeleeWeapon(AbstractWeaponOnHand* weaponModelPrefab, SceneObject* attachModelPrefab = nullptr,
                           int weaponRare = 0, SceneObject* attachModelPrefab2 = nullptr,
                           const WeaponOnHandParam* weaponOnHandParam = nullptr);
    void changeEquipmentAttachment(int equipSlot, SceneObject* attachModelPrefab, const std::string& attachBoneName);
    SoundSourceUse AudioPlaying() const { return audioPlaying; }
    // Only records the use. No sound starts or stops here, so the caller has to keep the mark in
    // step with what is played.
    void setAudioPlaying(SoundSourceUse use) { audioPlaying = use; }
    void StopSound();
    void StopSound(SoundSourceUse use); // if it plays that
    void PauseSound(bool pauseFlag);
    void ShowEmotion(int emotionId);

    Event<bool> transformEvent;
    Event<int> receiveEmotionEvent;
    Event<bool> bodyShownEvent;

    // ---- templates
    Ref<TrailMesh> trailMeshPrefab;
    Ref<SceneObject> blobShadow;

private:
    Unit& unit();

    // One place for each display model type, indexed by the enum's number. A place stays null
    // until an animator is put there, so test it before use.
    std::array<Ref<Animator>, MaxDisplaymodelTypeCount> displayModelAnimatorComponents;
    Ref<Animator> targetAnimatorComponent;
    Ref<ModelFeature> modelFeatureComponent;
    UnitDisplayModelType curUnitDisplayModelType = UnitDisplayModelType::Normal;
    TerrainMask curWalkVernierTerrainType = TerrainMask::NONE;
    bool prepareModelDone = false;
    std::vector<Ref<TrailMesh>> bodyTrailMeshes;
    bool transformState = false;
    Ref<SceneObject> transformStateParticle;
    SoundSourceUse audioPlaying = SoundSourceUse::NONE;
    // Negative means that no time is recorded, as at the start and after setBonesOutdate().
    float lastUpdateBonePlayedTime = -1;
    Ref<AbstractWeaponOnHand> meleeWeapon;
    Ref<WeaponOnHandCategory> meleeWeaponMotion;
    std::array<Ref<SceneObject>, EQUIP_SLOT_COUNT> equipmentAttachment;
    std::vector<Ref<Renderer>> hideRendererList;
};
