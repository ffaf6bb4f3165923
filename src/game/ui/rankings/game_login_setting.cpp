/*
 * Describes the fields of the ranking settings to the engine's reflection.
 */
#include "game/ui/rankings/game_login_setting.h"

DESCRIBE(DisplayRankSetting) { FIELDS(RankingType, IsDisplay, PrizeButton, PrizeTitle); }
DESCRIBE(GameLoginSetting) { FIELDS(RankSettingList); }
