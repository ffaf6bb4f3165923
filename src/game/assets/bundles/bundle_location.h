#pragma once
#include "engine/crypto/rsa.h"
#include "game/assets/bundles/file_info_table.h"

struct PackedBundle;

// What lies in a bundle location: one file for each bundle with its manifest beside it, and the signed table. For the
// packer and for tests that play the server.
struct LocatedBundle {
    AssetBundleFileInfo info;
    std::string bytes;
    std::vector<std::string> assets; // project paths

    // The bundle from the packer. Tables and texts are enclosed; see enclosed_bundle.h.
    static LocatedBundle make(const PackedBundle& packed, std::string bytes, const RsaKey& signingKey);
};

// By file name.
std::map<std::string, std::string> filesOfLocation(const std::vector<LocatedBundle>& bundles);

// Makes two folders from the packs in a folder: the location "AssetBundle", and "online", which has no bundles and
// makes the program download all of them. Does nothing when both exist.
void writeLocations(const std::string& packFolder);
