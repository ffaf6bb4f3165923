/*
 * Ties a load to one component and a key, and leaves the running of it to the AsyncLoadManager.
 * Both functions build the same pair of component instance and key, which is how an unload finds
 * what an earlier load began.
 */
#include "game/assets/loading/store_asset_path_util.h"

#include "game/assets/loading/async_load_manager.h"
#include "game/assets/loading/store_asset_path.h"

void StoreAssetPathUtil::AsyncLoad(Component& targetComponent, const std::string& referenceKeyString,
                                   IStoreAssetPath* dynloadRes, Action finishAction, Action cancelAction,
                                   Action unloadAction, Action delayedUnloadAction)
{
    if (!dynloadRes) return Unload(targetComponent, referenceKeyString);
    AsyncLoadManager* manager = AsyncLoadManager::Instance();
    if (!manager) return;
    // The freeing action is fetched now, so giveBack never touches dynloadRes later. The caller's
    // own action runs first, before the asset is given up.
    const Action giveBack = [own = std::move(delayedUnloadAction), free = dynloadRes->freeResLater()] {
        if (own) own();
        free();
    };
    manager->StartCoroutineManaged(
        targetComponent.object(), {targetComponent.instance(), referenceKeyString}, dynloadRes->loadRes(),
        {std::move(finishAction), std::move(cancelAction), std::move(unloadAction), giveBack});
}

void StoreAssetPathUtil::Unload(Component& targetComponent, const std::string& referenceKeyString,
                                bool delayUnloadAction)
{
    if (AsyncLoadManager* manager = AsyncLoadManager::GetInstance())
        manager->Unload({targetComponent.instance(), referenceKeyString}, delayUnloadAction);
}
