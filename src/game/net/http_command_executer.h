#pragma once
#include "engine/event/event.h"
#include "game/net/http_command.h"

class AgentBase;
struct NetRequest;

// The one way to a server for screens and battles:
//
//     auto cmd = std::make_shared<CmdStartStage>();
//     cmd->Data().StageId = stageId;
//     HttpCommandExecuter::ExcuteCmd(cmd, {this, [this, cmd] { Begin(cmd->Result()); }}, {this, &X::OnFail});
//
// The account is up to date when the ok handler runs. The fail handler gets the server's code, or REPLY_HANDLING_FAILED
// when the reply could not be used; codes that lead back to the sign-in or only show a message never reach it.
class HttpCommandExecuter {
public:
    static constexpr int REPLY_HANDLING_FAILED = -1;
    using Command = std::shared_ptr<IHttpCommandBase>;

    // In a game without a server nothing is sent, and only `alone` is called.
    static void ExcuteCmd(Command cmd, Callback<> okHandler = {}, Callback<int> failHandler = {},
                          const Callback<>& alone = {});
    // Until the request is completed or dropped; a few codes end a command without calling a handler.
    static bool IsRunning(const IHttpCommandBase& cmd);
    // Starts the game anew, from the clean-up scene.
    static void Relogin();
    // Where the player gets a newer build. Servers name it; only web pages are opened.
    static void OpenDownloadPage(const std::string& address);
    // Work beside the commands; see agents.h.
    static void AgentDoWork(std::shared_ptr<AgentBase> agent, Json param, Callback<bool> callback);

private:
    struct Execution;
    static void HandleReply(Execution& execution, const std::shared_ptr<NetRequest>& request);
    static void handleErrorCode(Execution& execution, const std::shared_ptr<NetRequest>& request, int errorCode,
                                const Json& errorParam);
};
