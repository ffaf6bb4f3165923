#pragma once
#include "engine/reflect/type.h"

// Which rankings this server shows.
struct DisplayRankSetting {
    std::string RankingType; // the name of the ranking
    bool IsDisplay = false;
    bool PrizeButton = false;
    std::string PrizeTitle;
    DESCRIBED(DisplayRankSetting)
};

struct GameLoginSetting {
    std::vector<DisplayRankSetting> RankSettingList;
    DESCRIBED(GameLoginSetting)
};
