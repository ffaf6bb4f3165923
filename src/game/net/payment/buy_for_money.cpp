/*
 * Starts a purchase through ItemmallPayManager and turns its outcome into what the player sees:
 * the rewards after a success, or a message chosen by reasonFor after a failure.
 */
#include "game/net/payment/buy_for_money.h"

#include "game/core/config/game_config.h"
#include "game/net/payment/itemmall_pay_manager.h"
#include "game/ui/framework/popup_panel.h"
#include "texts/PopupText.h"

static TextName<> reasonFor(const std::string& error)
{
    using Told = ItemmallPayStateListener;
    if (error == Told::ORDER_FAILED) return PopupText::ORDER_FAILED;
    if (error == Told::GUEST_LIMIT) return PopupText::GUEST_PAYMENT_LIMIT;
    if (error != Told::VALIDATE_FAILED) return PopupText::PAYMENT_FAILED; // the store's own words are not for players
    // Only VALIDATE_FAILED gets this far. If both flags are set, EnableAmigo decides.
    if (GameConfig::EnableAmigo) return PopupText::PAYMENT_UNCONFIRMED_CHANNEL;
    return GameConfig::EnableUC ? PopupText::PAYMENT_UNCONFIRMED_OTHER : PopupText::PAYMENT_UNCONFIRMED;
}

void BuyForMoney(const ItemmallData& product, Callback<> bought)
{
    ItemmallPayManager* payments = ItemmallPayManager::Instance();
    if (!payments || payments->IsBuying(product.Id)) return;
    const auto show = [payments, bought = std::move(bought)](const ItemmallPurchaseDetail& detail) {
        bought();
        payments->ShowLater(detail.m_Rewards);
    };
    const auto explain = [](const std::string& error) {
        // Looks the panel up when the failure arrives, which may be long after the call; without a
        // panel no message is shown.
        if (PopupPanel* popups = PopupPanel::Instance()) popups->Confirm(say(reasonFor(error)));
    };
    payments->MsgRequestPurchase(product, {{payments, show}, explain});
}
