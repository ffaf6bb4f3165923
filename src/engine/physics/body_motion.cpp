/*
 * Moves the free bodies through one physics step and reports what the fast ones touched on their
 * way. `gather` collects those awake and applies gravity and drag, `solveCollisions` lets Bullet
 * correct their velocities where solids touch, `advance` carries each along its way and cuts it
 * short before it would pass through something, and `writeBack` puts the result into the objects.
 * `m_Moving` carries a body through all of these, and the body's `m_Slot` is its index there.
 * Bullet serves for contacts and solving alone: there is no Bullet world, and its shapes, bodies
 * and contact pairs live in `Library` from step to step.
 */
#include "engine/physics/body_motion.h"

#include "engine/math/rotation.h"
#include "engine/object/layers.h"
#include "engine/physics/body.h"
#include "engine/physics/bullet.h"
#include "engine/physics/collider.h"
#include "engine/physics/triangle_mesh.h"

#include <BulletCollision/BroadphaseCollision/btCollisionAlgorithm.h>
#include <BulletCollision/CollisionDispatch/btCollisionDispatcher.h>
#include <BulletCollision/CollisionDispatch/btCollisionObjectWrapper.h>
#include <BulletCollision/CollisionDispatch/btDefaultCollisionConfiguration.h>
#include <BulletCollision/CollisionDispatch/btManifoldResult.h>
#include <BulletCollision/CollisionShapes/btBoxShape.h>
#include <BulletCollision/CollisionShapes/btCapsuleShape.h>
#include <BulletCollision/CollisionShapes/btScaledBvhTriangleMeshShape.h>
#include <BulletCollision/CollisionShapes/btSphereShape.h>
#include <BulletDynamics/ConstraintSolver/btSequentialImpulseConstraintSolver.h>
#include <BulletDynamics/Dynamics/btRigidBody.h>
#include <LinearMath/btTransformUtil.h>
#include <algorithm>
#include <map>

// Solid things this near get contact points, so that they come to rest on each other.
static constexpr float CONTACT_REACH = 0.05f;
// The solver feels a wall only from inside, so this deep a fast body may cut into it.
static constexpr float STOPPING_DEPTH = 0.01f;

// A body on its way through this step.
struct BodyMotion::Moving {
    Body* body;
    Placement place;
    std::vector<Collider*> colliders;
    // At least one of its colliders is no trigger.
    bool isSolid = false;
    bool isNewHere = false;  // it was put here since the last step
    Vector3 middle{0, 0, 0}; // of its mass, from its position
    Vector3 push{0, 0, 0};   // out of what it cut into
    // Stays null when none of its solid colliders has a shape; the solver then passes it over.
    btRigidBody* rigid = nullptr;
};

// What the library needs to know of colliders, bodies and pairs that touch, kept from step to step. All of it is sorted
// by instance numbers, so that the same scene always gives the same motion.
struct BodyMotion::Library {
    struct Form {
        std::unique_ptr<btCollisionShape> shape;
        btVector3 measures{0, 0, 0};
        std::shared_ptr<const TriangleMesh> mesh; // that the shape is made of
        btTransform at;
        // Walls, kinematic bodies and sleepers appear as this. It is no rigid body, so the solver
        // treats it as immovable.
        btCollisionObject object; // stands in for whatever is not a free body
        uint32_t lastStep = 0;    // that used it
    };
    struct Rigid {
        std::unique_ptr<btRigidBody> body;
        uint32_t lastStep = 0; // that used it
    };
    struct Free {
        btDispatcher* dispatcher;
        void operator()(btCollisionAlgorithm* algorithm) const
        {
            // The dispatcher hands out the memory from a pool of its own, so a plain delete would
            // be wrong: the destructor runs by hand and the memory goes back.
            algorithm->~btCollisionAlgorithm();
            dispatcher->freeCollisionAlgorithm(algorithm);
        }
    };
    struct Pair {
        std::unique_ptr<btCollisionAlgorithm, Free> algorithm;
        const btCollisionObject* other = nullptr; // another one when a sleeper has woken up
        uint32_t lastStep = 0;                    // that used it
    };

    // Starts above 0, the stamp of a new entry, so that an entry counts as used only once it has
    // been stamped. The order of the members below matters as well: they die from the last to the
    // first, and the pairs must give their algorithms back while the dispatcher, the rigids and
    // the forms still exist.
    uint32_t step = 1;
    btDefaultCollisionConfiguration configuration;
    btCollisionDispatcher dispatcher{&configuration};
    btSequentialImpulseConstraintSolver solver;
    std::map<uint32_t, Form> forms;
    std::map<uint32_t, Rigid> rigids;
    std::map<std::pair<uint32_t, uint32_t>, Pair> pairs;

    // Forgets what the step did not use.
    void tidy()
    {
        auto isIdle = [this](const auto& entry) { return entry.second.lastStep != step; };
        // The pairs go first, because their contacts point at objects inside the rigids and forms.
        std::erase_if(pairs, isIdle);
        std::erase_if(rigids, isIdle);
        std::erase_if(forms, isIdle);
        ++step;
    }
    // Brings the shape and placement of a collider up to date and stamps it as used; null for a
    // mesh that has no shape.
    Form* form(const Collider& collider);
};

BodyMotion::BodyMotion(ColliderList& colliders) : m_Colliders(colliders), m_Library(std::make_unique<Library>()) {}

BodyMotion::~BodyMotion() = default;

BodyMotion::Library::Form* BodyMotion::Library::form(const Collider& collider)
{
    Form& form = forms[collider.instance()];
    form.lastStep = step;
    const Convex& solid = collider.lastSolid();
    // Makes a shape anew when its measures have changed; a mere movement keeps the shape and
    // changes `at`.
    auto remake = [&](const btVector3& measures, auto make) {
        if (!form.shape || form.measures != measures) form.shape.reset(make());
        form.measures = measures;
    };
    if (const TriangleMesh* mesh = collider.mesh()) {
        if (!mesh->shape()) return nullptr;
        if (form.mesh.get() != mesh) {
            // Shared ownership, as the scaled shape below refers to the triangles of the mesh
            // instead of copying them.
            form.mesh = mesh->shared_from_this();
            // The scale may be the same as before, and then `remake` would keep the shape of the
            // former mesh.
            form.shape = nullptr;
            // Else contacts with the former mesh would remain.
            std::erase_if(pairs, [number = collider.instance()](const auto& entry) {
                return entry.first.first == number || entry.first.second == number;
            });
        }
        const Placement& place = collider.object().world();
        form.at = btTransform(toBullet(place.rotation), toBullet(place.position));
        remake(toBullet(place.scale),
               [&] { return new btScaledBvhTriangleMeshShape(mesh->shape(), toBullet(place.scale)); });
    } else if (solid.kind == Convex::Kind::Box) {
        // A box keeps its middle in the first point and its half sizes in the second.
        form.at = btTransform(toBullet(solid.rotation), toBullet(solid.points[0]));
        remake(toBullet(solid.points[1]), [&] { return new btBoxShape(toBullet(solid.points[1])); });
    } else {
        Vector3 along = solid.points[1] - solid.points[0];
        float length = glm::length(along);
        // Bullet's capsule stands along its y axis around its middle, while the collider gives the
        // two ends of its core line.
        form.at = btTransform(toBullet(turnBetween(UP, along)), toBullet(solid.points[0] + along / 2.0f));
        // The length comes from two points in the world and wavers in its last digits as the body
        // moves. Rounded to 1/10000 it stays equal: 1.00001 and 1 both give 10000, so the shape
        // isn't made anew in each step.
        remake({solid.radius, roundf(length * 1e4f), 0}, [&]() -> btCollisionShape* {
            if (length == 0) return new btSphereShape(solid.radius);
            return new btCapsuleShape(solid.radius, length);
        });
    }
    form.object.setCollisionShape(form.shape.get());
    form.object.setWorldTransform(form.at);
    return &form;
}

const std::vector<Passing>& BodyMotion::step(const std::vector<Body*>& bodies, const Vector3& gravity, float seconds)
{
    m_Passings.clear();
    gather(bodies, gravity, seconds);
    solveCollisions(seconds);
    for (Moving& moving : m_Moving) advance(moving, seconds);
    // Not until all have advanced, so that each one is swept against the others where they stood
    // at the start of the step.
    for (Moving& moving : m_Moving) writeBack(moving);
    // Elder movers first, each with its touches in the order of its way; equal fractions go by the
    // age of the other collider, so the order doesn't hang on how they were found.
    std::sort(m_Passings.begin(), m_Passings.end(), [](const Passing& a, const Passing& b) {
        if (a.mover != b.mover) return a.mover->isElderThan(*b.mover);
        return a.fraction != b.fraction ? a.fraction < b.fraction : a.other->isElderThan(*b.other);
    });
    return m_Passings;
}

void BodyMotion::remember(Body& body)
{
    body.m_HasPlace = true;
    // Read back from the object and not taken from the calculation: the comparison in `gather` is
    // exact, and a rounding difference would look like a move by code.
    body.m_Local = body.object().local();
    body.m_World = body.object().world();
}

static bool isSame(const Placement& a, const Placement& b)
{
    // Scale is left out, so resizing an object doesn't count as moving it.
    return a.position == b.position && a.rotation == b.rotation;
}

void BodyMotion::gather(const std::vector<Body*>& bodies, const Vector3& gravity, float seconds)
{
    m_Moving.clear();
    for (Body* body : bodies) {
        body->m_Slot = -1;
        body->m_WasFast = false;
        if (body->isMarked() || !body->isFree()) continue;
        SceneObject& object = body->object();
        // A changed local placement means that code has put the object somewhere, and that is
        // accepted. If only the world placement differs, a parent has moved, and the body goes
        // back to where it was.
        bool isPut = !body->m_HasPlace || !isSame(object.local(), body->m_Local);
        if (!isPut && !isSame(object.world(), body->m_World)) {
            // Free bodies ignore movements of their parent.
            object.setPosition(body->m_World.position);
            object.setRotation(body->m_World.rotation);
        }
        remember(*body);
        // After the lines above, so that a sleeper also stays in place when its parent moves, but
        // before gravity, which would otherwise gather speed in it.
        if (body->m_Sleeping) continue;
        if (body->m_UseGravity) body->m_Velocity += gravity * seconds;
        // Drag 0.5 over 0.02 seconds leaves 0.99 of the velocity. The limit at 0 keeps a strong
        // drag over a long step from turning the flight around.
        body->m_Velocity *= std::max(1 - body->m_Drag * seconds, 0.0f);
        body->m_Spin *= std::max(1 - body->m_SpinDrag * seconds, 0.0f);
        body->m_Slot = static_cast<int>(m_Moving.size());
        m_Moving.push_back({body, object.world(), {}, false, isPut});
    }
    if (m_Moving.empty()) return;
    // The bodies put back above have moved their colliders, and everything after this reads the
    // bounds and solids of this update.
    m_Colliders.update();
    for (Collider* collider : m_Colliders.all()) {
        Body* body = collider->body();
        if (!body || body->m_Slot < 0 || collider->isMarked()) continue;
        Moving& moving = m_Moving[body->m_Slot];
        moving.colliders.push_back(collider);
        moving.isSolid = moving.isSolid || !collider->isTrigger();
    }
}

// How hard it is to turn, about its own axes.
static btVector3 inertiaOf(const std::vector<Collider*>& colliders, const btCollisionShape& first,
                           const Placement& place, const Vector3& middle, float mass)
{
    btVector3 inertia(0, 0, 0);
    const Convex& solid = colliders[0]->lastSolid();
    if (colliders.size() > 1 || colliders[0]->mesh()) {
        // As of a ball around all of it.
        float radius = 0;
        for (const Collider* collider : colliders) {
            const Convex& part = collider->lastSolid();
            float size =
                part.radius +
                glm::length(part.kind == Convex::Kind::Box ? part.points[1] : (part.points[1] - part.points[0]) * 0.5f);
            radius =
                std::max(radius, glm::distance(collider->lastBounds().center, place.position + middle) + size * 0.7f);
        }
        // Two fifths of mass times radius squared, the value of a solid ball: mass 10 and radius
        // 0.5 give 1 about each axis.
        float all = 0.4f * mass * radius * radius;
        return {all, all, all};
    }
    first.calculateLocalInertia(mass, inertia);
    if (solid.kind == Convex::Kind::Box || solid.points[0] == solid.points[1]) return inertia;
    // A capsule's shape stands upright.
    Vector3 axis = glm::abs(inverse(place.rotation) * normalized(solid.points[1] - solid.points[0]));
    // Bullet gives the value around the capsule's length in y and the one across it in x. The
    // squares of the axis share these out over the body's own axes: a capsule lying along x gets
    // the lengthwise value in x and the crosswise one in y and z.
    return btVector3(1, 1, 1) * inertia.x() + toBullet(axis * axis) * (inertia.y() - inertia.x());
}

// Two rounds over the bodies are needed: `collide` looks up the rigid body of the other side, so
// all of them must be set up before the first pair is made.
void BodyMotion::solveCollisions(float seconds)
{
    btAlignedObjectArray<btCollisionObject*> bodies;
    for (Moving& moving : m_Moving) {
        if (!moving.isSolid) continue;
        std::vector<Collider*> solids;
        const btCollisionShape* shape = nullptr;
        for (Collider* collider : moving.colliders) {
            Library::Form* form = collider->isTrigger() ? nullptr : m_Library->form(*collider);
            if (!form) continue;
            if (!shape) shape = form->shape.get();
            solids.push_back(collider);
            // Adds up the centres first; the division after the loop makes it an offset from the
            // body's position.
            moving.middle += collider->lastBounds().center;
        }
        if (!shape) continue;
        moving.middle = moving.middle / static_cast<float>(solids.size()) - moving.place.position;

        Body& body = *moving.body;
        float mass = std::max(body.m_Mass, 1e-3f);
        btVector3 inertia = inertiaOf(solids, *shape, moving.place, moving.middle, mass);
        Library::Rigid& rigid = m_Library->rigids[body.instance()];
        rigid.lastStep = m_Library->step;
        // Kept from step to step, because the contacts of a pair hold its address.
        if (!rigid.body) rigid.body = std::make_unique<btRigidBody>(mass, nullptr, nullptr);
        moving.rigid = rigid.body.get();
        // Just the first of the shapes; `collide` passes the right one for each collider itself.
        moving.rigid->setCollisionShape(const_cast<btCollisionShape*>(shape));
        moving.rigid->setMassProps(mass, inertia);
        btTransform at(toBullet(moving.place.rotation), toBullet(moving.place.position + moving.middle));
        moving.rigid->setWorldTransform(at);
        moving.rigid->setInterpolationWorldTransform(at);
        // Needs the mass and the rotation set above, as it turns the inertia into world axes.
        moving.rigid->updateInertiaTensor();
        moving.rigid->setLinearVelocity(toBullet(body.m_Velocity));
        moving.rigid->setAngularVelocity(toBullet(body.m_Spin));
        bodies.push_back(moving.rigid);
    }
    for (Moving& moving : m_Moving) {
        if (!moving.rigid) continue;
        for (Collider* collider : moving.colliders)
            if (!collider->isTrigger()) collide(moving, *collider);
    }
    // Before the contacts are collected, so that pairs which are no longer near each other don't
    // take part.
    m_Library->tidy();

    btAlignedObjectArray<btPersistentManifold*> contacts, some;
    for (auto& [key, pair] : m_Library->pairs) {
        some.resize(0);
        pair.algorithm->getAllContactManifolds(some);
        for (int i = 0; i < some.size(); ++i)
            if (some[i]->getNumContacts() > 0) contacts.push_back(some[i]);
    }
    // Without contacts the velocities from `gather` stand and the push stays 0. The addresses of
    // first elements below also need lists that aren't empty.
    if (contacts.size() == 0) return;
    btContactSolverInfo info;
    info.m_timeStep = seconds;
    info.m_splitImpulsePenetrationThreshold = 0; // what has cut in is moved out, not thrown out
    m_Library->solver.solveGroup(&bodies[0], bodies.size(), &contacts[0], contacts.size(), nullptr, 0, info, nullptr,
                                 &m_Library->dispatcher);
    for (Moving& moving : m_Moving) {
        if (!moving.rigid) continue;
        moving.body->m_Velocity = fromBullet(moving.rigid->getLinearVelocity());
        moving.body->m_Spin = fromBullet(moving.rigid->getAngularVelocity());
        // The solver moves a body here only as far as it takes to get it out of others; its
        // velocity is applied later, in `advance`. The difference to the starting place is
        // therefore the push alone.
        moving.push = fromBullet(moving.rigid->getWorldTransform().getOrigin()) - moving.middle - moving.place.position;
    }
}

void BodyMotion::collide(Moving& moving, Collider& collider)
{
    Box region = collider.lastBounds();
    region.extents += CONTACT_REACH;
    m_Colliders.collect(region, m_Near);
    LayerMask met = layersMetBy(collider.object().layer());
    for (Collider* other : m_Near) {
        if (other->isTrigger() || !collider.meets(*other, met)) continue;
        Body* body = other->body();
        // A body that doesn't move in this step has no slot, and its collider is then represented
        // by its form.
        Moving* otherMoving = body && body->m_Slot >= 0 ? &m_Moving[body->m_Slot] : nullptr;
        // Both sides come through here, and without this the pair would be solved twice.
        if (otherMoving && other->isElderThan(collider)) continue;      // the other one has found the pair already
        if (body && body->isSleeping() && body->isFree()) body->wake(); // it moves from the next step on

        Library::Form *here = m_Library->form(collider), *there = m_Library->form(*other);
        if (!here || !there) continue;
        const btCollisionObject* thereObject = otherMoving ? otherMoving->rigid : &there->object;
        // The shape and its place are given apart from the object, so that several colliders can
        // act on one rigid body.
        btCollisionObjectWrapper one(nullptr, here->shape.get(), moving.rigid, here->at, -1, -1);
        btCollisionObjectWrapper two(nullptr, there->shape.get(), thereObject, there->at, -1, -1);
        Library::Pair& pair = m_Library->pairs[{collider.instance(), other->instance()}];
        // The algorithm's contacts belong to the object they were made with. When a sleeper wakes,
        // its rigid body takes the place of the form's object, and the algorithm has to be made
        // anew.
        if (pair.other != thereObject) {
            btDispatcher& dispatcher = m_Library->dispatcher;
            pair.algorithm = {dispatcher.findAlgorithm(&one, &two, nullptr, BT_CONTACT_POINT_ALGORITHMS),
                              {&dispatcher}};
            pair.other = thereObject;
        }
        pair.lastStep = m_Library->step;
        btManifoldResult result(&one, &two);
        // Refreshes the contacts kept from earlier steps, which is why the algorithm outlives the
        // step.
        pair.algorithm->processCollision(&one, &two, btDispatcherInfo(), &result);
    }
}

// From the middle of the shape to its nearest side.
static float smallestHalf(const Collider& collider)
{
    const Convex& solid = collider.lastSolid();
    if (!collider.isMesh() && solid.kind == Convex::Kind::Round) return solid.radius;
    const Vector3& half = collider.isMesh() ? collider.lastBounds().extents : solid.points[1];
    return std::min({half.x, half.y, half.z});
}

void BodyMotion::advance(Moving& moving, float seconds)
{
    // Bullet integrates the turn; the position in `to` isn't used, because the way may be cut
    // short.
    btTransform from(toBullet(moving.place.rotation), toBullet(moving.place.position + moving.middle)), to;
    btTransformUtil::integrateTransform(from, toBullet(moving.body->m_Velocity), toBullet(moving.body->m_Spin), seconds,
                                        to);
    Vector3 way = moving.push + moving.body->m_Velocity * seconds;
    // Stays at the maximum for a body without colliders, which therefore never counts as fast.
    float thinnest = std::numeric_limits<float>::max();
    for (const Collider* collider : moving.colliders) thinnest = std::min(thinnest, smallestHalf(*collider));

    float part = moving.isSolid ? freePart(moving, way) : 1;
    if (glm::length(way) > thinnest) {
        moving.body->m_WasFast = true;
        for (Collider* collider : moving.colliders) notePassings(*collider, way, part, moving.isNewHere);
    }
    Quaternion rotation = fromBullet(to.getRotation());
    Vector3 turned = rotation * (inverse(moving.place.rotation) * moving.middle);
    // The body turns around the middle of its mass and not around its position. With the middle at
    // (1, 0, 0) and half a turn about z, `turned` is (-1, 0, 0): the position shifts by 2 and the
    // middle stays where it was.
    moving.place.position += way * part + moving.middle - turned;
    moving.place.rotation = rotation;
}

void BodyMotion::findOnWay(const Collider& collider, const Convex& solid, const Vector3& way)
{
    m_Colliders.collectAlong(solid.bounds(), way, m_Near);
    LayerMask met = layersMetBy(collider.object().layer());
    // Triggers stay in the list; `freePart` skips them, while `notePassings` reports them.
    std::erase_if(m_Near, [&](const Collider* other) { return !collider.meets(*other, met); });
}

// How much of its way a solid body can go before its core would be inside something. What cuts less deep is left to the
// solver; a ball that rolls along a floor never stops at it.
float BodyMotion::freePart(const Moving& moving, const Vector3& way)
{
    float end = 1;
    for (const Collider* collider : moving.colliders) {
        if (collider->isTrigger()) continue;
        // A ball of radius 0.5 has a core of 0.25. As long as the core gets by, the body isn't
        // stopped, however much its rim grazes.
        Convex core = Convex::sphere(collider->lastBounds().center, smallestHalf(*collider) / 2);
        findOnWay(*collider, core, way);
        for (const Collider* other : m_Near) {
            if (other->isTrigger()) continue;
            m_OtherPieces.clear();
            other->collectPieces(core.bounds().along(way), m_OtherPieces);
            for (const Convex& otherPiece : m_OtherPieces) {
                Touch touch;
                if (!sweep(core, way, otherPiece, touch)) continue;
                // The limit from the core holds in any case; the sweeps of the full pieces below
                // can bring the end further forward.
                end = std::min(end, touch.fraction);
                m_Pieces.clear();
                collider->collectPieces(collider->lastBounds(), m_Pieces);
                for (const Convex& piece : m_Pieces)
                    if (sweep(piece, way, otherPiece, touch))
                        end = std::min(end, touch.fraction - STOPPING_DEPTH / glm::dot(way, touch.normal));
            }
        }
    }
    return end;
}

// Notes what the pieces of a collider meet up to `end`, where the body stops. Another collider is
// noted once for each piece that meets it, with the earliest touch among its own pieces.
void BodyMotion::notePassings(Collider& collider, const Vector3& way, float end, bool isNewHere)
{
    m_Pieces.clear();
    collider.collectPieces(collider.lastBounds(), m_Pieces);
    for (const Convex& piece : m_Pieces) {
        findOnWay(collider, piece, way);
        for (Collider* other : m_Near) {
            m_OtherPieces.clear();
            other->collectPieces(piece.bounds().along(way), m_OtherPieces);
            // Beyond any fraction of the way, so it fails the test against `end` when nothing was
            // met.
            float passed = 2;
            for (const Convex& otherPiece : m_OtherPieces) {
                Touch touch;
                // Where it was put inside something, it touches that, too.
                if (isNewHere && gapBetween(piece, otherPiece).distance <= 0)
                    passed = 0;
                else if (sweep(piece, way, otherPiece, touch))
                    passed = std::min(passed, touch.fraction);
            }
            if (passed <= end) m_Passings.push_back({&collider, other, passed});
        }
    }
}

void BodyMotion::writeBack(Moving& moving)
{
    SceneObject& object = moving.body->object();
    object.setPosition(moving.place.position);
    object.setRotation(moving.place.rotation);
    // The next `gather` compares with this to tell whether something else has moved the object.
    remember(*moving.body);
}
