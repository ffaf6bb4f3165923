#include "game/account/game_login_setting.h"

DESCRIBE(DisplayRankSetting) { FIELDS(RankingType, IsDisplay, PrizeButton, PrizeTitle); }
DESCRIBE(GameLoginSetting) { FIELDS(RankSettingList); }
