/*
 * Lists the fields of the daily, recharge, gift and package records and decides what the player
 * can claim or buy with them. Tier events pass their tiers to `TierActivity`, and recharge events
 * search a list of payments given by the caller. Daily stage missions add up today's wins from the
 * stage history, and packages compare their limits with the purchases recorded in `ShopState`.
 */
#include "game/account/events/event_records.h"

#include "engine/render/texture.h"
#include "engine/text/format.h"
#include "game/account/events/prize_tiers.h"
#include "game/account/events/tier_activity.h"
#include "game/account/inventory_net.h"
#include "game/account/server_clock.h"
#include "game/account/shop_state.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"
#include "texts/UIText.h"

DESCRIBE(DailyPaymentPrizeData) { FIELDS(GroupId, ReqMoney); }
DESCRIBE(DailyPaymentData) { FIELDS(DailyPaymentId); }
DESCRIBE(DailyPibocoinUsagePrizeData) { FIELDS(GroupId, ReqPibocoinUsage); }
DESCRIBE(DailyPibocoinUsageData) { FIELDS(DailyPibocoinUsageId); }
DESCRIBE(DailyCashUsageData) { FIELDS(DailyCashUsageId); }
DESCRIBE(EnergyPurchaseData) { FIELDS(EnergyPurchaseId); }
// This prize adds no fields of its own to the list, since the first recharge has neither groups
// nor a required amount.
DESCRIBE(DayFirstRechargePrizeData) {}
DESCRIBE(DayFirstRechargeData) { FIELDS(DayFirstRechargeId); }
DESCRIBE(DaySingleRechargeData) { FIELDS(DaySingleRechargeId); }
DESCRIBE(DayContinueRechargePrizeData) { FIELDS(ContinueDays); }
DESCRIBE(DayContinueRechargeData) { FIELDS(DayContinueRechargeId); }
DESCRIBE(DayContinueRechargeRecord) { FIELDS(LastMaxContinueDays, CurContinueDays); }
DESCRIBE(DayShiftedGoldcoinRechargeData) { FIELDS(Createon, Rmb); }
DESCRIBE(DailyStageMissionData) { FIELDS(GroupId, StageId, Counter); }
DESCRIBE(DailyStageData) { FIELDS(DailyStageId); }
DESCRIBE(DayGiftData) { FIELDS(Id, Day, VipLevelDouble); }
DESCRIBE(ComboGiftPrizeData) { FIELDS(ComboGiftId); }
DESCRIBE(ComboGiftData)
{
    FIELDS(ComboGiftId, ServerMaxQty, PlayerLimitBuyQty, PlayerLimitBuyQtyDaily, ShowPibocoinCost, RealPibocoinCost,
           ShowGoldcoinCost, RealGoldcoinCost);
}
DESCRIBE(ComboGiftRecord) { FIELDS(ComboGiftId, ServerBuyQty, PlayerBuyQty, PlayerBuyQtyDaily); }
DESCRIBE(EventGiftData)
{
    FIELDS(EventGiftId, EventGiftName, StartTime, EndTime, LogoURL, ShowPiboCost, RealPiboCost, MayGetItemCount,
           MayGetItemGroupId, MustGetItemGroupId);
}
DESCRIBE(EventGiftItemData) { FIELDS(ItemGroupId); }
DESCRIBE(EventCenterData) { FIELDS(Id, ActivityType, Title, Msg); }
DESCRIBE(EventDrawEggData) { FIELDS(DrawEggEventId, StartTime, EndTime, LogoURL); }
DESCRIBE(CollectData) { FIELDS(Id, GroupId, Type, RewardLimitCount); }

// ---- tiers

using enum Feature;

// Record and feature must stay paired in these methods, because the tiers do not carry the feature
// they belong to.
bool DailyPaymentData::CanReward() const { return TierActivity::of(DAILY_PAYMENT).canClaim(PrizeDatas); }
bool DailyPaymentData::IsAllReward() const { return TierActivity::of(DAILY_PAYMENT).hasClaimed(PrizeDatas); }
bool DailyPibocoinUsageData::CanReward() const { return TierActivity::of(DAILY_PIBOCOIN_USAGE).canClaim(PrizeDatas); }
bool DailyPibocoinUsageData::IsAllReward() const
{
    return TierActivity::of(DAILY_PIBOCOIN_USAGE).hasClaimed(PrizeDatas);
}
bool DailyCashUsageData::CanReward() const { return TierActivity::of(DAILY_CASH_USAGE).canClaim(PrizeDatas); }
bool DailyCashUsageData::IsAllReward() const { return TierActivity::of(DAILY_CASH_USAGE).hasClaimed(PrizeDatas); }

std::vector<PrizeTier> DayContinueRechargeData::ConvertTo(const std::vector<DayContinueRechargePrizeData>& rows)
{
    // The number of days is passed for both members, so it groups the rows and is also what the
    // tier requires. Two rows with ContinueDays 3 thus end up in one tier.
    return tiersOf(rows, &DayContinueRechargePrizeData::ContinueDays, &DayContinueRechargePrizeData::ContinueDays);
}

// ---- recharges

static bool liesIn(const TimedActivity& activity, const DayShiftedGoldcoinRechargeData& recharge)
{
    const std::optional<Date> when = readServerDate(recharge.Createon);
    // The payment is measured against the window by its own time, not by the current one. A time
    // that cannot be read puts it outside.
    return when && windowState(activity.StartTime, activity.EndTime, *when) == WINDOW_OPEN;
}

bool DayFirstRechargeData::CanReward(const RechargeList& recharges) const
{
    // The event must still be running now, even if the payment was made in time. Once claimed,
    // further payments change nothing.
    if (!IsRunning() || account().IsDayFirstRechargeRewarded(DayFirstRechargeId)) return false;
    // The amount does not matter here; one payment within the window is enough.
    return std::ranges::any_of(recharges, [this](const auto& recharge) { return liesIn(*this, recharge); });
}

bool DaySingleRechargeData::CanReward(const RechargeList& recharges) const
{
    // Each payment is tried on its own and amounts are not added up, so two payments of 15 do not
    // reach a prize for 30.
    return IsRunning() && std::ranges::any_of(recharges, [this](const auto& recharge) {
               return liesIn(*this, recharge) &&
                      std::ranges::count(PrizeDatas, recharge.Rmb, &DaySingleRechargePrizeDataFormatted::GroupId) &&
                      !account().IsDaySingleRechargeRewarded(recharge.Rmb);
           });
}

bool DaySingleRechargeData::IsCharged(const RechargeList& recharges, int rmbCount) const
{
    // Asks only whether this exact amount was paid within the window; whether a prize exists for
    // it or is already claimed plays no part.
    return IsRunning() && std::ranges::any_of(recharges, [&](const auto& recharge) {
               return recharge.Rmb == rmbCount && liesIn(*this, recharge);
           });
}

// ---- stages and packages

bool DailyStageMissionData::IsByNight() const
{
    const StageInfo* stage = StaticResManager::GetInfoByID<StageInfo>(StageId);
    // The wildcard is compared by its id, so it counts as night even without an entry in the stage
    // table. For other ids, a missing entry means not by night.
    return StageId == ANY_BY_NIGHT || (stage && stage->hardMode >= 1);
}

bool DailyStageData::CanRewardMission(const DailyStageMissionData* mission, int& winCount, std::string& stageName)
{
    // Without a mission both outputs keep what the caller put into them.
    if (!mission) return false;
    const bool byNight = mission->IsByNight();
    // Wins are added to winCount and it is not reset, so the caller must pass 0 to get today's
    // total. Each matching stage adds either its night wins or its normal ones, never both.
    for (const auto& stage : account().stageHistoryGroup.GetNetObjectList())
        if (mission->CountsWinsOf(stage->StageId))
            winCount += byNight ? stage->ActHardModeDayWinCount : stage->ActNormalModeDayWinCount;
    // The name is set whether or not the mission is done, so that progress can be shown as well.
    // If the stage is not in the table, stageName stays as it was.
    if (mission->IsAnyStage())
        stageName = say(byNight ? UIText::ANY_NIGHT_STAGE : UIText::ANY_STORY_STAGE);
    else if (const StageInfo* info = StaticResManager::GetInfoByID<StageInfo>(mission->StageId))
        stageName = format("<color={0}>{1}</color>", byNight ? "red" : "cyan", info->DisplayName());
    // With Counter 3, wins of 1 and 2 on two matching stages are enough.
    return winCount >= mission->Counter;
}

DailyStageData::Wins DailyStageData::winsIn(int group) const
{
    const auto mission = std::ranges::find(MissionDatas, group, &DailyStageMissionData::GroupId);
    Wins wins;
    // Called for its two outputs, so the result is dropped. The fresh Wins supplies the zero that
    // the count must start from, and it is returned as it is if no mission has this group.
    if (mission != MissionDatas.end()) CanRewardMission(&*mission, wins.count, wins.stage);
    return wins;
}

bool ComboGiftData::CanBuy() const
{
    if (!IsRunning()) return false;
    const auto& records = ShopState::I()->ComboGiftRecordList;
    const auto record = std::ranges::find(records, ComboGiftId, &ComboGiftRecord::ComboGiftId);
    // No record for this package means that no purchase counts against its limits, so it can be
    // bought.
    return record == records.end() || IsLeft(*record);
}

bool ComboGiftData::IsLeft(const ComboGiftRecord& bought) const
{
    // A limit of 0 means unlimited. With a limit of 3, counts of 0 to 2 leave room and 3 does not.
    const auto isFree = [](int limit, int count) { return limit == 0 || count < limit; };
    // All three limits must leave room: the one for the whole server, the player's total and the
    // player's count for the day. One that is used up blocks the purchase.
    return isFree(ServerMaxQty, bought.ServerBuyQty) && isFree(PlayerLimitBuyQty, bought.PlayerBuyQty) &&
           isFree(PlayerLimitBuyQtyDaily, bought.PlayerBuyQtyDaily);
}
