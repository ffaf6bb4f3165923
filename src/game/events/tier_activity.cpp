/*
 * Holds what differs between the activities with tiers: where their data lies, how progress is
 * counted, how a prize is claimed and how a requirement is put into words. A page finds its entry
 * through TierActivity::of, lists the tiers with sorted() and has a row send the claim through
 * `claim`. Each function reads state() or the account when it is called, so the table itself never
 * goes out of date.
 */
#include "game/events/tier_activity.h"

#include "engine/data/stable_sort.h"
#include "engine/text/format.h"
#include "game/account/events/activity_records.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/events/ui_cumulative_recharge_panel.h"
#include "game/net/commands/activity_reward_commands.h"
#include "texts/AttributeText.h"
#include "texts/UIText.h"

using enum EventCenterPanelType;

// Prints the number as it comes, so an amount in hundredths has to be divided by `unit` before the
// call.
static std::string money(int required) { return format("{0} {1}", required, say(UIText::YUAN)); }
static std::string coins(int required) { return format("{0} {1}", required, say(AttributeText::PIBO_COINS)); }

// ---- stages to win: missions say how often, PrizeDatas with the same GroupId have the prizes

static std::vector<PrizeTier> stageTiers()
{
    const auto& stages = state().DailyStageData;
    std::vector<PrizeTier> tiers;
    if (!stages) return tiers;
    for (const DailyStageMissionData& mission : stages->MissionDatas) {
        const auto prizes = std::ranges::find(stages->PrizeDatas, mission.GroupId, &PrizeTier::GroupId);
        // Each mission becomes a tier, with Counter as the number of wins it asks for. Its prizes
        // are joined by GroupId; a mission without a match stays in the list with no prizes.
        tiers.push_back({mission.GroupId, mission.Counter});
        if (prizes != stages->PrizeDatas.end()) tiers.back().ResourceDatas = prizes->ResourceDatas;
    }
    return tiers;
}

// Needs DailyStageData to be there. stageWins can rely on this because its tiers come from
// stageTiers, which gives none without that data. An unknown group yields 0 wins and no stage.
TierActivity::Wins TierActivity::winsIn(int group)
{
    const auto& missions = state().DailyStageData->MissionDatas;
    const auto mission = std::ranges::find(missions, group, &DailyStageMissionData::GroupId);
    Wins wins;
    // Called for the two values that it fills in; its result is not used.
    if (mission != missions.end()) DailyStageData::CanRewardMission(&*mission, wins.count, wins.stage);
    return wins;
}

static int stageWins(const PrizeTier& tier) { return TierActivity::winsIn(tier.GroupId).count; }

// There is no partial progress: a tier counts as either fully met or not begun. For a requirement
// of 600 this returns 600 or 0, and with a unit of 100 isReached compares 6 or 0 with 6.
static int wasCharged(const PrizeTier& tier)
{
    const bool isCharged =
        state().DaySingleRechargeData->IsCharged(state().DayShiftedGoldcoinRechargeDataList, tier.GroupId);
    return isCharged ? tier.Requirement : 0;
}

// The same number of days holds for all tiers, and it is 0 while there is no record.
static int daysOfRecharge(const PrizeTier&)
{
    const auto& record = state().DayContinueRechargeRecord;
    return record ? record->LastMaxContinueDays : 0;
}

// ---- the table

#define RECORD(Data) [] { return static_cast<const TimedActivity*>(state().Data.get()); }
// Gives a copy, so sorted() can reorder the tiers without touching state(); without data the list
// is empty.
#define TIERS(Data) [] { return state().Data ? state().Data->PrizeDatas : std::vector<PrizeTier>(); }
// The argument is pasted into the lambda's body and so is evaluated at each call, not once when
// the table is built.
#define COUNT(count) [](const PrizeTier&) { return count; }
#define SAY(Name) [](int required) { return say(UIText::Name, required); }
// The arguments are the fields of the command and may use `key`, which is the parameter of the
// lambda. They too are evaluated only at the claim, so an entry that reads an id from state()
// needs its data to be there at that moment.
#define CLAIM(Command, ...)                                                                                            \
    [](UICumulativeRechargeSlot& row, [[maybe_unused]] int key) { row.Ask(Sending<Command>{{__VA_ARGS__}}); }

// The last values of an entry are unit, isReachedFirst and hasCount, by position; a unit of 1 is
// written out only where one of the others follows. The three activities that count payments in
// money use 100. `key` ends up as LoginDay or ContinueDays in two entries and as GroupId in the
// others, so a row must pass the number that its entry expects.
static const TierActivity ACTIVITIES[] = {
    {DailyRechargePanel, RECORD(DailyPaymentData), TIERS(DailyPaymentData), COUNT(today().PaymentCount),
     &InventoryNet::IsDailyPaymentRewarded, Feature::DAILY_PAYMENT, money,
     CLAIM(CmdActivityRewardDailyPayment, .GroupId = key), 100},
    {DailyPiboPanel, RECORD(DailyPibocoinUsageData), TIERS(DailyPibocoinUsageData), COUNT(today().PibocoinUsageCount),
     &InventoryNet::IsDailyPibocoinUsageRewarded, Feature::DAILY_PIBOCOIN_USAGE, coins,
     CLAIM(CmdActivityRewardDailyPibocoinUsage, .GroupId = key)},
    {CumulativeRechargePanel, RECORD(AccumulatePaymentData), TIERS(AccumulatePaymentData),
     COUNT(account().statusInfo.AccumulatePaymentCount), &InventoryNet::IsAccumulatePaymentRewarded,
     Feature::ACCUMULATE_PAYMENT, money, CLAIM(CmdActivityRewardAccumulatePayment, .GroupId = key), 100},
    {CumulativePiboPanel, RECORD(AccumulatePibocoinUsageData), TIERS(AccumulatePibocoinUsageData),
     COUNT(account().statusInfo.AccumulatePibocoinUsageCount), &InventoryNet::IsAccumulatePibocoinUsageRewarded,
     Feature::ACCUMULATE_PIBOCOIN_USAGE, coins, CLAIM(CmdActivityRewardAccumulatePibocoinUsage, .GroupId = key)},
    {CumulativeLoginPanel, RECORD(AccumulateLoginData), TIERS(AccumulateLoginData),
     COUNT(account().statusInfo.AccumulateLoginCount), &InventoryNet::IsAccumulateLoginRewarded,
     Feature::ACCUMULATE_LOGIN, SAY(SIGN_IN_DAY), CLAIM(CmdActivityRewardAccumulateLogin, .LoginDay = key)},
    {DailySingleRechargeRewardPanel, RECORD(DaySingleRechargeData), TIERS(DaySingleRechargeData), wasCharged,
     &InventoryNet::IsDaySingleRechargeRewarded, Feature::DAY_SINGLE_RECHARGE, money,
     CLAIM(CmdActivityRewardDaySingleRecharge,
           .DaySingleRechargeId = state().DaySingleRechargeData->DaySingleRechargeId, .GroupId = key),
     100, true, false},
    {DailyContinueRechargePanel, RECORD(DayContinueRechargeData), TIERS(DayContinueRechargeData), daysOfRecharge,
     &InventoryNet::IsDayContinueRechargeRewarded, Feature::DAY_CONTINUE_RECHARGE, SAY(RECHARGE_DAYS),
     CLAIM(CmdActivityRewardDayContinueRecharge,
           .DayContinueRechargeId = state().DayContinueRechargeData->DayContinueRechargeId, .ContinueDays = key)},
    {BuyEnergyPanel, RECORD(EnergyPurchaseData), TIERS(EnergyPurchaseData), COUNT(today().EnergyPurchaseCount),
     &InventoryNet::IsEnergyPurchaseRewarded, Feature::ENERGY_PURCHASE, SAY(BUY_ENERGY_TIMES),
     CLAIM(CmdActivityRewardEnergyPurchase, .EnergyPurchaseId = state().EnergyPurchaseData->EnergyPurchaseId,
           .GroupId = key)},
    {DailyCompleteMissionPanel, RECORD(DailyStageData), stageTiers, stageWins, &InventoryNet::IsDailyStageRewarded,
     Feature::DAILY_STAGE, SAY(WIN_TIMES),
     CLAIM(CmdActivityRewardDailyStage, .DailyStageId = state().DailyStageData->DailyStageId, .GroupId = key), 1, true},
    {PiboDrawCountPanel, RECORD(ActPibocoinDrawEggData), TIERS(ActPibocoinDrawEggData),
     COUNT(account().statusInfo.ActPibocoinDrawEggCount), &InventoryNet::IsActPibocoinDrawEggRewarded,
     Feature::ACT_PIBOCOIN_DRAW_EGG, SAY(OPEN_PIBO_EGGS),
     CLAIM(CmdActivityRewardActPibocoinDrawEgg,
           .ActPibocoinDrawEggId = state().ActPibocoinDrawEggData->ActPibocoinDrawEggId, .GroupId = key)},
    {UseCashPanel, RECORD(DailyCashUsageData), TIERS(DailyCashUsageData), COUNT(today().CashUsageCount),
     &InventoryNet::IsDailyCashUsageRewarded, Feature::DAILY_CASH_USAGE, SAY(SPEND_CASH),
     CLAIM(CmdActivityRewardDailyCashUsage, .DailyCashUsageId = state().DailyCashUsageData->DailyCashUsageId,
           .GroupId = key),
     1, true, false},
};

// Null for a page that has no entry, so callers must test the result.
const TierActivity* TierActivity::of(EventCenterPanelType page)
{
    const auto found = std::ranges::find(ACTIVITIES, page, &TierActivity::page);
    return found == std::end(ACTIVITIES) ? nullptr : &*found;
}

std::vector<PrizeTier> TierActivity::sorted() const
{
    std::vector<PrizeTier> tiers = this->tiers();
    // Tuples compare from left to right and false comes before true: taken tiers go last, then
    // reached ones go before unreached if isReachedFirst is set, then the number decides. With
    // progress 250, a taken tier of 100, an open one of 300 and an open one of 200 are listed as
    // 200, 300, 100.
    const auto order = [this](const PrizeTier& tier) {
        const bool isTaken = (account().*isRewarded)(tier.GroupId);
        // The stage missions follow their GroupId, because their requirement is only a number of
        // wins and would mix up the stages.
        const int wanted = page == DailyCompleteMissionPanel ? tier.GroupId : tier.Requirement;
        // For a taken tier the middle value is always false, so taken tiers are ordered among
        // themselves by number alone.
        return std::tuple(isTaken, isReachedFirst && !isTaken && !isReached(tier), wanted);
    };
    stableSort(tiers, [&](const PrizeTier& a, const PrizeTier& b) { return order(a) < order(b); });
    return tiers;
}
