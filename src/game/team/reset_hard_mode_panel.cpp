#include "game/team/reset_hard_mode_panel.h"

#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/core/config/game_config.h"
#include "game/net/commands/stage_commands.h"
#include "game/net/http_command_executer.h"
#include "game/net/refusal.h"
#include "game/tables/stages/stage_info.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/widgets/parts.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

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
    write(m_ResetCountTxt, isReset ? say(UIText::STAGE_RESETS_LEFT, asked.maxResetCount - asked.currResetCount, asked.maxResetCount)
                                   : say(PopupText::GO_WITHOUT_PILOTS));
    show(ResetCostLine, isReset);
    show(SingleTextLine, true);
    show(btnReset, isReset);
    show(btnStart, !isReset);
    show(btnSelectPilot, !isReset);
    object().setOn(true);
}

void ResetHardModePanel::Finish(Callback<> ResetHardModeInfo::* handler)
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
    if (player().Pibocoin < asked.resetCost) {
        popups().ConfirmNotEnoughPibo(say(PopupText::PIBO_SHORT));
        return;
    }
    if (asked.currResetCount >= asked.maxResetCount) {
        Hide();
        popups().ConfirmVIP(say(PopupText::NO_RESETS_LEFT));
        return;
    }
    const auto finish = [this] { Finish(&ResetHardModeInfo::m_FinishHandler); };
    if (GameConfig::EnableOnlineMode) {
        const auto reset = std::make_shared<CmdIncrStageDayResetCount>();
        reset->Data().StageId = stage->stageId;
        reset->Data().CurResetCount = asked.currResetCount;
        HttpCommandExecuter::ExcuteCmd(reset, {this, finish}, tellRefusal);
        return;
    }
    if (const auto history = account().GetStageHistory(stage->stageId)) {
        history->HardModeDayResetCount = asked.currResetCount + 1;
        history->HardModeDayPlayCount = 0;
        account().stageHistoryGroup.UpdateNetObject(history);
    }
    finish();
}
