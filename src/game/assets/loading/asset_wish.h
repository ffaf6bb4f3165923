#pragma once
#include "engine/reflect/type.h"

// Which asset a reference means.
struct AssetPath {
    std::string assetPath;       // project path: "Assets/" and on, with its ending
    std::string assetName;       // which of the objects in the file; empty takes any
    std::string assetBundleName; // empty: it is looked up
    int64_t assetFileID = 0;     // the same for ever, also when the file moves
};

// All that its load needs. A load goes on when the reference itself is gone.
struct AssetWish : AssetPath {
    // The class of the reference says what it takes out of the file: that of its field `resRef`.
    const Type* reference = nullptr;
    bool fromResources = false;     // out of the program's own pack, not out of a bundle
    bool isScene = false;           // it is only looked for: scenes are opened by their name
    std::vector<AssetWish> parents; // loaded before, one after the other
};
