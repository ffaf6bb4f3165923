#pragma once
#include "game/account/inventory_net.h"
#include "game/net/http_command_executer.h"
#include "game/net/refusal.h"
#include "game/ui/framework/popup_panel.h"
#include "texts/PopupText.h"

// Offers to refill the day's plays for Pibo coins. `plays` is the counter and `full` its value after a refill, both for
// games without a server. `refilled` runs after the purchase.
template<class Command>
void offerRefill(Component& screen, int price, int NetDailyStatusInfo::*plays, int full, Callback<> refilled = {})
{
    const auto refill = [price, plays, full, refilled] {
        if (today().*plays >= 1) { // a new day has begun since he was asked
            popups().Confirm(say(PopupText::PLAYS_STILL_LEFT));
            return;
        }
        if (player().Pibocoin < price) {
            popups().ConfirmNotEnoughPibo(say(PopupText::PIBO_SHORT));
            return;
        }
        HttpCommandExecuter::ExcuteCmd(std::make_shared<Command>(), refilled, tellRefusal, [plays, full, refilled] {
            today().*plays = full;
            refilled();
        });
    };
    popups().ConfirmOk(say(PopupText::REFILL_PLAYS, price, full), {&screen, refill});
}
