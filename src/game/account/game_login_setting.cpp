/*
 * Looks up how a ranking is shown on this server, matching the enum value by its reflected name
 * because the list stores names.
 */
#include "game/account/game_login_setting.h"

#include "game/account/battles/ranking_type.h"

#include <algorithm>

DESCRIBE(DisplayRankSetting) { FIELDS(RankingType, IsDisplay, PrizeButton, PrizeTitle); }
DESCRIBE(GameLoginSetting) { FIELDS(RankSettingList); }

const DisplayRankSetting* GameLoginSetting::GetDisplayRankSetting(::RankingType type) const
{
    const auto found = std::ranges::find(RankSettingList, nameOf(type), &DisplayRankSetting::RankingType);
    // The pointer leads into RankSettingList, so it is valid only until that list is changed.
    return found == RankSettingList.end() ? nullptr : &*found;
}
