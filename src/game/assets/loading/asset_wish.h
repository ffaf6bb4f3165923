#pragma once
#include "engine/reflect/type.h"

// Which asset a reference means.
struct AssetPath {
    std::string assetPath;       // project path: "Assets/" and on, with its ending
    std::string assetName;       // the object in the file; empty: any
    std::string assetBundleName; // empty: it is looked up
    int64_t assetFileID = 0;     // never changes, also when the file moves
};

// Everything that a load needs to know, copied, because the reference may be destroyed before the load ends.
struct AssetWish : AssetPath {
    // The class of the reference. The type of its field `resRef` says what it takes from the file.
    const Type* reference = nullptr;
    bool fromResources = false;     // from the program's own pack, not from a bundle
    bool isScene = false;           // only its bundle is loaded: scenes are opened by name
    std::vector<AssetWish> parents; // loaded before this one, in this order
};
