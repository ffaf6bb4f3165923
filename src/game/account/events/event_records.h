#pragma once
#include "game/account/events/timed_activity.h"

// Events that count anew each day, packages, and the pages of the event centre. Prizes are as in activity_records.h.

// ---- tiers for what is paid or spent today

struct DailyPaymentPrizeData : ResourceData {
    int GroupId = 0;
    int ReqMoney = 0;
    DESCRIBED(DailyPaymentPrizeData, ResourceData)
};
struct DailyPaymentData : TierActivityData {
    int DailyPaymentId = 0;

    bool CanReward() const;   // some group is reached and not claimed, also when the time is over
    bool IsAllReward() const; // every group is claimed
    DESCRIBED(DailyPaymentData, TierActivityData)
};

struct DailyPibocoinUsagePrizeData : ResourceData {
    int GroupId = 0;
    int ReqPibocoinUsage = 0;
    DESCRIBED(DailyPibocoinUsagePrizeData, ResourceData)
};
struct DailyPibocoinUsageData : TierActivityData {
    int DailyPibocoinUsageId = 0;

    bool CanReward() const;   // some group is reached and not claimed, also when the time is over
    bool IsAllReward() const; // every group is claimed
    DESCRIBED(DailyPibocoinUsageData, TierActivityData)
};

struct DailyCashUsageData : TierActivityData {
    int DailyCashUsageId = 0;

    bool CanReward() const;
    bool IsAllReward() const;
    DESCRIBED(DailyCashUsageData, TierActivityData)
};

struct EnergyPurchaseData : TierActivityData {
    int EnergyPurchaseId = 0;

    DESCRIBED(EnergyPurchaseData, TierActivityData)
};

// ---- recharges: the first of a day, one of an exact sum, several days in a row

struct DayShiftedGoldcoinRechargeData {
    std::string Createon;
    int Rmb = 0; // hundredths
    DESCRIBED(DayShiftedGoldcoinRechargeData)
};
using RechargeList = std::vector<DayShiftedGoldcoinRechargeData>;

struct DayFirstRechargePrizeData : ResourceData {
    DESCRIBED(DayFirstRechargePrizeData, ResourceData)
};
struct DayFirstRechargeData : TimedActivity {
    int DayFirstRechargeId = 0;
    std::vector<DayFirstRechargePrizeData> PrizeDatas;

    bool CanReward(const RechargeList& recharges) const;
    DESCRIBED(DayFirstRechargeData, TimedActivity)
};

struct DaySingleRechargeData : TierActivityData {
    int DaySingleRechargeId = 0;

    // Whether a recharge has the sum of a tier that is not claimed yet.
    bool CanReward(const RechargeList& recharges) const;
    bool IsCharged(const RechargeList& recharges, int rmbCount) const;
    DESCRIBED(DaySingleRechargeData, TierActivityData)
};

struct DayContinueRechargePrizeData : ResourceData {
    int ContinueDays = 0;
    DESCRIBED(DayContinueRechargePrizeData, ResourceData)
};
struct DayContinueRechargeData : TierActivityData {
    int DayContinueRechargeId = 0;

    static std::vector<PrizeTier> ConvertTo(const std::vector<DayContinueRechargePrizeData>& rows);
    DESCRIBED(DayContinueRechargeData, TierActivityData)
};
struct DayContinueRechargeRecord {
    int LastMaxContinueDays = 0;
    int CurContinueDays = 0;
    DESCRIBED(DayContinueRechargeRecord)
};

// ---- stages to win today

struct DailyStageMissionData {
    int GroupId = 0;
    enum AnyStage { ANY_BY_DAY, ANY_BY_NIGHT };
    int StageId = ANY_BY_DAY; // or a certain one
    int Counter = 0;

    bool IsByNight() const;
    bool IsAnyStage() const { return StageId == ANY_BY_DAY || StageId == ANY_BY_NIGHT; }
    bool CountsWinsOf(int stageId) const { return IsAnyStage() || StageId == stageId; } // at that time of day
    DESCRIBED(DailyStageMissionData)
};
struct DailyStageData : TierActivityData {
    int DailyStageId = 0;
    std::vector<DailyStageMissionData> MissionDatas;

    // Today's wins that count for a mission, and the stages that it asks for.
    struct Wins {
        int count = 0;
        std::string stage;
    };
    Wins winsIn(int group) const;
    // Whether the mission is done today. Adds the wins to `winCount` and sets `stageName`, for the screen.
    static bool CanRewardMission(const DailyStageMissionData* mission, int& winCount, std::string& stageName);
    DESCRIBED(DailyStageData, TierActivityData)
};

// ---- the calendar of gifts

struct DayGiftData : ResourceData {
    int Id = 0;
    int Day = 0;
    int VipLevelDouble = 0; // players from this VIP level on get twice as much
    DESCRIBED(DayGiftData, ResourceData)
};
// Pibo coins for a missed day, after so many have been bought this month.
constexpr int missedDayPrice(int bought) { return 100 * (bought + 1); }

// ---- packages

struct ComboGiftPrizeData : ResourceData {
    int ComboGiftId = 0;
    DESCRIBED(ComboGiftPrizeData, ResourceData)
};
struct ComboGiftRecord {
    int ComboGiftId = 0;
    int ServerBuyQty = 0;
    int PlayerBuyQty = 0;
    int PlayerBuyQtyDaily = 0;
    DESCRIBED(ComboGiftRecord)
};
struct ComboGiftData : TimedActivity {
    int ComboGiftId = 0;
    int ServerMaxQty = 0; // this and the next two are limits; 0: no limit
    int PlayerLimitBuyQty = 0;
    int PlayerLimitBuyQtyDaily = 0;
    int ShowPibocoinCost = 0;
    int RealPibocoinCost = 0;
    int ShowGoldcoinCost = 0;
    int RealGoldcoinCost = 0;
    std::vector<ComboGiftPrizeData> PrizeDatas;

    bool CanBuy() const; // the event runs and no limit is reached
    bool IsLeft(const ComboGiftRecord& bought) const;
    DESCRIBED(ComboGiftData, TimedActivity)
};

struct EventGiftData {
    int EventGiftId = 0;
    std::string EventGiftName;
    std::string StartTime;
    std::string EndTime;
    std::string LogoURL;
    int ShowPiboCost = 0;
    int RealPiboCost = 0;
    int MayGetItemCount = 0;
    int MayGetItemGroupId = 0; // this and the next: ItemGroupId of EventGiftItemData
    int MustGetItemGroupId = 0;
    Ref<Texture> m_LogoImage;
    DESCRIBED(EventGiftData)
};
struct EventGiftItemData : ResourceData {
    int ItemGroupId = 0;
    DESCRIBED(EventGiftItemData, ResourceData)
};

// ---- the event centre

struct EventCenterData : TimedActivity {
    enum class Type { EventDrawEgg, EventStage, EventCollect, EventRedPack, EventPibocoinTreasure };

    int Id = 0;
    std::string ActivityType; // name of a Type, with the same upper and lower case
    std::string Title;
    std::string Msg;
    DESCRIBED(EventCenterData, TimedActivity)
};
ENUM_NAMES(EventCenterData::Type, EventDrawEgg, EventStage, EventCollect, EventRedPack, EventPibocoinTreasure)

struct EventDrawEggData {
    int DrawEggEventId = 0;
    std::string StartTime;
    std::string EndTime;
    std::string LogoURL;
    Ref<Texture> m_LogoImage;
    DESCRIBED(EventDrawEggData)
};

// A row of an exchange: an item to hand in, or the reward for all items of the group.
struct CollectData : ResourceData {
    int Id = 0;
    int GroupId = 0;
    std::string Type; // "Collect" or "Reward"
    int RewardLimitCount = 0;
    DESCRIBED(CollectData, ResourceData)
};
struct CollectDataFormatted {
    int GroupId = 0;
    std::vector<CollectData> CollectItems;
    std::optional<CollectData> RewardItem;
};
