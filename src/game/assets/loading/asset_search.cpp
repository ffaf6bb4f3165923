/*
 * Finds the object that a wish means, in a bundle or in the program's resources. Both entry points
 * hand search the main object and a function that lists all parts, which is called only when the
 * main object does not fit. findNamed picks an object by name, and takeOf then decides what the
 * reference can take from it.
 */
#include "game/assets/loading/asset_search.h"

#include "engine/device/log.h"
#include "engine/scene/bundle.h"
#include "engine/scene/resources.h"
#include "engine/text/format.h"
#include "game/assets/references/asset_name.h"

// Goes through the tree level by level. If the first child has a child X and the root's second
// child is also named X, the second child is returned. Within a level the child order decides.
SceneObject* findNamed(SceneObject& root, std::string_view name)
{
    if (root.name() == name) return &root;
    std::vector<SceneObject*> level{&root};
    while (!level.empty()) {
        std::vector<SceneObject*> next;
        for (SceneObject* object : level)
            for (size_t i = 0; i < object->childCount(); ++i) {
                if (object->child(i)->name() == name) return object->child(i);
                next.push_back(object->child(i));
            }
        level = std::move(next);
    }
    return nullptr;
}

FoundAsset takeOf(const Type& reference, Referable& asset)
{
    // The class of the reference must have a field resRef, since it is read without a check.
    const Kind& held = *reference.field("resRef")->kind;
    if (held.reference->accepts(asset)) return &asset;
    auto* object = dynamic_cast<SceneObject*>(&asset);
    if (auto* component = dynamic_cast<Component*>(&asset)) object = &component->object();
    if (!object) return {};
    if (held.reference->accepts(*object)) return object;
    // The first component that fits wins, so the component order matters when there are several.
    for (size_t i = 0; i < object->componentCount(); ++i)
        if (held.reference->accepts(object->component(i))) return &object->component(i);
    // A null Ref still counts as a result and ends the search, while an empty optional lets it go
    // on with the other parts.
    const bool takesComponents = held.record && held.record().isA(Component::type());
    return takesComponents ? FoundAsset(nullptr) : FoundAsset();
}

// References nearly always mean the main object of the file, so it is tried first.
template<class Parts>
static FoundAsset search(const AssetWish& wish, Referable* main, const Parts& parts)
{
    const std::string& name = wish.assetName;
    Referable* named = main;
    // An object is searched with everything below it, but any other main asset must have the
    // wished name itself. An empty name accepts the main asset as it is.
    if (auto* root = dynamic_cast<SceneObject*>(main))
        named = name.empty() ? root : findNamed(*root, name);
    else if (main && !name.empty() && nameOfAsset(*main) != name)
        named = nullptr;
    if (named)
        if (FoundAsset found = takeOf(*wish.reference, *named)) return found;
    for (const Ref<Referable>& part : parts())
        if (part && (name.empty() || nameOfAsset(*part) == name))
            if (FoundAsset found = takeOf(*wish.reference, *part)) return found;
    return {};
}

FoundAsset findInBundle(const AssetWish& wish, const Bundle& bundle)
{
    // A scene yields no object: the null Ref only says that the bundle lists exactly this path.
    if (wish.isScene) {
        const std::vector<std::string> scenes = bundle.scenePaths();
        return std::find(scenes.begin(), scenes.end(), wish.assetPath) != scenes.end() ? FoundAsset(nullptr)
                                                                                       : FoundAsset();
    }
    const std::string_view name = fileNameOf(wish.assetPath);
    FoundAsset found = search(wish, bundle.find(name).get(), [&] { return bundle.findWithParts(name); });
    if (!found)
        Log::error(format("cannot find assetNameInBundle={1}, assetName={2} type={3} in {0}", bundle.name(), name,
                          wish.assetName, wish.reference->name()));
    return found;
}

FoundAsset findInResources(const AssetWish& wish)
{
    if (wish.isScene) return Resources::scene(wish.assetPath) ? FoundAsset(nullptr) : FoundAsset();
    const std::string path = resourcesPathOf(wish.assetPath);
    return search(wish, Resources::load(path).get(), [&] { return Resources::loadAll(path); });
}
