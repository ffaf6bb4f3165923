/*
 * Sends requests and checks what comes back. Requests past the queue run as tasks of their own;
 * the others wait in m_RequestList, where frame lets only the head advance, one step at a time, so
 * they go out one after another. resultCode drives this: the sending task writes the outcome, Step
 * acts on it, and callbacks and prompt buttons may set it again. m_OpenPrompt keeps the queue's
 * question until a button is pressed. The blocking layer is up while the queue works and comes
 * down for a prompt.
 */
#include "game/net/net_request_manager.h"

#include "engine/device/log.h"
#include "engine/net/address.h"
#include "engine/object/single.h"
#include "engine/scene/scenes.h"
#include "engine/text/unicode.h"
#include "engine/time/clocks.h"
#include "engine/ui/group.h"
#include "game/core/config/game_config.h"
#include "game/core/config/scene_names.h"
#include "game/core/util/hash.h"
#include "game/ui/framework/popup_panel.h"
#include "texts/PopupText.h"

DESCRIBE(NetRequestManager) { OPTIONAL_FIELDS(m_BlockingLayer); }

using enum NetLoadResult;

NetRequestManager* NetRequestManager::I()
{
    if (Single<NetRequestManager>::live()) return Single<NetRequestManager>::live();
    return Single<NetRequestManager>::make("NetworkManager");
}

void NetRequestManager::created()
{
    if (!Single<NetRequestManager>::claim(this)) return;
    object().setName("NetRequestManager");
    World::current().survive(object());
}

void NetRequestManager::destroyed() { Single<NetRequestManager>::release(this); }

void NetRequestManager::DestoryInstance()
{
    if (NetRequestManager* manager = Single<NetRequestManager>::live()) manager->object().destroy();
}

// ---- the queue

std::shared_ptr<NetRequest> NetRequestManager::SendNetworkRequest(std::string url, bool isPostRequest, bool isAside,
                                                                  RequestCallback callback)
{
    auto request = std::make_shared<NetRequest>(NetRequest{std::move(url), isPostRequest, std::move(callback)});
    if (isAside) {
        start(DoSendBackground(request));
        return request;
    }
    DisplayBlockingLayer(true);
    m_RequestList.push_back(request);
    return request;
}

void NetRequestManager::frame()
{
    // The copy keeps the request alive while Step pops it off the list.
    if (!m_RequestList.empty()) Step(std::shared_ptr(m_RequestList.front()));
    if (m_RequestList.empty()) DisplayBlockingLayer(false);
    if (!m_NeedBlockLayer || !m_BlockingLayer) return;
    if (m_BlockLayerCountDown > 0)
        m_BlockLayerCountDown -= clocks().unscaledStep();
    else
        m_BlockingLayer->setAlpha(1);
}

static bool IsDialogFree()
{
    PopupPanel* popups = PopupPanel::Instance();
    return popups && !popups->GetConfirmPanel()->IsDisplay();
}

void NetRequestManager::Step(const std::shared_ptr<NetRequest>& head)
{
    switch (head->resultCode) {
    case NET_IN_QUEUE:
        head->resultCode = NET_REQUESTING;
        start(DoSendRequest(head));
        break;
    case NET_REQUESTING: DisplayBlockingLayer(true); break;
    case NET_OK:
        // Set before the callback, which may change it to NET_WAIT_CALLBACK to hold the queue. If
        // it stays, a later frame removes the request.
        head->resultCode = NET_COMPLETED;
        if (head->callback) head->callback(head);
        break;
    case NET_COMPLETED: m_RequestList.pop_front(); break;
    case NET_WAIT_CALLBACK:
        DisplayBlockingLayer(false);
        // The prompt is unanswered but no dialog is open, so it is shown again; otherwise the
        // queue would go on waiting for a button that is not there.
        if (m_OpenPrompt && IsDialogFree()) AskOnce(*m_OpenPrompt);
        break;
    case NET_RECONNECT: Reconnect(*head); break;
    case NET_TIMEOUT:
        // The count is read before it rises: the first timeout sees 0 and is repeated silently,
        // the second sees 1 and asks the player, as do later ones.
        if (head->retryCount++ == 0)
            Reconnect(*head); // the player need not know of the first one
        else
            HandleNetworkCallBack(head);
        break;
    case NET_FAILED:
    case NET_NETWORK_ERROR:
    case NET_INVALID: HandleNetworkCallBack(head); break;
    }
}

void NetRequestManager::Reconnect(NetRequest& request)
{
    DisplayBlockingLayer(true);
    request.resultCode = NET_IN_QUEUE;
}

// ---- sending and checking

// The address already carries the fields as they go into a GET; a form is escaped on its way, so they are unescaped
// once.
static Request requestOf(const NetRequest& request)
{
    Request sent{.address = request.url, .urgent = true};
    if (!request.isPostRequest) return sent;
    sent.post = true;
    const size_t question = request.url.find('?');
    sent.address = request.url.substr(0, question);
    if (question == std::string::npos) return sent;
    for (const std::string& pair : split(std::string_view(request.url).substr(question + 1), "&")) {
        // Splitting comes before unescaping, so that an escaped equals sign stays in the value:
        // "p=a%3D" gives the pieces "p" and "a%3D", and the form gets "a=" for p.
        const std::vector<std::string> pieces = split(pair, "=");
        sent.form.emplace_back(pieces[0], pieces.size() > 1 ? unescape(pieces[1], true) : "");
    }
    return sent;
}

Task NetRequestManager::DoSendRequest(std::shared_ptr<NetRequest> request)
{
    Transfer transfer(requestOf(*request));
    const double deadline = clocks().real() + DEFAULT_TIMEOUT;
    while (!transfer.done()) {
        if (clocks().real() > deadline) {
            request->resultCode = NET_TIMEOUT;
            co_return;
        }
        co_await nextFrame();
    }
    // Replies and addresses carry a player's secrets: the log gets neither.
    if (transfer.failed()) {
        Log::warning("A command could not be sent: " + transfer.error());
        request->resultCode = NET_NETWORK_ERROR;
        co_return;
    }
    const std::optional<std::string> json = ValidateData(transfer.body());
    if (!json) {
        Log::warning("reply check failed, " + std::to_string(transfer.body().size()) + " bytes");
        request->resultCode = NET_INVALID;
        co_return;
    }
    try {
        request->resultObj = Json::parse(*json);
        request->resultCode = request->resultObj ? NET_OK : NET_FAILED;
    } catch (const std::exception& error) {
        Log::warning(std::string("A reply cannot be read: ") + error.what());
        request->resultCode = NET_INVALID;
    }
}

Task NetRequestManager::DoSendBackground(std::shared_ptr<NetRequest> request)
{
    co_await DoSendRequest(request);
    if (request->resultCode == NET_OK) request->resultCode = NET_COMPLETED;
    // Called whatever the outcome, since no Step follows to deal with a failure; the receiver
    // knows one by the empty resultObj.
    if (request->callback) request->callback(request);
}

// "|signature|json", or "^signature^json in Base64".
std::optional<std::string> NetRequestManager::ValidateData(const std::string& text)
{
    // One mark, 32 characters of signature and the same mark again: text[33] must equal text[0],
    // and the JSON begins at 34.
    constexpr size_t HEAD = 34;
    if (text.size() < HEAD || text[0] != text[HEAD - 1] || (text[0] != '|' && text[0] != '^')) return {};
    const std::string_view signature = std::string_view(text).substr(1, HEAD - 2);
    std::string json = text.substr(HEAD);
    if (text[0] == '^') {
        const std::optional<Bytes> bytes = fromBase64(json);
        if (!bytes) return {};
        json.assign(bytes->begin(), bytes->end());
    }
    // The signature covers the decoded JSON, so the Base64 has to be undone first. A match with
    // either salt is enough.
    if (Hash::md5(json + *GameConfig::MD5_SALT) != signature &&
        Hash::md5(json + *GameConfig::FRONTEND_MD5_SALT) != signature)
        return {};
    return json;
}

// ---- what the player is asked

void NetRequestManager::HandleNetworkCallBack(const std::shared_ptr<NetRequest>& request)
{
    request->resultCode = NET_WAIT_CALLBACK;
    auto giveUp = [this] {
        // Step does not remove a waiting head, so the front is still this request. It leaves
        // without a call to its callback.
        m_RequestList.pop_front();
        Scenes::current().open(SceneNames::CleanUp);
    };
    Ask({say(PopupText::CONNECTION_FAILED), [this, request] { Reconnect(*request); }, giveUp});
}

void NetRequestManager::Ask(Prompt prompt)
{
    DisplayBlockingLayer(false);
    auto answered = [this](std::function<void()> handler) {
        return [this, handler = std::move(handler)] {
            // Cleared before the handler runs, because a handler that asked anew would otherwise
            // lose its prompt.
            m_OpenPrompt.reset();
            handler();
        };
    };
    prompt.ok = answered(std::move(prompt.ok));
    // Wrapped only when there is one, since AskOnce chooses between one and two buttons by whether
    // cancel is set. The ok handler has to be there in any case.
    if (prompt.cancel) prompt.cancel = answered(std::move(prompt.cancel));
    m_OpenPrompt = std::move(prompt);
    AskOnce(*m_OpenPrompt);
}

void NetRequestManager::AskOnce(const Prompt& prompt)
{
    PopupPanel* popups = PopupPanel::Instance();
    // A prompt from Ask stays stored, and Step shows it once there is a panel; one that came here
    // directly is dropped.
    if (!popups) return;
    if (prompt.cancel)
        popups->ConfirmOk(prompt.text, {this, prompt.ok}, {this, prompt.cancel});
    else
        popups->ConfirmOnlyOKBtn(prompt.text, {this, prompt.ok});
}

// It takes input at once, and is seen when the wait becomes long.
void NetRequestManager::DisplayBlockingLayer(bool show)
{
    constexpr double UNSEEN = 2; // seconds of real time
    if (!m_BlockingLayer) return;
    // The countdown starts only on the change from hidden to shown. Step asks for the layer in
    // each frame of a running request, and without this test the two seconds would never run out.
    if (show && !m_NeedBlockLayer) {
        m_BlockLayerCountDown = UNSEEN;
        m_BlockingLayer->setAlpha(0);
    }
    m_NeedBlockLayer = show;
    m_BlockingLayer->object().setOn(show);
}
