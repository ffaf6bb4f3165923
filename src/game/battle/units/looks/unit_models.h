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
    bool getTransformState() const { return transformState; }
    void setTransformState(bool state);

    // Updates the pose, so that a bone can be read in the middle of a fixed step.
    void updateBones();
    SceneObject* findRootBone(UnitDisplayModelType type) const;
    static SceneObject* FindRootBone(SceneObject& root);
    static SceneObject* FindTransformRecursive(SceneObject& root, const std::string& boneName);
    static SceneObject* FindSpineBone(SceneObject& rootBone);
    static std::vector<Ref<SceneObject>> FindMatchBones(const std::vector<Ref<SceneObject>>& srcBones,
                                                        SceneObject& rootBone);
    // Bone of a skill event, by its index in SkillInfo::attachBoneNames; the unit itself if there is none.
    SceneObject& attachBone(int boneIndex);

    void setWeaponDisplay(bool state);
    void setRendererDisplay(bool state);
    void changeMeleeWeapon(AbstractWeaponOnHand* weaponModelPrefab, SceneObject* attachModelPrefab = nullptr,
                           int weaponRare = 0, SceneObject* attachModelPrefab2 = nullptr,
                           const WeaponOnHandParam* weaponOnHandParam = nullptr);
    void changeEquipmentAttachment(int equipSlot, SceneObject* attachModelPrefab, const std::string& attachBoneName);
    void StopSound();
    void PauseSound(bool pauseFlag);
    void ShowEmotion(int emotionId);

    Event<bool> transformEvent;
    Event<int> receiveEmotionEvent;
    Event<bool> bodyShownEvent;

    std::array<Ref<Animator>, MaxDisplaymodelTypeCount> displayModelAnimatorComponents;
    Ref<Animator> targetAnimatorComponent; // of the shown model
    Ref<ModelFeature> modelFeatureComponent;
    UnitDisplayModelType curUnitDisplayModelType = UnitDisplayModelType::Normal;
    TerrainMask curWalkVernierTerrainType = TerrainMask::NONE;
    bool prepareModelDone = false;
    std::vector<Ref<TrailMesh>> bodyTrailMeshes;
    bool transformState = false;
    bool transformStateUseDefaultAnim = false;
    Ref<SceneObject> transformStateParticle;
    SoundSourceUse audioPlaying = SoundSourceUse::NONE;
    float lastUpdateBonePlayedTime = -1;
    Ref<AbstractWeaponOnHand> meleeWeapon;
    Ref<WeaponOnHandCategory> meleeWeaponMotion; // the combo
    WeaponType meleeWeaponType = WeaponType::NONE;
    std::array<Ref<SceneObject>, EQUIP_SLOT_COUNT> equipmentAttachment;
    std::vector<Ref<Renderer>> hideRendererList;

    // ---- templates
    Ref<TrailMesh> trailMeshPrefab;
    Ref<SceneObject> blobShadow;

private:
    Unit& unit();
    const Unit& unit() const;
};
