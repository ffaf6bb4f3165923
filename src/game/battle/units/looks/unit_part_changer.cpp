/*
 * Swaps single skinned meshes of a model for copies of prefabs that are bound to the model's own
 * bones. The first part() or replacePart() sorts the model's meshes into places by name, before a
 * copy is made, so that copies are not mistaken for initial parts. An initial mesh is disabled,
 * not destroyed, when it is replaced, which is what lets resetPart() bring it back.
 */
#include "game/battle/units/looks/unit_part_changer.h"

#include "engine/object/scene_object.h"
#include "engine/render/mesh_renderer.h"
#include "game/battle/units/looks/unit_models.h"

DESCRIBE(UnitPartChanger) { OPERATIONS(replacePart, resetPart); }

void UnitPartChanger::buildInitParts()
{
    // The flag is set only once a mesh has been seen, so a model without meshes is searched again
    // by the next call.
    if (m_PartsFound) return;
    Ref<SkinnedRenderer> unnamed;
    for (SkinnedRenderer* skin : object().getBelow<SkinnedRenderer>(false)) {
        if (!backupParent) backupParent = skin->object().parent();
        // The first part name contained in the object's name wins, with case respected: "leg_01"
        // gives 2, while "armour" matches none and leaves 3, which is BODY_PART_COUNT.
        int partId = 0;
        while (partId < BODY_PART_COUNT && skin->object().name().find(partNames[partId]) == std::string::npos) ++partId;
        if (partId < BODY_PART_COUNT)
            initialSkins[size_t(partId)] = skin;
        else if (!unnamed)
            unnamed = skin;
        m_PartsFound = true;
    }
    constexpr size_t BODY = 1;
    // A model whose meshes do not name a body uses its first mesh without a part name as the body.
    if (!initialSkins[BODY]) initialSkins[BODY] = unnamed;
    if (!backupParent) backupParent = &object();
}

SkinnedRenderer* UnitPartChanger::part(int partId)
{
    buildInitParts();
    if (!isPart(partId)) return nullptr;
    SkinnedRenderer* replacement = replacingSkins[size_t(partId)].get();
    return replacement ? replacement : initialSkins[size_t(partId)].get();
}

void UnitPartChanger::replacePart(int partId, const SkinnedRenderer* partPrefab)
{
    buildInitParts();
    if (!isPart(partId) || !partPrefab) return;
    const size_t place = size_t(partId);
    // Only the earlier copy is destroyed; the initial mesh stays disabled beneath it.
    if (replacingSkins[place]) replacingSkins[place]->object().destroy();
    SkinnedRenderer* initial = initialSkins[place].get();
    SkinnedRenderer& replacement = SceneObject::copy(*partPrefab);
    SceneObject& made = replacement.object();
    if (initial) {
        // World position and rotation go into the local placement, which fits only while the copy
        // has no parent. So this comes before setParent(), which then keeps the result. The scale
        // remains the prefab's.
        made.setLocal({initial->object().position(), initial->object().rotation(), made.localScale()});
        made.setParent(initial->object().parent(), Keep::WORLD);
    } else {
        const Placement& source = partPrefab->object().local();
        // With no initial mesh to copy from, the prefab's own local placement is read as relative
        // to backupParent.
        made.setLocal({backupParent->world().pointToWorld(source.position), backupParent->rotation() * source.rotation,
                       source.scale});
        made.setParent(backupParent.get(), Keep::WORLD);
    }
    made.setLayer(initial ? initial->object().layer() : object().layer());
    // The prefab's bones belong to another skeleton. Without matching them to this model, the mesh
    // would not follow its animation.
    if (SceneObject* root = UnitModels::FindRootBone(object()))
        replacement.bones = UnitModels::FindMatchBones(partPrefab->bones, *root);
    if (initial) initial->setEnabled(false);
    replacingSkins[place] = &replacement;
}

void UnitPartChanger::resetPart(int partId)
{
    // No search is needed first: a replacement can exist only after replacePart() has done it.
    if (!isPart(partId) || !replacingSkins[size_t(partId)]) return;
    replacingSkins[size_t(partId)]->object().destroy();
    replacingSkins[size_t(partId)] = nullptr;
    if (initialSkins[size_t(partId)]) initialSkins[size_t(partId)]->setEnabled(true);
}
