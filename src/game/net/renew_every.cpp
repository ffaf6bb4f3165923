/*
 * Waits before each check, so the first renewal comes after one full interval.
 */
#include "game/net/renew_every.h"

#include "game/net/net_request_manager.h"

Task renewEvery(double seconds, Callback<> renew)
{
    for (;;) {
        co_await realSeconds(seconds);
        if (!NetRequestManager::I()->isWaitingRequest()) renew();
    }
}
