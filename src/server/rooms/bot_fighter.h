#pragma once
#include "engine/math/random.h"
#include "server/rooms/room_guest.h"

#include <set>

enum class ActionEnum;
struct NetPilotInfo;
struct NetUnitInfo;

// The machine of a bot in a fight. It knows only what its room tells it, and tells its room what a player's game would:
// it stays with the others, goes for the nearest enemy, moves the enemies that are handed to it, falls and gets up
// again.
class BotFighter {
public:
    BotFighter(RoomGuest& room, Random& random, const NetUnitInfo& unit, const NetPilotInfo* pilot);

    void hear(const NLMessagePack& pack);
    void step(double seconds);

private:
    struct Machine {
        Vector3 place{0, 0, 0};
        int hp = 0;          // 0: unknown
        bool isMine = false; // this bot moves it
        double mineSince = 0;
        int mineFrom = 0; // the frame in which it was handed over; older messages are ignored
        bool isWalking = false;
        double busyUntil = 0;
        int toldAt = -100; // the frame of the last message about it
    };

    void callOut();
    void hearAction(int id, int frame, const NLPendingActionSnapShot& action);
    void makeWay(const Vector3& place, const Vector3& way); // steps aside for the leader
    void suffer(float share);
    void getUp();

    void act(float seconds);
    void attack(const Vector3& place, float seconds);
    void strike(int id);
    void moveEnemy(int id, Machine& enemy, float seconds);
    void handOver(int id, int player);
    int leader() const;       // the first player among the others who is there; 0: none
    int nearestEnemy() const; // 0: none in sight

    // This bot's place around somebody, so that bots do not overlap.
    Vector3 beside(const Vector3& place, float distance) const;
    // Takes a step; returns false when near enough.
    bool walk(int id, Machine& machine, const Vector3& goal, float nearEnough, float way);
    void tell(int id, Machine& machine, ActionEnum action, int para = 0, const Vector3& towards = {0, 0, 0});
    bool isLucky(float share) { return m_Random.real(0, 1) < share; }

    RoomGuest& m_Room;
    Random& m_Random;
    int m_MostHp, m_Power;
    float m_Speed, m_Reach;
    int m_Combo; // blows in a row

    double m_Now = 0, m_Passed = 0;
    bool m_HasCome = false; // has taken a place beside the first player
    Machine m_Self;
    std::optional<Vector3> m_Aside; // where it steps aside to
    Machine m_Struck;               // what the leader attacks; needed for turrets, whose positions are never sent
    int m_Blow = 0;
    double m_SkillAt = 0;
    double m_UpAt = 0;               // when it revives; 0 while it is alive
    std::map<int, Machine> m_Others; // players and enemies, by their ids
    std::set<int> m_Gone;            // players who have left; the host moves their machines
};
