/*
 * Builds small worlds of boxes, balls and capsule units, lets fixed steps of 1/60 second pass, and
 * checks where things end up and which contacts are told. A Feeler turns the notices about its
 * object into short words in a shared diary, so a test compares them and their order as one
 * string. Taking the diary empties it, so the next check sees only what came since. Contact
 * notices come with a step, while searches and character moves answer at once.
 */
#include "diary.h"
#include "engine/math/numbers.h"
#include "engine/math/rotation.h"
#include "engine/object/layers.h"
#include "engine/physics/body.h"
#include "engine/physics/character_controller.h"
#include "engine/physics/colliders.h"
#include "engine/physics/contact.h"
#include "engine/physics/physics_world.h"
#include "engine/render/mesh.h"

#include <cmath>

// Writes down what touches its object. A test can add an action to the beginning of a contact.
class Feeler : public Component, public IContactHandler, public IMoveHandler {
public:
    std::function<void(Collider&)> onBegan;
    std::function<void(Collider&)> onMoved;
    bool tellsStay = false;

    void contactBegan(const Contact& contact) override
    {
        // "#" marks a solid contact, "+" one with a trigger. The word is written before the action
        // runs, so whatever that causes stands behind it.
        note(object().name() + (contact.isSolid ? "#" : "+") + contact.other.object().name());
        if (onBegan) onBegan(contact.other);
    }
    void contactGoesOn(const Contact& contact) override
    {
        if (tellsStay) note(object().name() + "=" + contact.other.object().name());
    }
    void contactEnded(const Contact& contact) override { note(object().name() + "-" + contact.other.object().name()); }
    void moveTouched(CharacterController&, Collider& other) override
    {
        if (onMoved) onMoved(other);
    }

protected:
    void fixedStep() override { note(object().name() + ".step"); }

    DESCRIBED(Feeler, Component)
};
DESCRIBE(Feeler) {}

class PhysicsTest : public ObjectTest {
protected:
    PhysicsTest() { clocks().setFixedLength(STEP); }

    static constexpr double STEP = 1.0 / 60;
    void step(int times = 1)
    {
        // Slightly more than one fixed length, so that rounding can't leave a call without its
        // step. The surplus of 0.0001 makes an extra step only after 10000 calls.
        for (int i = 0; i < times; ++i) engine.step(STEP * 1.0001);
    }

    static SceneObject& at(const std::string& name, const Vector3& position, SceneObject* parent = nullptr)
    {
        SceneObject& object = SceneObject::make(name, parent);
        object.setPosition(position);
        return object;
    }
    static BoxCollider& box(const std::string& name, const Vector3& position, const Vector3& size,
                            bool isTrigger = false)
    {
        auto& collider = at(name, position).add<BoxCollider>();
        collider.setSize(size);
        collider.setTrigger(isTrigger);
        return collider;
    }
    // The center is half the height up, so an object's position is its foot: at y 0 the capsule
    // reaches from 0 to 3.
    static CharacterController& unit(const std::string& name, const Vector3& position)
    {
        auto& controller = at(name, position).add<CharacterController>();
        controller.setRadius(1);
        controller.setHeight(3);
        controller.setCenter({0, 1.5f, 0});
        return controller;
    }
    static Body& ball(const std::string& name, const Vector3& position, float radius, bool isTrigger)
    {
        SceneObject& object = at(name, position);
        auto& collider = object.add<SphereCollider>();
        collider.setRadius(radius);
        collider.setTrigger(isTrigger);
        return object.add<Body>();
    }
    static Feeler& feeler(Component& beside)
    {
        auto& feeler = beside.object().add<Feeler>();
        feeler.setEnabled(false); // its steps aren't written down; contacts are still reported
        return feeler;
    }
    static std::string names(const std::vector<Ref<Collider>>& colliders)
    {
        std::string names;
        for (const Ref<Collider>& collider : colliders) names += collider->object().name() + " ";
        return names;
    }
};

// ---- searches

TEST_F(PhysicsTest, SearchesSeeEverythingWhereItStandsNow)
{
    box("wall", {0, 0, 0}, {2, 2, 2});
    SphereCollider& trap = at("trap", {5, 0, 0}).add<SphereCollider>();
    trap.setTrigger(true);
    CharacterController& walker = unit("walker", {10, 0, 0});
    EXPECT_EQ(names(physics().inSphere({0, 0, 0}, NEVER)), "wall trap walker ");
    EXPECT_EQ(names(physics().inSphere({1.8f, 1.8f, 0}, 1)), ""); // the box around it would touch
    // The wall's edge is at {1, 1}: from 1.8 it is 1.13 away, too far for radius 1; from 1.6 it is
    // 0.85 away.
    EXPECT_EQ(names(physics().inSphere({1.6f, 1.6f, 0}, 1)), "wall ");

    // With the clock at rest no fixed step can bring the searches up to date; they must see moved
    // objects and parents by themselves.
    clocks().setScale(0);
    step();
    trap.object().setPosition({0, 0, 8});
    EXPECT_EQ(names(physics().inSphere({5, 0, 0}, 1)), "");
    EXPECT_EQ(names(physics().inSphere({0, 0, 8}, 1)), "trap ");
    SceneObject& cart = at("cart", {0, 0, 0});
    trap.object().setParent(&cart, Keep::WORLD);
    cart.setPosition({0, 0, 20});
    EXPECT_EQ(names(physics().inSphere({0, 0, 28}, 1)), "trap ");

    walker.object().setLayer(3);
    EXPECT_EQ(names(physics().inSphere({0, 0, 0}, 100, LayerMask::of(3))), "walker ");
    walker.setEnabled(false);
    cart.setOn(false);
    EXPECT_EQ(names(physics().inSphere({0, 0, 0}, 100)), "wall ");
}

// The ball starts half sunk in the floor. Neither a surface that it only slides along nor a
// trigger like the cloud may count as a hit.
TEST_F(PhysicsTest, ViewsFromFootToFootPassOverTheFloor)
{
    Ref<Mesh> sheet = makeAsset<Mesh>();
    sheet->setPositions({{-50, 0, -50}, {50, 0, -50}, {-50, 0, 50}, {50, 0, 50}});
    sheet->setTriangles({0, 2, 1, 1, 2, 3});
    at("floor", {0, 0, 0}).add<MeshCollider>().setMesh(sheet);
    box("cloud", {5, 0, 0}, {1, 5, 5}, true);
    EXPECT_FALSE(physics().sweepSphere({0, 0, 0}, 0.75f, {20, 0, 0}));
    box("pillar", {10, 0, 0}, {1, 5, 1});
    std::optional<Hit> hit = physics().sweepSphere({0, 0, 0}, 0.75f, {20, 0, 0});
    ASSERT_TRUE(hit);
    EXPECT_EQ(hit->collider->object().name(), "pillar");
    // The pillar's face is at 10 - 0.5 = 9.5, and the center stops a radius before it, at 8.75.
    EXPECT_NEAR(hit->distance, 8.75f, 1e-3f);
    EXPECT_NEAR(hit->point.x, 9.5f, 1e-3f);
    EXPECT_FALSE(physics().sweepSphere({0, 0, 0}, 0.75f, {0, 0, 0}));
    box("gate", {15, 0, 0}, {1, 5, 5});
    EXPECT_EQ(physics().sweepSphereAll({0, 0, 0}, 0.75f, {20, 0, 0}).size(), 2);

    std::string order;
    // Unlike the sweeps, a ray also finds triggers, and its hits aren't sorted by distance. It
    // falls from 3 to 0 after 3/4 of its 20 units, hence floor 150 in tenths.
    for (const Hit& found : physics().alongRay({0, 3, 0}, {20, -4, 0}))
        order += found.collider->object().name() + " " +
                 std::to_string(static_cast<int>(std::round(found.point.x * 10))) + " ";
    EXPECT_EQ(order, "floor 150 cloud 45 pillar 95 gate 145 ");
}

TEST_F(PhysicsTest, BoundsCanBeAskedOfATemplate)
{
    SceneObject& model = SceneObject::makeTemplate("model");
    model.setLocalScale({2, 2, 2});
    auto& collider = SceneObject::makeTemplate("part", &model).add<CapsuleCollider>();
    collider.setAxis(2);
    collider.object().setLocalPosition({1, 0, 0});
    EXPECT_EQ(collider.bounds(), (Box{{2, 0, 0}, {1, 1, 2}}));
    EXPECT_EQ(collider.nearestPointOnBounds({2, 0, 9}), Vector3(2, 0, 2));
    model.destroy();
}

// ---- bodies

TEST_F(PhysicsTest, AFastBallMeetsEverythingOnItsWay)
{
    // At 100 / 60 = 1.67 units a step the ball passes both plates in its first step. The farther
    // is made first, so the notices must be ordered by the way, not by age.
    feeler(box("far", {6, 0, 0}, {0.1f, 4, 4}, true));
    feeler(box("near", {5.5f, 0, 0}, {0.1f, 4, 4}, true));
    Body& shot = ball("shot", {5, 0, 0}, 0.1f, true);
    shot.setUseGravity(false);
    shot.addVelocity({0, 0, 100}, Body::Axes::OWN);
    shot.setVelocity({100, 0, 0});
    step(2);
    EXPECT_EQ(takeDiary(), "near+shot far+shot near-shot far-shot");
    EXPECT_NEAR(shot.object().position().x, 5 + 200 * STEP, 1e-3f);
}

TEST_F(PhysicsTest, AFastSolidBallStopsAtAWall)
{
    // One step would carry the ball from 1 to 2.67, past both boxes. It must rest at the wall's
    // face, 1.95 - 0.1 = 1.85, unnoticed by the trigger behind.
    feeler(box("wall", {2, 0, 0}, {0.1f, 4, 4}));
    feeler(box("behind", {2.5f, 0, 0}, {0.1f, 4, 4}, true));
    Body& shot = ball("shot", {1, 0, 0}, 0.1f, false);
    shot.setUseGravity(false);
    shot.setVelocity({100, 0, 0});
    step(30);
    EXPECT_EQ(takeDiary(), "wall#shot");
    EXPECT_NEAR(shot.object().position().x, 1.85f, 0.02f);
}

TEST_F(PhysicsTest, AShotLeavesItsCannonAndHitsTheNextOne)
{
    feeler(box("cannon", {0, 0, 0}, {2, 2, 2}));
    feeler(box("other", {4, 0, 0}, {2, 2, 2}));
    Body& shot = ball("shot", {0, 0, 0}, 0.2f, false);
    shot.setUseGravity(false);
    shot.get<Collider>()->ignore(*World::current().find("cannon")->get<Collider>());
    // One step is 0.15 at the first speed and 5 at the second, yet both shots must stop at the
    // face, 3 - 0.2 = 2.8. The second gets there again within one step, so the contact goes on and
    // is written once.
    for (float speed : {9.0f, 300.0f}) {
        shot.object().setPosition({0, 0, 0});
        shot.setVelocity({speed, 0, 0});
        step(30);
        EXPECT_NEAR(shot.object().position().x, 2.8f, 0.1f);
    }
    EXPECT_EQ(takeDiary(), "other#shot");
    shot.object().setOn(false); // the next one to fire it may be another unit
    shot.object().setPosition({0, 0, 0});
    // Switching off has dropped the ignored pair, so the ball now touches the cannon it sits in.
    shot.object().setOn(true);
    step();
    EXPECT_EQ(takeDiary(), "other-shot cannon#shot");
}

TEST_F(PhysicsTest, ABoulderRollsDownASlopeAndComesToRest)
{
    box("slope", {0, 0, 0}, {20, 1, 60}).object().setRotation(rotationFromAngles(20, 0, 0));
    box("ground", {0, -11, 60}, {100, 1, 100});
    box("stop", {0, -8, 80}, {100, 10, 1});
    Body& boulder = ball("boulder", {0, 5, -10}, 1, false);
    boulder.setMass(50);
    step(60);
    EXPECT_GT(boulder.velocity().z, 0.5f);
    EXPECT_GT(boulder.spin().x, 0.5f);
    step(1200);
    EXPECT_NEAR(boulder.object().position().y, -9.5f, 0.05f);
    EXPECT_LT(boulder.object().position().z, 78.6f);

    SceneObject& cart = at("cart", {3, 0, 0});
    boulder.object().setParent(&cart, Keep::WORLD);
    boulder.sleep();
    step();
    Vector3 place = boulder.object().position();
    cart.setPosition({50, 50, 50});
    step();
    EXPECT_LT(glm::distance(boulder.object().position(), place), 1e-3f);
    boulder.object().setPosition({0, 30, 60}); // written: a jump, asleep still
    step(10);
    EXPECT_EQ(boulder.object().position(), Vector3(0, 30, 60));
    // Velocity wakes the body. Ten steps at 1 unit a second reach only 29.83, so gravity must work
    // again too.
    boulder.addVelocity({0, -1, 0});
    step(10);
    EXPECT_LT(boulder.object().position().y, 29.8f);
}

TEST_F(PhysicsTest, ABallFallsWhenTheFloorUnderItIsExchangedForAPit)
{
    MeshCollider& floor = at("floor", {0, 0, 0}).add<MeshCollider>();
    Body& marble = ball("marble", {0, 0.5f, 0}, 0.5f, false);
    for (float height : {0.0f, -5.0f}) {
        Ref<Mesh> sheet = makeAsset<Mesh>(); // with a corner that stands up from it
        // The upright corner at y 3 keeps the marble inside the bounds of both meshes, so only the
        // triangles show that the floor has gone.
        sheet->setPositions({{-50, height, -50}, {50, height, -50}, {-50, height, 50}, {50, height, 50}, {50, 3, 50}});
        sheet->setTriangles({0, 2, 1, 1, 2, 3, 1, 3, 4});
        floor.setMesh(sheet);
        step(120);
        EXPECT_NEAR(marble.object().position().y, height + 0.5f, 0.02f);
    }
}

// Only the bone is written, and the blade must follow as its child. The scale takes it from 3 to
// 3.6 ahead of the bone, towards a victim whose near side is at 4. The swing of 37 steps may give
// one beginning and one end.
TEST_F(PhysicsTest, ABladeOnAMovingBoneReportsAUnitThatStandsStill)
{
    CharacterController& victim = unit("victim", {0, 0, 5});
    feeler(victim);
    SceneObject& bone = at("bone", {0, 1, 0});
    SceneObject& blade = at("blade", {0, 1, 3}, &bone);
    blade.add<BoxCollider>().setTrigger(true);
    blade.add<Body>().setKinematic(true);
    for (int angle = -90; angle <= 90; angle += 5) {
        bone.setRotation(rotationFromAngles(0, static_cast<float>(angle), 0));
        bone.setLocalScale({1, 1, 1.2f});
        step();
    }
    EXPECT_EQ(takeDiary(), "victim+blade victim-blade");
}

TEST_F(PhysicsTest, ACachedBulletForgetsItsFlight)
{
    Body& bullet = ball("bullet", {0, 1, -5}, 0.2f, true);
    bullet.setUseGravity(false);
    for (float z : {0.0f, 5.0f, 10.0f}) feeler(unit("unit", {0, 0, z}));
    bullet.setVelocity({0, 0, 10});
    step(5);
    bullet.object().setOn(false);
    // A way drawn from the old place, z -4.17, to this one would hit all three units. The velocity
    // must be gone too, since the bullet is found at exactly 15 afterwards.
    bullet.object().setPosition({0, 1, 15});
    step(2);
    bullet.object().setOn(true);
    step(30);
    EXPECT_EQ(takeDiary(), "");
    EXPECT_EQ(bullet.object().position(), Vector3(0, 1, 15));
}

// ---- contacts

TEST_F(PhysicsTest, AHiddenUnitIsLetGoByItsTrapOnce)
{
    BoxCollider& trap = box("trap", {0, 0, 0}, {4, 4, 4}, true);
    feeler(trap).tellsStay = true;
    CharacterController& victim = unit("victim", {0, 0, 0});
    feeler(victim);
    step();
    EXPECT_EQ(takeDiary(), "trap+victim victim+trap trap=victim");
    victim.object().setOn(false);
    victim.object().setPosition({50, 0, 0});
    EXPECT_EQ(takeDiary(), "");
    victim.object().setOn(true);
    // The end is told once and only now: hiding wrote nothing, and the notice waited for a step.
    step(2);
    EXPECT_EQ(takeDiary(), "trap-victim victim-trap");

    victim.object().setPosition({0, 0, 0});
    step();
    EXPECT_EQ(takeDiary(), "trap+victim victim+trap trap=victim");
    // Destroying is different from hiding: neither side is told of an end.
    victim.object().destroy();
    step(2);
    EXPECT_EQ(takeDiary(), "");
}

// Both units stand inside the trap, which reaches from -4.5 to 4.5. Its end in the first notice
// cancels the rest, even what "first" would write about it.
TEST_F(PhysicsTest, ATrapThatDestroysItselfCatchesOneOnly)
{
    Feeler& trap = feeler(box("trap", {0, 0, 0}, {9, 4, 4}, true));
    trap.onBegan = [&](Collider&) { trap.object().destroy(); };
    feeler(unit("first", {-3, 0, 0}));
    feeler(unit("second", {3, 0, 0}));
    step(3);
    EXPECT_EQ(takeDiary(), "trap+first");
}

// A disabled component still gets contacts. Once enabled by one, it must wait for the next step
// and run just once there.
TEST_F(PhysicsTest, ASleepingComponentIsWokenByAContactAndRunsOnce)
{
    Body& bullet = ball("bullet", {0, 0, 0}, 0.5f, true);
    bullet.setUseGravity(false);
    Feeler& sleeper = feeler(bullet);
    step();
    sleeper.onBegan = [&](Collider&) { sleeper.setEnabled(true); };
    box("wall", {0, 0, 0}, {1, 1, 1});
    step();
    EXPECT_EQ(takeDiary(), "bullet+wall");
    step();
    EXPECT_EQ(takeDiary(), "bullet.step");
}

TEST_F(PhysicsTest, LayersThatAreApartNeitherTouchNorBlock)
{
    box("floor", {0, -0.5f, 0}, {100, 1, 100});
    BoxCollider& gate = box("gate", {0, 2, 3}, {10, 4, 1});
    CharacterController& walker = unit("walker", {0, 0, 0});
    feeler(walker);
    for (int i = 0; i < 60; ++i) walker.walk({0, 0, 6}), step();
    EXPECT_EQ(takeDiary(), "walker#floor walker#gate"); // it stands against the gate without overlapping it
    EXPECT_NEAR(walker.object().position().z, 1.5f, 0.01f);
    EXPECT_EQ(walker.velocity().z, 0);
    gate.object().setLayer(5);
    // The walker touches the gate at this moment, so the contact must end through the layers
    // alone. Then 60 steps at 6 a second lead from 1.5 to about 7.5.
    setLayersMeet(0, 5, false);
    for (int i = 0; i < 60; ++i) walker.walk({0, 0, 6}), step();
    EXPECT_EQ(takeDiary(), "walker-gate");
    EXPECT_GT(walker.object().position().z, 5);
}

// ---- characters among other objects

TEST_F(PhysicsTest, AMoveEndsWhenAHandlerHidesTheUnit)
{
    box("floor", {0, -0.5f, 0}, {100, 1, 100});
    box("wall", {0, 2, 3}, {10, 4, 1});
    CharacterController& walker = unit("walker", {0, 0, 1.4f});
    std::string touched;
    // Hides the unit in the middle of its own move, whose rest must be dropped; a later move of
    // the hidden unit does nothing.
    feeler(walker).onMoved = [&](Collider& other) {
        touched += other.object().name() + " ";
        walker.object().setOn(false);
    };
    walker.move({0, -0.01f, 1});
    EXPECT_EQ(touched, "wall ");
    Vector3 place = walker.object().position();
    walker.move({0, 0, -1});
    EXPECT_EQ(walker.object().position(), place);
}

TEST_F(PhysicsTest, AUnitDoesNotStumbleOverItsOwnParts)
{
    box("floor", {0, -0.5f, 0}, {100, 1, 100});
    CharacterController& walker = unit("walker", {0, 0, 0});
    SceneObject& shield = at("shield", {0, 1, 1.2f}, &walker.object());
    shield.add<BoxCollider>().setSize({2, 2, 0.2f});
    step();
    walker.walk({0, 0, 6});
    EXPECT_NEAR(walker.velocity().z, 6, 1e-3f);
    CharacterController& other = unit("other", {0, 0, 4});
    other.walk({0, 0, -120});
    // Unhindered it would reach z 2. The walker has gone 0.1, so the shield's front is at 1.4 and
    // stops the other near 2.4; the walker's body alone would do so only at 2.1.
    EXPECT_GT(other.object().position().z, 2.3f); // the shield blocks
}

// The first unit falls straight onto the other's center, where the shapes name no side to slide
// to, and still has to reach the floor.
TEST_F(PhysicsTest, NobodyStandsOnTheHeadOfAnother)
{
    box("floor", {0, -0.5f, 0}, {100, 1, 100});
    box("ledge", {0, 1, -6}, {10, 2, 10});
    unit("other", {0, 0, 2.5f});
    CharacterController& fallen = unit("fallen", {0, 5, 2.5f});
    for (int i = 0; i < 120; ++i) fallen.move({0, -0.1f, 0}), step();
    EXPECT_NEAR(fallen.object().position().y, 0, 1e-3f);
    fallen.object().destroy();
    CharacterController& leaping = unit("leaping", {0, 2.5f, -2}); // over the ledge's edge, at him
    for (int i = 0; i < 60; ++i) leaping.move({0, -0.05f, 0.1f}), step();
    EXPECT_NEAR(leaping.object().position().y, 0, 1e-3f);
    EXPECT_LT(leaping.object().position().z, 1); // and he stands before him
}

// Beside the wall the neighbour is 1.88 away, less than two radii, and the wall already touches
// the unit. At z -20 the neighbours, 1.8 away on either side, push against each other, so only z
// leads out.
TEST_F(PhysicsTest, NobodyStaysOnTheShouldersOfOthers)
{
    box("floor", {0, -0.5f, 0}, {100, 1, 100});
    box("wall", {0, 5, 5}, {40, 10, 2});
    unit("beside the wall", {-1.7f, 0, 2.2f});
    unit("left", {-1.8f, 0, -20});
    unit("right", {1.8f, 0, -20});
    for (const float z : {3.0f, -20.0f}) {
        CharacterController& leaping = unit("leaping", {0, 3, z});
        for (int i = 0; i < 120; ++i) leaping.move({0, -0.1f, 0}), step();
        EXPECT_NEAR(leaping.object().position().y, 0, 0.01f) << z;
    }
}

// The neighbours are 1.70 and 1.75 away and the wall's face is at 0.6, so there is no room to come
// down. Wherever the unit gets stuck, it must count as standing.
TEST_F(PhysicsTest, WhoIsHeldFastBetweenOthersAndAWallStands)
{
    box("floor", {0, -0.5f, 0}, {100, 1, 100});
    box("wall", {0, 5, 1.6f}, {20, 10, 2});
    unit("left", {-1.3f, 0, -1.5f});
    unit("right", {1.5f, 0, -1.3f});
    CharacterController& thrown = unit("thrown", {0, 3, -0.4f});
    for (int i = 0; i < 120; ++i) thrown.move({0.02f, -0.3f, 0.08f}), step();
    EXPECT_TRUE(thrown.isGrounded());
}

TEST_F(PhysicsTest, WhoStopsPastAnEdgeSlipsOffIt)
{
    box("floor", {0, -0.5f, 0}, {100, 1, 100});
    box("ledge", {0, 1, -5}, {10, 2, 10});
    box("step", {0, 0.15f, 20}, {10, 0.3f, 10});
    struct Place {
        float z, y, stays;
    };
    // At 0.3 past the ledge's edge, z 0, a unit stays; at 0.6 it slips to the floor. The low step
    // begins at 15 and holds a unit 0.5 past its edge. Falling 120 * 0.02 = 2.4 is enough for the
    // ledge of 2.
    for (const auto& [z, y, stays] :
         {Place{-0.1f, 2, 2}, Place{0.3f, 2, 2}, Place{0.6f, 2, 0}, Place{14.5f, 0.3f, 0.3f}}) {
        CharacterController& walker = unit("walker", {0, y, z});
        for (int i = 0; i < 120; ++i) walker.move({0, -0.02f, 0}), step();
        EXPECT_NEAR(walker.object().position().y, stays, 0.2f) << z;
        walker.object().destroy();
    }
}

TEST_F(PhysicsTest, TheSameSceneGivesTheSameBits)
{
    auto play = [this] {
        std::vector<SceneObject*> objects;
        objects.push_back(&box("floor", {0, -0.5f, 0}, {60, 1, 60}).object());
        for (int i = 0; i < 12; ++i) {
            auto& crate = box("crate", {i % 3 * 0.7f, 1 + i * 1.3f, i % 2 * 0.4f}, {1, 1, 1});
            crate.object().add<Body>();
            feeler(crate);
            objects.push_back(&crate.object());
        }
        std::vector<CharacterController*> walkers;
        for (int i = 0; i < 20; ++i) walkers.push_back(&unit("walker", {i % 5 * 2.5f - 6, 0, i / 5 * 2.5f - 4}));
        for (int i = 0; i < 120; ++i) {
            for (CharacterController* walker : walkers) walker->walk(walker->object().position() * -2.0f);
            step();
        }
        for (CharacterController* walker : walkers) objects.push_back(&walker->object());
        std::vector<Placement> places;
        for (SceneObject* object : objects) places.push_back(object->world());
        for (SceneObject* object : objects) object->destroy();
        step();
        return std::pair(places, takeDiary());
    };
    step();
    auto [places, contacts] = play();
    // Kept alive during the second play, these pieces make it likely that its objects get other
    // addresses, so an order that hangs on pointers would show.
    std::vector<std::unique_ptr<int>> otherMemory(1000);
    for (auto& piece : otherMemory) piece = std::make_unique<int>();
    auto [placesAgain, contactsAgain] = play();
    EXPECT_EQ(contacts, contactsAgain);
    EXPECT_GT(contacts.size(), 100);
    // Compares bits, not values: even 0 and -0 would count as different.
    EXPECT_EQ(std::memcmp(places.data(), placesAgain.data(), places.size() * sizeof(Placement)), 0);
    EXPECT_NEAR(places[1].position.y, 0.5f, 0.02f); // the lowest crate rests on the floor
}
