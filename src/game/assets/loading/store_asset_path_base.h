/*
 * Joins Component with the group operations of MultiStoreAssetPath, which reach the parts through
 * StoreAssetPathObjects.
 */
#pragma once
#include "engine/object/component.h"
#include "game/assets/loading/multi_store_asset_path.h"

// A component that consists of loadable parts.
class StoreAssetPathBase : public Component, public MultiStoreAssetPath {
public:
    virtual Members StoreAssetPathObjects() = 0;
    Members loadResMembers() override { return StoreAssetPathObjects(); }

    DESCRIBED(StoreAssetPathBase, Component)
};
