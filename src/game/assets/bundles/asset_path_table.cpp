/*
 * Builds two indexes, from asset path to bundle and from bundle to its paths, out of one manifest
 * per bundle in the master's table. request() passes load() to the base record; load() waits for
 * the file info tables, starts the manifest downloads together and reads them in the order of the
 * names. A missing manifest leaves a gap but does not fail the load. Unload() empties both
 * indexes.
 */
#include "game/assets/bundles/asset_path_table.h"

#include "game/assets/bundles/asset_bundle_manager.h"
#include "game/assets/bundles/bundle_address.h"

#include <deque>

LoadWait AssetPathTable::request()
{
    return LoadRecBase::request(m_Manager, [this] { return load(); });
}

std::string AssetPathTable::bundleOf(const std::string& assetPath) const
{
    // During a load this already finds the paths of the manifests read so far.
    const auto found = m_BundleOfPath.find(assetPath);
    return found == m_BundleOfPath.end() ? "" : found->second;
}

const std::vector<std::string>* AssetPathTable::pathsIn(const std::string& bundleName) const
{
    const auto found = m_PathsInBundle.find(bundleName);
    return found == m_PathsInBundle.end() ? nullptr : &found->second;
}

void AssetPathTable::Unload()
{
    m_BundleOfPath.clear();
    m_PathsInBundle.clear();
    LoadRecBase::Unload();
}

Task AssetPathTable::load()
{
    StartLoadingState();
    AllFileInfoTableLoadRec& tables = m_Manager.allTables();
    // Gives back the reference that the next line takes. It is registered before the first wait,
    // so it is in place even if the tables then fail.
    unloadEvent.addFirst(nullptr, [&tables] { tables.FreeReferenceCount(); });
    if (const LoadWait wait = tables.request()) co_await *wait;
    if (tables.loadState != LoadState::SUCCESS) co_return EndLoadingStateFail("file info table download failed");

    // Starts all downloads before it waits for the first one.
    const std::vector<std::string> names = m_Manager.masterTable().table()->keys();
    // A deque leaves the running transfers where they are while more are added, and lets them be
    // dropped from the front once read.
    std::deque<Transfer> manifests;
    for (const std::string& name : names)
        manifests.emplace_back(
            Request{.address = FormatWWWUrl(m_Manager.masterLocation(), GetPerBundleManifestFileName(name)),
                    .localFile = true,
                    .silenceLimit = AssetBundleManager::LONGEST_SILENCE});
    // Room for about four assets per bundle, so 400 for 100 bundles; the map still grows beyond
    // that.
    m_BundleOfPath.reserve(4 * names.size());
    m_PathsInBundle.reserve(names.size());
    for (const std::string& name : names) {
        co_await manifests.front();
        const Transfer manifest = std::move(manifests.front());
        // Must come before the test for failure: front() belongs to the current name only if one
        // transfer is removed per round.
        manifests.pop_front();
        if (manifest.failed()) continue; // only the assets of this bundle are missing then
        // Made even for a manifest without assets, so pathsIn() then returns an empty list and not
        // null.
        std::vector<std::string>& paths = m_PathsInBundle[name];
        parsePerBundleManifest(manifest.body(), [&](std::string_view path) {
            paths.emplace_back(path);
            m_BundleOfPath.emplace(path, name); // the first bundle in the table keeps it
        });
    }
    EndLoadingStateSuccess();
}

void AssetPathTable::parsePerBundleManifest(std::string_view text,
                                            const std::function<void(std::string_view)>& assetPathCallback)
{
    static constexpr std::string_view LIST = "Assets:", ITEM = "- ";
    bool isInList = false;
    while (!text.empty()) {
        // The last line may lack a line end, so the search result is limited to the size. "\r\n"
        // gives an extra empty line, which is skipped below.
        const size_t end = std::min(text.find_first_of("\r\n"), text.size());
        const std::string_view line = text.substr(0, end);
        text.remove_prefix(std::min(end + 1, text.size()));
        // Neither an empty nor an indented line ends the list.
        if (line.empty() || line.front() == ' ') continue;
        if (isInList && line.starts_with(ITEM)) {
            assetPathCallback(line.substr(ITEM.size()));
            continue;
        }
        // A list in brackets stands on the line itself; the packer writes only empty ones so.
        const size_t bracket = line.find('[', LIST.size());
        // A line that is no item closes an open list. "Assets:" opens it, "- a.png" reports a.png
        // and "Other: 1" closes it, while "Assets: []" opens none.
        isInList =
            !isInList && line.starts_with(LIST) && (bracket == line.npos || line.find(']', bracket) == line.npos);
    }
}
