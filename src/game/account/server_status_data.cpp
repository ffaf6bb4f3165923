/*
 * Lists the fields of the records around sign-in for reflection, and finds the display setting of
 * a ranking.
 */
#include "game/account/server_status_data.h"

#include "game/account/battles/ranking_records.h"

#include <algorithm>

DESCRIBE(ServerConfigData) { FIELDS(BuildVersion, BuildDownloadURL, ABVersion, ABMainfestURL, ABSourceURL); }
DESCRIBE(ServerListData) { FIELDS(Id, Name, Status, StatusFlag, OrderIndex, ServerAddressURL); }
DESCRIBE(ServerNameListData) { FIELDS(Id, Name); }
DESCRIBE(NewsData) { FIELDS(Msg, OrderIndex); }

DESCRIBE(DisplayRankSetting) { FIELDS(RankingType, IsDisplay, PrizeButton, PrizeTitle); }
DESCRIBE(GameLoginSetting) { FIELDS(RankSettingList); }

// The records hold the ranking as text, so the enum value is turned into its name and compared
// with that; the first match wins. The pointer leads into RankSettingList and must not be kept
// when that list changes.
const DisplayRankSetting* GameLoginSetting::GetDisplayRankSetting(::RankingType type) const
{
    const auto found = std::ranges::find(RankSettingList, nameOf(type), &DisplayRankSetting::RankingType);
    return found == RankSettingList.end() ? nullptr : &*found;
}
