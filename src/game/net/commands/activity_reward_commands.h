/*
 * Pairs each claim with the data it sends and the server method it calls. The commands are all
 * ActivityGift, so they go to the "Activity" group and their replies are read by ReadResources
 * into a ResourcesResult, which is where the caller finds the prizes. They differ only in method
 * name and request fields, so a new claim normally needs just those two. The exception is the tier
 * command, which builds its method name from its data when asked.
 */
#pragma once
#include "game/net/commands/activity_shop_commands.h"

// Claims the prize of an activity whose goal is reached. Screens ask InventoryNet first whether it is still there.

REQUEST(ActivityRewardGroupData, GroupId);
// These four send the same request, a GroupId alone; only the method name tells the server which
// activity is meant.
struct CmdActivityRewardAccumulatePayment : ActivityGift<"rewardAccumulatePayment", ActivityRewardGroupData> {};
struct CmdActivityRewardDailyPayment : ActivityGift<"rewardDailyPayment", ActivityRewardGroupData> {};
struct CmdActivityRewardAccumulatePibocoinUsage
    : ActivityGift<"rewardAccumulatePibocoinUsage", ActivityRewardGroupData> {};
struct CmdActivityRewardDailyPibocoinUsage : ActivityGift<"rewardDailyPibocoinUsage", ActivityRewardGroupData> {};

// Claims a tier of any event that has no command below; see TierActivity.
struct ActivityRewardTierData : LogonCommandData {
    std::string Section; // not sent: the server knows the event by the name of the command
    int GroupId = 0;
    WIRE(ActivityRewardTierData, LogonCommandData, GroupId)
};
struct CmdActivityRewardTier : ActivityGift<"reward", ActivityRewardTierData> {
    // Replaces the fixed "reward" of the template. A Section of "DailyStage" gives
    // "rewardDailyStage", so Section must be set before the command is sent and must match the
    // server's spelling, capitals included.
    std::string MethodName() const override { return "reward" + Data().Section; }
};

REQUEST(ActivityRewardAccumulateLoginData, LoginDay);
struct CmdActivityRewardAccumulateLogin : ActivityGift<"rewardAccumulateLogin", ActivityRewardAccumulateLoginData> {};
// Two keys are needed here: one for the event and one for the group within it.
REQUEST(ActivityRewardCollectEventData, EventId, GroupId);
struct CmdActivityRewardCollectEvent : ActivityGift<"rewardCollectEvent", ActivityRewardCollectEventData> {};
REQUEST(ActivityRewardPermanentLoginData, Day);
struct CmdActivityRewardPermanentLogin : ActivityGift<"rewardPermanentLogin", ActivityRewardPermanentLoginData> {};
REQUEST(ActivityRewardDayFirstRechargeData, DayFirstRechargeId);
struct CmdActivityRewardDayFirstRecharge : ActivityGift<"rewardDayFirstRecharge", ActivityRewardDayFirstRechargeData> {
};
REQUEST(ActivityRewardDaySingleRechargeData, DaySingleRechargeId, GroupId);
struct CmdActivityRewardDaySingleRecharge
    : ActivityGift<"rewardDaySingleRecharge", ActivityRewardDaySingleRechargeData> {};
// The second key is a number of days here, not a GroupId as in the other requests with two keys.
REQUEST(ActivityRewardDayContinueRechargeData, DayContinueRechargeId, ContinueDays);
struct CmdActivityRewardDayContinueRecharge
    : ActivityGift<"rewardDayContinueRecharge", ActivityRewardDayContinueRechargeData> {};
REQUEST(ActivityRewardDailyVipGiftData, VipLevel);
struct CmdActivityRewardDailyVipGift : ActivityGift<"rewardDailyVipGift", ActivityRewardDailyVipGiftData> {};
REQUEST(ActivityRewardEnergyPurchaseData, EnergyPurchaseId, GroupId);
struct CmdActivityRewardEnergyPurchase : ActivityGift<"rewardEnergyPurchase", ActivityRewardEnergyPurchaseData> {};
REQUEST(ActivityRewardActPibocoinDrawEggData, ActPibocoinDrawEggId, GroupId);
struct CmdActivityRewardActPibocoinDrawEgg
    : ActivityGift<"rewardActPibocoinDrawEgg", ActivityRewardActPibocoinDrawEggData> {};
REQUEST(ActivityRewardDailyStageData, DailyStageId, GroupId);
struct CmdActivityRewardDailyStage : ActivityGift<"rewardDailyStage", ActivityRewardDailyStageData> {};
REQUEST(ActivityRewardDailyCashUsageData, DailyCashUsageId, GroupId);
struct CmdActivityRewardDailyCashUsage : ActivityGift<"rewardDailyCashUsage", ActivityRewardDailyCashUsageData> {};
