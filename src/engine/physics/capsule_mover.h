#pragma once
#include "engine/physics/convex.h"

#include <span>
#include <vector>

// How an upright capsule gets around: it slides along walls, climbs steps and slopes, follows the ground down.
struct WalkingLimits {
    float stepHeight = 0.4f;
    float slope = 50; // degrees
};

// Something in the way of a move.
struct Obstacle {
    Convex solid;
    int who = 0;            // whatever the caller knows it by
    bool isScenery = false; // an overlap with scenery is undone before the move
    float allowed = 0;      // how deep the capsule may stay in it, as it was at the start
    Box bounds{};
};

// One move of a character among obstacles that stand still.
class CapsuleMover {
public:
    // `foot` is the lowest point of the capsule. The caller lends the lists, so that walking takes no memory.
    CapsuleMover(const Vector3& foot, float radius, float height, const WalkingLimits& limits,
                 std::vector<Obstacle>& obstacles, std::vector<int>& touched);

    // The room that a move may need, to gather obstacles from.
    static Box room(const Vector3& foot, float radius, float height, const WalkingLimits& limits, const Vector3& way);

    // Follows the ground down by up to `follow` where the way itself would end above it.
    void move(const Vector3& way, float follow = 0);

    const Vector3& foot() const { return m_Foot; }
    // What the move achieved; steps climbed, ground followed and overlaps undone do not count.
    const Vector3& achieved() const { return m_Achieved; }
    bool isGrounded() const { return m_Grounded; }
    // For one who came down on somebody else's head or shoulder, or stopped with both feet past an edge: the level way
    // off it. Else zero.
    Vector3 wayOff() const;
    // Each one touched, once, in the order of the touches.
    const std::vector<int>& touched() const { return m_Touched; }

private:
    struct Meeting {
        const Obstacle* obstacle = nullptr;
        Touch touch;
    };

    Convex capsule() const;
    void undoOverlaps();
    void walk(const Vector3& way);
    bool pushOut();
    void fall(float way, float follow);
    void slide(Vector3 way);
    bool setDown(float reach);
    Meeting firstMeeting(const Vector3& way) const;
    bool carries(const Obstacle& obstacle, const Vector3& normal, const Vector3& point, float foot) const;
    bool hasGroundBelow() const;
    Vector3 wayFromShoulders() const;
    float liftOnto(const Obstacle& obstacle, const Gap& gap) const;
    void note(const Obstacle& obstacle);

    Vector3 m_Foot;
    float m_Radius;
    float m_Height;
    float m_StepHeight;
    float m_WalkableNormal;
    std::vector<Obstacle>& m_Obstacles;
    Vector3 m_Achieved{0, 0, 0};
    bool m_Grounded = false;
    bool m_Walks = false;
    const Obstacle* m_Ground = nullptr; // what it was set down on, and where it touched that
    Vector3 m_GroundPoint{0, 0, 0};
    std::vector<int>& m_Touched;
};
