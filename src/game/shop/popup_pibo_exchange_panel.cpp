#include "engine/math/random.h"
#include "engine/ui/label.h"
#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/account/pibo_exchange.h"
#include "game/core/config/game_config.h"
#include "game/net/commands/payment_commands.h"
#include "game/net/sending.h"
#include "game/tables/gift_info.h"
#include "game/tables/static_res_manager.h"
#include "game/ui/framework/fading_popup.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/popup_requests.h"
#include "game/ui/widgets/parts.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

// Changes Pibo coins into cash, energy or loudhailers. Cash and energy have a daily limit.
class PopupPiboExchangePanel : public FadingPopup {
public:
    static constexpr int PIBO_TO_SPEAKER_MAX_COUNT = 10, MOST_SPEAKERS = 999;

    bool CanDisplay(const PopupInfo& popupInfo) const override;
    void Display(const PopupInfo& popupInfo) override;
    void ConfirmExchange(bool toMaxCount); // once, or as often as one may

protected:
    void created() override;

private:
    using Kind = PopupPiboExchangeInfo::ExchangeType;

    bool ShowOffer(); // false when there is none today
    void ShowNumbers();
    void ShowCash(int left, int limit);
    void ShowEnergy(int left, int limit);
    void ShowSpeakers();
    int CashTimes(bool toMaxCount) const;
    int SpeakerTimes(bool toMaxCount) const;
    Task Exchange(Kind kind, int times);
    void ExchangeOffline(Kind kind, int times, int price);

    PopupPiboExchangeInfo m_ExchangePopupInfo;
    Ref<SceneObject> m_CashGroup, m_EnergGroup, m_SpeakerGroup;
    Ref<UILabel> m_CashDetailText, m_GainValue, m_BuyAllText, m_BuyAllCostText, m_CashCostText;
    Ref<UILabel> m_EnergyDetailText, m_EnergyPiboCostText;
    Ref<UILabel> m_AllSpeakersText, m_AllSpeakersCostText;

    DESCRIBED(PopupPiboExchangePanel, FadingPopup)
};

DESCRIBE(PopupPiboExchangePanel)
{
    FIELDS(m_CashGroup, m_EnergGroup, m_SpeakerGroup, m_CashDetailText, m_GainValue, m_BuyAllText, m_BuyAllCostText,
           m_CashCostText, m_EnergyDetailText, m_EnergyPiboCostText, m_AllSpeakersText, m_AllSpeakersCostText);
    OPERATIONS(ConfirmExchange);
}

static int speakers() { return account().GetItemQty(GameConfig::WORLD_SPEAKER_ITEMID); }
static const VIPInfo* rights() { return StaticResManager::GetInfoByID<VIPInfo>(player().VipLevel); }

static int energyPrice()
{
    return PiboExchange::energyPrice(rights()->piboToEnergyDailyLimit - today().ExchangeEnergyRemainCount);
}

// ---- the offer

bool PopupPiboExchangePanel::CanDisplay(const PopupInfo& popupInfo) const
{
    return dynamic_cast<const PopupPiboExchangeInfo*>(&popupInfo);
}

void PopupPiboExchangePanel::Display(const PopupInfo& popupInfo)
{
    if (!CanDisplay(popupInfo) || !rights()) return;
    m_ExchangePopupInfo = static_cast<const PopupPiboExchangeInfo&>(popupInfo);
    if (!ShowOffer()) return;
    const Kind kind = m_ExchangePopupInfo.m_ExchangeType;
    show(m_CashGroup, kind == Kind::PIBO_TO_CASH);
    show(m_EnergGroup, kind == Kind::PIBO_TO_ENERGY);
    show(m_SpeakerGroup, kind == Kind::PIBO_TO_SPEAKER);
    FadeInPanel();
}

// At 03:00 all exchanges are back, and energy costs less again.
void PopupPiboExchangePanel::created()
{
    FadingPopup::created();
    follow(this, &PopupPiboExchangePanel::ShowNumbers, today());
}

void PopupPiboExchangePanel::ShowNumbers()
{
    if (!IsDisplay() || IsClosing() || !rights()) return;
    ShowCash(today().ExchangeCashRemainCount, rights()->piboToCashDailyLimit);
    ShowEnergy(today().ExchangeEnergyRemainCount, rights()->piboToEnergyDailyLimit);
}

bool PopupPiboExchangePanel::ShowOffer()
{
    const int cash = today().ExchangeCashRemainCount, energy = today().ExchangeEnergyRemainCount;
    switch (m_ExchangePopupInfo.m_ExchangeType) {
    case Kind::PIBO_TO_CASH:
        if (cash > 0)
            ShowCash(cash, rights()->piboToCashDailyLimit);
        else
            popups().ConfirmVIP(say(PopupText::NO_CASH_EXCHANGES_LEFT));
        return cash > 0;
    case Kind::PIBO_TO_ENERGY:
        if (energy > 0)
            ShowEnergy(energy, rights()->piboToEnergyDailyLimit);
        else
            popups().ConfirmVIP(say(PopupText::NO_ENERGY_REFILLS_LEFT));
        return energy > 0;
    case Kind::PIBO_TO_SPEAKER:
        if (speakers() < MOST_SPEAKERS)
            ShowSpeakers();
        else
            popups().Confirm(say(PopupText::LOUDHAILERS_FULL));
        return speakers() < MOST_SPEAKERS;
    }
    return false;
}

void PopupPiboExchangePanel::ShowCash(int left, int limit)
{
    write(m_CashDetailText, say(UIText::CASH_EXCHANGES_LEFT, left, limit));
    write(m_GainValue, PiboExchange::CASH);
    const int times = CashTimes(true);
    write(m_BuyAllText, say(UIText::EXCHANGE_TIMES, times));
    write(m_BuyAllCostText, times * PiboExchange::CASH_PRICE);
    write(m_CashCostText, PiboExchange::CASH_PRICE);
}

void PopupPiboExchangePanel::ShowEnergy(int left, int limit)
{
    write(m_EnergyDetailText, say(UIText::ENERGY_REFILLS_LEFT, left, limit));
    write(m_EnergyPiboCostText, energyPrice());
}

void PopupPiboExchangePanel::ShowSpeakers()
{
    const int paid = SpeakerTimes(true), times = paid < 1 ? PIBO_TO_SPEAKER_MAX_COUNT : paid;
    write(m_AllSpeakersText, say(UIText::EXCHANGE_TIMES, times));
    write(m_AllSpeakersCostText, times * PiboExchange::SPEAKER_PRICE);
}

// ---- exchanging

int PopupPiboExchangePanel::CashTimes(bool toMaxCount) const
{
    if (!toMaxCount) return 1;
    const int left = today().ExchangeCashRemainCount,
              paid = std::min(left, player().Pibocoin / PiboExchange::CASH_PRICE);
    return std::min(paid < 1 ? left : paid, PiboExchange::MOST_CASH);
}

int PopupPiboExchangePanel::SpeakerTimes(bool toMaxCount) const
{
    if (!toMaxCount) return 1;
    return std::min(
        {PIBO_TO_SPEAKER_MAX_COUNT, player().Pibocoin / PiboExchange::SPEAKER_PRICE, MOST_SPEAKERS - speakers()});
}

void PopupPiboExchangePanel::ConfirmExchange(bool toMaxCount)
{
    if (IsClosing() || !rights()) return;
    const Kind kind = m_ExchangePopupInfo.m_ExchangeType;
    int times = 1, price = 0;
    switch (kind) {
    case Kind::PIBO_TO_CASH: times = CashTimes(toMaxCount), price = times * PiboExchange::CASH_PRICE; break;
    case Kind::PIBO_TO_ENERGY: price = energyPrice(); break;
    case Kind::PIBO_TO_SPEAKER: times = SpeakerTimes(toMaxCount), price = times * PiboExchange::SPEAKER_PRICE; break;
    }
    if (times < 1 || player().Pibocoin < price)
        popups().ConfirmNotEnoughPibo(say(PopupText::PIBO_SHORT),
                                      {this, [this] { Hide(); }}); // when the player goes to the shop for more
    else if (GameConfig::EnableOnlineMode)
        start(Exchange(kind, times));
    else
        ExchangeOffline(kind, times, price);
}

Task PopupPiboExchangePanel::Exchange(Kind kind, int times)
{
    using enum ExchangePiboData::ExchangeType;
    Sending<CmdExchangePibo> exchange;
    exchange->RequestType = kind == Kind::PIBO_TO_CASH ? CASH : kind == Kind::PIBO_TO_ENERGY ? ENERGY : SPEAKER;
    exchange->ExchangeCount = kind == Kind::PIBO_TO_ENERGY ? 0 : times;
    co_await exchange.send();
    if (exchange.refused()) co_return;
    Hide();
    popups().ConfirmBuyResources(exchange.result().Resources, m_ExchangePopupInfo.m_FinishHandler, true, true, true,
                                 kind != Kind::PIBO_TO_SPEAKER);
}

void PopupPiboExchangePanel::ExchangeOffline(Kind kind, int times, int price)
{
    Hide();
    player().Pibocoin -= price;
    if (kind == Kind::PIBO_TO_ENERGY) {
        player().Energy += PiboExchange::ENERGY;
        --today().ExchangeEnergyRemainCount;
        player().infoUpdated();
        popups().Confirm(say(UIText::DONE_YOURS), m_ExchangePopupInfo.m_FinishHandler, true);
        return;
    }
    std::vector<ResourceData> gains;
    if (kind == Kind::PIBO_TO_SPEAKER)
        gains.push_back(ResourceData::of(ResourceDataEnum::ITEM, GameConfig::WORLD_SPEAKER_ITEMID, times));
    else
        for (int i = 0; i < times; ++i)
            gains.push_back(ResourceData::of(ResourceDataEnum::CASH, 0, PiboExchange::cashOf(chance().whole(0, 100))));
    if (kind == Kind::PIBO_TO_CASH) today().ExchangeCashRemainCount -= times;
    for (const ResourceData& gain : gains) account().UpdateInventoryByResourceData(gain);
    player().infoUpdated();
    popups().ConfirmBuyResources(gains, m_ExchangePopupInfo.m_FinishHandler, true, true, true,
                                 kind == Kind::PIBO_TO_CASH);
}
