#pragma once
#include "engine/reflect/ref.h"
#include "engine/reflect/type.h"
#include "game/account/resource_data.h"

#include <string>

class InventoryNet;
class Texture;

// What all events have: a start, an end and a banner.
struct TimedActivity {
    std::string StartTime;
    std::string EndTime;
    std::string ImgUrl;
    Ref<Texture> Image; // null until it is loaded

    // By the server's clock. The start is included, the end is not. False when a time is missing.
    bool IsRunning() const;

    DESCRIBED(TimedActivity)
};

// Prizes that the player claims together once he has reached the requirement.
struct PrizeTier {
    int GroupId = 0;     // the server's id of the tier
    int Requirement = 0; // money, coins or days; some events use the GroupId for it
    std::vector<ResourceData> ResourceDatas;
};

// An event with such tiers; see TierActivity. Each row of its prizes names its tier.
struct TierPrizeData : ResourceData {
    int GroupId = 0;
    DESCRIBED(TierPrizeData, ResourceData)
};
struct TierActivityData : TimedActivity {
    std::string Title;
    std::string Msg;
    std::vector<PrizeTier> PrizeDatas;

    static std::vector<PrizeTier> ConvertTo(const std::vector<TierPrizeData>& rows); // a tier of all rows with its id
    DESCRIBED(TierActivityData, TimedActivity)
};

// Each event has its own name for them.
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

using ActPibocoinDrawEggPrizeData = TierPrizeData;
using DailyCashUsagePrizeData = TierPrizeData;
using DailyStagePrizeData = TierPrizeData;
using DaySingleRechargePrizeData = TierPrizeData;
using EnergyPurchasePrizeData = TierPrizeData;
using UnitStarRewardPrizeData = TierPrizeData;

// Tells whether a gift is claimed, such as &InventoryNet::IsNewbieGiftRewarded.
using IsRewarded = bool (InventoryNet::*)(int key) const;
