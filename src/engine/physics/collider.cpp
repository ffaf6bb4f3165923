/*
 * Keeps a collider in the physics world's list while it is enabled, and answers what shape it has,
 * who carries it and whom it ignores. A change of place or measures only queues it; the list takes
 * over its new shape and box at the next update, and collectPieces() relies on that stored state
 * for convex shapes. Carrier and body are looked up together and kept until the carrier is
 * forgotten.
 */
#include "engine/physics/collider.h"

#include "engine/physics/body.h"
#include "engine/physics/character_controller.h"
#include "engine/physics/collider_list.h"
#include "engine/physics/physics_world.h"
#include "engine/physics/triangle_mesh.h"

DESCRIBE(Collider) { OPTIONAL_FIELDS(m_Trigger, m_OnlyForGround); }

void Collider::enabled()
{
    if (m_OnlyForGround) return;
    object().watchPlace(*this);
    m_CarrierIsKnown = false;
    physics().colliders().add(*this);
}

void Collider::disabled()
{
    object().unwatchPlace(*this);
    physics().colliders().remove(*this);
    m_Ignored.clear();
}

void Collider::ignore(Collider& other)
{
    // The younger one keeps the number: when 5 is told to ignore 9, the call turns round and 9
    // stores 5.
    if (other.instance() > instance()) return other.ignore(*this);
    if (!ignores(other)) m_Ignored.push_back(other.instance());
}

bool Collider::ignores(const Collider& other) const
{
    return std::find(m_Ignored.begin(), m_Ignored.end(), other.instance()) != m_Ignored.end();
}

void Collider::placeChanged()
{
    // An unlisted collider needs no update, since add() queues it anyway.
    if (m_IsListed) physics().colliders().awaitUpdate(*this);
}

Body* Collider::body() const
{
    // Called for its side effect: it refreshes m_Body along with m_Carrier.
    carrier();
    return m_Body;
}

SceneObject* Collider::carrier() const
{
    // Inactive objects don't report changes of their placement.
    if (m_CarrierIsKnown && m_IsListed) return m_Carrier;
    m_CarrierIsKnown = true;
    m_Body = nullptr;
    m_Carrier = nullptr;
    // The climb ends at the first body, but a character controller met on the way is already the
    // carrier. So the two may come from different objects.
    for (SceneObject* at = &object(); at && !m_Body; at = at->parent()) {
        m_Body = at->get<Body>();
        if (!m_Carrier && (m_Body || at->get<CharacterController>())) m_Carrier = at;
    }
    return m_Carrier;
}

void Collider::addSurface(Triangles& triangles) const
{
    bool isOn = isEnabled();
    for (const SceneObject* at = &object(); at; at = at->parent()) isOn = isOn && at->isOn();
    if (!isOn || m_Trigger || carrier()) return;
    if (const TriangleMesh* own = mesh()) {
        const auto& [positions, indices] = own->triangles();
        const Placement& place = object().world();
        for (size_t i = 0; i < indices.size(); i += 3)
            triangles.add(place.pointToWorld(positions[indices[i]]), place.pointToWorld(positions[indices[i + 1]]),
                          place.pointToWorld(positions[indices[i + 2]]));
        return;
    }
    solid().addSurface(triangles);
}

Box Collider::bounds() const
{
    const TriangleMesh* triangles = mesh();
    return triangles ? triangles->bounds().placed(object().world()) : solid().bounds();
}

void Collider::collectPieces(const Box& region, std::vector<Convex>& pieces) const
{
    // Meshes are placed as they stand now, other shapes as of the last update.
    if (const TriangleMesh* triangles = mesh())
        triangles->collect(region, object().world(), pieces);
    else if (m_Bounds.touches(region))
        pieces.push_back(m_Solid);
}
