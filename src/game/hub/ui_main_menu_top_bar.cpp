/*
 * Writes the player's money and energy into the bar and feeds two tickers with news. The amounts
 * are rewritten whenever the account reports a change, and frame() compares energy besides.
 * HorseLightProcess() fills m_Schedule once and then runs every frame: it asks for news when the
 * pause is over and gives an idle message bar its next text, a scheduled one before one from the
 * ad hoc list. Urgent news take another way, from OnNews() into a bar of their own. When offline,
 * both bars stay hidden.
 */
#include "game/hub/ui_main_menu_top_bar.h"

#include "engine/object/single.h"
#include "engine/text/number.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "engine/ui/rect.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/server_clock.h"
#include "game/account/social/announcement_data.h"
#include "game/core/config/game_config.h"
#include "game/hub/ui_horse_light.h"
#include "game/net/commands/background_commands.h"
#include "game/net/http_command_executer.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/parts.h"
#include "texts/UIText.h"

DESCRIBE(UIMainMenuTopBar)
{
    FIELDS(m_MsgBar, m_UrgentBar, m_MsgBarAnchor, m_MsgGroup, m_MsgGroup_MainPanel, m_GCoinText, m_PiboCoinText,
           m_DiamondText, m_EnergyText, m_MaxEnergyText);
    // May be left unset, which is why AllowChat tests it.
    OPTIONAL_FIELDS(m_ChatBtn);
    OPERATIONS(OnBuyCashPressed, OnBuyPiboPressed, OnBuyEnergyPressed, OnChatRoomBtnPress, DebugBtnPress);
}

UIMainMenuTopBar* UIMainMenuTopBar::Instance() { return Single<UIMainMenuTopBar>::live(); }

void UIMainMenuTopBar::created() { Single<UIMainMenuTopBar>::claim(this); }

void UIMainMenuTopBar::started()
{
    // The event tells only of later changes, so the first amounts are written by hand.
    ForceUIUpdate();
    player().infoUpdated.add(this, &UIMainMenuTopBar::ForceUIUpdate);
    start(HorseLightProcess());
}

void UIMainMenuTopBar::destroyed() { Single<UIMainMenuTopBar>::release(this); }

// ---- money and energy

std::string UIMainMenuTopBar::GetNumberString(int number)
{
    constexpr int MANY = 100000, TEN_THOUSAND = 10000;
    // Up to 99999 the number is written out. From there it is cut to whole units: with a unit of
    // 10000, 123456 becomes 12 and the unit's sign. The unit belongs to the texts, so a language
    // can count in another one; 10000 serves when its text is no number.
    if (number < MANY) return std::to_string(number);
    const int unit = readNumber<int>(say(UIText::CASH_IN_UNIT)).value_or(TEN_THOUSAND);
    return std::to_string(number / unit) + say(UIText::CASH_UNIT);
}

void UIMainMenuTopBar::ForceUIUpdate()
{
    // Remembered for frame(). If it were not set here, frame() would see a difference and rewrite
    // every label each time.
    m_DisplayEnergy = player().DisplayEnergy();
    m_GCoinText->setText(GetNumberString(player().Cash));
    write(m_PiboCoinText, player().Pibocoin);
    write(m_DiamondText, player().Goldcoin);
    write(m_EnergyText, m_DisplayEnergy);
    write(m_MaxEnergyText, player().MaxEnergy);
}

// Energy comes back with time, and the account raises no event for that.
void UIMainMenuTopBar::frame()
{
    if (m_DisplayEnergy != player().DisplayEnergy()) ForceUIUpdate();
}

void UIMainMenuTopBar::OnBuyCashPressed() { popups().PopupPiboExchangeCash(); }
void UIMainMenuTopBar::OnBuyEnergyPressed() { popups().PopupPiboExchangeEnergy(); }
void UIMainMenuTopBar::OnBuyPiboPressed() { popups().PopUpDiamondExchangePibo(); }
void UIMainMenuTopBar::DebugBtnPress() { popups().PopupNotImplemented(); }

void UIMainMenuTopBar::AllowChat(bool isAllowed)
{
    if (m_ChatBtn) m_ChatBtn->setInteractable(isAllowed);
}

void UIMainMenuTopBar::OnChatRoomBtnPress(Ref<UIFadePanel> panel)
{
    UIMiddlePanel::Instance()->ShowPanelWithCleanStack(panel.get());
}

// ---- news

void UIMainMenuTopBar::SetHouseBarPos(bool isMainPanel)
{
    m_MsgBarAnchor->setParent((isMainPanel ? m_MsgGroup_MainPanel : m_MsgGroup).get(), Keep::LOCAL);
    // Puts the bar right on the anchor of its new parent, whatever offset it had under the old
    // one.
    if (UIRect* rect = UIRect::of(*m_MsgBarAnchor)) rect->setAnchoredPosition({0, 0});
}

void UIMainMenuTopBar::MakeSchedule()
{
    const Date now = serverTime();
    for (const AnnouncementData& news : state().AnnouncementDataList) {
        const std::optional<Date> start = readServerDate(news.StartTime);
        // News whose start cannot be read are left out.
        if (!start) continue;
        const bool hasBegun = now > *start;
        // A message that runs once and has begun needs no slot and goes straight to the bar. One
        // that has yet to begin gets a slot that is first due at its start.
        if (hasBegun && news.LoopEveryMinutes <= 0) {
            m_MsgBar->InsertMessage(news.Msg, false);
            continue;
        }
        MsgSlot slot{news.Msg, *start, news.LoopEveryMinutes};
        if (hasBegun) // the longer ago its last regular time, the later it comes
            slot.m_NextShown =
                now + Span::ofMinutes(int(std::fmod((now - *start).totalMinutes(), news.LoopEveryMinutes)));
        m_Schedule.push_back(slot);
    }
}

void UIMainMenuTopBar::AskForNews()
{
    Date& next = state().m_NextGetAnnouncementTime;
    if (serverTime() < next) return;
    // Moved on before the request is sent. AskForNews is called every frame and would otherwise
    // send again while the answer is still on its way.
    next = serverTime() + Span::ofSeconds(300);
    HttpCommandExecuter::ExcuteCmd(std::make_shared<CmdAnnouncement>(), {this, &UIMainMenuTopBar::OnNews});
}

void UIMainMenuTopBar::OnNews()
{
    const std::vector<std::string>& urgent = state().UrgentAnnouncementDataList;
    // Clears what still waits from the last answer, so that a repeated message is not queued
    // twice. An answer without urgent news leaves the waiting ones alone.
    if (!urgent.empty()) m_UrgentBar->CleanPendingMessage();
    for (const std::string& news : urgent) m_UrgentBar->InsertMessage(news, false);
    // Lets the ad hoc list run again from its first entry after each answer.
    m_NextSystemNews = 0;
}

// Shows the message that has been due the longest. Repeated ones skip the times that were missed.
bool UIMainMenuTopBar::ShowScheduled()
{
    const auto next = std::ranges::min_element(m_Schedule, {}, &MsgSlot::m_NextShown);
    // The test for the end covers an empty schedule and must come before the slot is read. A
    // message that the bar does not accept keeps its time and stays due.
    if (next == m_Schedule.end() || next->m_NextShown > serverTime() || !m_MsgBar->PushToDisplayList(next->m_Msg))
        return false;
    if (next->m_TimeDelta <= 0) {
        // The iterator is invalid from here on, so the method has to return at once.
        m_Schedule.erase(next);
        return true;
    }
    const Span step = Span::ofMinutes(next->m_TimeDelta);
    // Whole steps only: due at 12:00, every 10 minutes, and now 12:25 gives 2 missed, so the next
    // time is 12:30. The added step puts it after the present even when now falls exactly on a
    // regular time.
    const int64_t missed = (serverTime() - next->m_NextShown).steps() / step.steps();
    next->m_NextShown = next->m_NextShown + Span((missed + 1) * step.steps());
    return true;
}

Task UIMainMenuTopBar::HorseLightProcess()
{
    show(m_MsgBar, false);
    show(m_UrgentBar, false);
    co_await seconds(3);
    if (!GameConfig::EnableOnlineMode) co_return;
    MakeSchedule();
    while (true) {
        AskForNews();
        if (!m_MsgBar->IsShowingMessage() && !ShowScheduled()) {
            const auto& system = state().AdHocAnnouncementDataList;
            // One entry for each idle moment. The index is tested every time, since a new answer
            // can change the length of the list.
            if (m_NextSystemNews < system.size()) m_MsgBar->PushToDisplayList(system[m_NextSystemNews++].Msg());
        }
        show(m_UrgentBar, m_UrgentBar->IsShowingMessage());
        show(m_MsgBar, m_MsgBar->IsShowingMessage());
        co_await nextFrame();
    }
}
