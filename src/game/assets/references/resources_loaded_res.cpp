/*
 * Resolves references to assets in the resources folder by path and remembers whether the search
 * found anything. Requests pass from `loadRes` or `getResLoaded` to `tryLoad`, which asks the
 * typed `isThere` once for each LoadVars. Only the outcome is stored, not the asset, so a
 * successful `getResLoaded` loads by path again.
 */
#include "game/assets/references/resources_loaded_res.h"

#include "engine/device/reset.h"
#include "engine/render/sprite.h"
#include "engine/render/texture.h"
#include "engine/scene/resources.h"
#include "engine/text/unicode.h"
#include "game/assets/references/asset_name.h"

#include <typeindex>

DESCRIBE(ResourcesLoadedRes) { OPTIONAL_FIELDS(assetPath, assetName); }
DESCRIBE(ResourcesLoadedTexture2D) { OPTIONAL_FIELDS(resRef); }
DESCRIBE(ResourcesLoadedInlineRes) { OPTIONAL_FIELDS(assetPath, assetName); }
DESCRIBE(ResourcesLoadedInlineTexture2D) { OPTIONAL_FIELDS(resRef); }
DESCRIBE(ResourcesLoadedInlineTexture2DWithUVRect) { OPTIONAL_FIELDS(uvRect); }
DESCRIBE(ResourcesLoadedInlineGameObject) { OPTIONAL_FIELDS(resRef); }
DESCRIBE(ResourcesLoadedInlineSprite) { OPTIONAL_FIELDS(resRef); }

Task ResourcesLoadedPath::loadRes()
{
    tryLoad();
    co_return;
}

bool ResourcesLoadedPath::tryLoad() const
{
    if (isNothingToLoad()) return false;
    LoadVars& vars = this->vars();
    // The mark is set before the search, so a failure is remembered too and a missing asset is not
    // looked up on every call.
    if (!std::exchange(vars.loadTried, true)) {
        const std::string path = resourcesLoadPath();
        vars.loadSuccess = !path.empty() && isThere(path);
    }
    return vars.loadSuccess;
}

std::string ResourcesLoadedPath::resourcesLoadPath() const
{
    const bool isInFolder =
        equalIgnoringCase(std::string_view(assetPath).substr(0, RESOURCES_FOLDER.size()), RESOURCES_FOLDER);
    return isInFolder ? resourcesPathOf(assetPath) : "";
}

ResourcesLoadedPath::LoadVars& ResourcesLoadedInlineRes::vars() const
{
    static std::map<std::pair<std::string, std::type_index>, LoadVars> s_Vars;
    static const OnReset s_Forget([] { s_Vars.clear(); });
    // The type is part of the key because each type searches for its own kind of asset under the
    // same path. A map keeps references to its entries valid while others are added, and `tryLoad`
    // holds one across `isThere`.
    return s_Vars[{assetPath, typeid(*this)}];
}

template<class Base, class T>
bool ResourcesLoaded<Base, T>::isThere(const std::string& resourcesPath) const
{
    return bool(Resources::load<T>(resourcesPath));
}

template<class Base, class T>
Ref<T> ResourcesLoaded<Base, T>::getResLoaded() const
{
    if (resRef) return resRef;
    return this->tryLoad() ? Resources::load<T>(this->resourcesLoadPath()) : nullptr;
}

// The member bodies are in this file, so a new pairing of base and asset type needs its own line
// here to link.
template class ResourcesLoaded<ResourcesLoadedRes, Texture>;
template class ResourcesLoaded<ResourcesLoadedInlineRes, Texture>;
template class ResourcesLoaded<ResourcesLoadedInlineRes, SceneObject>;
template class ResourcesLoaded<ResourcesLoadedInlineRes, Sprite>;
