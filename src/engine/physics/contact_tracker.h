#pragma once
#include "engine/object/scene_object.h"
#include "engine/physics/convex.h"

class Collider;
class ColliderList;

// A collider that a fast body passed or hit in this step.
struct Passing {
    Collider* mover;
    Collider* other;
    float fraction; // of the way
};

// Keeps the pairs of touching colliders and reports changes to the components on both sides.
class ContactTracker {
public:
    // `passings` are contacts of fast bodies on their way, from BodyMotion::step(). They are reported in that order.
    void update(ColliderList& colliders, const std::vector<Passing>& passings);

private:
    struct Pair {
        Ref<Collider> one;
        Ref<Collider> other;
        bool isSolid = false;
        uint8_t told = 0; // sides that were told, one bit each; the handlers of the first may have disabled the second

        uint64_t key() const { return uint64_t(one.instance()) << 32 | other.instance(); }
    };

    void findPairs(ColliderList& colliders, const std::vector<Passing>& passings);
    void addPair(Collider& one, Collider& other);
    bool touch(const Collider& mover, const Collider& other, float gap);
    // Returns which sides were told.
    template<class Notice>
    static uint8_t tell(const Pair& pair, int sides, const char* name, bool alsoInactive, Notice notice);

    std::vector<Pair> m_Pairs;
    std::vector<Pair> m_Before;
    std::vector<Collider*> m_Near;
    std::vector<Convex> m_Pieces, m_OtherPieces;
};
