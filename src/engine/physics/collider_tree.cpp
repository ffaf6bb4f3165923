/*
 * Finds colliders by their boxes with a dynamic tree from Bullet. Moved colliders wait in a queue
 * until update(), which every search runs first, so that shapes, boxes and tree leaves are fresh
 * when they are compared. The tree yields its hits in no useful order; both searches therefore
 * sort them by instance number, the order that m_All has, too.
 */
#include "engine/physics/collider_tree.h"

#include "engine/physics/bullet.h"
#include "engine/physics/collider.h"

#include <BulletCollision/BroadphaseCollision/btDbvt.h>
#include <algorithm>

// Boxes in the tree are this much larger, so that a walk does not sort it anew with every step.
static constexpr float MARGIN = 0.3f;

// Keeps Bullet's types out of the header. The stack is shared by all searches so that its memory
// is reused, hence two searches must not run at once.
struct ColliderTree::Library {
    btDbvt tree;
    btAlignedObjectArray<const btDbvtNode*> stack;
};

// Bullet calls Process() for each leaf it hits; the leaf's data is the collider given to insert().
struct Collecting : btDbvt::ICollide {
    std::vector<Collider*>& found;

    explicit Collecting(std::vector<Collider*>& found) : found(found) {}
    void Process(const btDbvtNode* leaf) { found.push_back(static_cast<Collider*>(leaf->data)); }
};

static btDbvtVolume toVolume(const Box& box) { return btDbvtVolume::FromCE(toBullet(box.center), toBullet(box.extents)); }

static bool isElder(const Collider* a, const Collider* b) { return a->instance() < b->instance(); }

ColliderTree::ColliderTree() : m_Library(std::make_unique<Library>()) {}

// Defined here because the unique_ptr can only delete Library where it is a complete type.
ColliderTree::~ColliderTree() = default;

void ColliderTree::add(Collider& collider)
{
    collider.m_Bounds = collider.bounds();
    collider.m_Solid = collider.solid();
    collider.m_Leaf = m_Library->tree.insert(toVolume(collider.m_Bounds), &collider);
    m_All.insert(std::upper_bound(m_All.begin(), m_All.end(), &collider, isElder), &collider);
}

void ColliderTree::remove(Collider& collider)
{
    // Without a leaf it is not in the tree, so removing it twice does no harm.
    if (!collider.m_Leaf) return;
    m_Library->tree.remove(collider.m_Leaf);
    collider.m_Leaf = nullptr;
    m_All.erase(std::lower_bound(m_All.begin(), m_All.end(), &collider, isElder));
    if (collider.m_AwaitsUpdate) std::erase(m_Awaiting, &collider);
    collider.m_AwaitsUpdate = false;
}

void ColliderTree::awaitUpdate(Collider& collider)
{
    if (collider.m_AwaitsUpdate) return;
    collider.m_AwaitsUpdate = true;
    m_Awaiting.push_back(&collider);
}

void ColliderTree::update()
{
    for (Collider* collider : m_Awaiting) {
        collider->m_AwaitsUpdate = false;
        collider->m_Solid = collider->solid();
        collider->m_Bounds = collider->mesh() ? collider->bounds() : collider->m_Solid.bounds();
        btDbvtVolume volume = toVolume(collider->m_Bounds);
        // Bullet leaves the tree alone while the new box still fits in the leaf's old one;
        // otherwise it puts the leaf back with a box enlarged by the margin.
        m_Library->tree.update(collider->m_Leaf, volume, MARGIN);
    }
    m_Awaiting.clear();
}

void ColliderTree::collect(const Box& region, std::vector<Collider*>& found)
{
    update();
    found.clear();
    Collecting collecting(found);
    m_Library->tree.collideTVNoStackAlloc(m_Library->tree.m_root, toVolume(region), m_Library->stack, collecting);
    // Leaves may be larger than the colliders' own boxes, so the hits are checked again with the
    // exact ones.
    std::erase_if(found, [&](const Collider* collider) { return !collider->m_Bounds.touches(region); });
    std::sort(found.begin(), found.end(), isElder);
}

void ColliderTree::collectAlong(const Box& region, const Vector3& way, std::vector<Collider*>& found)
{
    update();
    found.clear();
    btVector3 inverse;
    unsigned int signs[3];
    for (int axis = 0; axis < 3; ++axis) {
        // A large number stands in for the division by zero on an axis without movement.
        inverse[axis] = way[axis] == 0 ? BT_LARGE_FLOAT : 1 / way[axis];
        signs[axis] = inverse[axis] < 0;
    }
    Collecting collecting(found);
    btVector3 from = toBullet(region.center), extents = toBullet(region.extents);
    // The moving box is tested as a ray from its center, with the extents added to each box in the
    // tree. Since the inverse comes from the whole way, not a unit vector, the limit 1 is the end
    // of the way.
    m_Library->tree.rayTestInternal(m_Library->tree.m_root, from, from + toBullet(way), inverse, signs, 1, -extents, extents,
                                    m_Library->stack, collecting);
    std::sort(found.begin(), found.end(), isElder);
}
