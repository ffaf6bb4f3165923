#pragma once
#include "engine/data/ordered_map.h"

// Prizes arrive row by row and are shown in groups. Groups stand in the order in which their keys first come, rows keep
// theirs; `begin` makes the group of a first row.
//
//     groupRows(rows, &CollectData::GroupId, &CollectDataFormatted::CollectItems, [](auto& row) { return CollectDataFormatted{row.GroupId}; })
template<class Row, class Tier, class Prize, class Begin>
std::vector<Tier> groupRows(const std::vector<Row>& rows, int Row::*key, std::vector<Prize> Tier::*prizes, Begin begin)
{
    OrderedMap<int, Tier> tiers;
    for (const Row& row : rows) {
        if (!tiers.find(row.*key)) tiers.add(row.*key, begin(row));
        (tiers.find(row.*key)->*prizes).push_back(row);
    }
    return tiers.values();
}
