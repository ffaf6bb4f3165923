/*
 * Declares the popup that keeps one request and answers it through that request's handlers, either
 * at once or after a reset.
 */
#pragma once
#include "game/ui/framework/reset_hard_mode_info.h"

class UILabel;

// Asks before a start; see ResetHardModeInfo. Screens reach it through PopupPanel.
class ResetHardModePanel : public PopupBase {
public:
    bool CanDisplay(const PopupInfo& popupInfo) const override;
    void Display(const PopupInfo& popupInfo) override;

    void btnResetClick();
    void btnStartClick();
    void btnSelectPilotClick();

private:
    Task Reset(int stageId, int resetCount);
    // Shared end of the buttons and of Reset; the caller names which handler of the stored request
    // is to run.
    void Finish(Callback<> ResetHardModeInfo::*handler);

    Ref<SceneObject> ResetCostLine, SingleTextLine;
    Ref<UILabel> m_ResetCostTxt, m_ResetCountTxt;
    Ref<SceneObject> btnReset, btnStart, btnSelectPilot;
    ResetHardModeInfo m_ResetHardModeInfo;

    DESCRIBED(ResetHardModePanel, PopupBase)
};
