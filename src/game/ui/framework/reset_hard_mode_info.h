#pragma once
#include "engine/event/event.h"
#include "game/ui/framework/popup_base.h"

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
