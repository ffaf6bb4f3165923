#pragma once
#include "game/net/reply_reading.h"

// Claims the prize of an activity whose goal is reached. Screens ask InventoryNet first whether it is still there.

template<FixedText METHOD, class D>
using ActivityRewardCommand = HttpCommandBase<"Activity", METHOD, D, ResourcesResult, ReadResources>;

REQUEST(ActivityRewardGroupData, GroupId);
struct CmdActivityRewardAccumulatePayment : ActivityRewardCommand<"rewardAccumulatePayment", ActivityRewardGroupData> {};
struct CmdActivityRewardDailyPayment : ActivityRewardCommand<"rewardDailyPayment", ActivityRewardGroupData> {};
struct CmdActivityRewardAccumulatePibocoinUsage : ActivityRewardCommand<"rewardAccumulatePibocoinUsage", ActivityRewardGroupData> {};
struct CmdActivityRewardDailyPibocoinUsage : ActivityRewardCommand<"rewardDailyPibocoinUsage", ActivityRewardGroupData> {};

REQUEST(ActivityRewardAccumulateLoginData, LoginDay);
struct CmdActivityRewardAccumulateLogin : ActivityRewardCommand<"rewardAccumulateLogin", ActivityRewardAccumulateLoginData> {};
REQUEST(ActivityRewardCollectEventData, EventId, GroupId);
struct CmdActivityRewardCollectEvent : ActivityRewardCommand<"rewardCollectEvent", ActivityRewardCollectEventData> {};
REQUEST(ActivityRewardPermanentLoginData, Day);
struct CmdActivityRewardPermanentLogin : ActivityRewardCommand<"rewardPermanentLogin", ActivityRewardPermanentLoginData> {};
REQUEST(ActivityRewardDayFirstRechargeData, DayFirstRechargeId);
struct CmdActivityRewardDayFirstRecharge : ActivityRewardCommand<"rewardDayFirstRecharge", ActivityRewardDayFirstRechargeData> {};
REQUEST(ActivityRewardDaySingleRechargeData, DaySingleRechargeId, GroupId);
struct CmdActivityRewardDaySingleRecharge : ActivityRewardCommand<"rewardDaySingleRecharge", ActivityRewardDaySingleRechargeData> {};
REQUEST(ActivityRewardDayContinueRechargeData, DayContinueRechargeId, ContinueDays);
struct CmdActivityRewardDayContinueRecharge : ActivityRewardCommand<"rewardDayContinueRecharge", ActivityRewardDayContinueRechargeData> {};
REQUEST(ActivityRewardDailyVipGiftData, VipLevel);
struct CmdActivityRewardDailyVipGift : ActivityRewardCommand<"rewardDailyVipGift", ActivityRewardDailyVipGiftData> {};
REQUEST(ActivityRewardEnergyPurchaseData, EnergyPurchaseId, GroupId);
struct CmdActivityRewardEnergyPurchase : ActivityRewardCommand<"rewardEnergyPurchase", ActivityRewardEnergyPurchaseData> {};
REQUEST(ActivityRewardActPibocoinDrawEggData, ActPibocoinDrawEggId, GroupId);
struct CmdActivityRewardActPibocoinDrawEgg : ActivityRewardCommand<"rewardActPibocoinDrawEgg", ActivityRewardActPibocoinDrawEggData> {};
REQUEST(ActivityRewardDailyStageData, DailyStageId, GroupId);
struct CmdActivityRewardDailyStage : ActivityRewardCommand<"rewardDailyStage", ActivityRewardDailyStageData> {};
REQUEST(ActivityRewardDailyCashUsageData, DailyCashUsageId, GroupId);
struct CmdActivityRewardDailyCashUsage : ActivityRewardCommand<"rewardDailyCashUsage", ActivityRewardDailyCashUsageData> {};
