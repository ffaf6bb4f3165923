#pragma once
#include <optional>

// A report of a turret's owner to the other clients.
struct TurretNews {
    enum class Kind { HIT_POINTS, DESTROYED, OTHER };

    int FrameIndex = 0; // frame of the room
    Kind kind = Kind::OTHER;
    std::optional<int> value; // hit points, or the side that destroyed it; none if the message was invalid
};

// What turrets need of the room of a cooperative battle. Without a room, the player counts as host.
class ITurretRoom {
public:
    virtual ~ITurretRoom() = default;
    virtual bool IsHost() const = 0;
    virtual int FrameIndex() const = 0; // increased by one in each fixed step
    virtual void sendTurretHp(int roomUnitUniqueId, int curHp) = 0;

    static ITurretRoom* current();        // null without a room
    static void enter(ITurretRoom* room); // null when the room is left
};
