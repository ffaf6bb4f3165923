#pragma once
#include "server/rooms/bot_fighter.h"
#include "server/rooms/room_server.h"

class Realm;
struct Neighbour;

// Players of the neighbourhood who join whoever waits in the rooms, so that one person alone can fight together with
// others. They come one by one and take their time, as people do, and leave room for friends. Each brings a machine
// that is no stronger than his, so that it is he who matters.
class RoomBots {
public:
    RoomBots(RoomServer& rooms, const Realm& realm);
    ~RoomBots();

    void step(double seconds);

    bool areAllowed = true; // to come; those who are there stay
    Random random{7};       // who comes, and what they make up their minds to

private:
    struct Bot;
    void comeWhereNeeded();
    void come(std::optional<int> battleStage, int room);
    const Neighbour* somebodyLike(int level);
    void live(Bot& bot, double seconds);
    const NLPlayerInfo* shownBy(int room) const;
    double soon(float from, float to) { return m_Now + random.real(from, to); }

    RoomServer& m_Rooms;
    const Realm& m_Realm;
    std::list<Bot> m_Bots;
    double m_Now = 0;
    double m_NextAt = 0; // 0: nobody waits for one
};
