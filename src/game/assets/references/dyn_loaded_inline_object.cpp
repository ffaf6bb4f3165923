/*
 * Describes three inline references, whose only field of their own is the optional resRef.
 */
#include "game/assets/references/dyn_loaded_inline_object.h"

#include "engine/object/scene_object.h"

DESCRIBE(DynLoadedInlineGameObject) { OPTIONAL_FIELDS(resRef); }
DESCRIBE(DynLoadedInlineTransform) { OPTIONAL_FIELDS(resRef); }
DESCRIBE(DynLoadedInlineScene) { OPTIONAL_FIELDS(resRef); }
