#pragma once
#include <optional>

// What the owner of a turret tells the other machines in a room.
struct TurretNews {
    enum class Kind { HIT_POINTS, DESTROYED, OTHER };

    int FrameIndex = 0; // of the room's own counter
    Kind kind = Kind::OTHER;
    std::optional<int> value; // hit points left, or the side that struck it down; none when the message was broken
};

// The room in which players fight together, as far as turrets need it. Whoever plays without one is his own host.
class ITurretRoom {
public:
    virtual ~ITurretRoom() = default;
    virtual bool IsHost() const = 0;
    virtual int FrameIndex() const = 0; // goes on by one in each fixed step
    virtual void sendTurretHp(int roomUnitUniqueId, int curHp) = 0;

    static ITurretRoom* current();        // none without a room
    static void enter(ITurretRoom* room); // none: it is left
};
