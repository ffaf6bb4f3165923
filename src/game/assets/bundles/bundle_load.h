#pragma once
#include "engine/scene/bundle.h"
#include "game/assets/bundles/load_record.h"

#include <set>

class AssetBundleManager;
struct AssetBundleFileInfo;

// One bundle: it opens after those that it depends on, comes from the first location that has it in the right version,
// and closes with its last user.
class LoadRec : public LoadRecBase {
public:
    LoadRec(AssetBundleManager& manager, std::string name) : assetBundleName(std::move(name)), m_Manager(manager) {}

    // The handler runs once when the load has ended, at once when it has already.
    LoadWait request(const std::function<void()>& finishAction = {});
    // For a bundle that stands in no table: it is fetched anew each time, from the first location, without any test.
    LoadWait requestUnlisted();
    void FreeReferenceCount() override;

    const std::string assetBundleName;
    int lockUrlPrefixIndex = -1;                           // the only location to be tried; below 0 all of them
    const std::string& wwwUrl() const { return m_WwwUrl; } // of the last attempt
    int64_t bytesDownloaded() const;
    const Bundle* assetBundle() const { return m_Bundle.get(); }

    void StartLoadingState() override;
    void EndLoadingStateSuccess(std::unique_ptr<Bundle> result);
    void EndLoadingStateSuccess() override; // an error: no success without a bundle
    void Unload() override;

private:
    // What one request has asked for on its way down the dependencies, so that a circle comes to an end.
    using Names = std::shared_ptr<std::set<std::string>>;
    struct Attempt {
        std::string reason; // why there is no bundle
        std::unique_ptr<Bundle> bundle;
        bool isRefused = false; // the file arrived in the right version: no other location has a better one
    };
    LoadWait request(Names asked);
    Task load(Names asked);
    Task loadFiles(const AssetBundleFileInfo* info);
    Task fetch(size_t location, const AssetBundleFileInfo* info, Attempt& attempt);
    Task openEnclosed(Attempt& attempt);

    AssetBundleManager& m_Manager;
    std::string m_WwwUrl;
    const BundleOpening* m_Download = nullptr; // the one under way
    int64_t m_BytesDownloaded = 0;             // by the last one
    std::vector<LoadRec*> m_Dependencies;      // each held by one use
    std::unique_ptr<Bundle> m_Bundle;
};
