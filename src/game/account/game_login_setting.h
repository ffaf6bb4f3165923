#pragma once
#include "engine/reflect/type.h"

enum class RankingType;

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

    const DisplayRankSetting* GetDisplayRankSetting(::RankingType type) const; // the first one; none
    DESCRIBED(GameLoginSetting)
};
