#pragma once
#include "game/account/resource_data.h"

class InventoryNet;

// Prizes that are claimed together by whoever has come so far. All activities have them.
struct PrizeTier {
    int GroupId = 0;     // by which the server knows it
    int Requirement = 0; // so much paid or spent, so many days come; for some activities that is the GroupId
    std::vector<ResourceData> ResourceDatas;
};

// As the data of each activity call it.
using AccumulateLoginPrizeDataFormatted = PrizeTier;
using AccumulatePaymentPrizeDataFormatted = PrizeTier;
using AccumulatePibocoinUsagePrizeDataFormatted = PrizeTier;
using ActPibocoinDrawEggPrizeDataFormatted = PrizeTier;
using DailyCashUsagePrizeDataFormatted = PrizeTier;
using DailyPaymentPrizeDataFormatted = PrizeTier;
using DailyPibocoinUsagePrizeDataFormatted = PrizeTier;
using DailyStagePrizeDataFormatted = PrizeTier;
using DayContinueRechargePrizeDataFormatted = PrizeTier;
using DaySingleRechargePrizeDataFormatted = PrizeTier;
using EnergyPurchasePrizeDataFormatted = PrizeTier;
using OldHandReturnMissionGiftDataFormatted = PrizeTier;
using UnitStarRewardPrizeDataFormatted = PrizeTier;

// What the account says about a tier, such as &InventoryNet::IsDailyPaymentRewarded.
using IsRewarded = bool (InventoryNet::*)(int groupId) const;
bool canClaim(const std::vector<PrizeTier>& tiers, int progress, IsRewarded isRewarded);   // one of them, now
bool hasClaimed(const std::vector<PrizeTier>& tiers, int progress, IsRewarded isRewarded); // all of them
