#include "game/shop/ui_pibo_exchange_popup.h"

#include "engine/audio/sound_source.h"
#include "engine/ui/label.h"
#include "engine/ui/slider.h"
#include "game/account/inventory_net.h"
#include "game/core/config/game_config.h"
#include "game/net/commands/payment_commands.h"
#include "game/net/refusal.h"
#include "game/net/sending.h"
#include "game/ui/framework/exchange_info.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/widgets/parts.h"
#include "texts/PopupText.h"

#include <algorithm>

DESCRIBE(UIPiboExchangePopUp)
{
    FIELDS(m_ExchangeBar, m_MinExchange, m_MaxExchange, m_CurrExchangeDiamond, m_CurrExchangePibo, m_SuccessChangeSound);
    OPERATIONS(OnPlusBtnPress, OnMinusBtnPress, OnExchangeSilderValueChange, OnConfirmExchange);
}

static NetPlayerInfo& player() { return InventoryNet::I()->playerInfo; }

bool UIPiboExchangePopUp::CanDisplay(const PopupInfo& popupInfo) const { return dynamic_cast<const GoldExchangeInfo*>(&popupInfo); }

void UIPiboExchangePopUp::Display(const PopupInfo& popupInfo)
{
    if (!CanDisplay(popupInfo)) return;
    SetupPanel();
    FadeInPanel();
}

// ---- choosing

void UIPiboExchangePopUp::SetupPanel()
{
    m_MaxExchangeValue = player().Goldcoin;
    m_CurrentExchangeValue = std::min(1, m_MaxExchangeValue);
    m_ExchangeBar->setValueQuietly(0);
    write(m_MinExchange, m_CurrentExchangeValue);
    write(m_MaxExchange, m_MaxExchangeValue);
    UpdateCurrExhange();
}

void UIPiboExchangePopUp::UpdateCurrExhange()
{
    write(m_CurrExchangeDiamond, m_CurrentExchangeValue);
    write(m_CurrExchangePibo, m_CurrentExchangeValue);
}

void UIPiboExchangePopUp::Choose(int coins)
{
    m_CurrentExchangeValue = std::clamp(coins, std::min(1, m_MaxExchangeValue), m_MaxExchangeValue);
    m_ExchangeBar->setValueQuietly(m_MaxExchangeValue ? double(m_CurrentExchangeValue) / m_MaxExchangeValue : 0);
    UpdateCurrExhange();
}

void UIPiboExchangePopUp::OnExchangeSilderValueChange(double value)
{
    m_CurrentExchangeValue = int(value * m_MaxExchangeValue);
    UpdateCurrExhange();
}

// ---- exchanging. It stays open for another one.

void UIPiboExchangePopUp::OnConfirmExchange()
{
    if (IsClosing()) return;
    if (player().Goldcoin < std::max(1, m_CurrentExchangeValue)) {
        PopupPanel::Instance()->ConfirmShop(say(PopupText::GOLD_SHORT), {this, [this] { Hide(); }});
        return;
    }
    if (m_CurrentExchangeValue > 0) start(Exchange());
}

Task UIPiboExchangePopUp::Exchange()
{
    const int coins = m_CurrentExchangeValue;
    if (GameConfig::EnableOnlineMode) {
        Sending<CmdExchangePibo> exchange;
        exchange->RequestType = ExchangePiboData::ExchangeType::Goldcoin;
        exchange->ExchangeCount = coins;
        co_await exchange.send();
        if (exchange.failed()) co_return tellRefusal(exchange.code());
        PopupPanel::Instance()->ConfirmBuyResources(exchange.result().Resources);
    } else {
        player().Pibocoin += coins;
        player().Goldcoin -= coins;
        player().infoUpdated();
    }
    m_SuccessChangeSound->play();
    SetupPanel();
}
