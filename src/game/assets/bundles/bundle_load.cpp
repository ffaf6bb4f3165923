/*
 * Runs the load of one bundle as a chain of coroutines. load copies the bundle's entry from the
 * master table, opens the dependencies and hands over to loadFiles, which calls fetch for one
 * location after another until an Attempt holds a bundle or is refused. fetch downloads the file,
 * and openEnclosed unwraps it when the bundle is an enclosed one. The Attempt carries the bundle
 * or the reason for its absence between them; loadState tells those who waited how it ended.
 */
#include "game/assets/bundles/bundle_load.h"

#include "engine/device/log.h"
#include "engine/scene/text_asset.h"
#include "engine/text/format.h"
#include "game/assets/bundles/asset_bundle_manager.h"
#include "game/assets/bundles/bundle_address.h"
#include "game/assets/bundles/enclosed_bundle.h"

LoadWait LoadRec::request(const std::function<void()>& finishAction)
{
    // Read before the request below, which may change the state. A handler for a load still to end
    // is added first, so that it is not missed if the load ends within the request.
    const bool isOver = loadState == LoadState::FAIL || loadState == LoadState::SUCCESS;
    if (finishAction && !isOver) loadFinishEvent.add(finishAction);
    const LoadWait wait = request(std::make_shared<std::set<std::string>>(std::set{assetBundleName}));
    if (finishAction && isOver) finishAction();
    return wait;
}

LoadWait LoadRec::request(Names asked)
{
    return LoadRecBase::request(m_Manager, [&] { return load(asked); });
}

LoadWait LoadRec::requestUnlisted()
{
    return LoadRecBase::request(m_Manager, [this] { return loadFiles(nullptr); });
}

void LoadRec::FreeReferenceCount()
{
    if (referenceCount == 0) Log::error(format("free asset bundle to negative ref count abName={0}", assetBundleName));
    LoadRecBase::FreeReferenceCount();
}

int64_t LoadRec::bytesDownloaded() const
{
    if (loadState == LoadState::INIT) return 0;
    return m_Download ? int64_t(m_Download->received()) : m_BytesDownloaded;
}

void LoadRec::StartLoadingState()
{
    m_BytesDownloaded = 0;
    LoadRecBase::StartLoadingState();
}

void LoadRec::EndLoadingStateSuccess(std::unique_ptr<Bundle> result)
{
    // Stored before the state changes, so that whoever reacts to the success finds the bundle.
    m_Bundle = std::move(result);
    LoadRecBase::EndLoadingStateSuccess();
}

void LoadRec::EndLoadingStateSuccess()
{
    LoadRecBase::EndLoadingStateSuccess();
    throw std::logic_error(WITHOUT_RESULT);
}

void LoadRec::Unload()
{
    // When the manager is destroyed while the bundle is in use, the loaded objects stay for its users.
    if (m_Bundle) m_Bundle->close(referenceCount == 0 ? Bundle::Loaded::DESTROY : Bundle::Loaded::KEEP);
    m_Bundle.reset();
    LoadRecBase::Unload();
    // The exchange empties the member before the first use is given back, so a second Unload
    // cannot give the same uses back again.
    for (LoadRec* dependency : std::exchange(m_Dependencies, {})) dependency->FreeReferenceCount();
}

Task LoadRec::load(Names asked)
{
    StartLoadingState();
    std::optional<AssetBundleFileInfo> info;
    {
        FileInfoTableLoadRec& master = m_Manager.masterTable();
        const AtEnd release([&master] { master.FreeReferenceCount(); });
        if (const LoadWait wait = master.request()) co_await *wait;
        if (master.loadState != LoadState::SUCCESS) co_return EndLoadingStateFail("file info table download failed");
        const AssetBundleFileInfo* entry = master.find(assetBundleName);
        if (!entry) co_return EndLoadingStateFail("not found in file info table");
        // A copy, because the use of the master table is given back at the end of this block and
        // the entry may go with it.
        info = *entry;
    }
    for (const std::string& name : info->dependencyNames) {
        if (asked->contains(name)) continue; // a circular dependency
        LoadRec& dependency = m_Manager.bundle(name);
        m_Dependencies.push_back(&dependency);
        // Each dependency gets its own copy of the path. If A needs B and C, and both need D, the
        // paths are {A,B} and {A,C}, so both ask for D; if B needs A, A is already on the path and
        // is skipped.
        auto below = std::make_shared<std::set<std::string>>(*asked);
        below->insert(name);
        if (const LoadWait wait = dependency.request(below)) co_await *wait;
        if (dependency.loadState != LoadState::SUCCESS) co_return EndLoadingStateFail(dependency.error);
    }
    co_await loadFiles(&*info);
}

Task LoadRec::loadFiles(const AssetBundleFileInfo* info)
{
    StartLoadingState();
    for (;;) {
        Attempt attempt{.reason = "asset bundle search path empty"};
        // With three locations, a lock of 1 tries only location 1, while -1 or 5 tries 0, 1 and 2.
        // With no locations, the count minus 1 below wraps round to the largest size_t, so the
        // loop has to test the count itself.
        const bool isLocked = lockUrlPrefixIndex >= 0 && size_t(lockUrlPrefixIndex) < m_Manager.locationCount();
        size_t location = isLocked ? size_t(lockUrlPrefixIndex) : 0;
        const size_t last = isLocked ? location : m_Manager.locationCount() - 1;
        for (; m_Manager.locationCount() > 0 && location <= last && !attempt.bundle && !attempt.isRefused; ++location)
            co_await fetch(location, info, attempt);
        if (attempt.bundle) co_return EndLoadingStateSuccess(std::move(attempt.bundle));

        const std::optional<Wait> answered = m_Manager.askForRetry();
        // The load may have been ended elsewhere by now, and then it must not be ended a second
        // time.
        if (loadState != LoadState::LOADING) co_return;
        if (!answered) co_return EndLoadingStateFail(attempt.reason);
        co_await *answered;
        co_await nextFrame();
    }
}

Task LoadRec::fetch(size_t location, const AssetBundleFileInfo* info, Attempt& attempt)
{
    m_WwwUrl = FormatWWWUrl(m_Manager.location(location), GetAssetBundleFileName(assetBundleName));
    std::optional<BundleVersion> version;
    if (info) {
        FileInfoTableLoadRec& table = m_Manager.table(location);
        const AtEnd release([&table] { table.FreeReferenceCount(); });
        if (const LoadWait wait = table.request()) co_await *wait;
        const AssetBundleFileInfo* entry = table.find(assetBundleName);
        // The master's hash decides which version is right. A location whose table did not load
        // has no entry and ends here too; isRefused stays false, so loadFiles goes on to the next
        // location.
        if (!entry || !entry->assetBundleHash.valid() || entry->assetBundleHash != info->assetBundleHash) {
            attempt.reason = "hash is bad";
            co_return;
        }
        version = BundleVersion{assetBundleName, entry->assetBundleHash, entry->crc32};
    }
    {
        BundleOpening download(m_WwwUrl, version);
        m_Download = &download;
        // Declared after the download and so destroyed before it: the count is read, and
        // m_Download cleared, while the download still exists.
        const AtEnd keepCount([this] { m_BytesDownloaded = int64_t(std::exchange(m_Download, nullptr)->received()); });
        co_await download;
        attempt.reason = download.error();
        if (!attempt.reason.empty()) co_return;
        attempt.bundle = download.take();
    }
    if (attempt.bundle && isEnclosed(assetBundleName)) co_await openEnclosed(attempt);
    attempt.isRefused = !attempt.bundle;
    if (attempt.isRefused && attempt.reason.empty()) attempt.reason = "not an asset bundle or already loaded";
}

Task LoadRec::openEnclosed(Attempt& attempt)
{
    std::optional<std::string> inner;
    {
        // Taken out of the attempt, so that any failure below leaves it without a bundle and fetch
        // marks it as refused. The envelope is closed at the end of this block, before the inner
        // bundle is opened from its own copy of the bytes.
        const std::unique_ptr<Bundle> envelope = std::move(attempt.bundle);
        const AtEnd close([&envelope] { envelope->close(Bundle::Loaded::DESTROY); });
        const Ref<TextAsset> payload = envelope->find<TextAsset>(enclosedAssetName(assetBundleName));
        if (!payload)
            attempt.reason = "cannot find enclosed asset bundle";
        else if (!(inner = DecryptAssetBundle(payload->text(), assetBundleName)))
            attempt.reason = "decrypt enclosed asset bundle fail";
    }
    if (!inner) co_return;
    BundleOpening opening(std::move(*inner));
    co_await opening;
    attempt.bundle = opening.take();
    if (!attempt.bundle) attempt.reason = "enclosed asset not an asset bundle or already loaded";
}
