#pragma once
#include "engine/object/component.h"

// Authored groups of assets, found by the names of group and asset.
class AssetCollection : public Component {
public:
    struct AssetGroup {
        std::string groupName;
        std::vector<Ref<Referable>> assets;

        DESCRIBED(AssetGroup)
    };

    // Of several groups with one name only the first is searched.
    Referable* searchAsset(std::string_view groupName, std::string_view assetName) const;

private:
    std::vector<AssetGroup> groups;

    DESCRIBED(AssetCollection, Component)
};
