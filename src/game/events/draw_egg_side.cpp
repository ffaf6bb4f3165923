/*
 * Shows and sells one kind of egg, for cash or for Pibo coins; m_IsPibo picks the counter, the
 * clock, the ticket and the purse. ShowFaces works out the present offer from the server clock,
 * the free draws left and the tickets held, and keeps it in m_Face. A press on the button for one
 * egg compares m_Face with a fresh result before Draw checks the purse and hands the request to
 * the DrawEggPanel above.
 */
#include "game/events/draw_egg_side.h"

#include "game/account/events/eggs.h"
#include "game/account/inventory_net.h"
#include "game/account/server_clock.h"
#include "game/core/config/game_config.h"
#include "game/events/draw_egg_panel.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/widgets/parts.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

DESCRIBE(DrawEggSide)
{
    FIELDS(m_IsPibo, m_BigBtn, m_SubPanel, m_FreeBtn, m_PriceBtn, m_TicketIcon, m_PriceTen, m_TicketObj_Ten,
           m_RedPoint_Ten, m_FreeText1, m_Hints1, m_Hints2, m_PriceTag, m_FreeDrawCount, m_FreeTime1, m_TicketText,
           m_TicketText_Ten, m_PriceText, m_PriceText_Ten, m_PriceText_BigBtn);
    OPERATIONS(OnOpenSubBtnPress, OnCloseSubBtnPress, OnDrawOneBtn, OnDrawTenBtn);
}

static int freeDrawsLeft(bool isPibo)
{
    return isPibo ? today().DrawEggPibocoinRemainCount : today().DrawEggCashRemainCount;
}
// Zero or less means that the next free draw is due.
static Span untilFree(bool isPibo)
{
    return (isPibo ? today().GetNextFreePibocoinDrawEggTime() : today().GetNextFreeCashDrawEggTime()) - serverTime();
}

int DrawEggSide::tickets() const
{
    return account().GetItemQty(m_IsPibo ? GameConfig::PiboCoinTicket_ItemID : GameConfig::GCoinTicket_ItemID);
}

DrawEggSide::Face DrawEggSide::face() const
{
    // Both must hold: the wait is over and a free draw remains. With the wait over but none left,
    // a single ticket gives TICKET, and no ticket gives PRICE.
    if (untilFree(m_IsPibo) <= Span() && freeDrawsLeft(m_IsPibo) >= 1) return Face::FREE;
    return tickets() >= 1 ? Face::TICKET : Face::PRICE;
}

void DrawEggSide::ShowFaces()
{
    const Span wait = untilFree(m_IsPibo);
    const int limit = m_IsPibo ? Eggs::FREE_FOR_PIBO : Eggs::FREE_FOR_CASH;
    // The countdown has precedence, so the number of free draws left appears only once the wait is
    // over.
    const std::string count = wait > Span() ? say(UIText::FREE_EGG_IN, wait.hours(), wait.minutes(), wait.seconds())
                                            : say(UIText::FREE_EGGS_LEFT, freeDrawsLeft(m_IsPibo), limit);
    write(m_FreeDrawCount, count);
    write(m_FreeTime1, count);

    m_Face = face();
    m_FreeBtn->setOn(m_Face == Face::FREE);
    m_TicketIcon->setOn(m_Face == Face::TICKET);
    m_PriceBtn->setOn(m_Face == Face::PRICE);
    for (const Ref<SceneObject>& hint : {m_Hints1, m_Hints2}) hint->setOn(m_Face != Face::PRICE);
    m_FreeText1->setOn(m_Face == Face::FREE);
    m_PriceTag->setOn(m_Face != Face::FREE);

    const std::string held = "X" + std::to_string(tickets());
    write(m_TicketText, held);
    write(m_TicketText_Ten, held);
    // Tickets pay for all ten eggs or for none: with 9 tickets the button shows the price, and
    // OnDrawTenBtn asks for the full price.
    const bool hasTen = tickets() >= 10;
    m_PriceTen->setOn(!hasTen);
    m_TicketObj_Ten->setOn(hasTen);
    m_RedPoint_Ten->setOn(hasTen);
    write(m_PriceText, Eggs::priceOf(m_IsPibo, 1));
    write(m_PriceText_BigBtn, Eggs::priceOf(m_IsPibo, 1));
    write(m_PriceText_Ten, Eggs::priceOf(m_IsPibo, 10));
}

void DrawEggSide::Unfold(bool isOpen)
{
    m_BigBtn->setOn(!isOpen);
    m_SubPanel->setOn(isOpen);
}

// If the offer has changed since the button was drawn, the press only updates the button.
void DrawEggSide::OnDrawOneBtn()
{
    // This keeps a press from using something other than what the player saw. If the button shows
    // TICKET and the countdown has ended since, face() gives FREE: the ticket is kept, and the
    // next press draws for free.
    if (m_Face != face()) return ShowFaces();
    Draw(1, m_Face == Face::FREE, m_Face == Face::TICKET);
}

void DrawEggSide::OnDrawTenBtn() { Draw(10, false, tickets() >= 10); }

void DrawEggSide::Draw(int count, bool isFree, bool isTicket)
{
    auto* screen = object().getAbove<DrawEggPanel>();
    // A press during a draw is dropped, so it neither starts a second one nor opens a popup about
    // money.
    if (screen->IsBusy()) return;
    const int money = m_IsPibo ? player().Pibocoin : player().Cash;
    // The purse matters only when neither a free draw nor tickets pay. Exactly the price is
    // enough; with less, the popup replaces the request.
    if (!isFree && !isTicket && money < Eggs::priceOf(m_IsPibo, count)) {
        m_IsPibo ? popups().ConfirmNotEnoughPibo(say(PopupText::PIBO_SHORT))
                 : popups().ConfirmNotEnoughCash(say(PopupText::CASH_SHORT));
        return;
    }
    DrawEggData draw;
    draw.DrawType = m_IsPibo ? "pibocoin" : "cash";
    draw.IsFreeDraw = isFree;
    draw.IsTicketDraw = isTicket;
    draw.DrawCount = count;
    screen->Draw(draw);
}
