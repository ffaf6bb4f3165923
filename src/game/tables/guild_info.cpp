/*
 * Names the fields of the guild records and of the three tables that hold them, so that the
 * reflection layer can reach them by name. The identifiers in a list have to match the members of
 * its class. There is no other code here; the look-up of bonus prices and the duration of a run
 * stay in the header.
 */
#include "game/tables/guild_info.h"

#include "game/tables/stages/stage_info.h"

DESCRIBE(GuildBattleFrontInfo)
{
    FIELDS(BattleFrontId, TitleSpriteId, DescNameId, TipsNameId, EasyStageInfos, NormalStageInfos, HardStageInfos,
           EasyFinishRewardItemArray, NormalFinishRewardItemArray, HardFinishRewardItemArray,
           DamageRankRewardOneItemArray, DamageRankRewardTwoItemArray, DamageRankRewardThreeItemArray);
}

DESCRIBE(GuildLevelInfo)
{
    FIELDS(guildLevel, reqResource, memberMaxCount, activityQuestBonusResourceCost, activityQuestBonusPiboCost,
           activityGBFBonusResourceCost, activityGBFBonusPiboCost, GBFStageTimeLimit, guildQuestPointBonus,
           guildShopCount);
}

DESCRIBE(GuildSupplyInfo)
{
    FIELDS(supplyTypeId, basicDurationInMinutes, basicResourceEarn, reqPiboCoinCost, reqCashCost);
}

DESCRIBE(GuildBattleFrontInfoRes) { FIELDS(infoArray); }
DESCRIBE(GuildLevelInfoRes) { FIELDS(infoArray); }
DESCRIBE(GuildSupplyInfoRes) { FIELDS(guildSupplyInfoArray); }
