/*
 * Shows the dates, picture and ticket count of a prize page and runs its light. RunLight chains
 * three loops of SelectLightLoopAnim with growing pauses; each step calls the page's own LightUp
 * and plays the tick.
 */
#include "game/events/prize_game.h"

#include "engine/audio/sound_source.h"
#include "engine/render/texture.h"
#include "engine/ui/image.h"
#include "game/account/inventory_net.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/record_heads.h"

DESCRIBE(PrizeGame)
{
    FIELDS(m_EventTime, m_EventImage, m_Sounds, m_TickSound);
    OPTIONAL_FIELDS(m_TicketCount, m_TicketIcon);
}

void PrizeGame::ShowEvent(const std::string& time, const Ref<Texture>& picture)
{
    write(m_EventTime, time);
    m_EventImage->setTexture(picture);
    show(m_EventImage, bool(picture));
}

void PrizeGame::ShowTicket(int itemId, bool isKnown)
{
    // The count below is written even when the icon is hidden.
    if (isKnown) showPicture(*m_TicketIcon, headOf(ResourceDataEnum::ITEM, itemId));
    show(m_TicketIcon, isKnown);
    write(m_TicketCount, account().GetItemQty(itemId));
}

void PrizeGame::Tick() { m_Sounds->playOnce(m_TickSound); }

Task PrizeGame::SelectLightLoopAnim(double pause, int places, int steps)
{
    for (int step = 0; step <= steps; ++step) {
        LightUp(step % places);
        Tick();
        co_await seconds(pause);
    }
}

Task PrizeGame::RunLight(int places, int target)
{
    if (places < 1) co_return;
    co_await SelectLightLoopAnim(0.05, places, 3 * places);
    co_await SelectLightLoopAnim(0.15, places, 2 * places);
    // The last loop includes its final step, so it ends on the target: with 8 places and target 3
    // it runs to step 11, and 11 % 8 is 3. The target must lie between 0 and places - 1.
    co_await SelectLightLoopAnim(0.25, places, places + target);
}
