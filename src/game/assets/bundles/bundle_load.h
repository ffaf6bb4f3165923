#pragma once
#include "engine/scene/bundle.h"
#include "game/assets/bundles/load_record.h"

#include <set>

class AssetBundleManager;
struct AssetBundleFileInfo;

// The load of one bundle. Its dependencies are opened first. The file comes from the first location that has the right
// version, and the bundle closes when its last use is given back.
class LoadRec : public LoadRecBase {
public:
    LoadRec(AssetBundleManager& manager, std::string name) : assetBundleName(std::move(name)), m_Manager(manager) {}

    // The handler runs once when the load has ended, at once when it has already.
    LoadWait request(const std::function<void()>& finishAction = {});
    // For a bundle that is in no table: it is downloaded each time, from the first location, and not checked.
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
    // The bundles that one request has reached through dependencies; stops circles.
    using Names = std::shared_ptr<std::set<std::string>>;
    struct Attempt {
        std::string reason; // why there is no bundle
        std::unique_ptr<Bundle> bundle;
        bool isRefused = false; // the file had the right version but is unusable, so other locations are not tried
    };
    LoadWait request(Names asked);
    Task load(Names asked);
    Task loadFiles(const AssetBundleFileInfo* info);
    Task fetch(size_t location, const AssetBundleFileInfo* info, Attempt& attempt);
    Task openEnclosed(Attempt& attempt);

    AssetBundleManager& m_Manager;
    std::string m_WwwUrl;
    const BundleOpening* m_Download = nullptr; // the current one
    int64_t m_BytesDownloaded = 0;             // by the last one
    std::vector<LoadRec*> m_Dependencies;      // each held by one use
    std::unique_ptr<Bundle> m_Bundle;
};
