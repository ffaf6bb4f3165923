#pragma once
#include <memory>

class RoomServer;

// Lets players in from the network: a WebSocket each, and datagrams on a port of their own. Without ports it takes free
// ones.
//
//     RoomServer rooms;
//     RoomDoors doors(rooms);
//     ... doors.poll(); rooms.step(1.0 / 60); doors.poll();
class RoomDoors {
public:
    explicit RoomDoors(RoomServer& rooms, int controlPort = 0, int actionPort = 0);
    ~RoomDoors();

    int controlPort() const;
    int actionPort() const;
    // Carries what has arrived to the rooms, and what they said to the network. Never waits.
    void poll();

private:
    struct State;
    std::unique_ptr<State> m_State;
};
