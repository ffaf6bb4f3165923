#pragma once
#include "engine/crypto/digest.h"
#include "engine/data/ordered_map.h"
#include "engine/reflect/kind.h"

// What a location says about one of its bundles.
struct AssetBundleFileInfo {
    std::string assetBundleName;
    std::string referId; // the id used in dependencies; empty when an earlier row has the same
    int64_t fileLength = 0;
    uint32_t crc32 = 0;
    int encloseVersion = 0;
    Hash128 assetBundleHash;
    std::vector<std::string> dependencyNames; // bundles that must be open before it
};

// By the name of the bundle, in the order of the file.
using FileInfoTable = OrderedMap<std::string, AssetBundleFileInfo>;

// What is wrong with a table; several may come together.
enum class FileInfoError {
    SUCCESS = 0,
    BAD_HEADER = 1,
    BAD_DEPENDENCY = 2,
    FORMAT_EXCEPTION = 4,
    DUPLICATE_REFER_ID = 8,
    GENERAL_EXCEPTION = 64,
    BAD_SIGNATURE = 128,
};
ENUM_NAMES(FileInfoError, BAD_HEADER, BAD_DEPENDENCY, FORMAT_EXCEPTION, DUPLICATE_REFER_ID, GENERAL_EXCEPTION,
           BAD_SIGNATURE)

constexpr FileInfoError operator|(FileInfoError a, FileInfoError b) { return FileInfoError(int(a) | int(b)); }
std::string textOf(FileInfoError errors); // "BAD_DEPENDENCY, BAD_SIGNATURE"

// The file "ABManifest.csv" of a location: fields between tabs, and a signature against damage. The signing phrase is
// the setting "asset_bundle_info_key_phrase"; every game holds it, so it keeps out accidents and not attackers.
FileInfoError ReadFileInfoTable(std::string_view text, FileInfoTable& table);
std::string writeFileInfoTable(const std::vector<AssetBundleFileInfo>& bundles);
