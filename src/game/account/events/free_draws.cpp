/*
 * Turns today's remaining counts and the last draw into the time when a free egg is due; with none
 * left that is the next reset.
 */
#include "game/account/events/free_draws.h"

#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/server_clock.h"

static Date nextReset() { return serverTime() + state().NextResetTimeSpan; }

Date GetNextFreeCashDrawEggTime()
{
    constexpr int FREE_A_DAY = 5;
    const int left = today().DrawEggCashRemainCount;
    if (left < 1) return nextReset();
    const std::optional<Date> last = readServerDate(today().LastDrawEggCashTime);
    // With all five left or no readable last draw there is no wait. Otherwise, with 3 left and a
    // draw at 12:00, the answer is 12:10.
    if (left >= FREE_A_DAY || !last) return last.value_or(serverTime());
    return *last + Span::ofMinutes(10);
}

Date GetNextFreePibocoinDrawEggTime() { return today().DrawEggPibocoinRemainCount < 1 ? nextReset() : serverTime(); }
