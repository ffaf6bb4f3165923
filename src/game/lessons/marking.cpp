/*
 * Builds the command that carries a lesson's number to the server, starts it, and hands it back so
 * that callers can watch it.
 */
#include "game/lessons/marking.h"

#include "game/core/config/game_config.h"
#include "game/net/commands/player_commands.h"
#include "game/net/http_command_executer.h"

std::shared_ptr<IHttpCommandBase> markPassed(int flag, Callback<> okHandler)
{
    if (!GameConfig::EnableOnlineMode) return nullptr;
    const auto mark = std::make_shared<CmdMarkTutorial>();
    mark->Data().StepId = flag;
    HttpCommandExecuter::ExcuteCmd(mark, std::move(okHandler));
    return mark;
}
