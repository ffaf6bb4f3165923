#include "game/events/ui_cumulative_recharge_panel.h"

#include "engine/render/texture.h"
#include "engine/text/format.h"
#include "engine/ui/image.h"
#include "engine/ui/scroll_view.h"
#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/events/event_time.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/scroll_rect_extensions.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

DESCRIBE(UICumulativeRechargeSlot) {}
DESCRIBE(UICumulativeRechargePanel)
{
    FIELDS(m_PanelType, m_Title, m_EventImage, m_SlotList, m_ScrollGrid);
    OPTIONAL_FIELDS(m_CashText, m_ShopButton, m_DrawEggBtn, m_BuyEnergyBtn, m_GoMissionBtn);
    OPERATIONS(SetupPage, OnBuyEnergyPressed);
}

using enum EventCenterPanelType;

// ---- a tier

static std::string stageOf(int group)
{
    const auto& missions = state().DailyStageData->MissionDatas;
    const auto mission = std::ranges::find(missions, group, &DailyStageMissionData::GroupId);
    int wins = 0;
    std::string name;
    if (mission != missions.end()) DailyStageData::CanRewardMission(&*mission, wins, name);
    return name;
}

void UICumulativeRechargeSlot::SetupSlot(const TierActivity& activity, const PrizeTier& tier)
{
    m_Activity = &activity;
    m_Tier = tier;
    const int wanted = activity.shownRequirement(tier), reached = activity.shownProgress(tier);
    const bool isCapped = activity.page != DailyCompleteMissionPanel;
    const int shown = isCapped ? std::min(wanted, reached) : reached;
    std::string progress = activity.hasCount ? format("({0}/{1})", shown, wanted) : "";
    if (activity.page == DailyCompleteMissionPanel) progress = stageOf(tier.GroupId) + "  " + progress;
    ShowTitle(activity.title(wanted), progress);
    ShowPrizes(tier.ResourceDatas);
    ShowState(activity.isReached(tier), (account().*activity.isRewarded)(tier.GroupId),
              activity.hasCount ? format("<color=red>{0}</color>/{1}", shown, wanted) : say(UIText::NOT_REACHED));
}

// Without a server the tier is only noted.
void UICumulativeRechargeSlot::OnGetBtnPress()
{
    if (!m_Activity || (account().*m_Activity->isRewarded)(m_Tier.GroupId)) return;
    if (!GameConfig::EnableOnlineMode) return markClaimed(m_Activity->feature, m_Tier.GroupId);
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

void UICumulativeRechargePanel::ReloadDisplay()
{
    const TierActivity* kind = TierActivity::of(m_PanelType);
    const TimedActivity* activity = kind ? kind->activity() : nullptr;
    m_IsOpen = activity && isEventOpen(activity->StartTime, activity->EndTime);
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
        const TierActivity* kind = TierActivity::of(m_PanelType);
        const TimedActivity* activity = kind ? kind->activity() : nullptr;
        if (activity && isEventOpen(activity->StartTime, activity->EndTime) != m_IsOpen) ReloadDisplay();
    }
}

void UICumulativeRechargePanel::OnBuyEnergyPressed() { popups().PopupPiboExchangeEnergy(); }
