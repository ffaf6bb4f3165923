#include "game/scenes/ui_scene_login_page.h"

#include "engine/scene/scenes.h"
#include "game/account/battles/next_battle.h"
#include "game/account/inventory_net.h"
#include "game/account/screen_memory.h"
#include "game/account/tutor_flag.h"
#include "game/core/config/game_config.h"
#include "game/core/config/game_config_manager.h"
#include "game/core/config/scene_names.h"
#include "game/net/commands/player_commands.h"
#include "game/net/commands/stage_commands.h"
#include "game/net/http_command_executer.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"
#include "game/ui/framework/popup_panel.h"
#include "texts/PopupText.h"

// The way from a sign-in into the game.

Task UISceneLoginPage::DirectLoadingProgress()
{
    co_await seconds(2);
    while (!InventoryNet::I() || !account().loadFinished) co_await nextFrame();
    LoadLevel();
}

void UISceneLoginPage::EnterHub()
{
    NextBattle::I()->battleStageInfo = nullptr;
    Scenes::current().open(SceneNames::Loading);
}

void UISceneLoginPage::LoadLevel()
{
    ScreenMemory::I()->NeedShowNewPopup = true;
    if (account().IsTutorialPassed(SUPPRESS_ALL_TUTORIAL)) return EnterHub();
    if (m_SkipTutorial) {
        auto cmd = std::make_shared<CmdMarkTutorial>();
        cmd->Data().StepId = SUPPRESS_ALL_TUTORIAL;
        return HttpCommandExecuter::ExcuteCmd(cmd, {this, &UISceneLoginPage::EnterHub});
    }
    if (!GameConfig::EnableOnlineMode || account().IsStageWon(GameConfig::TUTOR_STAGE_ID)) return EnterHub();
    EnterFirstLesson();
}

void UISceneLoginPage::EnterFirstLesson()
{
    NextBattle& next = *NextBattle::I();
    GameConfigManager::I()->EnableAIPlay = 0;
    next.battleStageInfo = StaticResManager::GetInfoByID<StageInfo>(GameConfig::TUTOR_STAGE_ID);
    if (!next.battleStageInfo) return;
    if (!next.SetDefaultBattleInfo()) {
        popups().ConfirmOnlyOKBtn(say(PopupText::BATTLE_WITHOUT_UNITS), {this, &UISceneLoginPage::ReloadScene});
        return;
    }
    auto cmd = std::make_shared<CmdStartStage>();
    cmd->Data().StageId = next.battleStageInfo->stageId;
    cmd->Data().enlist();
    HttpCommandExecuter::ExcuteCmd(cmd, {this, [] { Scenes::current().open(SceneNames::Loading); }});
}
