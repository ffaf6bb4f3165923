/*
 * Counts the uses of one load and moves it between its states. request starts the task or joins
 * it, and joined tasks watch a shared copy of the state instead of the record itself. A load ends
 * through endLoading or EndLoadingStateCancel, which set the state before they raise an event.
 */
#include "game/assets/bundles/load_record.h"

LoadRecBase::~LoadRecBase() { setState(LoadState::INIT); }

LoadWait LoadRecBase::request(Component& host, const std::function<Task()>& load)
{
    ++referenceCount;
    if (loadState != LoadState::INIT) return join();

    // A cell left from an earlier load holds its end state, so tasks that join the new load would
    // not wait.
    m_Joined.reset();
    const TaskHandle task = host.start(load());
    if (loadState != LoadState::LOADING) { // it has ended or was given up in its first step
        host.stop(task);
        return {};
    }
    loadCancelEvent.addFirst(nullptr, [&host, task] { host.stop(task); });
    return Wait{Wait::For::TaskEnd, 0, {}, task};
}

LoadWait LoadRecBase::join()
{
    if (loadState != LoadState::LOADING) return {};
    if (!m_Joined) m_Joined = std::make_shared<LoadState>(loadState);
    const auto isOver = [joined = m_Joined] { return *joined != LoadState::LOADING; };
    return until(isOver);
}

void LoadRecBase::FreeReferenceCount()
{
    if (referenceCount == 0 || --referenceCount > 0) return;
    if (loadState == LoadState::LOADING) EndLoadingStateCancel();
    if (loadState == LoadState::SUCCESS) setState(LoadState::INIT);
    Unload();
}

void LoadRecBase::setState(LoadState state)
{
    loadState = state;
    if (m_Joined) *m_Joined = state;
}

void LoadRecBase::endLoading(LoadState state, std::string reason)
{
    setState(state);
    error = std::move(reason);
    loadCancelEvent.removeAll();
    loadFinishEvent.takeAndRaise();
}

void LoadRecBase::EndLoadingStateCancel()
{
    setState(LoadState::INIT);
    error.clear();
    // Dropped before the cancel handlers run, so no finish handler hears of this load later.
    loadFinishEvent.removeAll();
    loadCancelEvent.takeAndRaise();
}
