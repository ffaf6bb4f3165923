/*
 * Runs the work that follows a reply as coroutines handed to NetRequestManager. An agent puts its
 * results in its own fields and then reports through the callback, so the agent has to outlive the
 * task that works on it.
 */
#include "game/net/agents.h"

#include "engine/device/log.h"
#include "engine/net/address.h"
#include "engine/net/transfer.h"
#include "engine/render/picture_load.h"
#include "game/net/commands/activity_shop_commands.h"
#include "game/net/commands/payment_commands.h"
#include "game/net/http_command_executer.h"
#include "game/net/net_request_manager.h"

// Keeps the agent alive as long as it works.
static Task work(std::shared_ptr<AgentBase> agent, Json param, Callback<bool> callback)
{
    // DoWork reaches the agent only through `this`. Awaiting it here keeps the shared pointer in
    // this coroutine's frame until the work ends; returning its task directly would drop that hold
    // at once.
    co_await agent->DoWork(std::move(param), std::move(callback));
}

void HttpCommandExecuter::AgentDoWork(std::shared_ptr<AgentBase> agent, Json param, Callback<bool> callback)
{
    NetRequestManager::I()->ExcuteNetworkRequestWorker(work(std::move(agent), std::move(param), std::move(callback)));
}

Task AgentBase::WaitCommand(std::shared_ptr<IHttpCommandBase> cmd, Callback<> okHandler, Callback<int> failHandler)
{
    // The command is passed on without a move, because the loop below still asks about it each
    // frame.
    HttpCommandExecuter::ExcuteCmd(cmd, std::move(okHandler), std::move(failHandler));
    while (HttpCommandExecuter::IsRunning(*cmd)) co_await nextFrame();
}

Task ImageDownloadAgent::DoWork(Json param, Callback<bool> callback)
{
    const std::string address = param.isText() ? param.text() : "";
    // The news and the activities wait for their pictures: one that never ends would keep them away for good.
    Transfer transfer(Request{.address = address, .timeLimit = 30, .sizeLimit = 8 << 20});
    // A failed transfer resumes here too, so failed() has to be asked before the body is used.
    co_await transfer;
    if (transfer.failed()) {
        Log::warning("No picture from " + withoutSecrets(address) + ": " + transfer.error());
        co_return callback(false);
    }
    PictureLoad picture(transfer.body());
    co_await picture;
    Image = picture.texture();
    // Image is set before the callback, which may read it right away. Data that arrived but gave
    // no texture counts as a failure too.
    callback(bool(Image));
}

Task LoginAgent::DoWork(Json, Callback<bool>)
{
    HttpCommandExecuter::ExcuteCmd(std::make_shared<CmdGetItemmall>());
    HttpCommandExecuter::ExcuteCmd(std::make_shared<CmdActivity>());
    co_await nextFrame();
}
