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
#include "game/prizes/event_time.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/scroll_rect_extensions.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

DESCRIBE(UICumulativeRechargeSlot) {}
DESCRIBE(UICumulativeRechargePanel)
{
    FIELDS(m_PanelType, m_Title, m_EventImage, m_SlotList, m_ScrollGrid);
    OPTIONAL_FIELDS(m_CashText, m_ShopButton, m_DrawEggBtn, m_BuyEnergyBtn, m_GoMissionBtn, m_Name, m_Msg, m_SoFar);
    OPERATIONS(SetupPage, OnBuyEnergyPressed);
}

using enum EventCenterPanelType;

// ---- a tier

void UICumulativeRechargeSlot::SetupSlot(const TierActivity& activity, const PrizeTier& tier)
{
    m_Activity = &activity;
    m_Tier = tier;
    const int wanted = activity.shownRequirement(tier), reached = activity.shownProgress(tier);
    const bool isCapped = activity.page != DailyCompleteMissionPanel;
    const int shown = isCapped ? std::min(wanted, reached) : reached;
    std::string progress = activity.hasCount ? format("({0}/{1})", shown, wanted) : "";
    if (activity.page == DailyCompleteMissionPanel)
        progress = TierActivity::winsIn(tier.GroupId).stage + "  " + progress;
    ShowTitle(activity.title(wanted), progress);
    ShowPrizes(tier.ResourceDatas);
    ShowState(activity.isReached(tier), (account().*activity.isRewarded)(tier.GroupId),
              activity.hasCount ? format("<color=red>{0}</color>/{1}", shown, wanted) : say(UIText::NOT_REACHED));
}

// Without a server the claim is recorded, but nothing is paid.
void UICumulativeRechargeSlot::OnGetBtnPress()
{
    if (!m_Activity || (account().*m_Activity->isRewarded)(m_Tier.GroupId)) return;
    if (!GameConfig::EnableOnlineMode) return Alone::MarkClaimed(m_Activity->feature, m_Tier.GroupId);
    const TimedActivity* activity = m_Activity->activity();
    if (activity && isEventOpen("", activity->EndTime))
        m_Activity->claim(*this, m_Tier.GroupId);
    else
        popups().Confirm(say(PopupText::EVENT_OVER));
}

// ---- the page

void UICumulativeRechargePanel::created()
{
    follow(this, &UICumulativeRechargePanel::ReloadDisplay, account().recordSimpleGroup, today(), account().statusInfo);
}

void UICumulativeRechargePanel::enabled()
{
    SetupPage(int(m_PanelType));
    start(WatchTheEnd());
}

void UICumulativeRechargePanel::SetupPage(int type)
{
    m_PanelType = EventCenterPanelType(type);
    show(m_ShopButton, m_PanelType != CumulativeLoginPanel && m_PanelType != BuyEnergyPanel &&
                           m_PanelType != DailyCompleteMissionPanel && m_PanelType != PiboDrawCountPanel);
    show(m_BuyEnergyBtn, m_PanelType == BuyEnergyPanel);
    show(m_DrawEggBtn, m_PanelType == PiboDrawCountPanel);
    show(m_GoMissionBtn, m_PanelType == DailyCompleteMissionPanel);
    show(m_CashText, m_PanelType == UseCashPanel);
    ReloadDisplay();
    ScrollRectExtensions::ScrollToTop(*m_ScrollGrid);
}

bool UICumulativeRechargePanel::IsOpen() const
{
    const TierActivity* kind = TierActivity::of(m_PanelType);
    const TimedActivity* activity = kind ? kind->activity() : nullptr;
    return activity && isEventOpen(m_Name ? "" : activity->StartTime, activity->EndTime);
}

// The activity's name and the text below it.
static std::pair<std::string, std::string> wordsOf(EventCenterPanelType page)
{
    const auto of = [](const auto& activity) {
        return activity ? std::pair(activity->Title, activity->Msg) : std::pair<std::string, std::string>();
    };
    switch (page) {
    case DailyRechargePanel: return of(state().DailyPaymentData);
    case DailyPiboPanel: return of(state().DailyPibocoinUsageData);
    case CumulativeRechargePanel: return of(state().AccumulatePaymentData);
    case CumulativePiboPanel: return of(state().AccumulatePibocoinUsageData);
    default: return {};
    }
}

void UICumulativeRechargePanel::ReloadDisplay()
{
    const TierActivity* kind = TierActivity::of(m_PanelType);
    const TimedActivity* activity = kind ? kind->activity() : nullptr;
    m_IsOpen = IsOpen();
    const auto [name, line] = wordsOf(m_PanelType);
    write(m_Name, m_IsOpen ? name : eventTimeText("", activity ? activity->EndTime : ""));
    write(m_Msg, m_IsOpen ? line : "");
    write(m_SoFar, m_IsOpen ? kind->title(kind->shownProgress({})) : "---");
    write(m_Title, activity ? eventTimeText(activity->StartTime, activity->EndTime) : say(PopupText::EVENT_NOT_OPEN));
    m_EventImage->setTexture(activity ? activity->Image : nullptr);
    show(m_EventImage, activity && activity->Image);
    write(m_CashText, say(UIText::CASH_SPENT_TODAY, today().CashUsageCount));
    const std::vector<PrizeTier> none;
    m_SlotList->Fill<UICumulativeRechargeSlot>(
        m_IsOpen ? kind->sorted() : none,
        [=](UICumulativeRechargeSlot& row, const PrizeTier& tier) { row.SetupSlot(*kind, tier); });
}

Task UICumulativeRechargePanel::WatchTheEnd()
{
    for (;; co_await realSeconds(1)) {
        if (IsOpen() != m_IsOpen) ReloadDisplay();
    }
}

void UICumulativeRechargePanel::OnBuyEnergyPressed() { popups().PopupPiboExchangeEnergy(); }
