/*
 * Builds the panel of a special event: its text, picture and dates, the energy with a countdown to
 * the next point, and the ways to fight or see the prizes. SetupPanel draws it all when the panel
 * is enabled, when the followed account data change, and after an automatic fight; in between,
 * CountDown renews just the energy once a second. The buttons that lead to a fight must pass
 * isOpen and then EventEnergy::check.
 */
#include "engine/object/component.h"
#include "engine/text/format.h"
#include "engine/ui/image.h"
#include "game/account/events/activity_records.h"
#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/server_clock.h"
#include "game/core/config/game_config.h"
#include "game/net/commands/event_battle_commands.h"
#include "game/net/commands/ranking_commands.h"
#include "game/net/sending.h"
#include "game/prizes/event_time.h"
#include "game/story/ui_event_bf_reward_panel.h"
#include "game/team/event_energy.h"
#include "game/team/ui_event_bf_tarvex_panel.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/parts.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

// The front of a special event: the same stage again and again, for as much damage as possible. Each fight takes a
// point of energy, which comes back by itself every two hours.
class UIEventBattleFrontPanel : public Component {
public:
    void OnStartBtnPress();
    void OnAddCountBtnPress();
    void OnAutoPlayBtnPress();
    void OnOpenTotalHitPtRewardBtnPress() { ShowRewards(false); }
    void OnOpenTopHitPtRewardBtnPress() { ShowRewards(true); }
    void OnOpenRankingPanelBtnPress() { UIMiddlePanel::Instance()->ShowRankingPanel(RankingType::SpecialEventRank); }
    void OnEventInfoBtnPress() { popups().Confirm(say(UIText::EVENT_FRONT_RULES), {}, false, 24, TextAlignment::Left); }

protected:
    void created() override { follow(this, &UIEventBattleFrontPanel::SetupPanel, account().playerInfo, today()); }
    void enabled() override
    {
        SetupPanel();
        start(CountDown());
    }

private:
    void SetupPanel();
    void ShowDates(const SpecialEventStageData& event);
    void UpdateEnergy();
    Task CountDown();
    bool isOpen() const; // else the player has been told
    Task AutoPlay();
    void ShowRewards(bool isMax);

    Ref<UIPicture> m_EventImage;
    Ref<UILabel> m_EventDesc, m_EventDate, m_EventCount, m_EventMaxCount, m_RefreshTime;
    Ref<UIEventBFRewardPanel> m_RewardPanel;

    DESCRIBED(UIEventBattleFrontPanel, Component)
};
DESCRIBE(UIEventBattleFrontPanel)
{
    FIELDS(m_EventImage, m_EventDesc, m_EventDate, m_EventCount, m_EventMaxCount, m_RefreshTime, m_RewardPanel);
    OPERATIONS(OnStartBtnPress, OnAddCountBtnPress, OnAutoPlayBtnPress, OnOpenTotalHitPtRewardBtnPress,
               OnOpenTopHitPtRewardBtnPress, OnOpenRankingPanelBtnPress, OnEventInfoBtnPress);
}

// ---- what is shown

void UIEventBattleFrontPanel::SetupPanel()
{
    UpdateEnergy();
    const auto event = state().SpecialEventStageData;
    UIMiddlePanel::ShowPanelTitle(true, event ? event->Name : "");
    // Without an event the title is empty and the energy is up to date, but the text, picture and
    // date stay as they were.
    if (!event) return;
    write(m_EventDesc, event->DescText);
    m_EventImage->setTexture(event->m_DescTexture);
    if (!event->StartTime.empty()) ShowDates(*event);
}

void UIEventBattleFrontPanel::ShowDates(const SpecialEventStageData& event)
{
    const auto start = readServerDate(event.StartTime), end = readServerDate(event.EndTime);
    // The start counts as inside the event and the end as outside it. If either date is missing,
    // the event does not count as running.
    const bool isOn = start && end && *start <= serverTime() && *end > serverTime();
    write(m_EventDate, isOn ? eventSpanText(event.StartTime, event.EndTime) : say(PopupText::EVENT_OVER));
}

void UIEventBattleFrontPanel::UpdateEnergy()
{
    const NetPlayerInfo& player = account().playerInfo;
    const int energy = player.DisplayEventEnergy();
    write(m_EventCount, energy);
    write(m_EventMaxCount, "/" + std::to_string(player.MaxEventEnergy));
    // The stored time belongs to the stored energy, while the displayed energy may already include
    // points gained since. Each of these moves the next one by two hours: with 3 stored and 5
    // displayed it comes 2 + 2 * 2 = 6 hours after the stored time.
    const Date next = player.dtLastRecoverEventEnergyTime + Span::ofHours(2 + 2 * (energy - player.EventEnergy));
    const Span left = next - serverTime();
    // At full energy nothing is on its way, and a time already past would give a negative span, so
    // the label is hidden in both cases.
    const bool isComing = energy < player.MaxEventEnergy && left > Span();
    show(m_RefreshTime, isComing);
    if (isComing) write(m_RefreshTime, format("{0:D2}:{1:D2}:{2:D2}", left.hours(), left.minutes(), left.seconds()));
}

Task UIEventBattleFrontPanel::CountDown()
{
    for (;;) {
        co_await seconds(1);
        UpdateEnergy();
    }
}

void UIEventBattleFrontPanel::ShowRewards(bool isMax)
{
    m_RewardPanel->object().getAbove<UIPopupFadePanel>()->FadeInPanel();
    m_RewardPanel->SetupPanel(isMax);
}

// ---- going

bool UIEventBattleFrontPanel::isOpen() const
{
    const auto event = state().SpecialEventStageData;
    // With no event data the window counts as open and the player is let through.
    const WindowState window = event ? event->isEventOpen(serverTime()) : WINDOW_OPEN;
    if (window == WINDOW_OPEN) return true;
    popups().Confirm(say(window == WINDOW_AHEAD ? PopupText::EVENT_NOT_STARTED : PopupText::EVENT_OVER));
    return false;
}

void UIEventBattleFrontPanel::OnStartBtnPress()
{
    if (isOpen() && EventEnergy::check()) UIEventBFTarvexPanel::Open(EventBfTarvexPanelType::EventBf);
}

void UIEventBattleFrontPanel::OnAddCountBtnPress()
{
    if (isOpen() && EventEnergy::check() && account().playerInfo.DisplayEventEnergy() >= 1)
        popups().Confirm(say(PopupText::PLAYS_STILL_LEFT));
}

void UIEventBattleFrontPanel::OnAutoPlayBtnPress()
{
    constexpr int VIP = GameConfig::SPECIAL_EVENT_AUTO_PLAY_VIP_LEVEL;
    if (account().playerInfo.VipLevel < VIP) {
        popups().ConfirmVIP(say(PopupText::VIP_NEEDED, VIP));
        return;
    }
    if (!isOpen()) return;
    // An automatic fight needs a best damage above zero. This test is skipped without event data,
    // and it comes before the energy check, so the player is stopped by one of the two at most.
    if (state().SpecialEventStageData && account().GetSpecialEventMaxDamage() <= 0)
        popups().Confirm(say(PopupText::FULL_POWER_NEEDS_SCORE));
    else if (EventEnergy::check())
        start(AutoPlay());
}

Task UIEventBattleFrontPanel::AutoPlay()
{
    Sending<CmdStartSpecialEventStageBattleAuto> fight;
    // Waits for the server's answer. A refusal ends the task with no score shown and no redraw;
    // else the panel is drawn again to show the energy after the fight.
    co_await fight.send();
    if (fight.refused()) co_return;
    popups().Confirm(say(PopupText::AUTO_BATTLE_SCORE, fight.result().ScoreGain));
    SetupPanel();
}
