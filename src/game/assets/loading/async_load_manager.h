#pragma once
#include "engine/object/component.h"
#include "game/core/util/game_object_state_monitor.h"

#include <map>

// Runs at most one load per key for each element of a screen: a new load replaces the old one, and destroying the
// element ends its load. Screens use StoreAssetPathUtil.
class AsyncLoadManager : public Component {
public:
    static AsyncLoadManager* Instance();    // made on first use; none while the game ends
    static AsyncLoadManager* GetInstance(); // the live one or none

    struct Key {
        uint32_t targetComponentId;
        std::string referenceKeyString;
        auto operator<=>(const Key&) const = default;
    };
    struct Actions {
        std::function<void()> complete; // the load has ended, with or without success
        std::function<void()> cancel;   // the load was cancelled
        std::function<void()> unload;   // the result is no longer needed, also after a cancelled load
        // The same at the end of the frame, so that assets of the next load stay loaded.
        std::function<void()> delayedUnload;
    };

    void StartCoroutineManaged(SceneObject& target, const Key& key, Task jobRoutine, Actions actions);
    bool IsCoroutineRunning(const Key& key) const;
    void CancelLoad(const Key& key);
    void Unload(const Key& key, bool delayUnloadAction = true);

protected:
    void enabled() override;
    void disabled() override;
    void destroyed() override;

private:
    struct Job {
        Task routine; // not started while the manager is inactive
        Actions actions;
        Ref<SceneObject> target;
        Ref<GameObjectStateMonitor> monitor; // of the target
        HandlerToken onTargetDestroyed;
        TaskHandle coroutine;
        unsigned number = 0; // of the current load
        bool isWaiting = false;
        bool isRunning = false;
        bool isStarted = false; // and not unloaded yet
    };
    using JobRef = std::shared_ptr<Job>;

    JobRef find(const Key& key) const;
    std::vector<JobRef> jobs() const;
    void start(const JobRef& job);
    static Task run(JobRef job, Task routine, unsigned number);
    void cancel(Job& job);
    void unload(Job& job, bool delayed);
    void runDelayedUnloads();
    Task InvokeDelayedUnloadAction();

    std::map<Key, JobRef> m_Jobs; // kept for the next load with the same key
    std::vector<std::function<void()>> m_DelayedUnloads;

    DESCRIBED(AsyncLoadManager, Component)
};
