/*
 * Keeps the bytes of downloaded bundles as plain files in one folder, one file for each name and
 * hash. Errors of the disk are not reported: what could not be stored is simply missing at the
 * next read.
 */
#include "engine/device/device.h"
#include "engine/device/files.h"
#include "engine/net/address.h"
#include "engine/scene/bundle.h"

#include <filesystem>

namespace fs = std::filesystem;

BundleCache BundleCache::ofDevice() { return BundleCache(device().userFolder + "/bundles"); }

void BundleCache::clear()
{
    std::error_code error;
    fs::remove_all(ofDevice().m_Folder, error);
}

std::string BundleCache::fileOf(const BundleVersion& version) const
{
    return m_Folder + "/" + escapeAddress(version.name) + "." + version.hash.text();
}

std::optional<std::string> BundleCache::read(const BundleVersion& version) const { return readFile(fileOf(version)); }

void BundleCache::remove(const BundleVersion& version) const
{
    std::error_code error;
    fs::remove(fileOf(version), error);
}

void BundleCache::store(const BundleVersion& version, std::string_view bytes) const
{
    const std::string file = fileOf(version);
    if (!makeFolder(m_Folder) || !writeFile(file, bytes)) return;
    // An older content of the same name is never asked for again.
    const std::string name = fs::path(file).filename().string();
    std::error_code error;
    for (const auto& other : fs::directory_iterator(m_Folder, error)) {
        const std::string otherName = other.path().filename().string();
        // The text of the hash takes the last 32 characters, so for "units." and a hash the first
        // 6 are compared. The equal length keeps a file of "units.old" from passing for one of
        // "units".
        const size_t common = name.size() - 32;
        if (otherName != name && otherName.size() == name.size() && otherName.compare(0, common, name, 0, common) == 0)
            fs::remove(other.path(), error);
    }
}
