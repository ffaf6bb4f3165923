/*
 * Describes the text reference, whose one own field is optional.
 */
#include "game/assets/references/dyn_loaded_inline_text_asset.h"

#include "engine/scene/text_asset.h"

DESCRIBE(DynLoadedInlineTextAsset) { OPTIONAL_FIELDS(resRef); }
