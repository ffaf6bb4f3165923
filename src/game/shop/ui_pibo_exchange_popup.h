#pragma once
#include "game/ui/framework/fading_popup.h"

class SoundSource;
class UILabel;
class UISlider;

// Gold coins become Pibo coins, one for one.
class UIPiboExchangePopUp : public FadingPopup {
public:
    bool CanDisplay(const PopupInfo& popupInfo) const override;
    void Display(const PopupInfo& popupInfo) override;

    void OnPlusBtnPress() { Choose(m_CurrentExchangeValue + 1); }
    void OnMinusBtnPress() { Choose(m_CurrentExchangeValue - 1); }
    void OnExchangeSilderValueChange(double value);
    void OnConfirmExchange();

private:
    void SetupPanel();
    void Choose(int coins);
    void UpdateCurrExhange();
    Task Exchange();

    Ref<UISlider> m_ExchangeBar;
    Ref<UILabel> m_MinExchange, m_MaxExchange, m_CurrExchangeDiamond, m_CurrExchangePibo;
    Ref<SoundSource> m_SuccessChangeSound;
    int m_MaxExchangeValue = 0;     // coins that are there
    int m_CurrentExchangeValue = 0; // and chosen

    DESCRIBED(UIPiboExchangePopUp, FadingPopup)
};
