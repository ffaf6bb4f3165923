#include "game/assets/references/dyn_loaded_res.h"

DESCRIBE(DynLoadedRes)
{
    FIELDS(assetPath, assetName, assetBundleName, assetFileID, dynLoadMethod);
}
DESCRIBE(DynLoadedAnimator) {}
DESCRIBE(DynLoadedScene) {}

Task DynLoadedRes::loadRes() { co_return; }
