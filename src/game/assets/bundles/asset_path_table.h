#pragma once
#include "engine/net/transfer.h"
#include "game/assets/bundles/load_record.h"

#include <unordered_map>

class AssetBundleManager;

// Finds the bundle of an asset, from the manifests beside the bundles. Only needed for references that do not name
// their bundle.
class AssetPathTable : public LoadRecBase {
public:
    explicit AssetPathTable(AssetBundleManager& manager) : m_Manager(manager) {}

    LoadWait request();
    // Empty when no bundle is known to hold it.
    std::string bundleOf(const std::string& assetPath) const;
    // By bundle, as its manifest lists them.
    const std::vector<std::string>* pathsIn(const std::string& bundleName) const;
    void Unload() override;

    // Calls for each project path in the list of a manifest.
    static void parsePerBundleManifest(std::string_view text,
                                       const std::function<void(std::string_view)>& assetPathCallback);

private:
    Task load();

    AssetBundleManager& m_Manager;
    std::unordered_map<std::string, std::string> m_BundleOfPath;
    std::unordered_map<std::string, std::vector<std::string>> m_PathsInBundle;
};
