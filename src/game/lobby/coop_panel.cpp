/*
 * Runs the panel for the shared event battle: its connection step, the countdown to today's window
 * and the sale of further plays. SetupSeasonTime judges the window and UpdateSeasonTime redraws
 * the clock, and they pass control to each other as the window changes. A purchase goes from
 * BuyPlayCount through a question to Buy and SendPurchase, which can lead back to Buy after a
 * failure.
 */
#include "game/lobby/coop_panel.h"

#include "engine/object/scene_object.h"
#include "engine/ui/button.h"
#include "game/account/battles/boss_event_data.h"
#include "game/account/inventory_net.h"
#include "game/account/server_clock.h"
#include "game/lobby/room_entry.h"
#include "game/lobby/ui_capture_screen_panel.h"
#include "game/net/commands/payment_commands.h"
#include "game/net/sending.h"
#include "game/story/chapter_picture.h"
#include "game/tables/stages/battle_kind.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "game/ui/widgets/parts.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

ENUM_NAMES(CoopPanel::CONNECT_STEP, IDLE, CONNECT_TO_SERVER, CONNECT_TO_SERVER_ACK, TOKEN_CHECKING, TOKEN_CHECKING_ACK,
           MATCH_MAKING_JOIN, MATCH_MAKING_JOIN_ACK, MATCH_MAKING_WAIT, MATCH_MAKING_WAIT_ACK, MATCH_MAKING_SYNC,
           MATCH_MAKING_SYNC_ACK, JOINING_ROOM, LAUNCHING_GAME, CONNECTION_CANCEL, CONNECTION_ERROR)

DESCRIBE(CoopPanel)
{
    FIELDS(m_Place, m_BuyCountBtn, m_EventDate, m_EventCount, m_CaptureScreenPanel);
    OPERATIONS(BuyPlayCount, OnInfoBtnPress);
}

void CoopPanel::enabled()
{
    constexpr int FIRST_LANTERN = 8;
    m_Place->ShowChapter(FIRST_LANTERN, false);
}

// ---- the way into the fight

void CoopPanel::paused(bool)
{
    // The argument is ignored, so pausing and resuming act alike. The test rests on the order of
    // the steps: a new one that should be cancelled must lie within this range. IDLE is left
    // alone, and so is LAUNCHING_GAME, which keeps a pause from cancelling a battle that is
    // already loading.
    if (m_ConnectStep >= CONNECT_TO_SERVER && m_ConnectStep <= JOINING_ROOM) m_ConnectStep = CONNECTION_CANCEL;
}

void CoopPanel::ShowNotConnected() { popups().Confirm(say(UIText::COOP_NOT_CONNECTED, nameOf(m_ConnectStep))); }

// The room has started: everybody sees the others, and the battle loads.
void CoopPanel::Launch()
{
    m_ConnectStep = LAUNCHING_GAME;
    RoomEntry::prepareBattle();
    object().getAbove<UIFadePanel>()->object().setOn(false);
    popups().GetConfirmPanel()->Hide(); // the battle starts even while a notice is open
    popups().HideBlockInput();
    popups().PopupBlockInput(false);
    m_CaptureScreenPanel->object().setOn(true);
    m_CaptureScreenPanel->SetupPanel();
}

// ---- today

void CoopPanel::ShowPlayCount()
{
    const int left = today().CoopPlayRemainCount;
    m_BuyCountBtn->object().setOn(true);
    m_BuyCountBtn->setInteractable(left < COOP_PLAYS_A_DAY);
    write(m_EventCount,
          format(left > 0 ? "<color=green>{0}</color>/{1}" : "<color=red>{0}</color>/{1}", left, COOP_PLAYS_A_DAY));
}

void CoopPanel::SetupSeasonTime()
{
    // Drops a tick that is still pending. Without this, each further call would leave one more
    // chain of ticks running beside the first.
    cancelCalls(&CoopPanel::UpdateSeasonTime);
    const CoopBattleEventData* event = RoomEntry::event();
    if (!event) return write(m_EventDate, say(PopupText::COOP_NO_EVENT));
    const WindowState window = event->isEventOpen(serverTime());
    if (window == WINDOW_OPEN) return UpdateSeasonTime();
    if (window == WINDOW_OVER) {
        write(m_EventDate, say(PopupText::COOP_OVER_TODAY));
        // While both times lie in the past, UpdateSeasonTime comes straight back here, so the two
        // repeat this check once a second.
        return callLater(&CoopPanel::UpdateSeasonTime, 1); // until the servers have told of the next day
    }
    const Date start = dateOrPast(event->TodayStartTime);
    write(m_EventDate, say(UIText::STARTS_FROM, start.month(), start.day(), start.hour(), start.minute()));
}

void CoopPanel::UpdateSeasonTime()
{
    const CoopBattleEventData* event = RoomEntry::event();
    const Date now = serverTime();
    const Date start = event ? dateOrPast(event->TodayStartTime) : Date();
    const Date end = event ? dateOrPast(event->TodayEndTime) : Date();
    // Beyond this line the time left can't be negative: either the start is still to come, or it
    // has passed and the end has not.
    if (start < now && end < now) return SetupSeasonTime();
    const bool isToCome = start >= now;
    // With a window from 12:00 to 14:00, 11:58:30 gives 00:01:30 until the start, and 13:00 gives
    // 01:00:00 until the end.
    const Span left = (isToCome ? start : end) - now;
    const std::string& what = say(isToCome ? UIText::STARTS_IN : UIText::ENDS);
    write(m_EventDate, format("{0:D2}:{1:D2}:{2:D2}{3}", left.hours(), left.minutes(), left.seconds(), what));
    callLater(&CoopPanel::UpdateSeasonTime, 1);
}

void CoopPanel::OnInfoBtnPress()
{
    const StageInfo* stage = RoomEntry::stage();
    // Without a stage the rules still open, with the goal of the endless kind.
    const StageType type = stage ? stage->stageType : StageType::NetworkInfiniteStage;
    popups().Confirm(say(UIText::COOP_RULES) + say(kindOf(type).goal), {}, false, 24, TextAlignment::Left);
}

// ---- plays

bool CoopPanel::RefusesByTime()
{
    // No event counts as one that is over, so the player gets a notice and the purchase stops.
    const WindowState window = RoomEntry::event() ? RoomEntry::event()->isEventOpen(serverTime()) : WINDOW_OVER;
    if (window == WINDOW_OPEN) return false;
    popups().Confirm(say(window == WINDOW_AHEAD ? PopupText::EVENT_NOT_STARTED : PopupText::EVENT_OVER));
    return true;
}

// Worked out afresh on each call, because the price depends on how often plays were bought today.
int CoopPanel::PlayPrice() { return coopPlayPrice(today().CoopPlayRechargeCount); }

bool CoopPanel::RefusesByPrice()
{
    // Having exactly the price is enough: 100 against a price of 100 passes.
    const bool isShort = player().Pibocoin < PlayPrice();
    if (isShort) popups().ConfirmNotEnoughPibo(say(PopupText::PIBO_SHORT_FOR_ENERGY));
    return isShort;
}

void CoopPanel::BuyPlayCount()
{
    // The checks stop at the first refusal, so at most one notice appears. A full count of plays
    // ends the call without any.
    if (RefusesByTime() || RefusesByPrice() || today().CoopPlayRemainCount >= COOP_PLAYS_A_DAY) return;
    popups().Confirm(say(PopupText::COOP_PRICE, PlayPrice()),
                     {this, [this] {
                          if (today().CoopPlayRemainCount >= COOP_PLAYS_A_DAY) // a new day has begun since he was asked
                              popups().Confirm(say(PopupText::PLAYS_STILL_LEFT));
                          else
                              Buy({this, &CoopPanel::OnPlaysBought});
                      }});
}

void CoopPanel::Buy(Callback<> bought) { start(SendPurchase(std::move(bought))); }

// The callback is taken by value, so it lives on in the coroutine while the request is under way.
// The retry question holds its own copy, since this task has ended by the time the player answers.
Task CoopPanel::SendPurchase(Callback<> bought)
{
    Sending<CmdExchangePibo> purchase{
        {.RequestType = ExchangePiboData::ExchangeType::COOP_PLAY_COUNT, .ExchangeCount = 1}};
    co_await purchase.send();
    // The callback runs only on success. A failure with a code offers another try through Buy; one
    // with code 0 ends here without a notice.
    if (!purchase.failed())
        bought();
    else if (purchase.code())
        popups().ConfirmOk(say(PopupText::REQUEST_FAILED), {this, [this, bought] { Buy(bought); }});
}
