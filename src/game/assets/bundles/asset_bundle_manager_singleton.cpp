/*
 * Forwards static calls to the live manager, which can still be reached while it is being
 * destroyed. Calls that go through needed() throw std::logic_error when there is none; the others
 * test for it and return a default value or do nothing. Loading a bundle makes its record, while
 * lookups by known() or findBundle() do not, so a query for a bundle that nobody has requested
 * adds nothing to the manager.
 */
#include "game/assets/bundles/asset_bundle_manager_singleton.h"

#include "engine/object/single.h"
#include "game/assets/bundles/asset_bundle_manager.h"

using Manager = AssetBundleManager;

static constexpr char NOT_INITIALIZED[] = "AssetBundleManager not initialized";

// Returns a reference, so callers can chain on it without a test for null.
static Manager& needed()
{
    Manager* manager = Manager::live();
    if (!manager) throw std::logic_error(NOT_INITIALIZED);
    return *manager;
}

// Null when there is no manager or nobody has requested this bundle yet.
static LoadRec* known(const std::string& bundleName)
{
    return Manager::live() ? Manager::live()->findBundle(bundleName) : nullptr;
}

LoadWait AssetBundleManagerSingleton::Initialize(std::vector<std::string> prefixes, int masterIndex,
                                                 int fileInfoVersion)
{
    Manager* manager = Manager::live();
    // A later call reuses the manager with its bundle records and only sets new locations.
    if (!manager) {
        manager = Single<Manager>::make("AssetBundleManager");
        if (!manager) return {}; // the game is ending
        // created() does this only when takeSingleton is set, and that is false by default, so a
        // manager made here has to be kept over scene changes explicitly.
        World::current().survive(manager->object());
    }
    return manager->InitializeMethod(std::move(prefixes), masterIndex, fileInfoVersion);
}

Component* AssetBundleManagerSingleton::CoroutineHost()
{
    Manager* manager = Manager::live();
    // A marked manager may still be live(), but it is not handed out to run further tasks.
    return manager && !manager->isMarked() ? manager : nullptr;
}

// ---- events

HandlerToken AssetBundleManagerSingleton::addCleanUp(Component* owner, std::function<void()> handler)
{
    Manager* manager = Manager::live();
    // Without a manager the handler is dropped, not kept for a later one, so add it after
    // Initialize. The empty token tells nothing was added.
    return manager ? manager->CleanUpEvent.addFirst(owner, std::move(handler)) : HandlerToken();
}

void AssetBundleManagerSingleton::removeCleanUp(HandlerToken handler)
{
    // Nothing is left to remove without a manager, as the handlers went with it.
    if (Manager* manager = Manager::live()) manager->CleanUpEvent.remove(handler);
}

HandlerToken AssetBundleManagerSingleton::addRetryResponser(std::function<void()> handler)
{
    Manager* manager = Manager::live();
    return manager ? manager->RetryResponsers.add(std::move(handler)) : HandlerToken();
}

void AssetBundleManagerSingleton::removeRetryResponser(HandlerToken handler)
{
    if (Manager* manager = Manager::live()) manager->RetryResponsers.remove(handler);
}

void AssetBundleManagerSingleton::ResumeRetry()
{
    if (Manager* manager = Manager::live()) manager->ResumeRetryMethod();
}

// ---- bundles

LoadWait AssetBundleManagerSingleton::LoadAssetBundle(const std::string& bundleName,
                                                      const std::function<void()>& finishAction)
{
    // bundle() makes the record on first use; later requests for the same name meet the same
    // record.
    return needed().bundle(bundleName).request(finishAction);
}

void AssetBundleManagerSingleton::FreeAssetBundle(const std::string& bundleName)
{
    // Does not go through bundle(), which would make a record just to free it.
    if (LoadRec* bundle = known(bundleName)) bundle->FreeReferenceCount();
}

void AssetBundleManagerSingleton::AddLoadRefCount(const std::string& bundleName)
{
    // Raises the count directly instead of calling request(), so it starts no load. A bundle
    // without a record is left alone.
    if (LoadRec* bundle = needed().findBundle(bundleName)) ++bundle->referenceCount;
}

LoadState AssetBundleManagerSingleton::GetLoadStatus(const std::string& bundleName)
{
    const LoadRec* bundle = known(bundleName);
    // INIT stands for a missing manager as well as for a bundle that nobody has requested.
    return bundle ? bundle->loadState : LoadState::INIT;
}

const Bundle* AssetBundleManagerSingleton::GetLoadedResult(const std::string& bundleName)
{
    const LoadRec* bundle = known(bundleName);
    return bundle ? bundle->assetBundle() : nullptr;
}

std::string AssetBundleManagerSingleton::GetLoadError(const std::string& bundleName)
{
    // Tells a missing manager apart from a bundle without a record, for which the text is empty.
    if (!Manager::live()) return NOT_INITIALIZED;
    const LoadRec* bundle = known(bundleName);
    return bundle ? bundle->error : "";
}

int64_t AssetBundleManagerSingleton::GetLoadedBytes(const std::string& bundleName)
{
    const LoadRec* bundle = known(bundleName);
    return bundle ? bundle->bytesDownloaded() : 0;
}

std::string AssetBundleManagerSingleton::GetWWWUrl(const std::string& bundleName)
{
    const LoadRec* bundle = needed().findBundle(bundleName);
    return bundle ? bundle->wwwUrl() : "";
}

std::vector<std::string> AssetBundleManagerSingleton::GetDirectDependencies(const std::string& bundleName)
{
    // An empty list can mean that the bundle has no dependencies or that the master's table does
    // not know it.
    const AssetBundleFileInfo* info = needed().masterTable().find(bundleName);
    return info ? info->dependencyNames : std::vector<std::string>();
}

// ---- where assets lie

LoadWait AssetBundleManagerSingleton::LoadAssetPathTable() { return needed().assetPaths().request(); }

void AssetBundleManagerSingleton::FreeAssetPathTable()
{
    if (Manager* manager = Manager::live()) manager->assetPaths().FreeReferenceCount();
}

LoadState AssetBundleManagerSingleton::GetAssetPathTableStatus()
{
    return Manager::live() ? Manager::live()->assetPaths().loadState : LoadState::INIT;
}

std::string AssetBundleManagerSingleton::AssetPathToBundleName(const std::string& assetPath)
{
    // The answer is also empty while the path table is not loaded.
    return Manager::live() ? Manager::live()->assetPaths().bundleOf(assetPath) : "";
}

// ---- what the locations have

LoadWait AssetBundleManagerSingleton::LoadFileInfoTable() { return needed().masterTable().request(); }

void AssetBundleManagerSingleton::FreeFileInfoTable()
{
    if (Manager* manager = Manager::live()) manager->masterTable().FreeReferenceCount();
}

LoadState AssetBundleManagerSingleton::GetFileInfoTableStatus()
{
    return Manager::live() ? Manager::live()->masterTable().loadState : LoadState::INIT;
}

LoadState AssetBundleManagerSingleton::GetFileInfoTableStatus(int location)
{
    Manager* manager = Manager::live();
    // The cast turns a negative number into a huge one, so -1 fails the range test too. The test
    // also keeps table() from making records for locations that do not exist.
    return manager && size_t(location) < manager->locationCount() ? manager->table(size_t(location)).loadState
                                                                  : LoadState::INIT;
}

const AssetBundleFileInfo* AssetBundleManagerSingleton::GetAssetBundleFileInfo(const std::string& bundleName)
{
    return Manager::live() ? Manager::live()->masterTable().find(bundleName) : nullptr;
}

// The record for all tables is separate from the master's, so this load is given back by
// FreeAllFileInfoTable and not by FreeFileInfoTable.
LoadWait AssetBundleManagerSingleton::LoadAllFileInfoTable() { return needed().allTables().request(); }
void AssetBundleManagerSingleton::FreeAllFileInfoTable() { needed().allTables().FreeReferenceCount(); }
