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

    // As the packer made it; tables and texts go into an envelope.
    static LocatedBundle make(const PackedBundle& packed, std::string bytes, const RsaKey& signingKey);
};

// By file name.
std::map<std::string, std::string> filesOfLocation(const std::vector<LocatedBundle>& bundles);

// From the packs in a folder makes the location "AssetBundle" in it, and another program folder, "online", that brings
// no bundles along and fetches all from the server. Does nothing when they are there already.
void writeLocations(const std::string& packFolder);
