/*
 * Keeps one Job per key and leads it from waiting through running to unloading.
 * StartCoroutineManaged first unloads what the job held, then starts the new load or leaves it
 * waiting for enabled. run calls complete at the end, cancel stops a running load, and unload
 * cancels first and then frees the result. Handlers may call back into the manager, so flags
 * change and actions are taken out before the calls.
 */
#include "game/assets/loading/async_load_manager.h"

#include "engine/object/single.h"

DESCRIBE(AsyncLoadManager) {}

static void runOnce(std::function<void()>& action)
{
    // The action is emptied before it is called, so a nested call finds nothing to run a second
    // time.
    if (const std::function<void()> taken = std::exchange(action, nullptr)) taken();
}

AsyncLoadManager* AsyncLoadManager::GetInstance() { return Single<AsyncLoadManager>::live(); }

AsyncLoadManager* AsyncLoadManager::Instance()
{
    if (AsyncLoadManager* live = GetInstance()) return live;
    AsyncLoadManager* made = Single<AsyncLoadManager>::make("AsyncLoadManager");
    if (made) World::current().survive(made->object());
    return made;
}

AsyncLoadManager::JobRef AsyncLoadManager::find(const Key& key) const
{
    const auto found = m_Jobs.find(key);
    return found == m_Jobs.end() ? nullptr : found->second;
}

// Returns a copy, since handlers may start and unload jobs during a loop.
std::vector<AsyncLoadManager::JobRef> AsyncLoadManager::jobs() const
{
    std::vector<JobRef> all;
    for (const auto& [key, job] : m_Jobs) all.push_back(job);
    return all;
}

// ---- starting

void AsyncLoadManager::StartCoroutineManaged(SceneObject& target, const Key& key, Task jobRoutine, Actions actions)
{
    JobRef& known = m_Jobs[key];
    if (!known) known = std::make_shared<Job>();
    const JobRef job = known;
    // Ends the former load of this key. Its delayed action waits for the end of the frame, when
    // the new load may already hold the same assets.
    unload(*job, true);
    job->target = &target;
    job->routine = std::move(jobRoutine);
    job->actions = std::move(actions);
    job->isWaiting = true;
    if (object().isActive()) start(job);
}

void AsyncLoadManager::start(const JobRef& job)
{
    job->isWaiting = false;
    job->isRunning = job->isStarted = true;
    if (SceneObject* target = job->target.get()) {
        auto* monitor = target->get<GameObjectStateMonitor>();
        job->monitor = monitor ? monitor : &target->add<GameObjectStateMonitor>();
        // Destroying the target unloads at once. unload removes this handler again, so a reused
        // job does not react to its former target.
        job->onTargetDestroyed = job->monitor->destroyEvent.add(this, [this, job] { unload(*job, false); });
    }
    // Each start gets a new number. If load 1 is replaced by load 2 during its first step, the
    // number is 2 afterwards, and load 1 neither stores its handle nor calls the actions of load
    // 2.
    const unsigned number = ++job->number;
    const TaskHandle coroutine = Component::start(run(job, std::move(job->routine), number));
    if (job->number == number && job->isRunning)
        job->coroutine = coroutine;
    else
        stop(coroutine); // it has ended or was given up in its first step
}

Task AsyncLoadManager::run(JobRef job, Task routine, unsigned number)
{
    co_await std::move(routine);
    if (job->number != number || !job->isRunning) co_return;
    job->isRunning = false;
    job->actions.cancel = nullptr;
    runOnce(job->actions.complete);
}

bool AsyncLoadManager::IsCoroutineRunning(const Key& key) const
{
    const JobRef job = find(key);
    return job && job->isRunning;
}

// ---- ending

void AsyncLoadManager::CancelLoad(const Key& key)
{
    if (const JobRef job = find(key)) cancel(*job);
}

void AsyncLoadManager::cancel(Job& job)
{
    // Only a running load is cancelled, so repeated calls and calls after the end do nothing.
    if (!std::exchange(job.isRunning, false)) return;
    stop(job.coroutine);
    job.actions.complete = nullptr;
    runOnce(job.actions.cancel);
}

void AsyncLoadManager::Unload(const Key& key, bool delayUnloadAction)
{
    if (const JobRef job = find(key)) unload(*job, delayUnloadAction);
}

void AsyncLoadManager::unload(Job& job, bool delayed)
{
    cancel(job);
    if (job.monitor) job.monitor->destroyEvent.remove(job.onTargetDestroyed);
    job.monitor = nullptr;
    job.target = nullptr;
    job.isWaiting = false;
    job.routine = Task();
    Actions actions = std::exchange(job.actions, {});
    // A job that was still waiting loses its actions here without any of them being called,
    // because it has loaded nothing.
    if (!std::exchange(job.isStarted, false)) return;

    if (delayed && object().isActive() && actions.delayedUnload) {
        m_DelayedUnloads.push_back(std::exchange(actions.delayedUnload, nullptr));
        // The first entry starts the task that later empties the whole list, so further entries in
        // the same frame need no task.
        if (m_DelayedUnloads.size() == 1) Component::start(InvokeDelayedUnloadAction());
    }
    runOnce(actions.unload);
    // Does nothing when the action was queued above. Otherwise it runs now, right after unload.
    runOnce(actions.delayedUnload);
}

Task AsyncLoadManager::InvokeDelayedUnloadAction()
{
    co_await endOfFrame();
    runDelayedUnloads();
}

void AsyncLoadManager::runDelayedUnloads()
{
    for (const std::function<void()>& action : std::exchange(m_DelayedUnloads, {})) action();
}

// ---- life

void AsyncLoadManager::enabled()
{
    // Only loads that never started are begun here; those cancelled by disabled are not repeated.
    for (const JobRef& job : jobs())
        if (job->isWaiting && job->target) start(job);
}

void AsyncLoadManager::disabled()
{
    for (const JobRef& job : jobs()) cancel(*job);
    // The queued actions are run now instead of waiting for the end of the frame. Finished loads
    // keep their results.
    runDelayedUnloads();
}

void AsyncLoadManager::destroyed()
{
    for (const JobRef& job : jobs()) unload(*job, false);
    Single<AsyncLoadManager>::release(this);
}
