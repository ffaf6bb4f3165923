/*
 * Shows the clock of a guild event and the two buttons that buy the bonus for double points.
 * GuildBonusButtons keeps the current offer: Show stores it, Hide clears it, and Tick redraws the
 * clock each second from its end time. isPayable only checks and explains; it takes no payment.
 */
#include "game/guild/guild_bonus.h"

#include "engine/text/format.h"
#include "game/account/guild/guild_records.h"
#include "game/account/inventory_net.h"
#include "game/core/config/game_config.h"
#include "game/core/text/spans.h"
#include "game/net/guild_manager.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/widgets/parts.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

DESCRIBE(GuildEventClock) { FIELDS(m_EveneStartTitle, m_EventEndTitle, m_EventEndTime); }
DESCRIBE(GuildBonusButtons) { FIELDS(m_DoubleBtn_Res, m_DoubleBtn_Pibo, m_DoubleBtnCost, m_DoubleCost_Pibo); }

void GuildEventClock::Show(const std::string& startTime, const std::string& endTime)
{
    const WindowState state = guildEventState(startTime, endTime, serverTime());
    const Date start = dateOrPast(startTime);
    show(m_EveneStartTitle, state == WINDOW_AHEAD);
    show(m_EventEndTitle, state != WINDOW_AHEAD);
    // An open event shows the time left, one still ahead its starting date, and in any other state
    // the text says that it is over.
    write(m_EventEndTime, state == WINDOW_OPEN ? spanText(dateOrPast(endTime) - serverTime())
                          : state == WINDOW_AHEAD
                              ? say(UIText::GUILD_EVENT_START, start.month(), start.day(), start.hour(), start.minute())
                              : say(PopupText::EVENT_OVER));
}

// ---- the bonus

bool GuildBonusButtons::isRunning() const { return dateOrPast(m_Offer.end) > serverTime(); }

void GuildBonusButtons::enabled() { start(Tick()); }

Task GuildBonusButtons::Tick()
{
    while (true) {
        // Draws before it waits, so the clock is right as soon as the component is enabled.
        ShowClock();
        co_await realSeconds(1);
    }
}

void GuildBonusButtons::Hide()
{
    m_Offer = {};
    show(m_DoubleBtn_Res, false);
    show(m_DoubleBtn_Pibo, false);
}

void GuildBonusButtons::Show(const Offer& offer)
{
    m_Offer = offer;
    show(m_DoubleBtn_Res, true);
    ShowClock();
}

void GuildBonusButtons::ShowClock()
{
    // The first button also marks whether there is an offer. Without this test the next tick after
    // Hide would bring the Pibo button back.
    if (!m_DoubleBtn_Res->isOn()) return;
    const Span left = dateOrPast(m_Offer.end) - serverTime();
    // While the bonus runs, the second button is hidden and the label of the first turns from a
    // price into a countdown: 1 hour, 2 minutes and 5 seconds read 01:02:05.
    show(m_DoubleBtn_Pibo, !isRunning());
    write(m_DoubleBtnCost, isRunning() ? format("{0:D2}:{1:D2}:{2:D2}", left.hours(), left.minutes(), left.seconds())
                                       : format("{0}{1}", m_Offer.stores, say(UIText::GUILD_STORES)));
    write(m_DoubleCost_Pibo, m_Offer.coins);
}

bool GuildBonusButtons::isPayable(bool usePibocoin, int rank) const
{
    const auto guild = GuildManager::I()->MyGuild();
    // Higher numbers mean higher ranks, and the officers' rank itself is enough.
    if (rank < GameConfig::GUILD_OFFICER_RANK) {
        popups().Confirm(say(PopupText::GUILD_OFFICERS_ONLY));
        return false;
    }
    if (usePibocoin && player().Pibocoin < m_Offer.coins) {
        popups().ConfirmNotEnoughPibo(say(PopupText::PIBO_SHORT));
        return false;
    }
    // Only a known shortage stops the player: when the guild or its overview has not been loaded,
    // this check passes.
    if (!usePibocoin && guild && guild->m_GuildOverview && guild->m_GuildOverview->GuildResource < m_Offer.stores) {
        popups().Confirm(say(PopupText::GUILD_STORES_SHORT));
        return false;
    }
    return true;
}
