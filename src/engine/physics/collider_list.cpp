/*
 * Finds the colliders whose boxes touch a region by comparing packed boxes, four at a time.
 * Adding, removing and moving only note what is to be done; each search first runs update(), which
 * refreshes the waiting colliders and, when some came or went, numbers all of them anew and
 * rebuilds the packed boxes. m_Place ties a collider's index in m_All to its lane in m_Boxes, so
 * both must keep the same order.
 */
#include "engine/physics/collider_list.h"

#include "engine/physics/collider.h"

#include <algorithm>
#include <cstring>

static bool isElder(const Collider* a, const Collider* b) { return a->isElderThan(*b); }

void ColliderList::add(Collider& collider)
{
    collider.m_IsListed = true;
    // Sorted by instance number, which lets remove() find it by binary search.
    m_All.insert(std::upper_bound(m_All.begin(), m_All.end(), &collider, isElder), &collider);
    m_IsNewlySorted = true;
    awaitUpdate(collider);
}

void ColliderList::remove(Collider& collider)
{
    if (!collider.m_IsListed) return;
    collider.m_IsListed = false;
    m_All.erase(std::lower_bound(m_All.begin(), m_All.end(), &collider, isElder));
    m_IsNewlySorted = true;
    // Otherwise the next update() would still work on a collider that has left the list.
    if (collider.m_AwaitsUpdate) std::erase(m_Awaiting, &collider);
    collider.m_AwaitsUpdate = false;
}

void ColliderList::awaitUpdate(Collider& collider)
{
    if (collider.m_AwaitsUpdate) return;
    collider.m_AwaitsUpdate = true;
    m_Awaiting.push_back(&collider);
}

void ColliderList::store(const Collider& collider)
{
    // Place 6, for example, is lane 2 of block 1.
    Boxes& boxes = m_Boxes[collider.m_Place / 4];
    Vector3 lowest = collider.m_Bounds.lowest(), highest = collider.m_Bounds.highest();
    for (int axis = 0; axis < 3; ++axis) {
        boxes.lowest[axis][collider.m_Place % 4] = lowest[axis];
        boxes.highest[axis][collider.m_Place % 4] = highest[axis];
    }
}

void ColliderList::update()
{
    for (Collider* collider : m_Awaiting) {
        collider->m_AwaitsUpdate = false;
        collider->m_IsMesh = collider->mesh();
        collider->m_Solid = collider->solid();
        collider->m_Bounds = collider->m_IsMesh ? collider->bounds() : collider->m_Solid.bounds();
        // After an addition or removal m_Place may be out of date; then the rebuild below stores
        // every box.
        if (!m_IsNewlySorted) store(*collider);
    }
    m_Awaiting.clear();
    if (!m_IsNewlySorted) return;
    m_IsNewlySorted = false;
    constexpr float NOWHERE = std::numeric_limits<float>::infinity();
    constexpr Four nowhere{NOWHERE, NOWHERE, NOWHERE, NOWHERE};
    // Rounded up: 5 colliders take 2 blocks. The 3 spare lanes keep a lowest corner above their
    // highest one, so no finite region touches them and collect() doesn't read past the end of
    // m_All.
    m_Boxes.assign((m_All.size() + 3) / 4, {{nowhere, nowhere, nowhere}, {-nowhere, -nowhere, -nowhere}});
    for (size_t i = 0; i < m_All.size(); ++i) {
        m_All[i]->m_Place = static_cast<uint32_t>(i);
        store(*m_All[i]);
    }
}

void ColliderList::collect(const Box& region, std::vector<Collider*>& found)
{
    update();
    found.clear();
    Vector3 low = region.lowest(), high = region.highest();
    for (size_t i = 0; i < m_Boxes.size(); ++i) {
        const Boxes& boxes = m_Boxes[i];
        // A lane is all ones where the boxes overlap on all three axes, else zero. Boxes that just
        // meet count as touching.
        auto touched = (boxes.lowest[0] <= high.x) & (boxes.highest[0] >= low.x) & (boxes.lowest[1] <= high.y) &
                       (boxes.highest[1] >= low.y) & (boxes.lowest[2] <= high.z) & (boxes.highest[2] >= low.z);
        uint64_t halves[2];
        std::memcpy(halves, &touched, sizeof(halves));
        if (!(halves[0] | halves[1])) continue;
        for (size_t k = 0; k < 4; ++k)
            if (touched[k]) found.push_back(m_All[i * 4 + k]);
    }
}

void ColliderList::collectAlong(const Box& region, const Vector3& way, std::vector<Collider*>& found)
{
    collect(region.along(way), found);
    std::erase_if(found, [&](const Collider* collider) {
        // The region shrinks to a point and the box grows by its extents instead. With reach 1,
        // from -5 and way 10 on an axis, the point is inside from 0.4 to 0.6 of the way. The
        // collider stays if the spans of all axes share a moment between 0 and 1.
        Vector3 reach = collider->m_Bounds.extents + region.extents, from = region.center - collider->m_Bounds.center;
        float enter = 0, leave = 1;
        for (int axis = 0; axis < 3; ++axis) {
            if (way[axis] == 0) continue; // then the region itself touches
            float one = (-reach[axis] - from[axis]) / way[axis], other = (reach[axis] - from[axis]) / way[axis];
            enter = std::max(enter, std::min(one, other));
            leave = std::min(leave, std::max(one, other));
        }
        // The small tolerance keeps boxes that are only grazed, in spite of rounding.
        return enter > leave + 1e-5f;
    });
}
