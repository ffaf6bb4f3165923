/*
 * Declares the dialog that trades gold for Pibo coins: Display prepares it through SetupPanel,
 * OnConfirmExchange starts Exchange, and UpdateCurrExhange writes the chosen amount to both
 * currency labels.
 */
#pragma once
#include "game/ui/framework/exchange_popup.h"
#include "game/ui/framework/one_press.h"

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
