// Completes references when they are packed: bundle, file number, and the object itself where there are no bundles.
#include "engine/object/scene_object.h"
#include "engine/scene/packer.h"
#include "game/assets/loading/asset_search.h"
#include "game/assets/references/asset_name.h"
#include "game/assets/references/dyn_loaded_inline_res.h"
#include "game/assets/references/dyn_loaded_res.h"

// In packs without bundles, assets outside the resources folder can't be loaded later, so the object is written into
// the field. Spawn programmes always are, since the stage reads them from the field.
static std::string putIntoField(AssetReference& reference, void* record, const Type& type, Referable& main)
{
    const bool isNeeded =
        !reference.assetPath.starts_with(RESOURCES_FOLDER) || type.name() == "DynLoadedInlineEnemySpawnProgramme";
    if (!isNeeded) return "";
    auto* root = dynamic_cast<SceneObject*>(&main);
    // A name is only looked up inside a template; for other assets, or without a name, the main
    // object is taken.
    Referable* named = root && !reference.assetName.empty() ? findNamed(*root, reference.assetName) : &main;
    const FoundAsset found = named ? takeOf(type, *named) : FoundAsset();
    const Field& field = *type.field("resRef");
    // When set() refuses the object, the message below is returned, just as when none was found.
    if (found && field.kind->reference->set(field.in(record), found->get())) return "";
    return "nothing fitting is called " + reference.assetName + " in " + reference.assetPath;
}

// `record` is the start of the whole object, which Field::in needs. In a DynLoadedRes the
// AssetReference is a second base at another address, so `reference` can't stand in for it.
static std::string complete(AssetReference& reference, void* record, const Type& type, Packing& packing)
{
    if (reference.assetPath.empty()) return "";
    reference.assetBundleName = packing.bundleOf(reference.assetPath);
    reference.assetFileID = Packer::fileNumber(reference.assetPath, reference.assetName);
    // The object is requested in both kinds of packing, but only written into the field when there
    // are no bundles. If there is none, no message comes from here.
    Referable* main = packing.object(reference.assetPath);
    return main && packing.isAlone() ? putIntoField(reference, record, type, *main) : "";
}

// Missing files are reported elsewhere.
static bool isInNoBundle(const AssetReference& reference, const Packing& packing)
{
    return !packing.isAlone() && reference.assetBundleName.empty() && packing.exists(reference.assetPath);
}

// An empty text means success. Inline references have no load method of their own and default to a
// bundle, so in packs with bundles even a path below the resources folder must lie in one.
static const PackStep s_Inline(&DynLoadedInlineRes::type, [](void* record, const Type& type, Packing& packing) {
    auto& reference = *static_cast<DynLoadedInlineRes*>(record);
    std::string wrong = complete(reference, record, type, packing);
    return wrong.empty() && isInNoBundle(reference, packing) ? reference.assetPath + " lies in no bundle" : wrong;
});

static const PackStep s_Component(&DynLoadedRes::type,
                                  [](void* component, const Type& type, Packing& packing) -> std::string {
                                      // The pointer was a Component before it became void, so it
                                      // must go back through Component to reach the derived class.
                                      auto& reference = static_cast<DynLoadedRes&>(*static_cast<Component*>(component));
                                      // Checked before anything is filled in. When loading, wish()
                                      // silently cuts such a ring, and one member would be
                                      // requested without its parent. Only references on the ring
                                      // itself are reported, not those that merely lead into it.
                                      if (reference.isDependOn(reference))
                                          return "it needs itself, through its dependentParents";
                                      const std::string wrong = complete(reference, component, type, packing);
                                      // This replaces whatever method was authored: with a bundle
                                      // name it is the bundle, otherwise the program's own pack.
                                      // For an empty path complete() returns early, so the bundle
                                      // name already stored decides.
                                      reference.dynLoadMethod = reference.assetBundleName.empty()
                                                                    ? DynLoadMethod::LOAD_RESOURCES
                                                                    : DynLoadMethod::LOAD_ASSET_BUNDLE;
                                      // Unlike inline references, these may lie in no bundle if
                                      // the path is below the resources folder, since the method
                                      // set above then loads them from the program's own pack.
                                      const bool comesWithProgram = reference.assetPath.starts_with(RESOURCES_FOLDER);
                                      if (!wrong.empty() || comesWithProgram || !isInNoBundle(reference, packing))
                                          return wrong;
                                      return reference.assetPath + " lies neither in a bundle nor in Resources/";
                                  });
