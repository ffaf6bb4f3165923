/*
 * Feeds many random cases to the solid shapes, to the capsule's movement and to whole worlds, and
 * asks for rules that must hold in every case instead of exact results. Each test draws from its
 * own generators with fixed numbers to start from, so a failure comes back on the next run. The
 * first two tests work on bare shapes; the others step an engine, and the last keeps its own
 * record of touching pairs and in the end compares it with the true distances.
 */
#include "diary.h"
#include "engine/math/random.h"
#include "engine/math/rotation.h"
#include "engine/object/layers.h"
#include "engine/physics/body.h"
#include "engine/physics/capsule_mover.h"
#include "engine/physics/character_controller.h"
#include "engine/physics/colliders.h"
#include "engine/physics/contact.h"
#include "engine/physics/physics_world.h"
#include "engine/render/mesh.h"

#include <set>

// Rules that must hold for all colliders, tested with many random ones.

static Vector3 somewhere(Random& random, float reach)
{
    // Braces fix the order of the three draws; as arguments of a plain call their order would be
    // open, and with it the scene that a seed gives.
    return {random.real(-reach, reach), random.real(-reach, reach), random.real(-reach, reach)};
}

static Quaternion anyhow(Random& random) { return rotationFromAngles(somewhere(random, 180)); }

static Convex anything(Random& random)
{
    Vector3 center = somewhere(random, 4);
    // The upper end isn't drawn, so this is 0 to 3 and each shape gets a quarter. A ball may have
    // radius 0, a mere point, while boxes keep a half size of at least 0.05.
    switch (random.whole(0, 4)) {
    case 0: return Convex::sphere(center, random.real(0, 1.5f));
    case 1: return Convex::capsule(center, center + somewhere(random, 2), random.real(0.1f, 1));
    case 2: return Convex::box(center, glm::abs(somewhere(random, 1.5f)) + 0.05f, anyhow(random));
    default: return Convex::triangle(center, center + somewhere(random, 3), center + somewhere(random, 3));
    }
}

TEST(RandomSolids, StopWhereTheyTouchAndPassWhereTheyDoNot)
{
    Random random(11);
    int touches = 0;
    for (int i = 0; i < 20000; ++i) {
        Convex solid = anything(random), other = anything(random);
        Vector3 way = somewhere(random, 8);
        // Pairs that overlap or nearly touch at the start are left out: the checks below hold only
        // for a sweep from free space.
        if (gapBetween(solid, other).distance < 0.01f) continue;
        Touch touch{1};
        const bool isMet = sweep(solid, way, other, touch);
        touches += isMet;
        for (int step = 1; step < 16; ++step) {
            Convex moved = solid;
            moved.move(way * (touch.fraction * step / 16.0f));
            ASSERT_GT(gapBetween(moved, other).distance, -2e-3f) << i << " is inside at " << step;
        }
        if (!isMet) continue;
        solid.move(way * touch.fraction);
        ASSERT_LT(std::abs(gapBetween(solid, other).distance), 2e-3f) << i;
        ASSERT_LE(glm::dot(way, touch.normal), 0) << i;
    }
    EXPECT_GT(touches, 500);
}

TEST(RandomYards, NobodySinksInOrGetsThroughAWall)
{
    for (uint64_t seed = 0; seed < 30; ++seed) {
        Random random(seed);
        std::vector<Obstacle> yard;
        auto box = [&](const Vector3& center, const Vector3& half, const Quaternion& turn) {
            yard.push_back({Convex::box(center, half, turn), int(yard.size()), true});
        };
        box({0, -1, 0}, {20, 1, 20}, NO_ROTATION);
        for (float side : {-12.0f, 12.0f}) {
            box({side, 5, 0}, {0.1f, 6, 20}, NO_ROTATION);
            box({0, 5, side}, {20, 6, 0.1f}, NO_ROTATION);
        }
        for (int i = 0; i < 14; ++i) {
            const Quaternion turn = i % 3 ? rotationFromAngles(0, random.real(0, 90), 0)
                                          : rotationFromAngles(random.real(-70, 70), random.real(0, 360), 0);
            box({random.real(-10, 10), random.real(-0.5f, 2), random.real(-10, 10)},
                glm::abs(somewhere(random, 2)) + 0.1f, turn);
        }
        // Free at the start: a center at most at 2 and half sizes up to 2.1 reach no higher than 2
        // + 2.1 * 1.73 = 5.6.
        Vector3 foot{0, 8, 0};
        bool isGrounded = false;
        for (int i = 0; i < 1500; ++i) {
            Vector3 way{random.real(-0.3f, 0.3f), -0.003f, random.real(-0.3f, 0.3f)};
            // Up to 18 units along an axis at once, against walls only 0.2 thick. A leap rises 6 *
            // 0.4 = 2.4 before it turns down.
            if (i % 50 == 0) way *= 60.0f;                      // a dash
            if (i % 70 < 12) way.y = i % 70 < 6 ? 0.4f : -0.4f; // a leap
            std::vector<int> touched;
            // A new mover for each step remembers nothing, so foot and footing are carried over
            // here; only a unit on the ground may climb by 0.4.
            CapsuleMover mover(foot, 0.5f, 1.8f, {}, yard, touched);
            mover.move(way, isGrounded ? 0.4f : 0);
            foot = mover.foot();
            isGrounded = mover.isGrounded();
            // The walls' inner faces are at 11.9, and radius 0.5 leaves 11.4 for the foot.
            ASSERT_LT(std::max(std::abs(foot.x), std::abs(foot.z)), 11.5f) << "seed " << seed << " step " << i;
            ASSERT_GT(foot.y, -0.01f) << "seed " << seed << " step " << i;
        }
    }
}

using RandomRooms = ObjectTest;

TEST_F(RandomRooms, WhateverIsThrownAboutStaysInsideAndCalmsDown)
{
    Random random(4);
    clocks().setFixedLength(1 / 60.0);
    Ref<Mesh> sheet = makeAsset<Mesh>();
    sheet->setPositions({{-50, -10, -50}, {50, -10, -50}, {-50, -10, 50}, {50, -10, 50}});
    sheet->setTriangles({0, 2, 1, 1, 2, 3});
    SceneObject::make("floor").add<MeshCollider>().setMesh(sheet);
    for (Vector3 side : {RIGHT, -RIGHT, UP, FORWARD, -FORWARD}) {
        SceneObject& wall = SceneObject::make("wall");
        wall.setPosition(side * 10.5f);
        // For RIGHT this is {1, 22, 22}: one unit thick, so with its center at 10.5 the inner face
        // lies at 10, the limit that is checked at the end.
        wall.add<BoxCollider>().setSize(Vector3(22) - glm::abs(side) * 21.0f);
    }
    std::vector<Body*> bodies;
    for (int i = 0; i < 60; ++i) {
        SceneObject& thing = SceneObject::make("thing");
        thing.setPosition(somewhere(random, 8));
        if (i % 2) thing.setRotation(anyhow(random));
        if (i % 3 == 0) thing.add<SphereCollider>().setRadius(random.real(0.2f, 1));
        if (i % 3 == 1) thing.add<CapsuleCollider>().setRadius(random.real(0.2f, 0.6f));
        if (i % 3 == 2) thing.add<BoxCollider>().setSize(glm::abs(somewhere(random, 1.7f)) + 0.3f);
        bodies.push_back(&thing.add<Body>());
        bodies.back()->setMass(random.real(0.5f, 100));
        bodies.back()->setVelocity(somewhere(random, 60));
    }
    engine.run(10);
    for (Body* body : bodies) {
        EXPECT_LT(glm::length(body->velocity()), 4);
        for (int axis = 0; axis < 3; ++axis) EXPECT_LT(std::abs(body->object().position()[axis]), 10);
    }
}

// Checks that the notices about contacts fit together.
class Bookkeeper : public Component, public IContactHandler {
public:
    // Holds own and other in this order, so two Bookkeepers that touch make two entries. Shared by
    // all, as either side may have to remove a pair.
    static inline std::set<std::pair<Collider*, Collider*>> touching;
    static inline std::function<void(SceneObject&)> doNow;

    void contactBegan(const Contact& contact) override
    {
        EXPECT_TRUE(object().isActive());
        EXPECT_TRUE(touching.emplace(&contact.own, &contact.other).second) << "began twice";
        // Last, because the action may destroy this very object or the other one; the record is in
        // order by then.
        doNow(object());
    }
    void contactGoesOn(const Contact& contact) override
    {
        EXPECT_TRUE(object().isActive());
        EXPECT_TRUE(touching.contains({&contact.own, &contact.other})) << "goes on without a beginning";
    }
    void contactEnded(const Contact& contact) override
    {
        EXPECT_TRUE(touching.erase({&contact.own, &contact.other})) << "ended without a beginning";
        doNow(object());
    }

protected:
    void destroyed() override
    {
        // Contacts of a destroyed object end without a notice, so pairs with it on either side are
        // taken out here.
        std::erase_if(touching, [&](const auto& pair) {
            return &pair.first->object() == &object() || &pair.second->object() == &object();
        });
    }

    DESCRIBED(Bookkeeper, Component)
};
DESCRIBE(Bookkeeper) {}

using RandomContacts = ObjectTest;

TEST_F(RandomContacts, AddUpWhateverHappensMeanwhile)
{
    Random random(5);
    std::vector<Ref<SceneObject>> things;
    auto spawn = [&] {
        SceneObject& thing = SceneObject::make("thing");
        thing.setPosition({random.real(-2.5f, 2.5f), 0, random.real(-2.5f, 2.5f)});
        const int kind = random.whole(0, 4);
        if (kind == 0) thing.add<CharacterController>();
        if (kind == 1) thing.add<BoxCollider>().setTrigger(random.whole(0, 2));
        if (kind >= 2) thing.add<SphereCollider>().setTrigger(random.whole(0, 2));
        if (kind >= 2) thing.add<Body>().setKinematic(true);
        thing.add<Bookkeeper>();
        things.push_back(ref(&thing));
    };
    // Anything that a battle may do, also in the middle of a notice.
    auto something = [&](SceneObject& thing) {
        switch (random.whole(0, 9)) {
        case 0: thing.destroy(); break;
        case 1: spawn(); break;
        case 2:
        case 3: thing.setOn(!thing.isOn()); break;
        case 4: thing.get<Collider>()->setEnabled(!thing.get<Collider>()->isEnabled()); break;
        case 5: thing.setLayer(random.whole(0, 3)); break;
        default: thing.setPosition({random.real(-2.5f, 2.5f), 0, random.real(-2.5f, 2.5f)});
        }
    };
    setLayersMeet(1, 2, false);
    for (int i = 0; i < 40; ++i) spawn();
    Bookkeeper::doNow = [&](SceneObject& thing) {
        if (random.whole(0, 3) == 0) something(thing);
    };
    for (int i = 0; i < 3000; ++i) {
        std::erase(things, nullptr);
        while (things.size() < 30) spawn();
        // Takes the bare pointer first: a spawn in something() may move the vector's memory, but
        // not the object.
        if (SceneObject* thing = things[size_t(random.whole(0, int(things.size())))].get()) something(*thing);
        engine.step(1 / 59.0);
    }
    // Lets the world settle without new changes. The old action also refers to variables of this
    // test, which must not be used once it ends.
    Bookkeeper::doNow = [](SceneObject&) {};
    for (const Ref<SceneObject>& thing : things)
        if (thing) thing->setOn(true);
    engine.run(0.1);
    // The contacts that are left must be exactly those that touch now.
    size_t count = 0;
    for (const auto& [own, other] : Bookkeeper::touching) {
        EXPECT_TRUE(own->isActiveAndEnabled() && other->isActiveAndEnabled());
        EXPECT_LE(gapBetween(own->lastSolid(), other->lastSolid()).distance, 0.04f);
    }
    // Goes through ordered pairs, so each touch counts twice, as it does in the record.
    for (const Ref<SceneObject>& one : things)
        for (const Ref<SceneObject>& two : things) {
            if (!one || !two || one == two) continue;
            Collider &own = *one->get<Collider>(), &other = *two->get<Collider>();
            // A pair in which neither has a carrier, such as two bare boxes, gets no notices.
            if (!own.isActiveAndEnabled() || !other.isActiveAndEnabled() || (!own.carrier() && !other.carrier()))
                continue;
            // Solids count as touching from 0.04 apart, triggers only when they really meet.
            const float reach = own.isTrigger() || other.isTrigger() ? 0 : 0.04f;
            count += layersMetBy(one->layer()).has(two->layer()) &&
                     gapBetween(own.lastSolid(), other.lastSolid()).distance <= reach;
        }
    EXPECT_EQ(Bookkeeper::touching.size(), count);
    EXPECT_GT(count, 20);
    // The record is static and would otherwise hold pointers to colliders that die with this
    // world.
    Bookkeeper::touching.clear();
}
