#pragma once
#include "game/account/resource_data.h"

// One prize of a ranking, as it is sent.
struct RankPrizeRawData : ResourceData {
    int RankFrom = 0;
    int RankTo = 0;
    DESCRIBED(RankPrizeRawData, ResourceData)
};

// All that the places from one to another win.
struct RankPrizeData : ResourceData {
    int RankFrom = 0;
    int RankTo = 0;
    std::vector<ResourceData> ResourceDataList;
};

// Rows that begin at the same place belong together, whatever their last place says.
std::vector<RankPrizeData> RankPrizeRawDataToRankPrizeData(const std::vector<RankPrizeRawData>& rows);
