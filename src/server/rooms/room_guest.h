#pragma once
#include "engine/net/kcp_session.h"
#include "engine/net/line.h"
#include "game/net/room/nl_player_client.h"

class RoomServer;

// Somebody in the rooms without a game of his own: a bot, or the friend of a player under test. He says what he is told
// to say, and remembers who and where he is.
class RoomGuest {
public:
    explicit RoomGuest(RoomServer& rooms, bool isBot = false);
    RoomGuest(const RoomGuest&) = delete;

    // Sends over the channel that the type needs, with the frame of the fight where the type has one.
    void say(NLMessagePack pack);
    // Tells the others who he is, and asks who they are.
    void introduce(const std::shared_ptr<NLPlayerInfo>& info);
    // What he has heard since the last step, but for pings.
    std::vector<NLMessagePack> step(double seconds);
    void leave() { m_Control.reset(); }

    bool isGone() const { return !m_Control; }
    bool isFighting() const { return m_Session.has_value(); }
    int frame() const; // of the fight, as games count them

    int senderId = 0;
    int room = 0;
    int index = 0;
    bool isHost = false;

private:
    void heed(const NLMessagePack& pack);

    RoomServer& m_Rooms;
    std::unique_ptr<Line> m_Control, m_Actions;
    std::optional<KcpSession> m_Session;
    std::shared_ptr<NLPlayerInfo> m_Info;
    double m_Now = 0, m_FightTime = 0, m_PingAt = 0;
};
