/*
 * Runs the line to a room as a set of tasks. Connect starts one for receiving and one for sending
 * on the control socket; the token ack then starts the ping, and the start of the game opens the
 * action channel with two more. Outgoing packs wait in one queue per channel, while incoming
 * actions are collected until fixedStep hands them out and advances m_FrameIndex. A broken line, a
 * timeout and a wish to leave all end in Leave, which stops the tasks and clears the room.
 */
#include "game/net/room/nl_room_manager.h"

#include "engine/data/date.h"
#include "engine/device/log.h"
#include "engine/object/single.h"
#include "engine/text/format.h"
#include "engine/time/clocks.h"

DESCRIBE(NLRoomManager) {}

using enum NLHandlerType;

NLRoomManager* NLRoomManager::I()
{
    if (Single<NLRoomManager>::live()) return Single<NLRoomManager>::live();
    return Single<NLRoomManager>::make("NLNetworkManager");
}

bool NLRoomManager::IsDestroy() { return !Single<NLRoomManager>::live(); }

void NLRoomManager::created()
{
    if (!Single<NLRoomManager>::claim(this)) return;
    object().setName("NLRoomManager");
    World::current().survive(object());
}

void NLRoomManager::destroyed()
{
    // Comes before the release, so that a handler of serverDisconnectedEvent that calls I() still
    // gets this object instead of making another.
    Disconnect();
    Single<NLRoomManager>::release(this);
}

// ---- coming and going

void NLRoomManager::SetServerDetail(const std::string& ipAddress, int tcpPort, int udpPort)
{
    m_ServerIPAddress = ipAddress;
    m_TCPPort = tcpPort;
    m_UDPPort = udpPort;
}

std::string NLRoomManager::GetWebsocketURL() const { return format("ws://{0}:{1}/ws", m_ServerIPAddress, m_TCPPort); }

void NLRoomManager::ConnectToServer()
{
    // A second call while the tries are still running changes nothing.
    if (!Connected && m_Connecting.done()) m_Connecting = start(Connect());
}

Task NLRoomManager::Connect()
{
    constexpr int TRIES = 5;
    for (int tries = 0; tries < TRIES; ++tries) {
        m_WSocket = WebSocket(GetWebsocketURL());
        co_await m_WSocket;
        if (m_WSocket.isOpen()) {
            m_Connecting = {}; // a handler may leave and connect anew
            Connected = true;
            start(ReceiveControl());
            start(SendControl());
            serverConnectedEvent();
            co_return;
        }
        // Also waits after the fifth try, so the failure is reported two seconds after that one
        // ended.
        co_await seconds(2);
    }
    m_Connecting = {};
    serverDisconnectedEvent(false);
}

void NLRoomManager::Disconnect()
{
    // Read before Leave closes the socket, because this text decides whether the end counts as
    // normal.
    const std::string error = LastNetworkError();
    if (Connected && !error.empty()) Log::warning("The line to the room broke: " + error);
    Leave(error.empty());
}

// Exchanging Connected reports the end once, even if Leave is called again. The tasks stop before
// m_KcpClient is reset, because SendActions and ReceiveActions use it without a check. Setting
// m_PlayerSenderId back to 0 lets the next connection accept its token ack.
void NLRoomManager::Leave(bool isNormal)
{
    m_WSocket.close();
    stopAllTasks();
    m_Connecting = {};
    if (std::exchange(Connected, false))
        serverDisconnectedEvent(isNormal); // a handler may still ask who was in the room, or connect anew
    m_RoomPlayerMap.clear();
    m_CachedSendPack.clear();
    m_CachedActionSendPack.clear();
    m_RoomId = m_PlayerIndex = m_PlayerSenderId = 0;
    m_KcpClient.reset();
}

Task NLRoomManager::Ping()
{
    // Without this the first check would measure the silence from an earlier connection, or from
    // 0.
    m_LastPingRecv = clocks().real();
    for (;;) {
        m_CachedSendPack.emplace_back(SYS_PLAYER_PING).FrameIndex = m_FrameIndex;
        co_await seconds(3);
        // Looked at every three seconds: with a limit of 15, silence is noticed roughly 15 to 18
        // seconds after the last message.
        if (clocks().real() - m_LastPingRecv <= m_TimeoutDuration) continue;
        Log::warning("Client connection timeout.");
        co_return Leave(false);
    }
}

// ---- sending

void NLRoomManager::SendMessagePack(NLMessagePack pack)
{
    if (!Connected) return;
    // The frame is that of queueing, not of sending, which may happen at a later step.
    if (pack.hasFrame()) pack.FrameIndex = m_FrameIndex;
    (pack.isAction() ? m_CachedActionSendPack : m_CachedSendPack).push_back(std::move(pack));
}

void NLRoomManager::SendMessagePackNow(NLMessagePack pack)
{
    if (Connected) m_WSocket.send(pack.ToSendBytes());
}

void NLRoomManager::CreateRoom()
{
    if (m_RoomId < 1) SendMessagePack(NLMessagePack(SYS_PLAYER_ROOM_HOST));
}

void NLRoomManager::JoinRoom(int roomId)
{
    if (m_RoomId < 1) SendMessagePack(NLMessagePack(SYS_PLAYER_ROOM_JOIN, 0, roomId));
}

void NLRoomManager::CountSent(const std::string& bytes)
{
    ++m_PackageCount;
    m_PackageSentByteSize += int(bytes.size());
}

Task NLRoomManager::SendControl()
{
    for (;; co_await nextFixedStep()) {
        for (; !m_CachedSendPack.empty(); m_CachedSendPack.pop_front()) {
            const std::string bytes = m_CachedSendPack.front().ToSendBytes();
            m_WSocket.send(bytes);
            CountSent(bytes);
            // Disconnect empties the queue, so the task must return here; the loop's pop_front
            // would otherwise run on an empty deque.
            if (!LastNetworkError().empty()) co_return Disconnect();
        }
    }
}

// ---- receiving

Task NLRoomManager::ReceiveControl()
{
    for (;; co_await nextFixedStep()) {
        while (Connected && LastNetworkError().empty()) { // a handler may leave
            const std::optional<std::string> bytes = m_WSocket.take();
            if (!bytes) break;
            TakeControlMessage(*bytes);
        }
        if (!Connected) co_return;
        if (!LastNetworkError().empty()) co_return Disconnect();
    }
}

void NLRoomManager::TakeControlMessage(const std::string& bytes)
{
    // Set before the bytes are parsed, so any control message proves that the server is alive,
    // even a damaged one, and not just a ping.
    m_LastPingRecv = clocks().real();
    m_PackageRevByteSize += int(bytes.size());
    ++m_RecvTCPPackageCount;
    NLMessagePack pack;
    if (!pack.SetFromBytes(bytes)) return Log::warning("A damaged message of the room was dropped.");
    HandleControl(pack);
    if (pack.MsgType != SYS_PLAYER_PING) syncHandlerEvent(pack);
}

void NLRoomManager::HandleControl(const NLMessagePack& pack)
{
    // Looked up for all types, though Para1 is not a player's index in each of them; only the
    // cases that test isKnown use the result.
    const auto member = m_RoomPlayerMap.find(pack.Para1);
    const bool isKnown = member != m_RoomPlayerMap.end();
    switch (pack.MsgType) {
    case SYS_PLAYER_TOKEN_ACK: return OnTokenAck(pack.Para1);
    case SYS_PLAYER_LEAVE:
        // While the battle loads, a leaver stays in the map and is only marked, so that his entry
        // can still be found; otherwise he is removed.
        if (isKnown && m_LoadingScene) member->second->m_Connected = false;
        if (isKnown && !m_LoadingScene) m_RoomPlayerMap.erase(member);
        return;
    case SYS_PLAYER_ROOM_HOST_ACK:
    case SYS_PLAYER_ROOM_JOIN_ACK:
        // Without a valid room number the answer changes nothing, and CreateRoom and JoinRoom may
        // be used again.
        if (pack.Para2 < 1) return;
        m_IsHost = pack.MsgType == SYS_PLAYER_ROOM_HOST_ACK;
        m_PlayerIndex = pack.Para1;
        m_RoomId = pack.Para2;
        m_IsReady = false;
        return;
    case SYS_PLAYER_ROOM_SYNC_INFO: return AnswerSyncInfo(pack.Para1);
    case SYS_PLAYER_ROOM_SYNC_INFO_ACK:
        if (const auto* info = pack.nested<NLPlayerInfo>()) {
            auto client = std::make_shared<NLPlayerClient>();
            client->InitByPlayerInfo(*info);
            // Puts a new object in place of the old one, so a pointer kept from before no longer
            // follows the player.
            m_RoomPlayerMap[pack.Para1] = client;
        }
        return;
    case SYS_PLAYER_ROOM_READY:
        if (isKnown) member->second->m_Ready = pack.Para2 > 0;
        return;
    case SYS_PLAYER_ROOM_START: m_TimeoutDuration = PING_TIME_OUT_LOADING; return;
    case SYS_GAME_START:
        m_TimeoutDuration = PING_TIME_OUT;
        // The host counts from 0 and the others from 15, so their frame numbers start ahead of his
        // by RECV_FRAME_DELAY.
        m_FrameIndex = IsHost() ? 0 : RECV_FRAME_DELAY;
        return OpenActionChannel();
    case PLAYER_BATTLE_HOST_TRANSFER: m_IsHost = m_PlayerIndex == pack.Para2; return;
    default: return;
    }
}

void NLRoomManager::OnTokenAck(int senderId)
{
    // One connection gets one id. A second ack would also start a second Ping, so the line is
    // given up instead.
    if (m_PlayerSenderId) {
        Log::error("Fatal Error: Repeat Token Ack");
        return Leave(false);
    }
    m_PlayerSenderId = senderId;
    start(Ping());
}

void NLRoomManager::AnswerSyncInfo(int asker)
{
    const auto own = m_RoomPlayerMap.find(m_PlayerIndex);
    if (own == m_RoomPlayerMap.end()) return;
    // The own entry holds what the server last sent back, so the flag is refreshed first; a host
    // counts as ready here without having set m_IsReady.
    own->second->m_Ready = IsReady();
    SendMessagePack(NLMessagePack(SYS_PLAYER_ROOM_SYNC_INFO_ACK, m_PlayerIndex, asker, own->second->GetPlayerInfo()));
}

// ---- the action channel

void NLRoomManager::OpenActionChannel()
{
    if (m_KcpClient) return;
    // Needs the id from the token ack, so it must not run before OnTokenAck. The callback only
    // parses and stores; handlers run later in fixedStep, not in the middle of a pump.
    m_KcpClient.emplace(m_ServerIPAddress, m_UDPPort, uint32_t(m_PlayerSenderId), [this](std::string_view message) {
        m_PackageRevByteSize += int(message.size());
        NLMessagePack pack;
        if (pack.SetFromBytes(message))
            m_CachedActionRecvPack.push_back(std::move(pack));
        else
            Log::warning("A damaged message of a unit was dropped.");
    });
    start(SendActions());
    start(ReceiveActions());
}

Task NLRoomManager::SendActions()
{
    for (;; co_await nextFixedStep()) {
        if (m_KcpClient->isClosed()) m_CachedActionSendPack.clear(); // nobody hears them any more
        for (; !m_CachedActionSendPack.empty(); m_CachedActionSendPack.pop_front()) {
            const std::string bytes = m_CachedActionSendPack.front().ToSendBytes();
            m_KcpClient->send(bytes);
            CountSent(bytes);
        }
    }
}

Task NLRoomManager::ReceiveActions()
{
    for (;; co_await nextFixedStep()) {
        if (m_KcpClient->isClosed()) {
            Log::warning("Kcp client die");
            co_return;
        }
        // Milliseconds since 1970 no longer fit 32 bits. Going through int64_t keeps the low 32
        // bits, which wrap about every 49.7 days; a direct conversion of a floating-point value
        // that large would be undefined.
        m_KcpClient->pump(uint32_t(int64_t(Date::utcNow().toUnix() * 1000)));
    }
}

void NLRoomManager::fixedStep()
{
    if (!Connected) return;
    // Takes the whole batch out first, so a pack that arrives while handlers run waits for the
    // next step and cannot disturb this loop. The handlers still see the old m_FrameIndex.
    const std::vector<NLMessagePack> received = std::exchange(m_CachedActionRecvPack, {});
    m_RecvKCPPackageCount += int(received.size());
    for (const NLMessagePack& pack : received) syncActionHandlerEvent(pack);
    ++m_FrameIndex;
}
