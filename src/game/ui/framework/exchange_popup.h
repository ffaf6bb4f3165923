#pragma once
#include "game/ui/framework/fading_popup.h"

class SoundSource;
class UILabel;
class UISlider;

// Exchanges something that the player has for something else. He sets the amount with two buttons or a slider.
class ExchangePopup : public FadingPopup {
public:
    void OnPlusBtnPress() { Choose(m_CurrentExchangeValue + 1); }
    void OnMinusBtnPress() { Choose(m_CurrentExchangeValue - 1); }
    void OnExchangeSilderValueChange(double value);
    virtual void OnConfirmExchange() = 0;

protected:
    // Sets the range and begins with 1. The buttons go no lower than that, the slider down to `least`.
    void Offer(int most, int least = 0);
    virtual void UpdateCurrExhange() = 0; // shows the chosen amount and what the player gets for it

    int m_CurrentExchangeValue = 0; // the chosen amount
    Ref<SoundSource> m_SuccessChangeSound;

private:
    void Choose(int count);

    Ref<UISlider> m_ExchangeBar;
    Ref<UILabel> m_MaxExchange;
    int m_MaxExchangeValue = 0, m_LeastExchangeValue = 0;

    DESCRIBED(ExchangePopup, FadingPopup)
};
