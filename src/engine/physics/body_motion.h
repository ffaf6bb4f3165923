#pragma once
#include "engine/physics/collider_list.h"
#include "engine/physics/contact_tracker.h"

class Body;

// Moves free bodies. Those with solid colliders bounce, roll and rest; the others just fly.
class BodyMotion {
public:
    explicit BodyMotion(ColliderList& colliders);
    ~BodyMotion();

    // One step. Returns the colliders that fast bodies have met on their way, which their final positions don't show,
    // in the order of the bodies and then of their ways.
    const std::vector<Passing>& step(const std::vector<Body*>& bodies, const Vector3& gravity, float seconds);

private:
    struct Library;
    struct Moving;

    void gather(const std::vector<Body*>& bodies, const Vector3& gravity, float seconds);
    void solveCollisions(float seconds);
    void collide(Moving& moving, Collider& collider);
    void advance(Moving& moving, float seconds);
    void findOnWay(const Collider& collider, const Convex& solid, const Vector3& way);
    float freePart(const Moving& moving, const Vector3& way);
    void notePassings(Collider& collider, const Vector3& way, float end, bool isNewHere);
    void writeBack(Moving& moving);
    static void remember(Body& body);

    ColliderList& m_Colliders;
    std::unique_ptr<Library> m_Library;
    std::vector<Moving> m_Moving;
    std::vector<Passing> m_Passings;
    std::vector<Collider*> m_Near;
    std::vector<Convex> m_Pieces, m_OtherPieces;
};
