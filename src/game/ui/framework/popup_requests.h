#pragma once
#include "engine/event/event.h"
#include "game/ui/framework/popup_base.h"

#include <memory>

struct NetFriendInfo;

// Exchanges Pibo coins for something else.
struct PopupPiboExchangeInfo : PopupInfo {
    enum class ExchangeType { PIBO_TO_CASH, PIBO_TO_ENERGY, PIBO_TO_SPEAKER };

    ExchangeType m_ExchangeType = ExchangeType::PIBO_TO_CASH;
    Callback<> m_FinishHandler; // after an exchange, when its result has been seen
};

// Exchanges gold for Pibo coins.
struct GoldExchangeInfo : PopupInfo {};

// Two questions before a battle: whether to buy more plays of a night stage, and whether to start without pilots.
struct ResetHardModeInfo : PopupInfo {
    enum class ModePanelType { ResetHardMode, SelectPilot };

    ModePanelType mode = ModePanelType::ResetHardMode;
    int resetCost = 0; // Pibo coins
    int currResetCount = 0;
    int maxResetCount = 0;       // of a day
    Callback<> m_FinishHandler;  // after the reset; or to start without pilots
    Callback<> m_FinishHandler2; // to choose pilots
};

// Shown while other players are searched for.
struct MatchPopupInfo : PopupInfo {
    Callback<> m_Handler1; // the player gives up
};

// The card of another player.
struct FriendInfoPopupInfo : PopupInfo {
    std::shared_ptr<NetFriendInfo> friendData;
};
