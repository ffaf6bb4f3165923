#pragma once
#include "engine/event/event.h"
#include "game/ui/framework/popup_base.h"

// What Pibo coins are changed into.
struct PopupPiboExchangeInfo : PopupInfo {
    enum class ExchangeType { PIBO_TO_CASH, PIBO_TO_ENERGY, PIBO_TO_SPEAKER };

    ExchangeType m_ExchangeType = ExchangeType::PIBO_TO_CASH;
    Callback<> m_FinishHandler; // after an exchange, when its result has been seen
};

// Gold coins into Pibo coins.
struct GoldExchangeInfo : PopupInfo {};
