#pragma once
#include "engine/event/event.h"
#include "game/ui/framework/popup_base.h"

// Waiting for other players.
struct MatchPopupInfo : PopupInfo {
    Callback<> m_Handler1; // the player gives up
};
