#pragma once
#include "engine/data/records.h"
#include "engine/data/stable_sort.h"
#include "game/account/events/timed_activity.h"

#include <algorithm>

// Groups rows by a key. The groups are in the order in which their keys first appear; rows keep their order. `begin`
// makes a group from its first row:
//
//     groupRows(rows, &Row::GroupId, &Group::Prizes, [](const Row& row) { return Group{row.GroupId}; })
template<class Row, class Group, class Prize, class Begin>
std::vector<Group> groupRows(const std::vector<Row>& rows, int Row::*key, std::vector<Prize> Group::*prizes,
                             Begin begin)
{
    std::vector<int> keys;
    std::vector<Group> groups;
    for (const Row& row : rows) {
        const size_t place = size_t(std::ranges::find(keys, row.*key) - keys.begin());
        if (place == keys.size()) {
            keys.push_back(row.*key);
            groups.push_back(begin(row));
        }
        (groups[place].*prizes).push_back(row);
    }
    return groups;
}

// Makes a tier from the rows of each key. The requirement is that of the first row.
template<class Row>
std::vector<PrizeTier> tiersOf(const std::vector<Row>& rows, int Row::*key, int Row::*requirement)
{
    return groupRows(rows, key, &PrizeTier::ResourceDatas, [=](const Row& row) {
        return PrizeTier{row.*key, row.*requirement};
    });
}
// Reads tiers and sorts them by requirement.
template<class Row>
std::vector<PrizeTier> readLadder(const Json& table, int Row::*key, int Row::*requirement)
{
    std::vector<PrizeTier> tiers = tiersOf(readTable<Row>(table), key, requirement);
    stableSort(tiers, [](const PrizeTier& a, const PrizeTier& b) { return a.Requirement < b.Requirement; });
    return tiers;
}
