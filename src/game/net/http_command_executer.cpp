/*
 * Sends commands and decides what their replies lead to. ExcuteCmd puts a command and its handlers
 * into an Execution, which travels inside the request's callback until HandleReply gets it. A
 * usable "Ok" reply updates the account, completes the request and calls the ok handler; refusals
 * go through the table of codes, which picks a prompt or the fail handler. The request's
 * resultCode is the state shared with the queue: while it is NET_WAIT_CALLBACK the queue stands
 * still, and a button of the prompt moves it on.
 */
#include "game/net/http_command_executer.h"

#include "engine/device/device.h"
#include "engine/device/log.h"
#include "engine/net/address.h"
#include "engine/object/static.h"
#include "engine/scene/scenes.h"
#include "game/account/inventory_net.h"
#include "game/account/server_state.h"
#include "game/account/server_status_data.h"
#include "game/core/config/game_config.h"
#include "game/core/config/scene_names.h"
#include "game/core/text/text_res_lang.h"
#include "game/net/net_request_manager.h"
#include "game/net/replies/cmd_helper.h"
#include "game/net/reply_reading.h"
#include "texts/PopupText.h"

#include <climits>

using enum NetLoadResult;

// Counts the commands that are not in the background. A repeat after a prompt reuses the finished
// address and takes no new number.
static Static<int> s_TransactionId{0};

struct HttpCommandExecuter::Execution {
    Command cmd;
    Callback<> okHandler;
    Callback<int> failHandler;
    bool answered = false; // one of the two was called for this reply

    void Succeed()
    {
        answered = true;
        okHandler();
    }
    void Fail(int errorCode)
    {
        answered = true;
        failHandler(errorCode);
    }
};

void HttpCommandExecuter::ExcuteCmd(Command cmd, Callback<> okHandler, Callback<int> failHandler,
                                    const Callback<>& alone)
{
    if (!GameConfig::EnableOnlineMode) return alone();
    NetRequestManager* manager = NetRequestManager::I();
    if (!manager) return; // the game is ending
    if (!cmd->IsBGRequest()) cmd->TransactionId = ++*s_TransactionId;
    auto execution = std::make_shared<Execution>(Execution{cmd, std::move(okHandler), std::move(failHandler)});
    const std::string url = cmd->Serialize();
    // The command holds the request only weakly: the request owns the callback, which owns the
    // Execution and with it the command, so a strong pointer would close a circle.
    cmd->underWay = manager->SendNetworkRequest(
        url, cmd->IsPostRequest(), cmd->IsAside(),
        [execution](const std::shared_ptr<NetRequest>& request) { HandleReply(*execution, request); });
}

// Already false inside the ok handler, because HandleReply completes the request first.
bool HttpCommandExecuter::IsRunning(const IHttpCommandBase& cmd)
{
    const std::shared_ptr<NetRequest> request = cmd.underWay.lock();
    return request && request->resultCode != NET_COMPLETED;
}

void HttpCommandExecuter::Relogin()
{
    if (Scenes::current().activeName() != SceneNames::CleanUp) Scenes::current().open(SceneNames::CleanUp);
}

void HttpCommandExecuter::OpenDownloadPage(const std::string& address)
{
    if (address.empty()) return;
    const std::string scheme = schemeOf(address);
    if (scheme == "http" || scheme == "https")
        device().openAddress(address);
    else
        Log::warning("The new version lies at an address that is no web page");
}

void HttpCommandExecuter::HandleReply(Execution& execution, const std::shared_ptr<NetRequest>& request)
{
    execution.answered = false;      // it may be sent again
    if (InventoryNet::IsDestroy()) { // the game begins anew, and nobody waits for this any more
        request->resultCode = NET_COMPLETED;
        return;
    }
    try {
        if (!request->resultObj) { // only a command that goes past the queue gets here without one
            request->resultCode = NET_COMPLETED;
            return execution.Fail(REPLY_HANDLING_FAILED);
        }
        // Takes back the NET_COMPLETED that was set before the callback, so that a queued request
        // stays at the head while a prompt is open.
        request->resultCode = NET_WAIT_CALLBACK;
        IHttpCommandBase& cmd = *execution.cmd;
        const Json reply = request->resultObj;
        if (reply["Status"].text() == "Ok") {
            // When the result cannot be used, control falls through to the codes below. A missing
            // ErrorCode counts as 0, which lands in the last row and asks the player to sign in
            // again.
            if (cmd.HandleCommandResult(reply)) {
                if (cmd.SyncInfoData) CmdHelper::ReadJsonUpdatePlayerInfo(cmd.SyncInfoData);
                request->resultCode = NET_COMPLETED;
                return execution.Succeed();
            }
        } else if (cmd.HandleCommandFailResult(reply) && cmd.SyncInfoData)
            CmdHelper::ReadJsonUpdatePlayerInfo(cmd.SyncInfoData);

        const Json code = reply["ErrorCode"];
        if (code && !code.as<int>()) throw std::runtime_error("an error code that is no number");
        handleErrorCode(execution, request, code ? *code.as<int>() : 0, reply["ErrorParam"]);
    } catch (const std::exception& error) {
        request->resultCode = NET_COMPLETED;
        Log::error(std::string("ExcuteCmd Exception: ") + error.what());
        // The exception may come out of a handler; answered then prevents a second answer to the
        // same reply.
        if (!execution.answered) execution.Fail(REPLY_HANDLING_FAILED);
    }
}

// ---- what the player is told of an error code

namespace {
enum class Reaction {
    RELOGIN,          // after one button
    RELOGIN_DOWNLOAD, // and opens the page with the new version
    RETRY_OR_RELOGIN,
    RETRY_OR_FAIL,
    TIP,  // a text that the server sends, or names
    FAIL, // without a word: the screen knows what to say
};

struct CodeRow {
    int from, to;
    Reaction reaction;
    TextName<> text;
};

// The first row that holds the code.
constexpr CodeRow CODES[] = {
    {1, 1, Reaction::RELOGIN, PopupText::SERVER_DATA_FAILED},
    {2, 2, Reaction::RELOGIN_DOWNLOAD, PopupText::NEW_VERSION},
    {3, 3, Reaction::RELOGIN, PopupText::RESTART_FOR_UPDATE},
    {212, 213, Reaction::RELOGIN, PopupText::SIGN_IN_EXPIRED},
    {220, 220, Reaction::RETRY_OR_RELOGIN, PopupText::SERVER_DISK_FULL},
    {200, 299, Reaction::RETRY_OR_RELOGIN, PopupText::CONNECTION_FAILED},
    {300, 499, Reaction::RETRY_OR_FAIL, PopupText::REQUEST_FAILED},
    {1101, 1102, Reaction::TIP},
    {500, INT_MAX, Reaction::FAIL},
    {INT_MIN, 199, Reaction::RELOGIN, PopupText::SIGN_IN_AGAIN},
};

const CodeRow& rowOf(int errorCode)
{
    // The result is used without a check for the end, so the rows must together cover each int.
    // Order matters where they overlap: 213 meets its own row before the one from 200 to 299, 250
    // falls to that wide row, and 1101 is taken as a tip before the row from 500 upwards.
    return *std::find_if(std::begin(CODES), std::end(CODES),
                         [=](const CodeRow& row) { return errorCode >= row.from && errorCode <= row.to; });
}

std::string tipOf(int errorCode, const Json& errorParam)
{
    if (errorCode == 1101) return needed(errorParam, "PopupTips").text();
    return TextResLang::get(TextResGroupEnum::Popup, neededNumber(errorParam, "PopupIndex"));
}
}

void HttpCommandExecuter::handleErrorCode(Execution& execution, const std::shared_ptr<NetRequest>& request,
                                          int errorCode, const Json& errorParam)
{
    const auto& [from, to, reaction, text] = rowOf(errorCode);
    const bool inBackground = execution.cmd->IsAside();
    auto complete = [request] { request->resultCode = NET_COMPLETED; };
    // A command in the background has no retry to offer.
    const bool isRetry = reaction == Reaction::RETRY_OR_RELOGIN || reaction == Reaction::RETRY_OR_FAIL;
    if (reaction == Reaction::FAIL || (inBackground && isRetry)) {
        complete();
        return execution.Fail(errorCode);
    }

    auto relogin = [complete] {
        complete();
        Relogin();
    };
    auto reloginAndDownload = [relogin] {
        relogin();
        OpenDownloadPage(ServerState::I()->ServerConfigData->BuildDownloadURL);
    };
    // Only marks the request; the queue sees the mark in a later step and sends the same address
    // again. This works for queued requests alone, as nothing steps through the others.
    auto resend = [request] { request->resultCode = NET_RECONNECT; };
    auto fail = [complete, handler = execution.failHandler, errorCode] {
        complete();
        handler(errorCode);
    };
    NetRequestManager::Prompt prompt{reaction == Reaction::TIP ? tipOf(errorCode, errorParam) : say(text)};
    switch (reaction) {
    case Reaction::RELOGIN: prompt.ok = relogin; break;
    case Reaction::RELOGIN_DOWNLOAD: prompt.ok = reloginAndDownload; break;
    case Reaction::RETRY_OR_RELOGIN: prompt.ok = resend, prompt.cancel = relogin; break;
    case Reaction::RETRY_OR_FAIL: prompt.ok = resend, prompt.cancel = fail; break;
    default: prompt.ok = complete;
    }
    if (!inBackground) return NetRequestManager::I()->Ask(std::move(prompt));
    // AskOnce leaves the stored prompt alone, which may belong to the head of the queue.
    NetRequestManager::I()->AskOnce(prompt);
    if (reaction != Reaction::TIP) return;
    // A tip needs no decision, so the request ends without waiting for the button, whose handler
    // only sets the same state again.
    complete();
    // A command that is aside without being in the background ends with the message alone.
    if (execution.cmd->IsBGRequest()) execution.Fail(errorCode);
}
