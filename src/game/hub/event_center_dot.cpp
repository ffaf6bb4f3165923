// Whether something can be claimed in the event center. The order of these tests is the rule.
#include "game/account/events/activity_records.h"
#include "game/account/events/event_records.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/core/config/game_config.h"
#include "game/hub/hub_dots.h"
#include "game/tables/gift_info.h"
#include "game/tables/static_res_manager.h"

static bool owns(int itemId) { return account().GetItemQty(itemId) >= 1; }
static bool runs(const auto& activity) { return activity && activity->IsRunning(); }

// The first of these that runs decides alone, also when there is nothing to claim.
static std::optional<bool> decidingActivity()
{
    const auto ask = [](const auto& activity) -> std::optional<bool> {
        return runs(activity) ? std::optional(activity->CanReward()) : std::nullopt;
    };
    for (const std::optional<bool>& answer :
         {ask(state().AccumulatePaymentData), ask(state().DailyPaymentData), ask(state().AccumulatePibocoinUsageData),
          ask(state().DailyPibocoinUsageData), ask(state().AccumulateLoginData)})
        if (answer) return answer;
    if (runs(state().LuckyRouletteData)) return state().LuckyRouletteData->CanStartDraw();
    return {};
}

// Red packets decide alone, too.
static std::optional<bool> eventCenterEntries()
{
    for (const auto& entry : state().EventCenterDataList) {
        if (!runs(entry)) continue;
        if (entry->ActivityType == nameOf(EventCenterData::Type::EventRedPack))
            return owns(GameConfig::RED_POCKET_ITEM_ID);
        if (entry->ActivityType != nameOf(EventCenterData::Type::EventPibocoinTreasure)) continue;
        for (const PibocoinTreasureData& tier : state().PibocoinTreasureDataList)
            if (!account().IsPibocoinTreasureRewarded(tier.RequirePibocoin) &&
                tier.RequirePibocoin <= player().Pibocoin)
                return true;
    }
    return {};
}

static bool permanentLogin()
{
    return std::ranges::any_of(StaticResManager::GetInfoList<PermanentLoginInfo>(),
                               [](const Ref<PermanentLoginInfo>& login) {
                                   return login && !account().IsPermanentLoginRewarded(login->day) &&
                                          account().statusInfo.PermanentLoginCount >= login->day;
                               });
}

static bool dailyVipGift()
{
    const NetDailyStatusInfo& today = account().dailyStatusInfo;
    if (today.DailyVipLevel < 1) return false;
    for (const Ref<VIPInfo>& vip : StaticResManager::GetInfoList<VIPInfo>()) {
        if (!vip || vip->dailyRewardItemArray.empty()) continue;
        if (vip->vipLevel > today.DailyVipLevel) return false;
        if (vip->vipLevel == today.DailyVipLevel && today.DailyVipLevelRewardCount == 0) return true;
        if (!account().IsDailyVipLevelGiftRewarded(vip->vipLevel)) return true;
    }
    return false;
}

static bool dailyStages()
{
    return runs(state().DailyStageData) &&
           std::ranges::any_of(state().DailyStageData->MissionDatas, [](const DailyStageMissionData& mission) {
               int wins = 0;
               std::string name;
               return !account().IsDailyStageRewarded(mission.GroupId) &&
                      DailyStageData::CanRewardMission(&mission, wins, name);
           });
}

// Some group of the activity is reached by the count and not claimed yet.
static bool reached(const auto& activity, int count, IsRewarded isRewarded)
{
    return runs(activity) && canClaim(activity->PrizeDatas, count, isRewarded);
}

// For those who came back: each list is walked up to the first step that is not reached; the last gift takes them all.
static bool oldHand()
{
    if (!HubDots::IsOldHandEventOpen()) return false;
    const NetOldHandStatusInfo& status = account().oldHandStatusInfo;
    bool isAllReached = true, isFound = false;
    const auto walk = [&](const auto& steps, auto isReached, auto isRewarded) {
        for (const auto& step : steps) {
            if (isFound) return;
            if (!isReached(step)) {
                isAllReached = false;
                return;
            }
            isFound = !isRewarded(step);
        }
    };
    const auto mission = [](const auto& step) {
        return account().oldHandReturnMissionGroup.GetNetObject(step.GroupId);
    };
    walk(
        state().OldHandMissionDataList, [&](const auto& step) { return mission(step) && mission(step)->CurCount >= 1; },
        [&](const auto& step) { return mission(step)->Rewarded >= 1; });
    walk(
        state().OldHandDayGiftDataList, [&](const auto& step) { return step.Requirement <= status.LoginCount; },
        [](const auto& step) { return account().IsOldHandLoginRewarded(step.Requirement); });
    walk(
        state().OldHandPaymentDataList, [&](const auto& step) { return step.Requirement <= status.PaymentCount; },
        [](const auto& step) { return account().IsOldHandPaymentRewarded(step.GroupId); });
    return isFound || isAllReached;
}

static bool inviteCode()
{
    const int64_t code = player().InviteCode;
    return code == 0 ||
           (code > 0 && std::ranges::any_of(state().InviteCodeRecordList, &InviteCodeRecordData::CanReward));
}

bool HubDots::CheckEventCenterRedPoint()
{
    if (const std::optional<bool> answer = decidingActivity()) return *answer;
    if (Activities()) return true;
    if (const std::optional<bool> answer = eventCenterEntries()) return *answer;
    const NetDailyStatusInfo& today = account().dailyStatusInfo;
    const RechargeList& recharges = state().DayShiftedGoldcoinRechargeDataList;
    const auto record = state().DayContinueRechargeRecord;
    const auto first = state().DayFirstRechargeData;
    return permanentLogin() || dailyVipGift() ||
           (state().DaySingleRechargeData && state().DaySingleRechargeData->CanReward(recharges)) ||
           (first && first->CanReward(recharges)) || dailyStages() ||
           reached(state().DayContinueRechargeData, record ? record->LastMaxContinueDays : 0,
                   &InventoryNet::IsDayContinueRechargeRewarded) ||
           reached(state().EnergyPurchaseData, today.EnergyPurchaseCount, &InventoryNet::IsEnergyPurchaseRewarded) ||
           reached(state().ActPibocoinDrawEggData, account().statusInfo.ActPibocoinDrawEggCount,
                   &InventoryNet::IsActPibocoinDrawEggRewarded) ||
           oldHand() ||
           reached(state().DailyCashUsageData, today.CashUsageCount, &InventoryNet::IsDailyCashUsageRewarded) ||
           std::ranges::any_of(state().ComboGiftDataList, [](const auto& gift) { return gift->CanBuy(); }) ||
           (runs(state().SupplyBoxData) && owns(state().SupplyBoxData->ReqTicketItemId)) ||
           (first && first->DayFirstRechargeId != 0 &&
            !account().IsDayFirstRechargeRewarded(first->DayFirstRechargeId)) ||
           inviteCode();
}
