#pragma once
#include "engine/data/records.h"
#include "engine/data/stable_sort.h"

#include <algorithm>

// Prizes arrive row by row and are shown in groups. Groups stand in the order in which their keys first come, rows keep
// theirs. `begin` makes the group of a first row:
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

// A ladder: the groups of a table, by what it takes to reach them. `tierOf(row)` begins a tier; see ladders.h.
template<class Row, class Tier>
std::vector<Tier> readLadder(const Json& table, int Row::*key, int Tier::*requirement)
{
    std::vector<Tier> tiers =
        groupRows(readTable<Row>(table), key, &Tier::ResourceDatas, [](const Row& row) { return tierOf(row); });
    stableSort(tiers, [&](const Tier& a, const Tier& b) { return a.*requirement < b.*requirement; });
    return tiers;
}
