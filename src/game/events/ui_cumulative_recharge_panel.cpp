/*
 * Draws the tiers of whichever activity the panel type selects, and claims a tier's prizes when
 * its row is pressed. SetupPage stores the type and picks the button, then ReloadDisplay looks up
 * the TierActivity, writes the texts and hands the sorted tiers to the slots. A slot remembers its
 * activity and tier, so that a press can mark the claim offline or choose the right command
 * online. Account changes and a one-second watch lead back to ReloadDisplay; m_IsOpen holds the
 * state that was last drawn, and the watch compares against it.
 */
#include "game/events/ui_cumulative_recharge_panel.h"

#include "engine/render/texture.h"
#include "engine/text/format.h"
#include "engine/ui/image.h"
#include "engine/ui/scroll_view.h"
#include "game/account/alone.h"
#include "game/account/events/activity_records.h"
#include "game/account/events/event_records.h"
#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/net/commands/activity_reward_commands.h"
#include "game/prizes/event_time.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/scroll_rect_extensions.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

DESCRIBE(UICumulativeRechargeSlot) {}
DESCRIBE(UICumulativeRechargePanel)
{
    FIELDS(m_PanelType, m_Title, m_EventImage, m_OnRecharge, m_OnSpend, m_SlotList, m_ScrollGrid);
    OPTIONAL_FIELDS(m_CashText, m_ShopButton, m_DrawEggBtn, m_BuyEnergyBtn, m_GoMissionBtn, m_Name, m_Msg, m_SoFar);
    OPERATIONS(SetupPage, OnShopPressed, OnBuyEnergyPressed);
}

using enum EventCenterPanelType;
using enum Feature;

// ---- a tier

void UICumulativeRechargeSlot::SetupSlot(const TierActivity& activity, const PrizeTier& tier)
{
    // Only the address is kept, so the activity must outlive the row. The tier is copied, because
    // the list it comes from need not last beyond the filling.
    m_Activity = &activity;
    m_Tier = tier;
    const int wanted = activity.shownRequirement(tier), reached = activity.shownProgress(tier);
    const bool isStage = activity.feature == Feature::DAILY_STAGE;
    // Progress is capped at the requirement: with 100 wanted and 250 reached the row shows
    // (100/100). Daily stages are not capped, so 5 wins where 3 are wanted show as (5/3).
    const int shown = isStage ? reached : std::min(wanted, reached);
    std::string progress = activity.look.hasCount ? format("({0}/{1})", shown, wanted) : "";
    if (isStage) progress = state().DailyStageData->winsIn(tier.GroupId).stage + "  " + progress;
    ShowTitle(activity.goal(wanted), progress);
    ShowPrizes(tier.ResourceDatas);
    ShowState(activity.isReached(tier), activity.isClaimed(tier),
              activity.look.hasCount ? format("<color=red>{0}</color>/{1}", shown, wanted) : say(UIText::NOT_REACHED));
}

// Without a server the claim is recorded, but nothing is paid.
void UICumulativeRechargeSlot::OnGetBtnPress()
{
    // The pointer is null until SetupSlot has run. A tier that is already claimed ignores the
    // press.
    if (!m_Activity || m_Activity->isClaimed(m_Tier)) return;
    if (!GameConfig::EnableOnlineMode) return Alone::MarkClaimed(m_Activity->feature, m_Tier.GroupId);
    const TierActivityData* activity = m_Activity->data();
    // The row may have been drawn before the event ended, so the end time is tested again at the
    // press.
    if (activity && isEventOpen("", activity->EndTime))
        Ask(m_Tier.GroupId);
    else
        popups().Confirm(say(PopupText::EVENT_OVER));
}

// Older events have commands of their own.
void UICumulativeRechargeSlot::Ask(int key)
{
    // The ids below are read from the account state at the press, not stored in the row. The
    // tier's GroupId arrives as key and goes out under the name each command uses, such as
    // LoginDay or ContinueDays.
    const RuntimeDataManager& now = state();
    switch (m_Activity->feature) {
    case DAILY_PAYMENT: return Claim(Sending<CmdActivityRewardDailyPayment>{{.GroupId = key}});
    case DAILY_PIBOCOIN_USAGE: return Claim(Sending<CmdActivityRewardDailyPibocoinUsage>{{.GroupId = key}});
    case ACCUMULATE_PAYMENT: return Claim(Sending<CmdActivityRewardAccumulatePayment>{{.GroupId = key}});
    case ACCUMULATE_PIBOCOIN_USAGE: return Claim(Sending<CmdActivityRewardAccumulatePibocoinUsage>{{.GroupId = key}});
    case ACCUMULATE_LOGIN: return Claim(Sending<CmdActivityRewardAccumulateLogin>{{.LoginDay = key}});
    case DAY_SINGLE_RECHARGE:
        return Claim(Sending<CmdActivityRewardDaySingleRecharge>{
            {.DaySingleRechargeId = now.DaySingleRechargeData->DaySingleRechargeId, .GroupId = key}});
    case DAY_CONTINUE_RECHARGE:
        return Claim(Sending<CmdActivityRewardDayContinueRecharge>{
            {.DayContinueRechargeId = now.DayContinueRechargeData->DayContinueRechargeId, .ContinueDays = key}});
    case ENERGY_PURCHASE:
        return Claim(Sending<CmdActivityRewardEnergyPurchase>{
            {.EnergyPurchaseId = now.EnergyPurchaseData->EnergyPurchaseId, .GroupId = key}});
    case DAILY_STAGE:
        return Claim(
            Sending<CmdActivityRewardDailyStage>{{.DailyStageId = now.DailyStageData->DailyStageId, .GroupId = key}});
    case ACT_PIBOCOIN_DRAW_EGG:
        return Claim(Sending<CmdActivityRewardActPibocoinDrawEgg>{
            {.ActPibocoinDrawEggId = now.ActPibocoinDrawEggData->ActPibocoinDrawEggId, .GroupId = key}});
    case DAILY_CASH_USAGE:
        return Claim(Sending<CmdActivityRewardDailyCashUsage>{
            {.DailyCashUsageId = now.DailyCashUsageData->DailyCashUsageId, .GroupId = key}});
    // A feature without a case above is claimed by its section and group, so it needs a case only
    // if it has its own command.
    default: return Claim(Sending<CmdActivityRewardTier>{{.Section = m_Activity->section, .GroupId = key}});
    }
}

// ---- the page

void UICumulativeRechargePanel::created()
{
    follow(this, &UICumulativeRechargePanel::ReloadDisplay, account().recordSimpleGroup, today(), account().statusInfo);
}

void UICumulativeRechargePanel::enabled()
{
    // The first drawing must come before the watch starts, since that compares with the m_IsOpen
    // set here.
    SetupPage(int(m_PanelType));
    start(WatchTheEnd());
}

// Bound by name: the event centre sends it with the type right after it switches the page on.
void UICumulativeRechargePanel::SetupPage(int type)
{
    m_PanelType = EventCenterPanelType(type);
    const TierActivity* kind = tierActivityOf(m_PanelType);
    // A type without a TierActivity counts as NOWHERE, which hides all four buttons below.
    const auto way = kind ? kind->look.way : TierLook::NOWHERE;
    show(m_ShopButton, way == TierLook::TO_RECHARGE || way == TierLook::TO_GOODS);
    show(m_BuyEnergyBtn, way == TierLook::TO_ENERGY);
    show(m_DrawEggBtn, way == TierLook::TO_EGGS);
    show(m_GoMissionBtn, way == TierLook::TO_STAGES);
    show(m_CashText, m_PanelType == UseCashPanel);
    ReloadDisplay();
    // Scrolling is done here and not in ReloadDisplay, so an account change leaves the player's
    // place in the list alone.
    ScrollRectExtensions::ScrollToTop(*m_ScrollGrid);
}

bool UICumulativeRechargePanel::IsOpen() const
{
    const TierActivity* kind = tierActivityOf(m_PanelType);
    const TierActivityData* activity = kind ? kind->data() : nullptr;
    // A layout with m_Name leaves out the start time, which is how its tiers can appear before the
    // event begins.
    return activity && isEventOpen(m_Name ? "" : activity->StartTime, activity->EndTime);
}

void UICumulativeRechargePanel::ReloadDisplay()
{
    const TierActivity* kind = tierActivityOf(m_PanelType);
    const TierActivityData* activity = kind ? kind->data() : nullptr;
    // True implies that kind and activity are both non-null; the lines below dereference them on
    // the strength of this flag alone.
    m_IsOpen = IsOpen();
    write(m_Name, m_IsOpen ? activity->Title : eventTimeText("", activity ? activity->EndTime : ""));
    write(m_Msg, m_IsOpen ? activity->Msg : "");
    // The progress so far belongs to no single row, so a default tier is passed.
    write(m_SoFar, m_IsOpen ? kind->goal(kind->shownProgress({})) : "---");
    write(m_Title, activity ? eventTimeText(activity->StartTime, activity->EndTime) : say(PopupText::EVENT_NOT_OPEN));
    m_EventImage->setTexture(activity ? activity->Image : nullptr);
    show(m_EventImage, activity && activity->Image);
    write(m_CashText, say(UIText::CASH_SPENT_TODAY, today().CashUsageCount));
    // Filling from this empty list is what clears the rows when the event is closed.
    const std::vector<PrizeTier> none;
    m_SlotList->Fill<UICumulativeRechargeSlot>(
        m_IsOpen ? kind->sorted() : none,
        [=](UICumulativeRechargeSlot& row, const PrizeTier& tier) { row.SetupSlot(*kind, tier); });
}

Task UICumulativeRechargePanel::WatchTheEnd()
{
    for (;; co_await realSeconds(1)) {
        // Refills only when the state flips, not every second: ReloadDisplay stores the new state,
        // so the next pass finds them equal.
        if (IsOpen() != m_IsOpen) ReloadDisplay();
    }
}

void UICumulativeRechargePanel::OnShopPressed()
{
    const TierActivity* kind = tierActivityOf(m_PanelType);
    // One button serves two ways: TO_GOODS raises m_OnSpend, and everything else raises
    // m_OnRecharge.
    return kind && kind->look.way == TierLook::TO_GOODS ? m_OnSpend() : m_OnRecharge();
}

void UICumulativeRechargePanel::OnBuyEnergyPressed() { popups().PopupPiboExchangeEnergy(); }
