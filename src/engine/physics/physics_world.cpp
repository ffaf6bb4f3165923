/*
 * Answers searches over the colliders and runs the fixed step for the bodies. A search collects
 * candidates by their boxes into m_Found, then tests each one's exact shape, taking it apart into
 * m_Pieces where needed. Both lists are members that the next search fills again, so no search may
 * start while another still walks them, not even from a visitor given to sweepAll(). The results
 * are handed out as copies, except for the room of a character.
 */
#include "engine/physics/physics_world.h"

#include "engine/device/settings.h"
#include "engine/object/layers.h"
#include "engine/physics/body.h"
#include "engine/physics/body_motion.h"
#include "engine/physics/character_controller.h"
#include "engine/physics/contact_tracker.h"

#include <algorithm>
#include <sstream>

// Any radius is legal, but the largest float leaves no room to calculate.
static constexpr float WHOLE_WORLD = 1e7f;

static PhysicsWorld* s_Current = nullptr;

PhysicsWorld& physics()
{
    if (!s_Current) throw std::runtime_error("No engine is running");
    return *s_Current;
}

// m_Colliders is declared before m_Motion, so it exists when BodyMotion is given it and is
// destroyed after it. Keep that order in the class.
PhysicsWorld::PhysicsWorld()
    : m_Motion(std::make_unique<BodyMotion>(m_Colliders)), m_Contacts(std::make_unique<ContactTracker>())
{
    s_Current = this;
    readLayers();
}

PhysicsWorld::~PhysicsWorld() { s_Current = nullptr; }

void PhysicsWorld::applySettings()
{
    std::istringstream numbers(settings().text("gravity", "0 -9.81 0"));
    // Read into a local first: when the text is malformed this throws and the old gravity stays.
    Vector3 gravity{0, 0, 0};
    if (!(numbers >> gravity.x >> gravity.y >> gravity.z))
        throw std::runtime_error("setting gravity is no three numbers");
    m_Gravity = gravity;
}

void PhysicsWorld::add(Body& body)
{
    // Keeps m_Bodies sorted by instance number, whenever a body is added: with 3 and 7 in the
    // list, 5 goes between them.
    auto isElder = [](const Body* a, const Body* b) { return a->instance() < b->instance(); };
    m_Bodies.insert(std::upper_bound(m_Bodies.begin(), m_Bodies.end(), &body, isElder), &body);
}

void PhysicsWorld::remove(Body& body) { std::erase(m_Bodies, &body); }

void PhysicsWorld::step(double seconds)
{
    // Contacts come second, as they are worked out from where the bodies are after the move and
    // from what they passed during it.
    const std::vector<Passing>& passings = m_Motion->step(m_Bodies, m_Gravity, static_cast<float>(seconds));
    m_Contacts->update(m_Colliders, passings);
}

static bool canBeFound(const Collider& collider, LayerMask layers)
{
    return layers.has(collider.object().layer()) && !collider.isMarked();
}

std::vector<Ref<Collider>> PhysicsWorld::inSphere(const Vector3& center, float radius, LayerMask layers)
{
    radius = std::min(radius, WHOLE_WORLD);
    Box region{center, Vector3(radius)};
    m_Colliders.collect(region, m_Found);
    std::erase_if(m_Found, [&](const Collider* collider) {
        if (!collider->isMesh())
            return !isInReach(center, radius, collider->lastSolid()) || !canBeFound(*collider, layers);
        // For a mesh the layer is checked first, because taking it apart into triangles is the
        // costly part.
        if (!canBeFound(*collider, layers)) return true;
        m_Pieces.clear();
        collider->collectPieces(region, m_Pieces);
        // With no pieces near the sphere this is true as well, so a mesh whose box alone meets the
        // region is dropped.
        return std::none_of(m_Pieces.begin(), m_Pieces.end(),
                            [&](const Convex& piece) { return isInReach(center, radius, piece); });
    });
    return {m_Found.begin(), m_Found.end()};
}

// Visits the first touch with every collider on the way that the solid does not overlap at its start.
template<class Visit>
void PhysicsWorld::sweepAll(const Convex& solid, const Vector3& way, LayerMask layers, const Visit& visit)
{
    Box start = solid.bounds(), room = start.along(way);
    m_Colliders.collectAlong(start, way, m_Found);
    for (Collider* collider : m_Found) {
        if (!canBeFound(*collider, layers)) continue;
        m_Pieces.clear();
        collider->collectPieces(room, m_Pieces);
        Touch first, touch;
        bool isMet = false, isInside = false;
        for (const Convex& piece : m_Pieces) {
            // One overlapping piece rules out the whole collider, even if another piece was met
            // before, so the answer waits until all pieces are seen. sweep() alone cannot tell: it
            // reports an overlap at 0 or not at all, depending on the way.
            isInside = isInside || gapBetween(solid, piece).distance <= 0;
            if (isInside || !sweep(solid, way, piece, touch) || (isMet && touch.fraction >= first.fraction)) continue;
            first = touch;
            isMet = true;
        }
        if (isMet && !isInside) visit(*collider, Hit{collider, first.point, first.fraction * glm::length(way)});
    }
}

std::vector<Hit> PhysicsWorld::alongRay(const Vector3& from, const Vector3& way, LayerMask layers)
{
    std::vector<Hit> hits;
    if (way == Vector3(0)) return hits;
    sweepAll(Convex::sphere(from, 0), way, layers, [&](const Collider&, const Hit& hit) { hits.push_back(hit); });
    return hits;
}

std::vector<Hit> PhysicsWorld::sweepSphereAll(const Vector3& from, float radius, const Vector3& way, LayerMask layers)
{
    std::vector<Hit> hits;
    if (way == Vector3(0)) return hits;
    sweepAll(Convex::sphere(from, radius), way, layers, [&](const Collider& collider, const Hit& hit) {
        if (!collider.isTrigger()) hits.push_back(hit);
    });
    return hits;
}

std::optional<Hit> PhysicsWorld::sweepSphere(const Vector3& from, float radius, const Vector3& way, LayerMask layers)
{
    std::vector<Hit> hits = sweepSphereAll(from, radius, way, layers);
    // Among equal distances the first in the list wins; an empty list gives end() and so no hit.
    auto first =
        std::min_element(hits.begin(), hits.end(), [](const Hit& a, const Hit& b) { return a.distance < b.distance; });
    return first == hits.end() ? std::nullopt : std::optional(*first);
}

PhysicsWorld::MoveRoom& PhysicsWorld::roomFor(const CharacterController& controller, const Box& region)
{
    m_Colliders.collect(region, m_Found);
    m_Room.colliders.clear();
    m_Room.obstacles.clear();
    LayerMask met = layersMetBy(controller.object().layer());
    for (Collider* collider : m_Found) {
        if (collider->isTrigger() || !controller.meets(*collider, met)) continue;
        // The index of the collider in m_Room.colliders. All pieces of one mesh carry the same
        // number, which leads from an obstacle back to its collider.
        int who = static_cast<int>(m_Room.colliders.size());
        m_Room.colliders.push_back(collider);
        m_Pieces.clear();
        collider->collectPieces(region, m_Pieces);
        for (const Convex& piece : m_Pieces) m_Room.obstacles.push_back({piece, who, !collider->carrier()});
    }
    return m_Room;
}
