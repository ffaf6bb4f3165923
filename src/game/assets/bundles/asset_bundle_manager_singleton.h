#pragma once
#include "game/assets/bundles/load_record.h"

class Bundle;
struct AssetBundleFileInfo;

// Access to the bundle manager. The patcher initialises it with the locations of this run:
//
//     if (LoadWait wait = AssetBundleManagerSingleton::Initialize(prefixes, master, version)) co_await *wait;
//     if (LoadWait wait = AssetBundleManagerSingleton::LoadAssetBundle("units/heron")) co_await *wait;
//     const Bundle* bundle = AssetBundleManagerSingleton::GetLoadedResult("units/heron"); // none when it failed
//     AssetBundleManagerSingleton::FreeAssetBundle("units/heron");
//
// Without a manager, loads throw; queries and frees do nothing.
class AssetBundleManagerSingleton {
public:
    static LoadWait Initialize(std::vector<std::string> prefixes, int masterIndex, int fileInfoVersion);
    // The component that runs the tasks of loads; null without a manager.
    static Component* CoroutineHost();

    // Raised while the manager is destroyed; the newest handler runs first. The handlers of both events are removed
    // with it.
    static HandlerToken addCleanUp(Component* owner, std::function<void()> handler);
    static void removeCleanUp(HandlerToken handler);
    // Raised when a download has failed at all locations. If there is a handler, the download waits for ResumeRetry.
    static HandlerToken addRetryResponser(std::function<void()> handler);
    static void removeRetryResponser(HandlerToken handler);
    static void ResumeRetry();

    static LoadWait LoadAssetBundle(const std::string& bundleName, const std::function<void()>& finishAction = {});
    static void FreeAssetBundle(const std::string& bundleName);
    static void AddLoadRefCount(const std::string& bundleName);
    static LoadState GetLoadStatus(const std::string& bundleName);
    static const Bundle* GetLoadedResult(const std::string& bundleName);
    static std::string GetLoadError(const std::string& bundleName);
    static int64_t GetLoadedBytes(const std::string& bundleName);
    static std::string GetWWWUrl(const std::string& bundleName);
    static std::vector<std::string> GetDirectDependencies(const std::string& bundleName);

    static LoadWait LoadAssetPathTable();
    static void FreeAssetPathTable();
    static LoadState GetAssetPathTableStatus();
    static std::string AssetPathToBundleName(const std::string& assetPath); // empty when it is in no bundle

    // Of the master, or of the location with that number.
    static LoadWait LoadFileInfoTable();
    static void FreeFileInfoTable();
    static LoadState GetFileInfoTableStatus();
    static LoadState GetFileInfoTableStatus(int location);
    static const AssetBundleFileInfo* GetAssetBundleFileInfo(const std::string& bundleName);
    static LoadWait LoadAllFileInfoTable();
    static void FreeAllFileInfoTable();
};
