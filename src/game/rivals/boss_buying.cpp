/*
 * Sells boss energy for Pibo coins and checks whether a full power strike can be paid.
 * offerBossEnergy checks the coins, asks the player, and only after his consent sends the command
 * that purchaseOf builds. Neither function takes coins from the player itself.
 */
#include "game/rivals/boss_buying.h"

#include "game/account/inventory_net.h"
#include "game/core/config/game_config.h"
#include "game/net/commands/boss_commands.h"
#include "game/net/commands/payment_commands.h"
#include "game/net/http_command_executer.h"
#include "game/net/refusal.h"
#include "game/ui/framework/popup_panel.h"
#include "texts/PopupText.h"

// The cross-server boss has a command of its own, while the other two share the exchange and
// differ in its type. FACTION_WAR is the remaining case, so a new kind would be bought as faction
// war energy until it gets its own branch.
static std::shared_ptr<IHttpCommandBase> purchaseOf(BossPurchase kind)
{
    using Type = ExchangePiboData::ExchangeType;
    if (kind == BossPurchase::CROSS_BOSS) return std::make_shared<CmdRechargeXServerBossEnergy>();
    const auto exchange = std::make_shared<CmdExchangePibo>();
    exchange->Data().RequestType = kind == BossPurchase::WORLD_BOSS ? Type::WORLDBOSS_ENERGY : Type::FACTIONWAR_ENERGY;
    exchange->Data().ExchangeCount = 1;
    return exchange;
}

void offerBossEnergy(Component& screen, BossPurchase kind, Callback<> bought, Callback<> alone)
{
    constexpr int PRICE = GameConfig::PIBO_TO_WORLDBOSS_ENERGY_COST; // the same for all bosses
    if (player().Pibocoin < PRICE) {
        popups().ConfirmNotEnoughPibo(say(PopupText::PIBO_SHORT_FOR_ENERGY));
        return;
    }
    // This comes after the coin check, so a player who is short of coins is told so even where
    // nothing is offered.
    if (!GameConfig::EnableOnlineMode && !alone) return;
    popups().ConfirmOk(say(PopupText::ONE_MORE_ENERGY, PRICE),
                       {&screen, [kind, bought, alone] {
                            HttpCommandExecuter::ExcuteCmd(purchaseOf(kind), bought, tellRefusal, alone);
                        }});
}

bool canPayFullPower()
{
    constexpr int PRICE = GameConfig::SERVER_BOSS_FULL_POWER_COST;
    if (player().Pibocoin >= PRICE) return true;
    popups().ConfirmNotEnoughPibo(say(PopupText::PIBO_SHORT_FOR_FULL_POWER));
    return false;
}
