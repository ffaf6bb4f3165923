#pragma once
#include "engine/event/event.h"
#include "game/ui/framework/popup_base.h"

#include <memory>

struct NetFriendInfo;

// What Pibo coins are changed into.
struct PopupPiboExchangeInfo : PopupInfo {
    enum class ExchangeType { PIBO_TO_CASH, PIBO_TO_ENERGY, PIBO_TO_SPEAKER };

    ExchangeType m_ExchangeType = ExchangeType::PIBO_TO_CASH;
    Callback<> m_FinishHandler; // after an exchange, when its result has been seen
};

// Gold coins into Pibo coins.
struct GoldExchangeInfo : PopupInfo {};

// What can be asked before a start: more plays for money, or whether machines shall go without pilots.
struct ResetHardModeInfo : PopupInfo {
    enum class ModePanelType { ResetHardMode, SelectPilot };

    ModePanelType mode = ModePanelType::ResetHardMode;
    int resetCost = 0; // Pibo coins
    int currResetCount = 0;
    int maxResetCount = 0;       // of a day
    Callback<> m_FinishHandler;  // after the reset; or to go without pilots
    Callback<> m_FinishHandler2; // to choose pilots
};

// Waiting for other players.
struct MatchPopupInfo : PopupInfo {
    Callback<> m_Handler1; // the player gives up
};

// Asks for the card of another player.
struct FriendInfoPopupInfo : PopupInfo {
    std::shared_ptr<NetFriendInfo> friendData;
};
