/*
 * Describes the texture references; the second adds only its rectangle.
 */
#include "game/assets/references/dyn_loaded_inline_texture.h"

#include "engine/render/texture.h"

DESCRIBE(DynLoadedInlineTexture2D) { OPTIONAL_FIELDS(resRef); }

DESCRIBE(DynLoadedInlineTexture2DWithUVRect) { FIELDS(uvRect); }
