/*
 * Registers the fields of the gift and VIP tables and picks the face frame for a VIP level.
 */
#include "game/tables/gift_info.h"

DESCRIBE(NewbieGiftInfo) { FIELDS(reqLevel, rewardItemArray); }

DESCRIBE(TimedGiftInfo) { FIELDS(reqLevel, piboCost, rewardItemArray, giftImageIndex); }

DESCRIBE(DepositGiftInfo) { FIELDS(reqLevel, rewardItemArray); }

DESCRIBE(PermanentLoginInfo) { FIELDS(day, rewards); }

DESCRIBE(InviteCodeInfo) { FIELDS(Id, Type, ReqValue1, ReqValue2, rewardItemArray); }

DESCRIBE(VIPInfo)
{
    FIELDS(vipLevel, reqAccGoldcoin, rewardMailDescId, rewardItemArray, piboToCashDailyLimit, piboToEnergyDailyLimit,
           stageCashPlayLimit, stageCharShardPlayLimit, stageStarWarPlayLimit, stageHardModeResetLimit,
           pvpBattleRechargeLimit, expeditionStrikeRechargeLimit, dailyRewardItemArray);
}

DESCRIBE(NewbieGiftInfoRes) { FIELDS(infoArray); }
DESCRIBE(TimedGiftInfoRes) { FIELDS(infoArray); }
DESCRIBE(DepositGiftInfoRes) { FIELDS(infoArray); }
DESCRIBE(PermanentLoginInfoRes) { FIELDS(infoArray); }
DESCRIBE(InviteCodeInfoRes) { FIELDS(infoArray); }
// The list has another name here than in the other tables, matching its declaration.
DESCRIBE(VIPInfoRes) { FIELDS(vipInfoArray); }

// Five levels share a frame through integer division: levels 1 to 5 give 2, level 7 gives 6 / 5 +
// 2 = 3, level 20 gives 5. Above 20 the result is 0.
int VIPInfo::GetDisplayframeIndex(int level)
{
    if (level < 1) return 1;
    return level <= 20 ? (level - 1) / 5 + 2 : 0;
}
