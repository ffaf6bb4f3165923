// Whether something can be claimed in the event center. The order matters: some activities decide alone.
#include "game/account/events/activity_records.h"
#include "game/account/events/event_marks.h"
#include "game/account/events/event_records.h"
#include "game/account/events/tier_activity.h"
#include "game/account/runtime_data_manager.h"
#include "game/hub/hub_dots.h"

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

// While red packets run, they decide alone, too.
static std::optional<bool> eventCenterEntries()
{
    for (const auto& entry : state().EventCenterDataList) {
        if (!runs(entry)) continue;
        if (entry->ActivityType == nameOf(EventCenterData::Type::EventRedPack)) return EventMarks::redPacket();
        if (entry->ActivityType == nameOf(EventCenterData::Type::EventPibocoinTreasure) && EventMarks::treasure())
            return true;
    }
    return {};
}

bool HubDots::CheckEventCenterRedPoint()
{
    using namespace EventMarks;
    if (const std::optional<bool> answer = decidingActivity()) return *answer;
    if (Activities()) return true;
    if (const std::optional<bool> answer = eventCenterEntries()) return *answer;
    return permanentLogin() || dailyVipGift() || welcomeBack().any() ||
           std::ranges::any_of(TierActivity::all(), &TierActivity::hasPrize) ||
           std::ranges::any_of(state().ComboGiftDataList, [](const auto& gift) { return gift->CanBuy(); }) ||
           supplyBox() || firstRecharge() || inviteCode();
}
