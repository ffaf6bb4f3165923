/*
 * Keeps the chosen amount, the slider and the shown result in step: buttons move the slider, the
 * slider sets the amount, and both end in UpdateCurrExhange.
 */
#include "game/ui/framework/exchange_popup.h"

#include "engine/audio/sound_source.h"
#include "engine/ui/label.h"
#include "engine/ui/slider.h"
#include "game/ui/widgets/parts.h"

#include <algorithm>

DESCRIBE(ExchangePopup)
{
    FIELDS(m_ExchangeBar, m_MaxExchange, m_SuccessChangeSound);
    OPERATIONS(OnPlusBtnPress, OnMinusBtnPress, OnExchangeSilderValueChange, OnConfirmExchange);
}

void ExchangePopup::Offer(int most, int least)
{
    m_MaxExchangeValue = most;
    // Keeps the lower bound within the range: with nothing to exchange, both are 0.
    m_LeastExchangeValue = std::min(least, most);
    m_CurrentExchangeValue = std::min(1, most);
    m_ExchangeBar->setValueQuietly(0);
    write(m_MaxExchange, most);
    UpdateCurrExhange();
}

void ExchangePopup::Choose(int count)
{
    m_CurrentExchangeValue = std::clamp(count, std::min(1, m_MaxExchangeValue), m_MaxExchangeValue);
    // Quietly, because the slider's handler rounds down: 1 of 49 comes back as slightly less than
    // 1 and would become 0. An empty range must not divide.
    m_ExchangeBar->setValueQuietly(m_MaxExchangeValue ? double(m_CurrentExchangeValue) / m_MaxExchangeValue : 0);
    UpdateCurrExhange();
}

void ExchangePopup::OnExchangeSilderValueChange(double value)
{
    // Rounds down: 0.37 of 10 is 3.
    m_CurrentExchangeValue = std::max(int(value * m_MaxExchangeValue), m_LeastExchangeValue);
    UpdateCurrExhange();
}
