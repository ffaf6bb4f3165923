/*
 * Builds the files of a bundle location and writes them to disk. writeLocations reads the packer's
 * report and passes each bundle through LocatedBundle::make, which encloses it where needed and
 * fills in its table entry. filesOfLocation then maps file names to bytes in memory, and write
 * puts such a map into a folder. Failures to sign, read or write end in an exception.
 */
#include "game/assets/bundles/bundle_location.h"

#include "engine/device/files.h"
#include "engine/device/settings.h"
#include "engine/scene/packer.h"
#include "game/assets/bundles/bundle_address.h"
#include "game/assets/bundles/enclosed_bundle.h"

#include <filesystem>

static constexpr int ENCLOSE_VERSION = 1;

// A bundle whose only text asset is the real bundle.
static std::string envelope(const std::string& bundleName, const Bytes& payload)
{
    // For prefab/textres this is "textres.bytes". LoadRec::openEnclosed gets the name it looks for
    // from the same enclosedAssetName, so the two sides must go on sharing it.
    const std::string file = enclosedAssetName(bundleName) + ".bytes";
    Content content("");
    content.put(file, std::string(payload.begin(), payload.end()));
    content.put("bundles.yaml", "'" + bundleName + "': [" + file + "]\n");
    Packer packer(content);
    packer.pack();
    return packer.bytes(bundleName);
}

LocatedBundle LocatedBundle::make(const PackedBundle& packed, std::string bytes, const RsaKey& signingKey)
{
    LocatedBundle bundle{.bytes = std::move(bytes), .assets = packed.assets};
    if (isEnclosed(packed.name)) {
        bundle.bytes = envelope(packed.name, encloseAssetBundle(bundle.bytes, signingKey));
        bundle.info.encloseVersion = ENCLOSE_VERSION;
    }
    bundle.info.assetBundleName = packed.name;
    // Length, CRC and hash are taken after the enclosing, since they must describe the file as it
    // is downloaded, which for an enclosed bundle is the envelope and not the inner bundle.
    bundle.info.fileLength = int64_t(bundle.bytes.size());
    bundle.info.crc32 = crc32(bundle.bytes);
    bundle.info.assetBundleHash = md5(bundle.bytes);
    bundle.info.dependencyNames = packed.dependencies;
    return bundle;
}

std::map<std::string, std::string> filesOfLocation(const std::vector<LocatedBundle>& bundles)
{
    std::map<std::string, std::string> files;
    std::vector<AssetBundleFileInfo> infos;
    for (const LocatedBundle& bundle : bundles) {
        const std::string& name = bundle.info.assetBundleName;
        std::string manifest = "Assets:\n";
        for (const std::string& path : bundle.assets) manifest += "- " + path + "\n";
        files[GetAssetBundleFileName(name)] = bundle.bytes;
        files[GetPerBundleManifestFileName(name)] = std::move(manifest);
        infos.push_back(bundle.info);
    }
    files[GetFileInfoFileName()] = writeFileInfoTable(infos);
    return files;
}

static void write(const std::string& folder, const std::map<std::string, std::string>& files)
{
    // Cleared first, so that no bundle of an earlier pack stays beside the new ones. This also
    // removes the old table, so an interrupted write leaves a folder without one.
    std::filesystem::remove_all(folder);
    bool isWritten = makeFolder(folder);
    // Written last: a table means that the location is complete.
    for (const auto& [name, bytes] : files)
        if (name != GetFileInfoFileName()) isWritten = isWritten && writeFile(folder + "/" + name, bytes);
    if (!isWritten || !writeFile(folder + "/" + GetFileInfoFileName(), files.at(GetFileInfoFileName())))
        throw std::runtime_error("The bundle location cannot be written: " + folder);
}

void writeLocations(const std::string& packFolder)
{
    Settings keys;
    keys.read("content/development-keys.yaml");
    const std::optional<RsaKey> signingKey = RsaKey::fromPrivateText(keys.text("encrypt_asym_private_key"));
    if (!signingKey) throw std::runtime_error("The key that signs bundles is no key");

    std::vector<LocatedBundle> bundles;
    for (const PackedBundle& packed : Packer::readReport(packFolder))
        if (packed.name != Packer::RESOURCES)
            bundles.push_back(
                LocatedBundle::make(packed, readFile(packFolder + "/" + packed.file).value(), *signingKey));
    const std::map<std::string, std::string> files = filesOfLocation(bundles);
    const std::string folder = packFolder + "/AssetBundle", online = packFolder + "/online";
    const std::string& table = files.at(GetFileInfoFileName());
    // The table holds the hash of each bundle and is written last, so an equal table stands for a
    // complete location with the same bundles, and the folder is left alone. A missing table
    // compares as different.
    if (readFile(folder + "/" + GetFileInfoFileName()) != table) write(folder, files);

    // An empty list still gives one file: a table with its header and signature but no rows for
    // bundles.
    write(online + "/AssetBundle", filesOfLocation({}));
    std::vector<std::string> program(std::begin(PROGRAM_FILES), std::end(PROGRAM_FILES));
    program.push_back(std::string(Packer::RESOURCES) + ".pack");
    for (const std::string& file : program)
        if (!writeFile(online + "/" + file, readFile(packFolder + "/" + file).value()))
            throw std::runtime_error("The folder for playing online cannot be written: " + online);
}
