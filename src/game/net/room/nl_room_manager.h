#pragma once
#include "engine/event/event.h"
#include "engine/net/kcp.h"
#include "engine/net/web_socket.h"
#include "engine/object/component.h"
#include "game/net/room/nl_player_client.h"

#include <deque>
#include <map>

// The connection to the room in which players fight together. Commands and results use a control channel; what units do
// uses a faster one that opens when the fight begins. Without a connection the player is his own host, so that the
// fight continues alone. A screen sets it up like this:
//
//     room->SetServerDetail(address, controlPort, actionPort);
//     room->ConnectToServer();          // then wait for Connected,
//     room->SendMessagePack(...TOKEN);  // and for m_PlayerSenderId
class NLRoomManager : public Component {
public:
    static constexpr float PING_TIME_OUT = 15;
    static constexpr float PING_TIME_OUT_LOADING = 60;
    static constexpr int RECV_FRAME_DELAY = 15;

    static NLRoomManager* I(); // created on first use; null only while the game restarts
    static bool IsDestroy();   // whether there is none; ask before cleaning up, as I() would create one
    bool IsHost() const { return m_IsHost || !Connected; }
    bool IsReady() const { return m_IsHost || !Connected || m_IsReady; }
    const std::string& LastNetworkError() const { return m_WSocket.error(); } // empty when there was none

    Event<> serverConnectedEvent;
    Event<bool> serverDisconnectedEvent;                // whether it ended on purpose
    Event<const NLMessagePack&> syncHandlerEvent;       // of the control channel, after this has handled it
    Event<const NLMessagePack&> syncActionHandlerEvent; // of the action channel, at the next fixed step

    void SetServerDetail(const std::string& ipAddress, int tcpPort, int udpPort);
    std::string GetWebsocketURL() const;
    void ConnectToServer(); // five tries, two seconds apart
    void Disconnect();

    // Dropped while there is no connection.
    void SendMessagePack(NLMessagePack pack);
    void SendMessagePackNow(NLMessagePack pack); // without the queue
    void CreateRoom();
    void JoinRoom(int roomId);
    void ReadyLoadingProgress() { m_LoadingScene = true; } // the battle is being loaded

    bool Connected = false;
    int m_PlayerSenderId = 0; // 0: the server has not named this client yet
    int m_RoomId = 0;         // 0: in no room
    int m_PlayerIndex = 0;
    bool m_IsHost = false;
    bool m_IsReady = false;
    bool m_LoadingScene = false;
    int m_FrameIndex = 0;                                           // fixed steps while there is a link
    std::map<int, std::shared_ptr<NLPlayerClient>> m_RoomPlayerMap; // by index; the own one comes back, too

    float m_TimeoutDuration = PING_TIME_OUT;
    double m_LastPingRecv = 0; // real time of the last control message

    // Traffic; the line that shows it begins anew each second.
    int m_PackageCount = 0;
    int m_PackageSentByteSize = 0;
    int m_PackageRevByteSize = 0;
    int m_RecvTCPPackageCount = 0;
    int m_RecvKCPPackageCount = 0;

protected:
    void created() override;
    void fixedStep() override;
    void destroyed() override;

private:
    Task Connect();
    Task ReceiveControl();
    Task SendControl();
    Task Ping();
    Task SendActions();
    Task ReceiveActions();
    void OpenActionChannel();
    void Leave(bool isNormal);
    void TakeControlMessage(const std::string& bytes);
    void HandleControl(const NLMessagePack& pack);
    void OnTokenAck(int senderId);
    void AnswerSyncInfo(int asker);
    void CountSent(const std::string& bytes);

    std::string m_ServerIPAddress = "127.0.0.1";
    int m_TCPPort = 8200;
    int m_UDPPort = 8100;
    WebSocket m_WSocket;
    std::optional<Kcp> m_KcpClient; // none until the fight begins
    TaskHandle m_Connecting;

    std::deque<NLMessagePack> m_CachedSendPack;
    std::deque<NLMessagePack> m_CachedActionSendPack;
    std::vector<NLMessagePack> m_CachedActionRecvPack;

    DESCRIBED(NLRoomManager, Component)
};

inline NLRoomManager& room() { return *NLRoomManager::I(); }
