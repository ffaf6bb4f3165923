/*
 * Finds an authored asset by comparing names, first of the group and then of its assets.
 */
#include "game/assets/bundles/asset_collection.h"

#include "game/assets/references/asset_name.h"

DESCRIBE(AssetCollection::AssetGroup) { FIELDS(groupName, assets); }
DESCRIBE(AssetCollection) { FIELDS(groups); }

Referable* AssetCollection::searchAsset(std::string_view groupName, std::string_view assetName) const
{
    for (const AssetGroup& group : groups) {
        if (group.groupName != groupName) continue;
        // Empty references are skipped, and the first asset with the name wins.
        for (const Ref<Referable>& asset : group.assets)
            if (asset && nameOfAsset(*asset) == assetName) return asset.get();
        break;
    }
    return nullptr;
}
