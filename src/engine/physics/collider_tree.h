#pragma once
#include "engine/math/box.h"

#include <memory>
#include <vector>

class Collider;

// All colliders that can be touched, sorted by where they are. It keeps up with moved objects by itself: whoever asks sees
// everything where it stands at this moment. Answers come in the order in which the colliders came to life.
class ColliderTree {
public:
    ColliderTree();
    ~ColliderTree();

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
    struct Library;

    std::unique_ptr<Library> m_Library;
    std::vector<Collider*> m_All;
    std::vector<Collider*> m_Awaiting;
};
