// What authors leave out of a reference because the packer knows it.
#include "engine/object/scene_object.h"
#include "engine/scene/packer.h"
#include "game/assets/references/dyn_loaded_inline_res.h"

// The object of that name in the file, or the component of it that the reference takes.
static Referable* findHeld(Referable* main, const std::string& name, const Kind& kind)
{
    auto* root = dynamic_cast<SceneObject*>(main);
    if (!root) return main;
    SceneObject* object = name.empty() ? root : root->findBelow(name);
    if (!object || kind.reference->accepts(*object)) return object;
    for (Component* component : object->components())
        if (kind.reference->accepts(*component)) return component;
    return nullptr;
}

static const PackStep
    s_Complete(&DynLoadedInlineRes::type, [](void* record, const Type& type, Packing& packing) -> std::string {
        auto& reference = *static_cast<DynLoadedInlineRes*>(record);
        if (reference.assetPath.empty()) return "";
        reference.assetBundleName = packing.bundleOf(reference.assetPath);
        reference.assetFileID = Packer::fileNumber(reference.assetPath, reference.assetName);
        Referable* main = packing.object(reference.assetPath);
        if (!main) return ""; // still to be made

        // Without bundles there is nothing to load from, so what lies outside the resources folder is put right in.
        const Field* held = type.field("resRef");
        if (!packing.isAlone() || !held || reference.assetPath.starts_with("Assets/Resources/")) return "";
        Referable* target = findHeld(main, reference.assetName, *held->kind);
        if (!target || !held->kind->reference->set(held->in(record), target))
            return "nothing fitting is called " + reference.assetName + " in " + reference.assetPath;
        return "";
    });
