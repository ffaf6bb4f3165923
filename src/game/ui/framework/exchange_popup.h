#pragma once
#include "game/ui/framework/fading_popup.h"

class SoundSource;
class UILabel;
class UISlider;

// Changes some of what the player has into something else. He says how much with two buttons or a slider.
class ExchangePopup : public FadingPopup {
public:
    void OnPlusBtnPress() { Choose(m_CurrentExchangeValue + 1); }
    void OnMinusBtnPress() { Choose(m_CurrentExchangeValue - 1); }
    void OnExchangeSilderValueChange(double value);
    virtual void OnConfirmExchange() = 0;

protected:
    void Offer(int most, int least = 0);  // what is there; it begins with one, and the slider ends at the least
    virtual void UpdateCurrExhange() = 0; // shows what is chosen, and what comes of it

    int m_CurrentExchangeValue = 0; // is chosen
    Ref<SoundSource> m_SuccessChangeSound;

private:
    void Choose(int count);

    Ref<UISlider> m_ExchangeBar;
    Ref<UILabel> m_MaxExchange;
    int m_MaxExchangeValue = 0, m_LeastExchangeValue = 0;

    DESCRIBED(ExchangePopup, FadingPopup)
};
