/*
 * Describes the component type without adding fields of its own.
 */
#include "game/assets/loading/store_asset_path_base.h"

DESCRIBE(StoreAssetPathBase) {}
