#pragma once
#include "game/assets/references/dyn_loaded_inline_res.h"

class TextAsset;

// A file that the game reads as plain text, such as a list of names.
class DynLoadedInlineTextAsset : public DynLoadedInlineImpl<TextAsset> {
    DESCRIBED_REFERENCE(DynLoadedInlineTextAsset, DynLoadedInlineRes)
};
