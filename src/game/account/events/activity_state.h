/*
 * Holds what the client knows about events of limited time: the offers themselves and, beside
 * them, the player's progress. Single activities hang on shared pointers, while repeated rows lie
 * in vectors. Code elsewhere reaches the live instance through `I()` and asks the records whether
 * something can be claimed.
 */
#pragma once
#include "engine/data/date.h"

#include <map>
#include <memory>
#include <vector>

// An enum class declared without its values has int as its underlying type, which is enough to use
// it as the key of the map below.
enum class Feature;
// Declarations suffice for the pointers and vectors here. Code that reads a record or changes the
// size of a vector must include the header that defines the type.
struct AccumulateLoginData;
struct AccumulatePaymentData;
struct AccumulatePibocoinUsageData;
struct ActPibocoinDrawEggData;
struct CollectDataFormatted;
struct DailyCashUsageData;
struct DailyPaymentData;
struct DailyPibocoinUsageData;
struct DailyStageData;
struct DayContinueRechargeData;
struct DayContinueRechargeRecord;
struct DayFirstRechargeData;
struct DayGiftData;
struct DayShiftedGoldcoinRechargeData;
struct DaySingleRechargeData;
struct EnergyPurchaseData;
struct EventCenterData;
struct EventDrawEggData;
struct EventStageData;
struct EventStageDropData;
struct InviteCodeRecordData;
struct LuckyRouletteData;
struct OldHandReturnSettingData;
struct OldHandSettingCompleteGiftData;
struct PibocoinTreasureData;
struct PrizeTier;
struct RedPackPickedRecordData;
struct RedPackRecordData;
struct SupplyBoxData;
struct TierActivityData;
struct TimedDrawEggData;
struct UnitStarRewardData;
struct UnitStarRewardRecord;

// Events for a limited time, and the player's progress in them.
class ActivityState {
public:
    ActivityState();
    // Must stay defined in the source file: destroying the vectors needs their complete element
    // types, which this header does not have.
    ~ActivityState();
    static ActivityState* I(); // the live one, see RuntimeDataManager

    std::vector<DayGiftData> DayGiftDataList;
    // The elements are shared, so a page that keeps its own pointer still has a valid record after
    // this list is replaced.
    std::vector<std::shared_ptr<EventCenterData>> EventCenterDataList;
    Date EventCenterEnd; // when the day of these events ends
    std::vector<EventStageData> EventStageDataList;
    std::vector<EventStageDropData> EventStageDropDataList;
    std::vector<CollectDataFormatted> CollectDataList;
    std::vector<PibocoinTreasureData> PibocoinTreasureDataList;
    std::vector<EventDrawEggData> EventDrawEggDataList;
    std::vector<std::shared_ptr<TimedDrawEggData>> TimedDrawEggDataList;
    std::vector<InviteCodeRecordData> InviteCodeRecordList;
    // The field has the same name as its type and hides it inside the class, so the leading `::`
    // is needed to name the type, here and in the fields that follow.
    std::shared_ptr<::AccumulatePaymentData> AccumulatePaymentData;
    std::shared_ptr<::DailyPaymentData> DailyPaymentData;
    std::shared_ptr<::AccumulatePibocoinUsageData> AccumulatePibocoinUsageData;
    std::shared_ptr<::DailyPibocoinUsageData> DailyPibocoinUsageData;
    std::shared_ptr<::AccumulateLoginData> AccumulateLoginData;
    std::shared_ptr<::LuckyRouletteData> LuckyRouletteData;
    std::shared_ptr<::SupplyBoxData> SupplyBoxData;
    std::shared_ptr<::ActPibocoinDrawEggData> ActPibocoinDrawEggData;
    std::shared_ptr<::EnergyPurchaseData> EnergyPurchaseData;
    std::shared_ptr<::DailyStageData> DailyStageData;
    std::shared_ptr<::DailyCashUsageData> DailyCashUsageData;
    std::shared_ptr<::DayFirstRechargeData> DayFirstRechargeData;
    std::shared_ptr<::DaySingleRechargeData> DaySingleRechargeData;
    std::shared_ptr<::DayContinueRechargeData> DayContinueRechargeData;
    std::shared_ptr<::DayContinueRechargeRecord> DayContinueRechargeRecord;
    // Look here only for features without a named field above; a feature held in both places would
    // have two states that can drift apart.
    std::map<Feature, std::shared_ptr<TierActivityData>> OtherTierActivities; // those without a field of their own
    // Single payments with their time and amount. The first and the single recharge events search
    // a list of such entries for payments within their own window.
    std::vector<DayShiftedGoldcoinRechargeData> DayShiftedGoldcoinRechargeDataList;
    std::shared_ptr<::UnitStarRewardData> UnitStarRewardData;
    // An entry belongs to the setting whose SettingGroupId, ReqStar and ReqQty all match, so
    // changing one of these numbers in a setting cuts it off from its count.
    std::vector<UnitStarRewardRecord> UnitStarRewardRecordList;
    int RedPackDayPickedCount = 0;
    std::vector<RedPackRecordData> RedPackServerRecordList;
    std::vector<RedPackRecordData> RedPackGuildRecordList;
    std::vector<RedPackPickedRecordData> RedPackPickedRecordList;

    // ---- for players who come back
    std::shared_ptr<::OldHandReturnSettingData> OldHandReturnSettingData;
    std::vector<PrizeTier> OldHandDayGiftDataList;
    std::vector<PrizeTier> OldHandPaymentDataList;
    std::vector<PrizeTier> OldHandMissionDataList;
    std::vector<OldHandSettingCompleteGiftData> OldHandCompleteGiftDataList;
};
