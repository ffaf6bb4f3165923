#pragma once
#include "game/assets/references/dyn_loaded_inline_res.h"

class TextAsset;

// A file that is taken as it is: a list of names, a table of old.
class DynLoadedInlineTextAsset : public DynLoadedInlineImpl<TextAsset> {
    DESCRIBED_REFERENCE(DynLoadedInlineTextAsset, DynLoadedInlineRes)
};
