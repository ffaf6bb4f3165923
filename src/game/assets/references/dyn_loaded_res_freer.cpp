/*
 * Collects references to free and works them off in one coroutine at the end of the frame. m_State
 * tells Add what to do: the first item starts the coroutine, later ones only join the list, and
 * during the freeing nothing is queued any more. Adding a reference twice frees it twice, in step
 * with the counted uses.
 */
#include "game/assets/references/dyn_loaded_res_freer.h"

#include "engine/object/single.h"

DESCRIBE(DynLoadedResFreer) {}

DynLoadedResFreer* DynLoadedResFreer::getExistingInstance() { return Single<DynLoadedResFreer>::live(); }

DynLoadedResFreer* DynLoadedResFreer::getInstance()
{
    if (DynLoadedResFreer* live = getExistingInstance()) return live;
    DynLoadedResFreer* made = Single<DynLoadedResFreer>::make("DynLoadedResFreer");
    if (made) World::current().survive(made->object());
    return made;
}

void DynLoadedResFreer::Add(IStoreAssetPath* dynLoadRes)
{
    if (!dynLoadRes) return;
    // The state stays EXECUTING after destroyed(), so a late Add frees at once and starts no
    // coroutine.
    if (m_State == CoroutineState::EXECUTING) return dynLoadRes->freeRes();
    m_FreeItems.push_back({dynLoadRes, dynLoadRes->freeResLater()});
    if (m_State == CoroutineState::SCEDULED) return;
    m_State = CoroutineState::SCEDULED;
    start(freeAtEndOfFrame());
}

bool DynLoadedResFreer::Remove(const IStoreAssetPath* dynLoadRes)
{
    const auto found = std::find_if(m_FreeItems.rbegin(), m_FreeItems.rend(),
                                    [&](const Item& item) { return item.reference == dynLoadRes; });
    if (!dynLoadRes || found == m_FreeItems.rend()) return false;
    // A reverse iterator's base() lies one item further on, hence the next().
    m_FreeItems.erase(std::next(found).base());
    return true;
}

Task DynLoadedResFreer::freeAtEndOfFrame()
{
    co_await endOfFrame();
    m_State = CoroutineState::EXECUTING;
    // After an exception the remaining items are freed with the next call of Add.
    const AtEnd done([this] { m_State = CoroutineState::NONE; });
    freeAllImmediately();
}

void DynLoadedResFreer::freeAllImmediately()
{
    while (!m_FreeItems.empty()) {
        // The item leaves the list before its action runs, so that action may itself change the
        // list.
        const Item last = std::move(m_FreeItems.back());
        m_FreeItems.pop_back();
        last.free();
    }
}

void DynLoadedResFreer::destroyed()
{
    m_State = CoroutineState::EXECUTING;
    freeAllImmediately();
    Single<DynLoadedResFreer>::release(this);
}
