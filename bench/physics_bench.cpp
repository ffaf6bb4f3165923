/*
 * Measures walking, sphere searches and contacts in a walled yard full of characters, and for the
 * first two also what Bullet takes for the bare queries. Yard builds the scene through the engine
 * and lets everybody wander before the timing starts. BareYard then copies the boxes and the
 * places of the walkers into a collision world of its own, so both sides work on the same layout.
 * Its objects keep the order of the Yard, boxes first and walkers after them, and the sweeps find
 * a walker by that order.
 */
#include "engine/app/engine.h"
#include "engine/math/random.h"
#include "engine/physics/character_controller.h"
#include "engine/physics/colliders.h"
#include "engine/physics/physics_world.h"
#include "engine/time/clocks.h"

#include <benchmark/benchmark.h>
#include <btBulletCollisionCommon.h>

// Each measure beside its limit: what the physics library itself takes for its bare part of the work.

namespace {
constexpr float STEP = 1 / 60.0f;

// 200 units that wander about a yard with 40 walls.
struct Yard {
    Engine engine;
    std::vector<BoxCollider*> boxes;
    std::vector<CharacterController*> walkers;
    std::vector<Vector3> ways;
    // A fixed seed, so that each Yard draws the same numbers and a measure and its limit get the
    // same walks.
    Random random{3};

    Yard()
    {
        clocks().setFixedLength(STEP);
        addBox({0, -0.5f, 0}, {100, 1, 100});
        // Even sides are walls across z, odd ones across x. Their centres lie at 40.5 and they are
        // 1 thick, so the yard is open from -40 to 40. A length of 82 reaches to 41, the outer
        // face of the next wall, and closes the corners.
        for (int side = 0; side < 4; ++side) {
            bool isX = side % 2;
            float where = side < 2 ? 40.5f : -40.5f;
            addBox({isX ? where : 0, 2, isX ? 0 : where}, {isX ? 1.0f : 82, 4, isX ? 82 : 1.0f});
        }
        // Six by six walls, 13 apart, from -32 to 33. They lie along x in even columns and along z
        // in odd ones; with the four outer walls that makes 40.
        for (int i = 0; i < 36; ++i)
            addBox({i % 6 * 13 - 32, 2, i / 6 * 13 - 32}, {i % 2 ? 1.0f : 6, 4, i % 2 ? 6 : 1.0f});
        for (int i = 0; i < 200; ++i) {
            SceneObject& object = SceneObject::make("walker");
            // Rows of fifteen, 5.2 apart. Walkers are 2 wide, so none starts inside another.
            object.setPosition({i % 15 * 5.2f - 37, 0, i / 15 * 5.2f - 35});
            walkers.push_back(&object.add<CharacterController>());
            walkers.back()->setRadius(1);
            walkers.back()->setHeight(3);
            walkers.back()->setCenter({0, 1.5f, 0});
        }
        // walk() looks up a way for each walker by its index, so this must come before the first
        // call.
        ways.resize(walkers.size());
        engine.step(STEP);
        // Five seconds at STEP each, so that the walkers have left their rows and met walls and
        // each other.
        for (int i = 0; i < 300; ++i) walk();
    }
    void addBox(const Vector3& center, const Vector3& size)
    {
        SceneObject& object = SceneObject::make("box");
        object.setPosition(center);
        boxes.push_back(&object.add<BoxCollider>());
        boxes.back()->setSize(size);
    }
    void walk()
    {
        for (size_t i = 0; i < walkers.size(); ++i) {
            // A new way comes now and then by chance, and at once for whoever is slower than 1, as
            // somebody stopped by a wall is. Without the second case walkers would gather at the
            // walls and the measure would change as it runs.
            if (random.whole(0, 60) == 0 || glm::length(walkers[i]->velocity()) < 1)
                ways[i] = {random.real(-8, 8), 0, random.real(-8, 8)};
            walkers[i]->walk(ways[i]);
        }
    }
};

// The same yard in the library's own collision world.
struct BareYard {
    // The world keeps pointers to the three members above it, so they must be declared before it
    // and outlive it.
    btDefaultCollisionConfiguration configuration;
    btCollisionDispatcher dispatcher{&configuration};
    btDbvtBroadphase broadphase;
    btCollisionWorld world{&dispatcher, &broadphase, &configuration};
    std::vector<std::unique_ptr<btCollisionShape>> shapes;
    std::vector<std::unique_ptr<btCollisionObject>> objects;
    // Bullet counts the height of a capsule without its round ends: 1 + 2 * 1 = 3, the height of
    // the walkers in the Yard.
    btCapsuleShape capsule{1, 1};

    explicit BareYard(const Yard& yard)
    {
        for (const BoxCollider* box : yard.boxes) {
            // Bullet boxes are given by half their size.
            Vector3 half = box->size() / 2.0f;
            shapes.push_back(std::make_unique<btBoxShape>(btVector3(half.x, half.y, half.z)));
            add(*shapes.back(), box->object().position());
        }
        for (const CharacterController* walker : yard.walkers)
            add(capsule, walker->object().position() + Vector3(0, 1.5f, 0));
    }
    ~BareYard()
    {
        // The objects are destroyed before the world, being declared after it, and the world's
        // destructor still goes through those it holds. So they are taken out first.
        for (auto& object : objects) world.removeCollisionObject(object.get());
    }
    void add(btCollisionShape& shape, const Vector3& position)
    {
        objects.push_back(std::make_unique<btCollisionObject>());
        objects.back()->setCollisionShape(&shape);
        // The place has to be set before the object is added, because the world works out its
        // bounds for the broadphase on adding.
        objects.back()->setWorldTransform(
            btTransform(btQuaternion::getIdentity(), btVector3(position.x, position.y, position.z)));
        world.addCollisionObject(objects.back().get());
    }
};

// The nearest hit of a sweep, leaving out the walker that is swept. Its capsule starts inside its
// own object, which would otherwise count as a hit at the very start.
struct NotMe : btCollisionWorld::ClosestConvexResultCallback {
    const btCollisionObject* me;
    NotMe(const btCollisionObject* me, const btVector3& from, const btVector3& to)
        : ClosestConvexResultCallback(from, to), me(me)
    {
    }
    btScalar addSingleResult(btCollisionWorld::LocalConvexResult& result, bool isWorldNormal) override
    {
        // For the walker itself the base class isn't called, so the closest hit so far stays as it
        // is.
        return result.m_hitCollisionObject == me ? 1
                                                 : ClosestConvexResultCallback::addSingleResult(result, isWorldNormal);
    }
};
}

static void WalkingCharacters(benchmark::State& state)
{
    Yard yard;
    for (auto _ : state) yard.walk();
}
BENCHMARK(WalkingCharacters);

// One sweep ahead and one down for each.
static void WalkingCharacters_Limit(benchmark::State& state)
{
    Yard yard;
    BareYard bare(yard);
    for (auto _ : state) {
        for (size_t i = 0; i < yard.walkers.size(); ++i) {
            // Walkers come after the 41 boxes, the floor among them: walker 0 is object 41 and the
            // last is object 240.
            const btCollisionObject* walker = bare.objects[yard.boxes.size() + i].get();
            Vector3 way = yard.ways[i] * STEP;
            btTransform from = walker->getWorldTransform(), ahead = from, down = from;
            // The sweep ahead runs 0.01 above the walker's place, so that it doesn't scrape along
            // the floor. The second starts where the first would end and goes 0.41 down to look
            // for ground. Nothing is moved, so each round asks the same.
            from.getOrigin() += btVector3(0, 0.01f, 0);
            ahead.getOrigin() += btVector3(way.x, 0.01f, way.z);
            down.getOrigin() += btVector3(way.x, -0.4f, way.z);
            NotMe first(walker, from.getOrigin(), ahead.getOrigin()),
                second(walker, ahead.getOrigin(), down.getOrigin());
            bare.world.convexSweepTest(&bare.capsule, from, ahead, first);
            bare.world.convexSweepTest(&bare.capsule, ahead, down, second);
            benchmark::DoNotOptimize(second.m_closestHitFraction);
        }
    }
}
BENCHMARK(WalkingCharacters_Limit);

static std::vector<std::pair<Vector3, float>> searches()
{
    // The seed is fixed, so both measures look for the same 1000 spheres.
    Random random(9);
    std::vector<std::pair<Vector3, float>> searches;
    for (int i = 0; i < 1000; ++i)
        searches.push_back({{random.real(-40, 40), random.real(0, 2), random.real(-40, 40)}, random.real(1, 15)});
    return searches;
}

static void SphereSearches(benchmark::State& state)
{
    Yard yard;
    auto wanted = searches();
    for (auto _ : state)
        for (const auto& [center, radius] : wanted) benchmark::DoNotOptimize(physics().inSphere(center, radius).size());
}
BENCHMARK(SphereSearches);

static void SphereSearches_Limit(benchmark::State& state)
{
    // Gathers whatever the broadphase reports, without looking at exact shapes.
    struct Collector : btBroadphaseAabbCallback {
        std::vector<btBroadphaseProxy*> found;
        bool process(const btBroadphaseProxy* proxy) override
        {
            found.push_back(const_cast<btBroadphaseProxy*>(proxy));
            return true;
        }
    };
    Yard yard;
    BareYard bare(yard);
    auto wanted = searches();
    Collector collector;
    for (auto _ : state) {
        for (const auto& [center, radius] : wanted) {
            // Clearing keeps the memory, so after the first rounds the vector hardly has to grow.
            collector.found.clear();
            // The box around the sphere: radius 2 about x = 5 reaches from 3 to 7. It may also
            // find things in the corners that the sphere doesn't touch.
            btVector3 middle(center.x, center.y, center.z), reach(radius, radius, radius);
            bare.broadphase.aabbTest(middle - reach, middle + reach, collector);
            benchmark::DoNotOptimize(collector.found.size());
        }
    }
}
BENCHMARK(SphereSearches_Limit);

// Contacts of everybody with the floor, walls and each other.
static void ContactsOfWalkers(benchmark::State& state)
{
    Yard yard;
    for (auto _ : state) {
        // Walking is left out of the time but has to happen, or each step would find everybody
        // where they were.
        state.PauseTiming();
        yard.walk();
        state.ResumeTiming();
        physics().step(STEP);
    }
}
BENCHMARK(ContactsOfWalkers);
