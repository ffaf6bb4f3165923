#pragma once
#include "game/account/inventory_net.h"
#include "game/net/http_command_executer.h"
#include "game/net/refusal.h"
#include "game/ui/framework/popup_panel.h"
#include "texts/PopupText.h"

// More plays of today for Pibo coins: asks, pays, and tells the screen. A game without a server has them at once.
//
//     offerRefill<CmdPvpRechargeCount>(*this, price, &NetDailyStatusInfo::PvpBattleRemainCount, 5, {this,
//     &X::Refresh});
template<class Command>
void offerRefill(Component& screen, int price, int NetDailyStatusInfo::*plays, int full, Callback<> refilled = {})
{
    const auto refill = [price, plays, full, refilled] {
        if (player().Pibocoin < price) {
            popups().ConfirmNotEnoughPibo(say(PopupText::PIBO_SHORT));
            return;
        }
        HttpCommandExecuter::ExcuteCmd(std::make_shared<Command>(), refilled, tellRefusal, [plays, full, refilled] {
            today().*plays = full;
            refilled();
        });
    };
    popups().ConfirmOk(say(PopupText::REFILL_PLAYS, price), {&screen, refill});
}
