/*
 * Sorts ranking prizes into bands of places: groupRows does the grouping by RankFrom, and the
 * lambda here only makes the band that a group's resources are collected in.
 */
#include "game/account/battles/ranking_records.h"

#include "game/account/events/prize_tiers.h"

DESCRIBE(RankPrizeRawData) { FIELDS(RankFrom, RankTo); }

std::vector<RankPrizeData> RankPrizeRawDataToRankPrizeData(const std::vector<RankPrizeRawData>& rows)
{
    return groupRows(rows, &RankPrizeRawData::RankFrom, &RankPrizeData::ResourceDataList,
                     [](const RankPrizeRawData& row) {
                         RankPrizeData band;
                         band.RankFrom = row.RankFrom;
                         // Taken from the row the band is made from; a differing RankTo in a later
                         // row of the group changes nothing.
                         band.RankTo = row.RankTo;
                         return band;
                     });
}
