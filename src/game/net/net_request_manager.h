#pragma once
#include "engine/data/json.h"
#include "engine/net/transfer.h"
#include "engine/object/component.h"

#include <deque>

class UIGroup;

enum class NetLoadResult {
    NET_OK,            // reply accepted, its handler not yet run
    NET_COMPLETED,     // the queue drops it
    NET_RECONNECT,     // to be sent again
    NET_WAIT_CALLBACK, // being handled, or waiting for the player's answer
    NET_REQUESTING,
    NET_IN_QUEUE,
    NET_FAILED, // the reply was empty
    NET_NETWORK_ERROR,
    NET_TIMEOUT,
    NET_INVALID, // the reply was not signed, or no JSON
};

struct NetRequest {
    std::string url; // a retry sends the very same text
    bool isPostRequest = false;
    std::function<void(const std::shared_ptr<NetRequest>&)> callback;
    NetLoadResult resultCode = NetLoadResult::NET_IN_QUEUE;
    Json resultObj;
    int retryCount = 0;
};

// Sends the game's commands one after the other, checks the replies, and asks the player what to do when a connection
// fails. Background commands and pictures do not wait in the queue.
class NetRequestManager : public Component {
public:
    static constexpr double DEFAULT_TIMEOUT = 20; // seconds

    static NetRequestManager* I();
    // Drops what is pending; the next use makes a new one.
    static void DestoryInstance();

    using RequestCallback = decltype(NetRequest::callback);
    // The returned request tells its state.
    std::shared_ptr<NetRequest> SendNetworkRequest(std::string url, bool isPostRequest, bool isAside,
                                                   RequestCallback callback);
    bool isWaitingRequest() const { return !m_RequestList.empty(); }
    // Runs work that follows a reply, such as loading its pictures.
    void ExcuteNetworkRequestWorker(Task worker) { start(std::move(worker)); }

    // The JSON text of a reply; none when it is not signed by our servers.
    static std::optional<std::string> ValidateData(const std::string& text);

    // What the player is asked: to try again or not, or only to take note.
    struct Prompt {
        std::string text;
        std::function<void()> ok;
        std::function<void()> cancel; // none: no way out but OK
    };
    // For the request that the queue works on. Shows the dialog again if it disappears without an answer, with its
    // scene or because of another dialog.
    void Ask(Prompt prompt);
    // For a background command: shows the dialog once, if the scene has dialogs.
    void AskOnce(const Prompt& prompt);
    void Reconnect(NetRequest& request);

protected:
    void created() override;
    void destroyed() override;
    void frame() override;

private:
    Task DoSendRequest(std::shared_ptr<NetRequest> request);
    Task DoSendBackground(std::shared_ptr<NetRequest> request);
    void Step(const std::shared_ptr<NetRequest>& head);
    void HandleNetworkCallBack(const std::shared_ptr<NetRequest>& request);
    void DisplayBlockingLayer(bool show);

    Ref<UIGroup> m_BlockingLayer;
    bool m_NeedBlockLayer = false;
    double m_BlockLayerCountDown = 0;
    std::deque<std::shared_ptr<NetRequest>> m_RequestList;
    std::optional<Prompt> m_OpenPrompt;

    DESCRIBED(NetRequestManager, Component)
};
