/*
 * Marks lessons as passed when the stage history shows that the player has already done what they
 * teach. CheckNeedTutorial compares the history with three lessons, and markPassed sends a command
 * for those not yet noted. It can therefore run on every visit to the home screen.
 */
#include "game/hub/ui_tutor_main_scene.h"

#include "game/account/inventory_net.h"
#include "game/account/tutor_flag.h"
#include "game/core/config/game_config.h"
#include "game/net/commands/player_commands.h"
#include "game/net/http_command_executer.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"

DESCRIBE(UITutorMainScene) { OPERATIONS(CheckNeedTutorial); }

static void markPassed(TutorFlag lesson)
{
    // Keeps a lesson that the account already has as passed from being sent again.
    if (account().IsTutorialPassed(lesson)) return;
    auto mark = std::make_shared<CmdMarkTutorial>();
    mark->Data().StepId = lesson;
    HttpCommandExecuter::ExcuteCmd(mark);
}

static bool isNormalStageWon(const std::shared_ptr<NetStageInfo>& history)
{
    // A stage that the tables do not know counts as not won.
    const StageInfo* stage = StaticResManager::GetInfoByID<StageInfo>(history->StageId);
    return stage && stage->stageType == StageType::Normal && history->WinCount > 0;
}

void UITutorMainScene::CheckNeedTutorial()
{
    constexpr int AUTO_STAGE = 10102, THIRD_STAGE = 10103;
    // Without the online mode, or with the flag that suppresses all lessons, nothing is sent.
    if (!GameConfig::EnableOnlineMode || account().IsTutorialPassed(SUPPRESS_ALL_TUTORIAL)) return;
    const auto isWon = [&](int stageId) {
        const auto history = account().GetStageHistory(stageId);
        return history && history->WinCount > 0;
    };
    // Any normal stage will do here, while the two below ask for one particular stage. A first win
    // at 10102 marks AUTO_TUTOR, and PARTY_TUTOR too if the tables list that stage as normal.
    if (std::ranges::any_of(account().stageHistoryGroup.GetNetObjectList(), isNormalStageWon)) markPassed(PARTY_TUTOR);
    if (isWon(AUTO_STAGE)) markPassed(AUTO_TUTOR);
    if (isWon(THIRD_STAGE)) markPassed(STAGE1_3_TUTOR);
}
