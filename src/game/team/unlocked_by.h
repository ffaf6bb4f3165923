#pragma once
#include "game/account/net_object_group.h"

#include <algorithm>
#include <memory>
#include <utility>
#include <vector>

// What the player has of a group, by the values of `rank`, the highest first. It is asked once for each.
template<class T, class Rank>
std::vector<std::shared_ptr<T>> unlockedBy(const NetObjectGroup<T>& group, Rank rank)
{
    std::vector<std::pair<decltype(rank(std::declval<const T&>())), std::shared_ptr<T>>> ranked;
    for (const std::shared_ptr<T>& record : group.GetNetObjectList())
        if (record->isUnlocked()) ranked.emplace_back(rank(*record), record);
    std::sort(ranked.begin(), ranked.end(), [](const auto& a, const auto& b) { return a.first > b.first; });
    std::vector<std::shared_ptr<T>> records;
    for (const auto& [value, record] : ranked) records.push_back(record);
    return records;
}
