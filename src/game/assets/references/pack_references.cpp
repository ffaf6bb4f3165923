// What authors leave out of a reference because the packer knows it.
#include "engine/object/scene_object.h"
#include "engine/scene/packer.h"
#include "game/assets/loading/asset_search.h"
#include "game/assets/references/asset_name.h"
#include "game/assets/references/dyn_loaded_inline_res.h"
#include "game/assets/references/dyn_loaded_res.h"

// Without bundles there is nothing to load from, so what lies outside the resources folder is put right into the field.
// That of a spawn programme always is: the stage takes it from there.
static std::string putIntoField(AssetReference& reference, void* record, const Type& type, Referable& main)
{
    const bool isNeeded =
        !reference.assetPath.starts_with(RESOURCES_FOLDER) || type.name() == "DynLoadedInlineEnemySpawnProgramme";
    if (!isNeeded) return "";
    auto* root = dynamic_cast<SceneObject*>(&main);
    Referable* named = root && !reference.assetName.empty() ? findNamed(*root, reference.assetName) : &main;
    const FoundAsset found = named ? takeOf(type, *named) : FoundAsset();
    const Field& field = *type.field("resRef");
    if (found && field.kind->reference->set(field.in(record), found->get())) return "";
    return "nothing fitting is called " + reference.assetName + " in " + reference.assetPath;
}

static std::string complete(AssetReference& reference, void* record, const Type& type, Packing& packing)
{
    if (reference.assetPath.empty()) return "";
    reference.assetBundleName = packing.bundleOf(reference.assetPath);
    reference.assetFileID = Packer::fileNumber(reference.assetPath, reference.assetName);
    Referable* main = packing.object(reference.assetPath);
    return main && packing.isAlone() ? putIntoField(reference, record, type, *main) : "";
}

// A file that nobody has made yet is told elsewhere.
static bool isInNoBundle(const AssetReference& reference, const Packing& packing)
{
    return !packing.isAlone() && reference.assetBundleName.empty() && packing.exists(reference.assetPath);
}

static const PackStep s_Inline(&DynLoadedInlineRes::type, [](void* record, const Type& type, Packing& packing) {
    auto& reference = *static_cast<DynLoadedInlineRes*>(record);
    std::string wrong = complete(reference, record, type, packing);
    return wrong.empty() && isInNoBundle(reference, packing) ? reference.assetPath + " lies in no bundle" : wrong;
});

static const PackStep s_Component(&DynLoadedRes::type,
                                  [](void* component, const Type& type, Packing& packing) -> std::string {
                                      auto& reference = static_cast<DynLoadedRes&>(*static_cast<Component*>(component));
                                      if (reference.isDependOn(reference))
                                          return "it needs itself, through its dependentParents";
                                      const std::string wrong = complete(reference, component, type, packing);
                                      reference.dynLoadMethod = reference.assetBundleName.empty()
                                                                    ? DynLoadMethod::LOAD_RESOURCES
                                                                    : DynLoadMethod::LOAD_ASSET_BUNDLE;
                                      const bool comesWithProgram = reference.assetPath.starts_with(RESOURCES_FOLDER);
                                      if (!wrong.empty() || comesWithProgram || !isInNoBundle(reference, packing))
                                          return wrong;
                                      return reference.assetPath + " lies neither in a bundle nor in Resources/";
                                  });
