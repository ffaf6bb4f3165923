#pragma once
#include "engine/event/event.h"
#include "engine/object/component.h"

enum class LoadState {
    INIT, // nothing there and nothing under way, also after all uses were given back
    LOADING,
    FAIL, // for good, as long as the manager lives
    SUCCESS,
};
ENUM_NAMES(LoadState, INIT, LOADING, FAIL, SUCCESS)

// What the caller of a load waits for; none when the load has ended already:
//
//     if (LoadWait wait = AssetBundleManagerSingleton::LoadAssetBundle("units")) co_await *wait;
using LoadWait = std::optional<Wait>;

// Something that is loaded once for everybody who asks. Each request is one use, also when it fails, and each use is
// given back once. With the last one a load under way is given up, and what was loaded goes.
class LoadRecBase {
public:
    LoadRecBase() = default;
    LoadRecBase(const LoadRecBase&) = delete;
    LoadRecBase& operator=(const LoadRecBase&) = delete;
    virtual ~LoadRecBase(); // lets those go on who still wait

    // Starts the load on the host, joins the one under way, or only counts.
    LoadWait request(Component& host, const std::function<Task()>& load);
    // For those who wait for a load that somebody else uses; none when nothing is under way.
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

    std::shared_ptr<LoadState> m_Joined; // for those who join the load under way: how it ended
};
