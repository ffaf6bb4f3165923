/*
 * Builds a function that gives a use back later, unless its Referable was destroyed.
 */
#include "game/assets/loading/store_asset_path.h"

std::function<void()> IStoreAssetPath::freeResLater()
{
    auto* owner = dynamic_cast<Referable*>(this);
    return [this, isOwned = owner != nullptr, owner = Ref<Referable>(owner)] {
        if (!isOwned || owner) freeRes();
    };
}
