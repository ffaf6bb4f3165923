/*
 * Decides whether a fight of the special event can start, and offers one energy for Pibo coins
 * when there is none. `check` answers at once, while a purchase goes on after it has returned
 * false; its success is reported only through `bought`.
 */
#include "game/team/event_energy.h"

#include "game/account/inventory_net.h"
#include "game/core/config/game_config.h"
#include "game/net/commands/payment_commands.h"
#include "game/net/http_command_executer.h"
#include "game/net/refusal.h"
#include "game/ui/framework/popup_panel.h"
#include "texts/PopupText.h"

// Depends on how many were exchanged today, so it can differ after each purchase.
int EventEnergy::price() { return GameConfig::GetEventEnergyCost(today().ExchangeEventEnergyCount); }

bool EventEnergy::check(Callback<> bought)
{
    if (player().DisplayEventEnergy() >= 1) return true;
    if (player().Pibocoin < price()) {
        popups().ConfirmNotEnoughPibo(say(PopupText::PIBO_SHORT_FOR_ENERGY));
        return false;
    }
    if (!GameConfig::EnableOnlineMode) return true;
    popups().ConfirmOk(say(PopupText::REFILL_PLAYS, price(), 1), [bought] {
        const auto buy = std::make_shared<CmdExchangePibo>();
        buy->Data().RequestType = ExchangePiboData::ExchangeType::EVENT_ENERGY;
        buy->Data().ExchangeCount = 1;
        HttpCommandExecuter::ExcuteCmd(
            buy, [bought] { bought(); }, tellRefusal);
    });
    return false;
}
