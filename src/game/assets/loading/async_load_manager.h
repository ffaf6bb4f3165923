#pragma once
#include "engine/object/component.h"
#include "game/core/util/game_object_state_monitor.h"

#include <map>

// Runs at most one load for each element of a screen: a new one under the same key takes the place of the old one, and
// the end of the element is the end of its load. Screens use StoreAssetPathUtil.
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
        std::function<void()> complete;      // the load has ended, well or not
        std::function<void()> cancel;        // it was given up before its end
        std::function<void()> unload;        // it goes, ended or not
        std::function<void()> delayedUnload; // the same at the end of the frame: what the next load uses, too, stays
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
        Task routine; // until the manager is active
        Actions actions;
        Ref<SceneObject> target;
        Ref<GameObjectStateMonitor> monitor; // of the target
        HandlerToken onTargetDestroyed;
        TaskHandle coroutine;
        unsigned number = 0; // of loads that it has had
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

    std::map<Key, JobRef> m_Jobs; // stay for the next load of their element
    std::vector<std::function<void()>> m_DelayedUnloads;

    DESCRIBED(AsyncLoadManager, Component)
};
