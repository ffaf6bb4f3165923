/*
 * Describes the component references and lets them depend on one another. A wish carries the
 * wishes of its dependentParents, nested as deep as the chain goes, so that one load request names
 * everything it needs. Both walks through the parents must end even when references form a ring,
 * and each does so with its own list.
 */
#include "game/assets/references/dyn_loaded_res.h"

#include "engine/animation/animator.h"
#include "engine/animation/clip_player.h"
#include "engine/render/mesh_renderer.h"
#include "game/assets/loading/store_asset_path_loader.h"

DESCRIBE(DynLoadedRes)
{
    FIELDS(assetPath, assetName, assetBundleName, assetFileID, dynLoadMethod);
    OPTIONAL_FIELDS(dependentParents);
}
DESCRIBE(DynLoadedAnimation) { OPTIONAL_FIELDS(resRef); }
DESCRIBE(DynLoadedAnimator) { OPTIONAL_FIELDS(resRef); }
DESCRIBE(DynLoadedRenderer) { OPTIONAL_FIELDS(resRef); }
DESCRIBE(DynLoadedSkinnedMeshRenderer) { OPTIONAL_FIELDS(resRef); }
DESCRIBE(DynLoadedTransform) { OPTIONAL_FIELDS(resRef); }
DESCRIBE(DynLoadedScene) { OPTIONAL_FIELDS(resRef); }

// Too many frees are not reported for assets in the program's own pack.
void DynLoadedRes::freeRes()
{
    const bool isTooMany = actualDynLoadMethod() == DynLoadMethod::LOAD_RESOURCES &&
                           StoreAssetPathLoader::loadRefCount(*this, concreteType()) == 0;
    if (!isTooMany) AssetReference::freeRes();
}

bool DynLoadedRes::isDependOn(const DynLoadedRes& testParent) const
{
    Seen seen;
    return isDependOn(testParent, seen);
}

bool DynLoadedRes::isDependOn(const DynLoadedRes& testParent, Seen& seen) const
{
    // `seen` keeps every reference visited in the whole search, so each is searched once and a
    // ring ends.
    if (std::find(seen.begin(), seen.end(), this) != seen.end()) return false;
    seen.push_back(this);
    const auto isIt = [&](const Ref<DynLoadedRes>& parent) { return parent == &testParent; };
    const auto needsIt = [&](const Ref<DynLoadedRes>& parent) {
        return parent && parent->isDependOn(testParent, seen);
    };
    return std::any_of(dependentParents.begin(), dependentParents.end(), isIt) ||
           std::any_of(dependentParents.begin(), dependentParents.end(), needsIt);
}

AssetWish DynLoadedRes::wish() const
{
    Seen seen;
    return wish(seen);
}

AssetWish DynLoadedRes::wish(Seen& above) const
{
    AssetWish wish = AssetReference::wish();
    above.push_back(this);
    // `above` holds only the chain from the start down to here. If A needs B and C, and both need
    // D, D is listed under each; if A needs B and B needs A, B's wish leaves A out. A parent that
    // isn't live is skipped together with its own parents.
    for (const Ref<DynLoadedRes>& parent : dependentParents)
        if (parent && parent->isLive() && std::find(above.begin(), above.end(), parent.get()) == above.end())
            wish.parents.push_back(parent->wish(above));
    above.pop_back();
    return wish;
}
