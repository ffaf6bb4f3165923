#pragma once
#include "engine/math/box.h"

#include <vector>

class Collider;

// All colliders that can be touched, in the order in which they were enabled; results have the same order. Moved
// objects are updated before each search.
//
// Searches look at every box, four at a time. For the hundreds of colliders of a battle this beats any tree.
class ColliderList {
public:
    void add(Collider& collider);
    void remove(Collider& collider);
    void awaitUpdate(Collider& collider);
    void update();

    const std::vector<Collider*>& all() const { return m_All; }
    // All whose box touches the region.
    void collect(const Box& region, std::vector<Collider*>& found);
    // All whose box is touched by the region on its way.
    void collectAlong(const Box& region, const Vector3& way, std::vector<Collider*>& found);

private:
    using Four = float __attribute__((vector_size(16)));
    // The boxes of four colliders, side by side.
    struct Boxes {
        Four lowest[3];
        Four highest[3];
    };

    void store(const Collider& collider);

    std::vector<Collider*> m_All;
    std::vector<Boxes> m_Boxes;
    bool m_IsNewlySorted = false; // colliders were added or removed, so the boxes have other indices
    std::vector<Collider*> m_Awaiting;
};
