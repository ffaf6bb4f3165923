/*
 * Declares inline references to a texture, either plain or with the rectangle to show.
 */
#pragma once
#include "engine/math/rectangle.h"
#include "game/assets/references/dyn_loaded_inline_res.h"

class Texture;

class DynLoadedInlineTexture2D : public DynLoadedInlineImpl<Texture> {
    DESCRIBED_REFERENCE(DynLoadedInlineTexture2D, DynLoadedInlineRes)
};

// A picture of which only a part is shown.
class DynLoadedInlineTexture2DWithUVRect : public DynLoadedInlineTexture2D {
public:
    // The default covers the whole picture, from 0 to 1 both ways.
    Rectangle uvRect{0, 0, 1, 1};

    DESCRIBED_REFERENCE(DynLoadedInlineTexture2DWithUVRect, DynLoadedInlineTexture2D)
};
