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

// Sends the commands of the game, one after the other, and checks the replies. What the player must know of it, a
// connection that failed, is asked here, too. Commands in the background and pictures run beside the queue.
class NetRequestManager : public Component {
public:
    static constexpr double DEFAULT_TIMEOUT = 20; // seconds

    static NetRequestManager* I();
    // Drops what is pending; the next use makes a new one.
    static void DestoryInstance();

    using RequestCallback = decltype(NetRequest::callback);
    // The answer tells how far it is.
    std::shared_ptr<NetRequest> SendNetworkRequest(std::string url, bool isPostRequest, bool isBGRequest,
                                                   RequestCallback callback);
    bool isWaitingRequest() const { return !m_RequestList.empty(); }
    // For work that a reply leaves behind, such as loading its pictures.
    void ExcuteNetworkRequestWorker(Task worker) { start(std::move(worker)); }

    // Whether the reply is signed by one of our servers; its JSON text, then.
    static std::optional<std::string> ValidateData(const std::string& text);

    // What the player is asked: to try again or not, or only to take note.
    struct Prompt {
        std::string text;
        std::function<void()> ok;
        std::function<void()> cancel; // none: no way out but OK
    };
    // On behalf of the request that the queue works on. A dialog that is lost with its scene, or that gives way to
    // another one, comes back until somebody answers.
    void Ask(Prompt prompt);
    // On behalf of a command in the background, for which nobody waits: once, if the scene has dialogs.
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
