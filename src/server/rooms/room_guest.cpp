/*
 * Speaks the client's side of the room protocol over lines within the process. The control line is
 * open from the start; the session for actions comes with SYS_GAME_START and runs over a second
 * line. step reads both, lets heed note id, room, index and host, and hands the messages on, so it
 * has to be called regularly: pings and the session's updates also depend on it.
 */
#include "server/rooms/room_guest.h"

#include "engine/time/clocks.h"
#include "game/net/room/nl_room_manager.h"
#include "server/rooms/room_server.h"

using enum NLHandlerType;

RoomGuest::RoomGuest(RoomServer& rooms, bool isBot) : m_Rooms(rooms)
{
    LinePair pair;
    m_Control = std::move(pair.game);
    rooms.welcome(std::move(pair.server), isBot);
    // Comes first, because the server heeds only pings until it has given out a senderId.
    say(NLMessagePack(SYS_PLAYER_TOKEN));
}

int RoomGuest::frame() const
{
    // Whole frames since the fight began, rounded down: if a frame were 0.02 seconds, 1.51 seconds
    // would make 75. Who is not the host adds the delay.
    return int(m_FightTime / clocks().fixedLength()) + (isHost ? 0 : NLRoomManager::RECV_FRAME_DELAY);
}

void RoomGuest::say(NLMessagePack pack)
{
    // After leaving, everything is dropped silently, and so are actions while there is no session.
    if (!m_Control) return;
    if (pack.hasFrame()) pack.FrameIndex = frame();
    if (!pack.isAction())
        m_Control->send(pack.ToSendBytes());
    else if (m_Session)
        m_Session->send(pack.ToSendBytes());
}

void RoomGuest::introduce(const std::shared_ptr<NLPlayerInfo>& info)
{
    // Kept so that heed can answer those who ask later. The index must be known by now, as the
    // server drops both messages if it is not the sender's own.
    m_Info = info;
    say(NLMessagePack(SYS_PLAYER_ROOM_SYNC_INFO_ACK, index, 0, info));
    say(NLMessagePack(SYS_PLAYER_ROOM_SYNC_INFO, index));
}

std::vector<NLMessagePack> RoomGuest::step(double seconds)
{
    m_Now += seconds;
    if (m_Session) m_FightTime += seconds;
    if (!m_Control) return {};
    if (senderId && m_Now >= m_PingAt) {
        say(NLMessagePack(SYS_PLAYER_PING));
        // Well below the 20 seconds of silence after which the server gives a player up.
        m_PingAt = m_Now + 3;
    }

    std::vector<NLMessagePack> heard;
    const auto hear = [&](const std::string& bytes) {
        NLMessagePack pack;
        if (!pack.SetFromBytes(bytes) || pack.MsgType == SYS_PLAYER_PING) return;
        heed(pack);
        heard.push_back(std::move(pack));
    };
    const Line::News news = m_Control->poll();
    for (const std::string& bytes : news.messages) hear(bytes);
    // Only after the messages, so that what came before the end is still heard.
    if (!news.error.empty()) m_Control.reset();

    if (m_Session) {
        // The session counts in 32 bits of milliseconds. The way through int64_t makes the number
        // wrap around instead of overflowing.
        const uint32_t now = uint32_t(int64_t(m_Now * 1000));
        const Line::News actions = m_Actions->poll();
        for (const std::string& datagram : actions.messages) m_Session->input(datagram, now);
        while (const std::optional<std::string> bytes = m_Session->take()) hear(*bytes);
        m_Session->update(now);
    }
    return heard;
}

void RoomGuest::heed(const NLMessagePack& pack)
{
    switch (pack.MsgType) {
    case SYS_PLAYER_TOKEN_ACK: senderId = pack.Para1; return;
    case SYS_PLAYER_ROOM_HOST_ACK:
    case SYS_PLAYER_ROOM_JOIN_ACK:
        isHost = pack.MsgType == SYS_PLAYER_ROOM_HOST_ACK;
        index = pack.Para1;
        room = pack.Para2;
        return;
    case SYS_PLAYER_ROOM_SYNC_INFO:
        // Before introduce there is nothing to show, and the question stays unanswered.
        if (m_Info) say(NLMessagePack(SYS_PLAYER_ROOM_SYNC_INFO_ACK, index, pack.Para1, m_Info));
        return;
    case SYS_GAME_START:
        m_Actions = m_Rooms.connect("udp:");
        // Both ends must use the senderId as conversation number, or the server cannot match the
        // datagrams. The callback holds this, so a guest must not move.
        m_Session.emplace(uint32_t(senderId), [this](std::string datagram) { m_Actions->send(std::move(datagram)); });
        m_Session->send({}); // tells the rooms his address
        return;
    // Para2 is the index of the new host. If it is this guest, frame() counts without the delay
    // from now on.
    case PLAYER_BATTLE_HOST_TRANSFER: isHost = index == pack.Para2; return;
    default: return;
    }
}
