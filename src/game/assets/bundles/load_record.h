#pragma once
#include "engine/event/event.h"
#include "engine/object/component.h"

enum class LoadState {
    INIT, // not loaded and not loading, also after the last use was given back
    LOADING,
    FAIL, // stays failed until the manager is destroyed
    SUCCESS,
};
ENUM_NAMES(LoadState, INIT, LOADING, FAIL, SUCCESS)

// What the caller of a load waits for; none when the load has ended already:
//
//     if (LoadWait wait = AssetBundleManagerSingleton::LoadAssetBundle("units")) co_await *wait;
using LoadWait = std::optional<Wait>;

// Something that is loaded once for all its users. Each request counts as one use, also when it fails, and must be
// given back once. Giving back the last use cancels the load or frees what was loaded.
class LoadRecBase {
public:
    LoadRecBase() = default;
    LoadRecBase(const LoadRecBase&) = delete;
    LoadRecBase& operator=(const LoadRecBase&) = delete;
    virtual ~LoadRecBase(); // tasks that still wait continue

    // Starts the load on the host or joins a running one. If it is loaded already, only the use is counted.
    LoadWait request(Component& host, const std::function<Task()>& load);
    // Waits for a running load without counting a use; none when nothing is loading.
    LoadWait join();
    virtual void FreeReferenceCount();

    LoadState loadState = LoadState::INIT;
    int referenceCount = 0;
    std::string error; // of the last failure

    Event<> loadFinishEvent; // once, after a success or failure, never after giving up
    // Both run newest first, so that things are given back in reverse order.
    Event<> loadCancelEvent;
    Event<> unloadEvent;

    virtual void StartLoadingState() { loadState = LoadState::LOADING; }
    virtual void EndLoadingStateSuccess() { endLoading(LoadState::SUCCESS, {}); }
    virtual void EndLoadingStateFail(std::string reason) { endLoading(LoadState::FAIL, std::move(reason)); }
    virtual void EndLoadingStateCancel();
    virtual void Unload() { unloadEvent.takeAndRaise(); }

protected:
    static constexpr char WITHOUT_RESULT[] = "should use another overload verion";

private:
    void endLoading(LoadState state, std::string reason);
    void setState(LoadState state);

    std::shared_ptr<LoadState> m_Joined; // tells waiting tasks how the load ended
};
