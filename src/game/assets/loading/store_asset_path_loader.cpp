/*
 * Keeps one shared record per path, file ID and reference class, and counts the uses of it. The
 * first loadRes starts the work: resources are searched at once, while a bundle load runs as a
 * task on the manager's host, through parents, bundle name and bundle to the search for the
 * object. Later calls wait for that record. Each thing the load uses adds its release to
 * unloadEvent, and the last freeRes raises that event through giveBack. The state queries only
 * read the record and never create one.
 */
#include "game/assets/loading/store_asset_path_loader.h"

#include "engine/device/log.h"
#include "engine/device/reset.h"
#include "engine/text/format.h"
#include "game/assets/bundles/asset_bundle_manager_singleton.h"
#include "game/assets/bundles/file_info_table.h"
#include "game/assets/bundles/report_progress.h"
#include "game/assets/loading/asset_search.h"

#include <unordered_map>

using Bundles = AssetBundleManagerSingleton;

namespace {
struct LoadVars {
    enum Step { FAIL = -1, INIT, PARENTS, BUNDLE_NAME, BUNDLE, SUCCESS };

    explicit LoadVars(const AssetWish& wish) : wish(wish), assetBundleName(wish.assetBundleName) {}

    const AssetWish wish;        // of the first request
    std::string assetBundleName; // once found, it is never looked up again
    int loadRefCount = 0;
    Step step = INIT;
    unsigned givenUp = 0;      // number of cancelled loads; tells waiting tasks that theirs is one of them
    bool failedForGood = true; // false when only the manager was missing; then the next use tries again
    Ref<Component> loadingHost;
    TaskHandle loading;
    Event<> unloadEvent; // frees what the load has used, newest first
    Ref<Referable> resLoaded;

    bool isInProgress() const { return step > INIT && step < SUCCESS; }
    void finish(bool success) { step = success ? SUCCESS : FAIL; }
    void giveBack()
    {
        // Counted while the step still shows a running load, since the step is reset further down.
        if (isInProgress()) ++givenUp;
        if (isInProgress() && loadingHost) loadingHost->stop(loading);
        resLoaded = nullptr;
        // A lasting failure keeps its step, so the next loadRes ends at once without another try.
        // Every other record goes back to INIT and can load again.
        if (step != FAIL || !failedForGood) step = INIT;
        // The bundle was added last and is freed first, then the parents in reverse order.
        unloadEvent.takeAndRaiseGuarded();
    }
};
using Record = std::shared_ptr<LoadVars>;

// The path belongs to the record of this key.
struct Key {
    std::string_view assetPath;
    int64_t assetFileID;
    const Type* reference;
    bool operator==(const Key&) const = default;
};
struct KeyHash {
    size_t operator()(const Key& key) const
    {
        return std::hash<std::string_view>()(key.assetPath) + size_t(key.assetFileID) +
               std::hash<const void*>()(key.reference);
    }
};
}

// The map is never deleted, so it can still be used while other static objects are being
// destroyed.
static std::unordered_map<Key, Record, KeyHash>& s_Records = *new std::unordered_map<Key, Record, KeyHash>;
static bool s_CleansUp = false; // whether the manager has our clean-up handler
static const OnReset s_Reset([] {
    s_Records.clear();
    s_CleansUp = false;
});

static Record find(const AssetPath& path, const Type& reference)
{
    const auto found = s_Records.find({path.assetPath, path.assetFileID, &reference});
    return found == s_Records.end() ? nullptr : found->second;
}

static Record getLoadVars(const AssetWish& wish)
{
    if (Record known = find(wish, *wish.reference)) return known;
    const Record made = std::make_shared<LoadVars>(wish);
    // The key only views its path, so it must point into the record's own wish. That text is
    // constant and lives as long as the record, unlike the caller's wish.
    s_Records[{made->wish.assetPath, wish.assetFileID, wish.reference}] = made;
    return made;
}

// The manager is being destroyed: frees everything and forgets failures.
static void onClearLoadVarsDict()
{
    // The next load has to register the handler again with the next manager.
    s_CleansUp = false;
    // The map is emptied first. When a record then frees its parents, freeRes finds no record and
    // returns, so no parent is given back twice.
    for (const auto& [key, vars] : std::exchange(s_Records, {}))
        if (vars->loadRefCount > 0) vars->giveBack();
}

static Task LoadAssetBundleCoroutine(Record vars)
{
    if (!std::exchange(s_CleansUp, true)) Bundles::addCleanUp(nullptr, &onClearLoadVarsDict);

    vars->step = LoadVars::PARENTS;
    for (const AssetWish& parent : vars->wish.parents) {
        // Registered before the load, because a failed or cancelled load has counted its use too.
        vars->unloadEvent.addFirst(nullptr, [parent] { StoreAssetPathLoader::freeRes(parent, *parent.reference); });
        co_await StoreAssetPathLoader::loadRes(parent);
        if (!StoreAssetPathLoader::isLoadResSuccess(parent, *parent.reference)) co_return vars->finish(false);
    }

    vars->step = LoadVars::BUNDLE_NAME;
    if (vars->assetBundleName.empty()) {
        // Gives the table back on every way out of this block, also when the name is not found.
        const AtEnd close([] { Bundles::FreeAssetPathTable(); });
        if (const LoadWait wait = Bundles::LoadAssetPathTable()) co_await *wait;
        vars->assetBundleName = Bundles::AssetPathToBundleName(vars->wish.assetPath);
        if (vars->assetBundleName.empty()) {
            Log::error(format("unknown Asset bundle to load {0}", vars->wish.assetPath));
            co_return vars->finish(false);
        }
    }

    vars->step = LoadVars::BUNDLE;
    const std::string name = vars->assetBundleName;
    // Must come before the request, whose failure can already run handlers that cancel this load
    // and raise the event.
    vars->unloadEvent.addFirst(nullptr, [name] { Bundles::FreeAssetBundle(name); });
    const LoadWait wait = Bundles::LoadAssetBundle(name);
    if (vars->step != LoadVars::BUNDLE) co_return; // cancelled by a handler of the failed download
    if (wait) co_await *wait;
    if (Bundles::GetLoadStatus(name) != LoadState::SUCCESS) {
        Log::error(format("Download Asset bundle {0} failed: {1}", name, Bundles::GetLoadError(name)));
        co_return vars->finish(false);
    }
    const FoundAsset found = findInBundle(vars->wish, *Bundles::GetLoadedResult(name));
    // A null Ref counts as success as well. For a scene the step is then SUCCESS although
    // getResLoaded gives null.
    vars->finish(found.has_value());
    vars->resLoaded = found.value_or(nullptr);
}

Task StoreAssetPathLoader::loadRes(AssetWish wish)
{
    const Record vars = getLoadVars(wish);
    // Counted before anything can fail, so that each call needs one freeRes whatever its outcome.
    ++vars->loadRefCount;
    if (vars->step != LoadVars::INIT) {
        // Remembers which load is joined. If it is cancelled and a new one starts, givenUp goes
        // from 0 to 1, and this task ends instead of waiting for the new load.
        const unsigned joined = vars->givenUp;
        while (vars->isInProgress() && vars->givenUp == joined) co_await nextFrame();
        co_return;
    }
    if (wish.fromResources) {
        const FoundAsset found = findInResources(wish);
        vars->finish(found.has_value());
        vars->resLoaded = found.value_or(nullptr);
        co_return;
    }
    Component* host = Bundles::CoroutineHost();
    if (!host) {
        Log::error(format("Download Asset bundle {0} failed: {1}", wish.assetBundleName,
                          Bundles::GetLoadError(wish.assetBundleName)));
        // Lets giveBack return the record to INIT after the last use, so that a later request can
        // try again.
        vars->failedForGood = false;
        vars->finish(false);
        co_return;
    }
    vars->failedForGood = true;
    vars->loadingHost = host;
    // The local copy stays with this load, while the field may get the handle of a later one.
    const TaskHandle loading = vars->loading = host->start(LoadAssetBundleCoroutine(vars));
    co_await loading;
}

// Makes the record if needed but starts nothing. The step stays INIT, so the next loadRes still
// begins the load.
void StoreAssetPathLoader::addLoadResRefCount(const AssetWish& wish) { ++getLoadVars(wish)->loadRefCount; }

void StoreAssetPathLoader::freeRes(const AssetPath& path, const Type& reference)
{
    const Record vars = find(path, reference);
    // There is no record after the manager's clean-up, which has already freed everything, so late
    // calls end quietly.
    if (!vars) return;
    if (vars->loadRefCount == 0)
        return Log::error(format("{0} {1} freeRes to negative refCount", path.assetBundleName, path.assetFileID));
    if (--vars->loadRefCount == 0) vars->giveBack();
}

// ---- state

bool StoreAssetPathLoader::isLoadResSuccess(const AssetPath& path, const Type& reference)
{
    const Record vars = find(path, reference);
    return vars && vars->step == LoadVars::SUCCESS;
}

bool StoreAssetPathLoader::isLoadResFinish(const AssetPath& path, const Type& reference)
{
    const Record vars = find(path, reference);
    // A record in INIT is neither finished nor in progress, also when uses are counted.
    return vars && (vars->step == LoadVars::SUCCESS || vars->step == LoadVars::FAIL);
}

bool StoreAssetPathLoader::isLoadResInProgress(const AssetPath& path, const Type& reference)
{
    const Record vars = find(path, reference);
    return vars && vars->isInProgress();
}

int StoreAssetPathLoader::loadRefCount(const AssetPath& path, const Type& reference)
{
    const Record vars = find(path, reference);
    return vars ? vars->loadRefCount : 0;
}

Referable* StoreAssetPathLoader::getResLoaded(const AssetPath& path, const Type& reference)
{
    const Record vars = find(path, reference);
    // The record lets go of the object at the last freeRes, so callers should hold a use while
    // they work with it.
    return vars ? vars->resLoaded.get() : nullptr;
}

// ---- progress

// False when the bundle is already counted.
static bool addBundle(const std::string& name, ReportProgressResult& result)
{
    // Asks for the length until it is known and then keeps it. Until then the size is reported as
    // 0.
    auto size = [name, known = std::optional<int64_t>()]() mutable {
        if (const AssetBundleFileInfo* info = known ? nullptr : Bundles::GetAssetBundleFileInfo(name))
            known = info->fileLength;
        return known.value_or(0);
    };
    return result.Add(name, {[name] { return Bundles::GetLoadedBytes(name); }, std::move(size)});
}

static void addDependencies(const std::string& name, ReportProgressResult& result)
{
    if (!Bundles::CoroutineHost()) return;
    // Goes deeper only for bundles that are new to the result. If A needs B and C and both need D,
    // D is counted once, and a circle of dependencies ends too.
    for (const std::string& dependency : Bundles::GetDirectDependencies(name))
        if (addBundle(dependency, result)) addDependencies(dependency, result);
}

void StoreAssetPathLoader::collectLoadResProgress(const AssetWish& wish, ReportProgressResult& result)
{
    if (!addBundle(wish.assetBundleName, result)) return;
    for (const AssetWish& parent : wish.parents) collectLoadResProgress(parent, result);
    addDependencies(wish.assetBundleName, result);
}
