#pragma once
#include "game/ui/framework/exchange_info.h"
#include "game/ui/framework/fading_popup.h"

class UILabel;

// Changes Pibo coins into cash, energy or loudhailers, so and so often a day.
class PopupPiboExchangePanel : public FadingPopup {
public:
    static constexpr int PIBO_TO_CASH_COST = 20, PIBO_CASH_BASE = 20000, PIBO_TO_CASH_MAX_COUNT = 10;
    static constexpr int PIBO_TO_SPEAKER_COST = 50, PIBO_TO_SPEAKER_MAX_COUNT = 10, MOST_SPEAKERS = 999;

    bool CanDisplay(const PopupInfo& popupInfo) const override;
    void Display(const PopupInfo& popupInfo) override;
    void ConfirmExchange(bool toMaxCount); // once, or as often as one may

private:
    using Kind = PopupPiboExchangeInfo::ExchangeType;

    bool ShowOffer(); // false when there is none today
    void ShowCash(int left, int limit);
    void ShowEnergy(int left, int limit);
    int CashTimes(bool toMaxCount) const;
    int SpeakerTimes(bool toMaxCount) const;
    Task Exchange(Kind kind, int times);
    void ExchangeOffline(Kind kind, int times, int price);

    PopupPiboExchangeInfo m_ExchangePopupInfo;
    Ref<SceneObject> m_CashGroup, m_EnergGroup, m_SpeakerGroup;
    Ref<UILabel> m_CashDetailText, m_GainValue, m_BuyAllText, m_BuyAllCostText, m_CashCostText;
    Ref<UILabel> m_EnergyDetailText, m_EnergyPiboCostText;

    DESCRIBED(PopupPiboExchangePanel, FadingPopup)
};
