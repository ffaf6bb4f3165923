#pragma once
#include "engine/object/component.h"
#include "game/assets/loading/asset_wish.h"

class ReportProgressResult;

// Loads assets for references; only references call this. Those of one class that name the same asset share one load,
// one count of uses and one object. When the last use is freed, so is the asset.
class StoreAssetPathLoader {
public:
    static Task loadRes(AssetWish wish);
    static void addLoadResRefCount(const AssetWish& wish);
    static void freeRes(const AssetPath& path, const Type& reference);

    static bool isLoadResSuccess(const AssetPath& path, const Type& reference);
    static bool isLoadResFinish(const AssetPath& path, const Type& reference);
    static bool isLoadResInProgress(const AssetPath& path, const Type& reference);
    static int loadRefCount(const AssetPath& path, const Type& reference);
    // Null before the load has ended, after a failure, and when the template has no such component.
    static Referable* getResLoaded(const AssetPath& path, const Type& reference);

    // One reporter for each bundle that the load needs.
    static void collectLoadResProgress(const AssetWish& wish, ReportProgressResult& result);
};
