/*
 * Looks up bones by an explicit BoneNameDefine first and by name second. attachBone and
 * findRootBone start from the unit's current models, while the other lookups work on whatever root
 * they are given. A bone that is not found gives null, except in attachBone, which falls back to
 * the unit's own object. updateBones brings the pose up to date.
 */
#include "engine/animation/animator.h"
#include "game/battle/units/looks/bone_name_define.h"
#include "game/battle/units/looks/unit_models.h"
#include "game/battle/units/unit.h"

// Finds the bones of a model: roots, spine, weapons.

namespace {

SceneObject* defined(const SceneObject& object)
{
    const auto* define = object.get<BoneNameDefine>();
    return define ? define->rootBoneTransform.get() : nullptr;
}

}

SceneObject* UnitModels::findRootBone(UnitDisplayModelType type) const
{
    // The type doubles as an index; one beyond the array counts as having no model.
    const size_t slot = size_t(type);
    const Animator* body =
        slot < displayModelAnimatorComponents.size() ? displayModelAnimatorComponents[slot].get() : nullptr;
    // Without a model for its present shape the former one stays, so its bones are used.
    if (!body && type == curUnitDisplayModelType) body = targetAnimatorComponent.get();
    if (!body) return nullptr;
    // A defined root wins over a child with the usual name.
    if (SceneObject* root = defined(body->object())) return root;
    return body->object().findChild(ROOT_BONE_NAME);
}

SceneObject* UnitModels::FindRootBone(SceneObject& root)
{
    // Definitions are sought in children and grandchildren before any name is tried, so a defined
    // bone in a later child beats a named one in an earlier child.
    for (SceneObject* child : root.children()) {
        if (SceneObject* found = defined(*child)) return found;
        for (SceneObject* grandchild : child->children())
            if (SceneObject* found = defined(*grandchild)) return found;
    }
    for (SceneObject* child : root.children())
        if (SceneObject* found = child->findChild(ROOT_BONE_NAME)) return found;
    return nullptr;
}

SceneObject* UnitModels::FindTransformRecursive(SceneObject& root, const std::string& boneName)
{
    return root.findBelow(boneName);
}

SceneObject* UnitModels::FindSpineBone(SceneObject& rootBone)
{
    // The usual path is tried first; only if it fails is the whole tree below searched by name.
    SceneObject* spine = rootBone.findChild("Hips/Spine");
    return spine ? spine : FindTransformRecursive(rootBone, "Spine");
}

std::vector<Ref<SceneObject>> UnitModels::FindMatchBones(const std::vector<Ref<SceneObject>>& srcBones,
                                                         SceneObject& rootBone)
{
    std::vector<Ref<SceneObject>> matching;
    // The result keeps the length and order of srcBones, with null for an empty or unmatched
    // entry, so indices stay valid for both lists.
    for (const Ref<SceneObject>& bone : srcBones)
        matching.push_back(bone ? FindTransformRecursive(rootBone, bone->name()) : nullptr);
    return matching;
}

SceneObject& UnitModels::attachBone(int boneIndex)
{
    // Index 0, a negative or too large index, a missing root and a missing bone all end at the
    // unit's object.
    if (boneIndex >= 1 && size_t(boneIndex) < SkillInfo::attachBoneNames.size())
        if (SceneObject* root = findRootBone(curUnitDisplayModelType))
            if (SceneObject* bone = FindTransformRecursive(*root, SkillInfo::attachBoneNames[size_t(boneIndex)]))
                return *bone;
    return unit().object();
}

void UnitModels::updateBones()
{
    Animator* body = targetAnimatorComponent.get();
    // Skipped until the action's played time has moved past the last update, so repeated calls at
    // the same time evaluate once.
    if (!body || !body->isEnabled() || unit().CurActionPlayedTime() <= lastUpdateBonePlayedTime) return;
    // A step of 0 refreshes the pose without advancing the animation.
    body->evaluate(0);
    lastUpdateBonePlayedTime = unit().CurActionPlayedTime();
}
