/*
 * Applies each operation of IStoreAssetPath to a list of parts in list order. multiLoadRes steps
 * the tasks of the parts itself, within its own task, and the state queries combine the answers of
 * the parts.
 */
#include "game/assets/loading/multi_store_asset_path.h"

#include <algorithm>

Task MultiStoreAssetPath::multiLoadRes(Members members)
{
    std::vector<Task> pending;
    for (IStoreAssetPath* member : members) {
        if (!member) continue;
        Task task = member->loadRes();
        // The first step is taken here for every part before any waiting. A part that finishes in
        // it needs no place in the list.
        task.step();
        if (!task.finished()) pending.push_back(std::move(task));
    }
    for (Task& task : pending) {
        // The wait of the part is passed on as the wait of this task, and afterwards the part
        // takes its next step.
        while (!task.finished()) {
            co_await Wait(task.wait());
            task.step();
        }
    }
}

void MultiStoreAssetPath::multiFreeRes(const Members& members)
{
    for (IStoreAssetPath* member : members)
        if (member) member->freeRes();
}

std::function<void()> MultiStoreAssetPath::multiFreeResLater(const Members& members)
{
    std::vector<std::function<void()>> all;
    // Each part makes its own function now, so the list of members is not needed later.
    for (IStoreAssetPath* member : members)
        if (member) all.push_back(member->freeResLater());
    return [all = std::move(all)] {
        for (const std::function<void()>& free : all) free();
    };
}

void MultiStoreAssetPath::multiAddLoadResRefCount(const Members& members)
{
    for (IStoreAssetPath* member : members)
        if (member) member->addLoadResRefCount();
}

bool MultiStoreAssetPath::multiIsLoadResSuccess(const Members& members)
{
    // An empty list counts as loaded, and so does a null part.
    return std::all_of(members.begin(), members.end(),
                       [](const IStoreAssetPath* member) { return !member || member->isLoadResSuccess(); });
}

bool MultiStoreAssetPath::multiIsLoadResFinish(const Members& members)
{
    return std::all_of(members.begin(), members.end(),
                       [](const IStoreAssetPath* member) { return !member || member->isLoadResFinish(); });
}

bool MultiStoreAssetPath::multiIsLoadResInProgress(const Members& members)
{
    return std::any_of(members.begin(), members.end(),
                       [](const IStoreAssetPath* member) { return member && member->isLoadResInProgress(); });
}

void MultiStoreAssetPath::multiCollectLoadResProgress(const Members& members, ReportProgressResult& result)
{
    for (const IStoreAssetPath* member : members)
        if (member) member->collectLoadResProgress(result);
}
