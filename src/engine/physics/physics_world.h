#pragma once
#include "engine/math/layer_mask.h"
#include "engine/object/scene_object.h"
#include "engine/physics/capsule_mover.h"
#include "engine/physics/collider_list.h"

#include <optional>

class Body;
class BodyMotion;
class CharacterController;
class ContactTracker;

struct Hit {
    Ref<Collider> collider;
    Vector3 point{0, 0, 0};
    float distance = 0;
};

// The one physics world for all open scenes: searches, and the step that moves bodies and tells of contacts. Searches
// may be asked at any time and see everything where it is now. They find triggers, too, unless they say otherwise, and
// answer in the order in which the colliders came to life.
class PhysicsWorld {
public:
    PhysicsWorld();
    ~PhysicsWorld();

    // All colliders whose true shape meets the sphere; any radius will do.
    std::vector<Ref<Collider>> inSphere(const Vector3& center, float radius, LayerMask layers = LayerMask::all());
    // Every collider that the ray runs into.
    std::vector<Hit> alongRay(const Vector3& from, const Vector3& way, LayerMask layers = LayerMask::all());
    // The first solid thing that a sphere meets on its way, or all of them. What it overlaps at the start does not
    // count.
    std::optional<Hit> sweepSphere(const Vector3& from, float radius, const Vector3& way,
                                   LayerMask layers = LayerMask::all());
    std::vector<Hit> sweepSphereAll(const Vector3& from, float radius, const Vector3& way,
                                    LayerMask layers = LayerMask::all());

    const Vector3& gravity() const { return m_Gravity; }
    // Takes the gravity of content/settings.yaml.
    void applySettings();

    // Called after the fixed-step callbacks: moves free bodies by one step, then reports contacts.
    void step(double seconds);

    // ---- for the components of this folder
    struct MoveRoom {
        std::vector<Collider*> colliders;
        std::vector<Obstacle> obstacles;
        std::vector<int> touched;
    };
    ColliderList& colliders() { return m_Colliders; }
    void add(Body& body);
    void remove(Body& body);
    // What stands in a character's way; good until the next call.
    MoveRoom& roomFor(const CharacterController& controller, const Box& region);

private:
    template<class Visit>
    void sweepAll(const Convex& solid, const Vector3& way, LayerMask layers, const Visit& visit);

    Vector3 m_Gravity{0, -9.81f, 0};
    ColliderList m_Colliders;
    std::vector<Body*> m_Bodies; // in the order in which they came to life
    std::unique_ptr<BodyMotion> m_Motion;
    std::unique_ptr<ContactTracker> m_Contacts;
    MoveRoom m_Room;
    std::vector<Collider*> m_Found;
    std::vector<Convex> m_Pieces;
};

// The world of the running engine.
PhysicsWorld& physics();
