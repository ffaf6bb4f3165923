/*
 * Holds the table of tiered events and answers what follows from a row: whether the event runs,
 * which tiers it has, how far the player is and what can be claimed. The functions above the table
 * are plugged into its rows as pointers, for wording, data, tiers or progress. A query tries the
 * row's own rule first and otherwise takes the common way, through OtherTierActivities, PrizeDatas
 * or a counter of the account. Results are worked out anew on each call, so they follow the
 * current state.
 */
#include "game/account/events/tier_activity.h"

#include "engine/data/stable_sort.h"
#include "engine/reflect/fill.h"
#include "engine/text/format.h"
#include "game/account/events/activity_records.h"
#include "game/account/events/event_records.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "texts/AttributeText.h"
#include "texts/PanelTitleText.h"
#include "texts/UIText.h"

using enum Feature;
using Title = PanelTitleText;

// ---- what a tier asks for

static std::string money(int required) { return format("{0} {1}", required, say(UIText::YUAN)); }
static std::string coins(int required) { return format("{0} {1}", required, say(AttributeText::PIBO_COINS)); }
// The text is a template argument, so that each wording becomes a plain function that fits the
// `goal` pointer of a row.
template<TextName<1> TEXT>
static std::string says(int required)
{
    return say(TEXT, required);
}

// ---- rules of single events

// Stages to win: missions say how often, PrizeDatas with the same GroupId have the prizes.
static std::vector<PrizeTier> stageTiers()
{
    const auto& stages = state().DailyStageData;
    std::vector<PrizeTier> tiers;
    if (!stages) return tiers;
    for (const DailyStageMissionData& mission : stages->MissionDatas) {
        const auto prizes = std::ranges::find(stages->PrizeDatas, mission.GroupId, &PrizeTier::GroupId);
        // The requirement is the mission's Counter, not the one in PrizeDatas. A mission without
        // matching prizes still becomes a tier, with an empty list of resources.
        tiers.push_back({mission.GroupId, mission.Counter});
        if (prizes != stages->PrizeDatas.end()) tiers.back().ResourceDatas = prizes->ResourceDatas;
    }
    return tiers;
}
// Needs DailyStageData to be present. Tiers from stageTiers ensure that, since it returns none
// without the data.
static int stageWins(const PrizeTier& tier) { return state().DailyStageData->winsIn(tier.GroupId).count; }

static int wasCharged(const PrizeTier& tier)
{
    // The GroupId is the sum that a recharge must have. Progress is all or nothing: a match
    // returns the requirement itself, so that the usual comparison with it succeeds, and a larger
    // recharge does not reach the smaller tiers.
    const bool isCharged =
        state().DaySingleRechargeData->IsCharged(state().DayShiftedGoldcoinRechargeDataList, tier.GroupId);
    return isCharged ? tier.Requirement : 0;
}

static int daysOfRecharge(const PrizeTier&)
{
    // Takes LastMaxContinueDays rather than CurContinueDays; without a record the progress is 0.
    const auto& record = state().DayContinueRechargeRecord;
    return record ? record->LastMaxContinueDays : 0;
}

// ---- the table

template<auto RECORD>
static const TierActivityData* held()
{
    // Makes one plain function for each member of the state, which a constexpr row can hold; it
    // looks the data up at each call and gives null when there is none.
    return (state().*RECORD).get();
}

using State = ActivityState;
using enum TierLook::Way;
static constexpr auto TODAY = CountedDeed::TODAY, IN_ALL = CountedDeed::IN_ALL;

// A new event needs no more than its names, its words and its deed.
// clang-format off
static constexpr TierActivity ACTIVITIES[] = {
    {"AccumulatePayment", ACCUMULATE_PAYMENT, Title::RECHARGE_IN_ALL, money,
     {"PAYMENT", IN_ALL, "AccumulatePaymentCount"}, {.way = TO_RECHARGE, .unit = 100},
     {.record = held<&State::AccumulatePaymentData>, .required = "ReqMoney"}},
    {"AccumulatePibocoinUsage", ACCUMULATE_PIBOCOIN_USAGE, Title::SPENDING_IN_ALL, coins,
     {"PIBOCOIN_CONSUME", IN_ALL, "AccumulatePibocoinUsageCount"}, {.way = TO_GOODS},
     {.record = held<&State::AccumulatePibocoinUsageData>, .required = "ReqPibocoinUsage"}},
    {"AccumulateLogin", ACCUMULATE_LOGIN, Title::DAYS_WITH_US, says<UIText::SIGN_IN_DAY>,
     {"DAILY_CHECK_IN", IN_ALL, "AccumulateLoginCount"}, {},
     {.record = held<&State::AccumulateLoginData>, .key = "LoginDay"}},
    {"ActPibocoinDrawEgg", ACT_PIBOCOIN_DRAW_EGG, Title::EGG_FEAST, says<UIText::OPEN_PIBO_EGGS>,
     {"PIBO_DRAWEGG_COUNT", IN_ALL, "ActPibocoinDrawEggCount"}, {.way = TO_EGGS},
     {.record = held<&State::ActPibocoinDrawEggData>}},
    {"DaySingleRecharge", DAY_SINGLE_RECHARGE, Title::SINGLE_RECHARGE, money,
     {}, {.way = TO_RECHARGE, .unit = 100, .isReachedFirst = true, .hasCount = false},
     {.record = held<&State::DaySingleRechargeData>, .progress = wasCharged}},
    {"DayContinueRecharge", DAY_CONTINUE_RECHARGE, Title::RECHARGE_RUNNING, says<UIText::RECHARGE_DAYS>,
     {}, {.way = TO_RECHARGE},
     {.record = held<&State::DayContinueRechargeData>, .key = "ContinueDays", .progress = daysOfRecharge}},
    {"DailyPayment", DAILY_PAYMENT, Title::RECHARGE_TODAY, money,
     {"PAYMENT", TODAY, "PaymentCount"}, {.way = TO_RECHARGE, .unit = 100},
     {.record = held<&State::DailyPaymentData>, .required = "ReqMoney"}},
    {"DailyPibocoinUsage", DAILY_PIBOCOIN_USAGE, Title::SPENDING_TODAY, coins,
     {"PIBOCOIN_CONSUME", TODAY, "PibocoinUsageCount"}, {.way = TO_GOODS},
     {.record = held<&State::DailyPibocoinUsageData>, .required = "ReqPibocoinUsage"}},
    {"DailyCashUsage", DAILY_CASH_USAGE, Title::SPEND_IT_ALL, says<UIText::SPEND_CASH>,
     {"CASH_CONSUME", TODAY, "CashUsageCount"}, {.way = TO_GOODS, .isReachedFirst = true, .hasCount = false},
     {.record = held<&State::DailyCashUsageData>}},
    {"EnergyPurchase", ENERGY_PURCHASE, Title::ENERGY_TO_GO, says<UIText::BUY_ENERGY_TIMES>,
     {"PIBO_EXCHANGE_ENERGY_COUNT", TODAY, "EnergyPurchaseCount"}, {.way = TO_ENERGY},
     {.record = held<&State::EnergyPurchaseData>}},
    {"DailyStage", DAILY_STAGE, Title::WINS_TODAY, says<UIText::WIN_TIMES>,
     {}, {.way = TO_STAGES, .isReachedFirst = true},
     {.record = held<&State::DailyStageData>, .progress = stageWins, .tiers = stageTiers}},
};
// clang-format on

std::span<const TierActivity> TierActivity::all() { return ACTIVITIES; }
const TierActivity& TierActivity::of(Feature feature)
{
    // The feature must have a row in ACTIVITIES, as the result of the search is dereferenced
    // directly.
    return *std::ranges::find(ACTIVITIES, feature, &TierActivity::feature);
}

// ---- what follows from a row

const TierActivityData* TierActivity::data() const
{
    // Rows with a `record` rule read their own member of the state. The others are looked up by
    // feature, and a missing entry gives null.
    if (rules.record) return rules.record();
    const auto found = state().OtherTierActivities.find(feature);
    return found == state().OtherTierActivities.end() ? nullptr : found->second.get();
}

bool TierActivity::isRunning() const { return data() && data()->IsRunning(); }

std::vector<PrizeTier> TierActivity::tiers() const
{
    if (rules.tiers) return rules.tiers();
    return data() ? data()->PrizeDatas : std::vector<PrizeTier>();
}

static int numberIn(const auto& record, const char* field)
{
    // Finds the field by its name at run time, so the names in the table must match the described
    // fields of the record exactly.
    const Field& found = *record.type().field(field);
    return int(loadWhole(found.in(&record), *found.kind));
}

int TierActivity::progress(const PrizeTier& tier) const
{
    if (rules.progress) return rules.progress(tier);
    // This compares pointers, not text: a row has to use the constants TODAY and IN_ALL, and an
    // equal string written out would not be sure to match.
    if (counted.record == TODAY) return numberIn(today(), counted.field);
    if (counted.record == IN_ALL) return numberIn(account().statusInfo, counted.field);
    // Rows that name no record count under their feature number; before the first count there is
    // no record and the progress is 0.
    const auto record = account().recordSimpleGroup.GetNetObject(int(feature));
    return record ? record->RecordCounter : 0;
}

bool TierActivity::isClaimed(const PrizeTier& tier) const { return account().isRewarded(feature, tier.GroupId); }

bool TierActivity::canClaim(const std::vector<PrizeTier>& tiers) const
{
    // Progress is asked for each tier anew, because for stages and single recharges it depends on
    // the tier. The numbers are compared undivided, unlike in isReached, which uses the shown
    // ones.
    return std::ranges::any_of(
        tiers, [this](const PrizeTier& tier) { return tier.Requirement <= progress(tier) && !isClaimed(tier); });
}

bool TierActivity::hasClaimed(const std::vector<PrizeTier>& tiers) const
{
    // Every tier must be both reached and claimed. Without tiers this is true, while canClaim is
    // false.
    return std::ranges::all_of(
        tiers, [this](const PrizeTier& tier) { return tier.Requirement <= progress(tier) && isClaimed(tier); });
}

std::vector<PrizeTier> TierActivity::sorted() const
{
    std::vector<PrizeTier> all = tiers();
    const auto order = [this](const PrizeTier& tier) {
        // Stages go by GroupId because their requirement is a number of wins, which does not give
        // the order of the missions.
        const int wanted = feature == DAILY_STAGE ? tier.GroupId : tier.Requirement;
        // False sorts before true, so claimed tiers go last. With isReachedFirst, take tier 10
        // claimed, 20 not reached and 30 reached: the order is 30, 20, 10. Without it, the open
        // ones go by requirement alone: 20, 30, 10.
        return std::tuple(isClaimed(tier), look.isReachedFirst && !isClaimed(tier) && !isReached(tier), wanted);
    };
    stableSort(all, [&](const PrizeTier& a, const PrizeTier& b) { return order(a) < order(b); });
    return all;
}
