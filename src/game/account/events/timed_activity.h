#pragma once
#include "engine/reflect/ref.h"
#include "engine/reflect/type.h"
#include "game/account/resource_data.h"

#include <string>

class InventoryNet;
class Texture;

// Something that the server offers for a while, with a banner.
struct TimedActivity {
    std::string StartTime;
    std::string EndTime;
    std::string ImgUrl;
    Ref<Texture> Image; // none until it has come

    // By the server's clock, the start included and the end not. Without both times it never runs.
    bool IsRunning() const;

    DESCRIBED(TimedActivity)
};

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
