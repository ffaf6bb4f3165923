/*
 * Answers the calls of a reference either from its own field or from the shared loader. Each call
 * first asks isLive(): a reference that already has its object, or names nothing, never reaches
 * the loader and counts as loaded. The others are identified there by path and class, so load,
 * free and queries must agree on both.
 */
#include "game/assets/references/asset_reference.h"

#include "game/assets/loading/store_asset_path_loader.h"
#include "game/assets/references/asset_name.h"
#include "game/core/config/game_config.h"

using Loader = StoreAssetPathLoader;

DynLoadMethod AssetReference::actualDynLoadMethod() const
{
    // In bundle mode even a path below the resources folder follows the authored method.
    const bool isInResources = !GameConfig::EnableAssetBundleMode && assetPath.starts_with(RESOURCES_FOLDER);
    return isInResources ? DynLoadMethod::LOAD_RESOURCES : authoredLoadMethod();
}

AssetWish AssetReference::wish() const
{
    return {AssetPath(*this), &referenceType(), actualDynLoadMethod() == DynLoadMethod::LOAD_RESOURCES};
}

static Task nothingToLoad() { co_return; }

Task AssetReference::loadRes() { return isLive() ? Loader::loadRes(wish()) : nothingToLoad(); }

void AssetReference::addLoadResRefCount()
{
    if (isLive()) Loader::addLoadResRefCount(wish());
}

void AssetReference::freeRes()
{
    if (isLive()) Loader::freeRes(*this, referenceType());
}

std::function<void()> AssetReference::freeResLater()
{
    if (!isLive()) return [] {};
    // The path is copied, so the action still frees the same asset after this reference has
    // changed or gone.
    return [path = AssetPath(*this), &type = referenceType()] { Loader::freeRes(path, type); };
}

bool AssetReference::isLoadResSuccess() const { return !isLive() || Loader::isLoadResSuccess(*this, referenceType()); }
bool AssetReference::isLoadResFinish() const { return !isLive() || Loader::isLoadResFinish(*this, referenceType()); }
bool AssetReference::isLoadResInProgress() const
{
    return isLive() && Loader::isLoadResInProgress(*this, referenceType());
}

void AssetReference::collectLoadResProgress(ReportProgressResult& result) const
{
    // Assets in the program's own pack need no download.
    if (isLive() && actualDynLoadMethod() == DynLoadMethod::LOAD_ASSET_BUNDLE)
        Loader::collectLoadResProgress(wish(), result);
}

Referable* AssetReference::getObjectLoaded() const
{
    return isLive() ? Loader::getResLoaded(*this, referenceType()) : resObjectRef();
}

void AssetReference::getObjectLoaded(void* ref) const
{
    // `ref` must point to a Ref of the same type as the field `resRef`, because that field's kind
    // does the writing. With nothing loaded it stays as it was.
    if (Referable* object = getObjectLoaded()) referenceType().field("resRef")->kind->reference->set(ref, object);
}
