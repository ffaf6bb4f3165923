/*
 * Turns the measures of each kind of collider into a shape in the world, using the object's
 * placement. Scales are taken without their sign, so mirrored objects keep positive sizes.
 */
#include "engine/physics/colliders.h"

#include <algorithm>

DESCRIBE(BoxCollider) { OPTIONAL_FIELDS(m_Center, m_Size); }
DESCRIBE(SphereCollider) { OPTIONAL_FIELDS(m_Center, m_Radius); }
DESCRIBE(CapsuleCollider) { OPTIONAL_FIELDS(m_Center, m_Radius, m_Height, m_Axis); }
DESCRIBE(MeshCollider) { FIELDS(m_Mesh); }

Convex BoxCollider::solid() const
{
    const Placement& place = object().world();
    return Convex::box(place.pointToWorld(m_Center), glm::abs(m_Size * place.scale) * 0.5f, place.rotation);
}

Convex SphereCollider::solid() const
{
    const Placement& place = object().world();
    Vector3 scale = glm::abs(place.scale);
    // A sphere can't be stretched, so the largest scale counts: radius 0.5 at scale (1, 2, 3)
    // becomes 1.5.
    return Convex::sphere(place.pointToWorld(m_Center), m_Radius * std::max({scale.x, scale.y, scale.z}));
}

Convex CapsuleCollider::solid() const
{
    const Placement& place = object().world();
    Vector3 scale = glm::abs(place.scale), way{0, 0, 0};
    int axis = std::clamp(m_Axis, 0, 2);
    float radius = m_Radius * std::max(scale[(axis + 1) % 3], scale[(axis + 2) % 3]);
    // From the center to the middle of an end cap: height 2 and radius 0.5 give 0.5. A capsule
    // lower than its diameter becomes a sphere.
    way[axis] = std::max(m_Height * scale[axis] / 2 - radius, 0.0f);
    Vector3 center = place.pointToWorld(m_Center);
    way = place.rotation * way;
    return Convex::capsule(center - way, center + way, radius);
}

void MeshCollider::setMesh(Ref<ITriangleSource> mesh)
{
    m_Mesh = std::move(mesh);
    // Must go before the next mesh(), which would otherwise return the old triangles.
    m_Sorted = nullptr;
    reshaped();
}

const TriangleMesh* MeshCollider::mesh() const
{
    // Built at the first request and then kept.
    if (!m_Sorted) m_Sorted = TriangleMesh::of(m_Mesh);
    return m_Sorted.get();
}
