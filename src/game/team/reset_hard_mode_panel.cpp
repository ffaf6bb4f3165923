/*
 * Drives one popup with two faces: it offers to reset the day's plays of a hard stage, or asks
 * whether to go although pilots are missing. Display copies the request and switches the controls
 * to the face it names. The start and pilot buttons go straight to Finish, which closes the panel
 * and calls one of the request's two handlers. The reset button first checks plays, money and
 * resets left, then sends a command, and reaches Finish only if that was not refused.
 */
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/net/commands/stage_commands.h"
#include "game/net/sending.h"
#include "game/tables/stages/stage_info.h"
#include "game/ui/framework/night_stage.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/popup_requests.h"
#include "game/ui/widgets/parts.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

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
    void Finish(Callback<> ResetHardModeInfo::*handler);

    Ref<SceneObject> ResetCostLine, SingleTextLine;
    Ref<UILabel> m_ResetCostTxt, m_ResetCountTxt;
    Ref<SceneObject> btnReset, btnStart, btnSelectPilot;
    // A copy, because the clicks and a running Reset need the request after Display has returned.
    ResetHardModeInfo m_ResetHardModeInfo;

    DESCRIBED(ResetHardModePanel, PopupBase)
};

DESCRIBE(ResetHardModePanel)
{
    FIELDS(ResetCostLine, SingleTextLine, m_ResetCostTxt, m_ResetCountTxt, btnReset, btnStart, btnSelectPilot);
    OPERATIONS(btnResetClick, btnStartClick, btnSelectPilotClick);
}

using Face = ResetHardModeInfo::ModePanelType;

bool ResetHardModePanel::CanDisplay(const PopupInfo& popupInfo) const
{
    return dynamic_cast<const ResetHardModeInfo*>(&popupInfo);
}

void ResetHardModePanel::Display(const PopupInfo& popupInfo)
{
    if (!CanDisplay(popupInfo)) return;
    m_ResetHardModeInfo = static_cast<const ResetHardModeInfo&>(popupInfo);
    const ResetHardModeInfo& asked = m_ResetHardModeInfo;
    const bool isReset = asked.mode == Face::ResetHardMode;
    if (isReset) write(m_ResetCostTxt, asked.resetCost);
    // With 3 resets allowed and 1 used, the text gets 2 and 3.
    write(m_ResetCountTxt,
          isReset ? say(UIText::STAGE_RESETS_LEFT, asked.maxResetCount - asked.currResetCount, asked.maxResetCount)
                  : say(PopupText::GO_WITHOUT_PILOTS));
    show(ResetCostLine, isReset);
    show(SingleTextLine, true);
    show(btnReset, isReset);
    show(btnStart, !isReset);
    show(btnSelectPilot, !isReset);
    object().setOn(true);
}

// The pointer to member picks the handler out of the stored request. Hide comes first, so that it
// cannot close a popup which the handler opens.
void ResetHardModePanel::Finish(Callback<> ResetHardModeInfo::*handler)
{
    Hide();
    (m_ResetHardModeInfo.*handler)();
}

void ResetHardModePanel::btnStartClick() { Finish(&ResetHardModeInfo::m_FinishHandler); }
void ResetHardModePanel::btnSelectPilotClick() { Finish(&ResetHardModeInfo::m_FinishHandler2); }

void ResetHardModePanel::btnResetClick()
{
    const ResetHardModeInfo& asked = m_ResetHardModeInfo;
    const Ref<StageInfo> stage = state().battleStageInfo;
    if (asked.mode != Face::ResetHardMode || !stage) return;
    if (NightStage::playsLeft(account().GetStageHistory(stage->stageId).get()) > 0) { // a new day has begun meanwhile
        Hide();
        popups().Confirm(say(PopupText::PLAYS_STILL_LEFT));
        return;
    }
    // Unlike the other two refusals, this one leaves the panel open, so the player can press reset
    // again afterwards.
    if (player().Pibocoin < asked.resetCost) {
        popups().ConfirmNotEnoughPibo(say(PopupText::PIBO_SHORT));
        return;
    }
    if (asked.currResetCount >= asked.maxResetCount) {
        Hide();
        popups().ConfirmVIP(say(PopupText::NO_RESETS_LEFT));
        return;
    }
    start(Reset(stage->stageId, asked.currResetCount));
}

// The arguments live in the coroutine itself, so the callback can still refer to them after
// btnResetClick has returned.
Task ResetHardModePanel::Reset(int stageId, int resetCount)
{
    Sending<CmdIncrStageDayResetCount> reset{{.StageId = stageId, .CurResetCount = resetCount}};
    co_await reset.send([&] {
        const auto history = account().GetStageHistory(stageId);
        if (!history) return;
        // Brings the player's own record in line with the command: a count of 1 becomes 2, and the
        // plays of the day start again from 0.
        history->HardModeDayResetCount = resetCount + 1;
        history->HardModeDayPlayCount = 0;
        account().stageHistoryGroup.UpdateNetObject(history);
    });
    if (!reset.refused()) Finish(&ResetHardModeInfo::m_FinishHandler);
}
