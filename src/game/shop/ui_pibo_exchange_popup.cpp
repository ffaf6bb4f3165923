/*
 * Trades gold coins for the same number of Pibo coins in a dialog. Display accepts only a
 * GoldExchangeInfo and sets the offer up from the current balance; OnConfirmExchange checks the
 * chosen amount and starts Exchange, which sends it and then sets the offer up again. The amount
 * is shared through m_CurrentExchangeValue.
 */
#include "engine/audio/sound_source.h"
#include "engine/ui/label.h"
#include "game/account/inventory_net.h"
#include "game/net/commands/payment_commands.h"
#include "game/net/sending.h"
#include "game/ui/framework/exchange_popup.h"
#include "game/ui/framework/one_press.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/popup_requests.h"
#include "game/ui/widgets/parts.h"
#include "texts/PopupText.h"

#include <algorithm>

// Gold coins become Pibo coins, one for one.
class UIPiboExchangePopUp : public ExchangePopup {
public:
    bool CanDisplay(const PopupInfo& popupInfo) const override;
    void Display(const PopupInfo& popupInfo) override;

    void OnConfirmExchange() override;

private:
    void SetupPanel();
    void UpdateCurrExhange() override;
    Task Exchange();

    OnePress m_Press;
    Ref<UILabel> m_MinExchange, m_CurrExchangeDiamond, m_CurrExchangePibo;

    DESCRIBED(UIPiboExchangePopUp, ExchangePopup)
};

DESCRIBE(UIPiboExchangePopUp) { FIELDS(m_MinExchange, m_CurrExchangeDiamond, m_CurrExchangePibo); }

bool UIPiboExchangePopUp::CanDisplay(const PopupInfo& popupInfo) const
{
    return dynamic_cast<const GoldExchangeInfo*>(&popupInfo);
}

void UIPiboExchangePopUp::Display(const PopupInfo& popupInfo)
{
    if (!CanDisplay(popupInfo)) return;
    SetupPanel();
    FadeInPanel();
}

void UIPiboExchangePopUp::SetupPanel()
{
    Offer(player().Goldcoin, 1);
    // Written after Offer, so that the label follows the new offer and not the previous one.
    write(m_MinExchange, m_CurrentExchangeValue);
}

void UIPiboExchangePopUp::UpdateCurrExhange()
{
    write(m_CurrExchangeDiamond, m_CurrentExchangeValue);
    write(m_CurrExchangePibo, m_CurrentExchangeValue);
}

// ---- exchanging. It stays open for another one.

void UIPiboExchangePopUp::OnConfirmExchange()
{
    if (IsClosing() || m_Press.isSame()) return;
    // The amount counts as at least 1 here. With 0 coins and amount 0, 0 < 1 leads to the shop;
    // with 5 coins and amount 0 the check passes, and the test below stops the empty exchange.
    if (player().Goldcoin < std::max(1, m_CurrentExchangeValue)) {
        popups().ConfirmShop(say(PopupText::GOLD_SHORT), {this, [this] { Hide(); }});
        return;
    }
    if (m_CurrentExchangeValue > 0) start(Exchange());
}

Task UIPiboExchangePopUp::Exchange()
{
    // Kept in a local, because the chosen amount can change while the command is under way.
    // Request and bookkeeping must use the same number: 30 coins mean 30 more Pibo and 30 less
    // gold.
    const int coins = m_CurrentExchangeValue;
    Sending<CmdExchangePibo> exchange{
        {.RequestType = ExchangePiboData::ExchangeType::Goldcoin, .ExchangeCount = coins}};
    co_await exchange.send([&] {
        player().Pibocoin += coins;
        player().Goldcoin -= coins;
        player().infoUpdated();
    });
    if (exchange.refused()) co_return;
    if (!exchange.result().Resources.empty()) popups().ConfirmBuyResources(exchange.result().Resources);
    m_SuccessChangeSound->play();
    // The gold balance has changed, so the offer is built anew from what is left.
    SetupPanel();
}
