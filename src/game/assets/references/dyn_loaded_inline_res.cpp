/*
 * Describes the four fields that all inline references have in common.
 */
#include "game/assets/references/dyn_loaded_inline_res.h"

DESCRIBE(DynLoadedInlineRes) { FIELDS(assetPath, assetName, assetFileID, assetBundleName); }
