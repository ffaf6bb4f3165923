/*
 * Checks how a standing capsule moves among convex obstacles: sliding, climbing, falling, standing
 * and parting from overlaps. Walker keeps the state between moves and builds a new mover for each
 * one, then reads back foot, ground contact and the way achieved. Gravity is not part of the
 * mover, so the tests add a downward way themselves. Most tests repeat small moves many times,
 * since creeping, sinking in or losing the ground would show only as a sum.
 */
#include "engine/math/placement.h"
#include "engine/math/rotation.h"
#include "engine/physics/capsule_mover.h"
#include "engine/physics/triangle_mesh.h"

#include <algorithm>
#include <cmath>
#include <gtest/gtest.h>

constexpr float STEP = 1 / 60.0f;
// The way fallen in one step from rest: 9.81 / 3600, about 0.0027.
constexpr float FALL = 9.81f * STEP * STEP;

// A walker of radius 1 and height 3 among boxes.
struct Walker {
    // The position in this list is also the number given to each obstacle by add(), and touched
    // reports these numbers.
    std::vector<Obstacle> obstacles;
    Vector3 foot{0, 0, 0};
    bool grounded = false;
    Vector3 achieved{0, 0, 0};
    std::vector<int> touched;
    // The height follows as three times this, so a radius of 0.3 makes a walker 0.9 high.
    float radius = 1;

    void add(const Convex& solid) { obstacles.push_back({solid, static_cast<int>(obstacles.size()), true}); }
    void addBox(const Vector3& center, const Vector3& size, const Quaternion& rotation = NO_ROTATION)
    {
        add(Convex::box(center, size / 2.0f, rotation));
    }
    // Every triangle becomes an obstacle with a number of its own.
    void addMesh(const std::vector<Vector3>& vertices, const std::vector<uint32_t>& indices)
    {
        std::vector<Convex> triangles;
        TriangleMesh({vertices, indices}).collect({{0, 0, 0}, {100, 100, 100}}, {}, triangles);
        for (const Convex& triangle : triangles) add(triangle);
    }
    void move(const Vector3& way, float follow = 0)
    {
        CapsuleMover mover(foot, radius, 3 * radius, {}, obstacles, touched);
        mover.move(way, follow);
        foot = mover.foot();
        grounded = mover.isGrounded();
        achieved = mover.achieved();
    }
    // On the ground the mover may follow it down by up to 0.4, which covers the stairs of 0.35
    // below. In the air this is 0, or a falling walker would be pulled to the floor.
    void walk(const Vector3& way) { move({way.x, -FALL, way.z}, grounded ? 0.4f : 0); }
};

TEST(CapsuleMover, StandsStillOnASlope)
{
    Walker walker;
    walker.addBox({0, 0, 0}, {40, 1, 40}, rotationFromAngles(20, 0, 0));
    walker.foot = {0, 3, 0};
    // Lowers the walker until it stands; the limit ends the loop if it never finds ground.
    for (int i = 0; i < 600 && !walker.grounded; ++i) walker.move({0, -0.1f, 0});
    Vector3 start = walker.foot;
    for (int i = 0; i < 1000; ++i) {
        walker.move({0, -FALL, 0});
        ASSERT_TRUE(walker.grounded);
    }
    // Compared exactly: on the slope even the smallest sideways slip per move would add up over
    // 1000 moves.
    EXPECT_EQ(walker.foot.x, start.x);
    EXPECT_EQ(walker.foot.z, start.z);
    EXPECT_NEAR(walker.foot.y, start.y, 1e-3f);
}

static void buildStairs(Walker& walker, bool isMesh)
{
    constexpr float RISE = 0.35f, DEPTH = 0.8f;
    std::vector<Vector3> vertices;
    std::vector<uint32_t> indices;
    for (int i = -5; i <= 15; ++i) {
        // low is the top of the step before. Clamping makes flat ground before the first step and
        // after the tenth: step 1 goes from 0 to 0.35, step 10 from 3.15 to 3.5, and step 11 has
        // both at 3.5.
        float low = RISE * std::clamp(i - 1, 0, 10), top = RISE * std::clamp(i, 0, 10), z = i * DEPTH;
        if (!isMesh) {
            walker.addBox({0, top - 5, z + DEPTH / 2}, {10, 10, DEPTH});
            continue;
        }
        uint32_t first = static_cast<uint32_t>(vertices.size());
        for (Vector3 corner :
             {Vector3(-5, low, z), {5, low, z}, {-5, top, z}, {5, top, z}, {-5, top, z + DEPTH}, {5, top, z + DEPTH}})
            vertices.push_back(corner);
        // Two triangles for the upright face and two for the tread. On the flat parts low equals
        // top, so the upright ones have no area and the mover has to cope with them.
        for (uint32_t index : {0, 1, 2, 1, 3, 2, 2, 3, 4, 3, 5, 4}) indices.push_back(first + index);
    }
    if (isMesh) walker.addMesh(vertices, indices);
}

TEST(CapsuleMover, TakesStairsUpAndDownWithoutLeavingTheGround)
{
    for (bool isMesh : {false, true}) {
        // The round lower end of radius 1 meets the edge of a step of 0.35, while that of radius
        // 0.3 ends below the edge, so the straight side meets it.
        for (float radius : {1.0f, 0.3f}) {
            SCOPED_TRACE(testing::Message() << (isMesh ? "mesh" : "boxes") << ", radius " << radius);
            Walker walker;
            walker.radius = radius;
            buildStairs(walker, isMesh);
            walker.foot = {0, 0, -2};
            for (int i = 0; i < 120; ++i) {
                walker.walk({0, 0, 0.1f});
                ASSERT_TRUE(walker.grounded) << i;
                // Height won by climbing a step is not counted as achieved way, so a caller does
                // not take it for upward speed.
                ASSERT_EQ(walker.achieved.y, 0);
            }
            // 120 moves of 0.1 lead from -2 to 10, on the upper flat part that begins at z = 8, at
            // 10 * 0.35 = 3.5.
            EXPECT_NEAR(walker.foot.z, 10, 0.2f);
            EXPECT_NEAR(walker.foot.y, 3.5f, 1e-3f);
            for (int i = 0; i < 120; ++i) {
                walker.walk({0, 0, -0.1f});
                ASSERT_TRUE(walker.grounded) << i;
            }
            EXPECT_NEAR(walker.foot.z, -2, 0.4f);
            EXPECT_NEAR(walker.foot.y, 0, 1e-3f);
        }
    }
}

TEST(CapsuleMover, FallsOffALedgeFromRest)
{
    Walker walker;
    walker.addBox({0, -0.5f, 0}, {10, 1, 10});
    walker.addBox({0, -2.5f, 0}, {100, 1, 100});
    while (walker.foot.z < 4.9f) walker.walk({0, 0, 0.1f});
    EXPECT_TRUE(walker.grounded);
    while (walker.grounded) walker.walk({0, 0, 0.1f});
    // The floor lies 2 below, beyond the 0.4 it may follow, so the first move off the ledge drops
    // by about one step of falling and does not jump down.
    EXPECT_NEAR(walker.achieved.y, -FALL, FALL);
    float speed = 0;
    int steps = 0;
    for (; !walker.grounded; ++steps) {
        walker.move({0.1f, -speed * STEP, 0});
        speed += 9.81f * STEP;
        ASSERT_LT(steps, 100);
    }
    // Falling 2 freely takes the square root of 4 / 9.81, about 0.64 seconds or 38 steps. Far
    // fewer would mean that it was pulled down.
    EXPECT_GT(steps, 20);
    EXPECT_NEAR(walker.foot.y, -2, 1e-3f);
}

TEST(CapsuleMover, DoesNotHangBesideALedgeWhoseEdgeItWasPushedAgainst)
{
    Walker walker;
    walker.addBox({0, -0.5f, 0}, {100, 1, 100});
    walker.addBox({0, 0.5f, -5}, {100, 1, 10});
    // The centre of the lower round end is at y 1.63 and z 0.78, and the box edge at y 1 and z 0:
    // a distance of about 1.003, just beyond the radius. Pressed down, the walker has to slip off
    // the edge to the floor.
    walker.foot = {0, 0.63f, 0.78f};
    for (int i = 0; i < 100; ++i) walker.move({0, -0.05f, 0});
    EXPECT_TRUE(walker.grounded);
    EXPECT_NEAR(walker.foot.y, 0, 1e-3f);
}

TEST(CapsuleMover, SlidesAlongWallsAndStopsInCorners)
{
    Walker walker;
    walker.addBox({0, -0.5f, 0}, {100, 1, 100});
    walker.addBox({0, 5, 5}, {100, 10, 1});
    walker.addBox({5, 5, 0}, {1, 10, 100}, rotationFromAngles(0, 20, 0));
    walker.foot = {0, 0, 3.4f};
    walker.move({-0.2f, -FALL, 0.3f});
    EXPECT_NEAR(walker.achieved.x, -0.2f, 1e-3f);
    // The face of the wall is at z 4.5, so the foot can come to 3.5 at most: from 3.4 just 0.1 of
    // the wanted 0.3 is left, while the way along x is kept in full.
    EXPECT_NEAR(walker.achieved.z, 0.1f, 1e-3f);
    EXPECT_EQ(walker.touched, (std::vector<int>{1, 0}));
    // Far beyond a wall in one move, and into a narrow corner: never through.
    for (int i = 0; i < 50; ++i) walker.move({7, -FALL, 3});
    EXPECT_NEAR(walker.foot.z, 3.5f, 0.01f);
    // Each move is 7 long and the wall 1 thick, so checking the end point alone would put the
    // walker behind it.
    EXPECT_LT(walker.foot.x, 5);
    EXPECT_NEAR(glm::length(walker.achieved), 0, 1e-3f);
}

TEST(CapsuleMover, ClimbsNeitherHighStepsNorSteepSlopes)
{
    // The tops lie on both sides of the limit: 0.39 is climbed, 0.5 and 0.9 stop the walker on the
    // floor.
    for (float top : {0.39f, 0.5f, 0.9f}) {
        Walker walker;
        walker.addBox({0, -0.5f, 0}, {100, 1, 100});
        walker.addBox({0, top - 5, 8}, {100, 10, 10});
        for (int i = 0; i < 100; ++i) walker.walk({0, 0, 0.1f});
        EXPECT_NEAR(walker.foot.y, top < 0.4f ? top : 0, 1e-3f);
    }
    // 45 degrees can be walked up, 55 and 75 cannot. The small height allowed there leaves room
    // for a start at the foot of the slope.
    for (float slope : {45, 55, 75}) {
        Walker walker;
        walker.addBox({0, -0.5f, 0}, {100, 1, 100});
        walker.addBox({0, 0, 10}, {100, 1, 40}, rotationFromAngles(-slope, 0, 0));
        for (int i = 0; i < 200; ++i) walker.walk({0, 0, 0.1f});
        if (slope < 50)
            EXPECT_GT(walker.foot.y, 5);
        else
            EXPECT_LT(walker.foot.y, 0.3f);
    }
}

TEST(CapsuleMover, StandsWhereItIsWedgedBetweenSteepSlopes)
{
    Walker walker;
    // Two slopes of 65 degrees lean towards each other and form a trough along x. Each alone is
    // too steep to stand on, but between them there is no way further down, which must count as
    // ground.
    for (float side : {-1.0f, 1.0f}) walker.addBox({0, 0, side * 4}, {40, 1, 20}, rotationFromAngles(side * -65, 0, 0));
    walker.foot = {0, 2, 0.5f};
    for (int i = 0; i < 300; ++i) walker.move({0, walker.grounded ? -FALL : -0.1f, 0});
    EXPECT_TRUE(walker.grounded);
    EXPECT_NEAR(walker.foot.z, 0, 0.01f);
}

TEST(CapsuleMover, OverlappingUnitsPartAndHeadOnOnesStop)
{
    // The same shape as the walker, standing at height 0 and carrying the number 7.
    auto other = [](float x) { return Obstacle{Convex::capsule({x, 1, 0}, {x, 2, 0}, 1), 7}; };
    Walker walker;
    walker.obstacles = {other(0)};
    for (int i = 0; i < 30; ++i) walker.move({0.1f, 0, 0});
    // Starting in the same place, 30 moves of 0.1 lead exactly to 3: the overlap neither holds the
    // walker back nor throws it out.
    EXPECT_NEAR(walker.foot.x, 3, 1e-3f);
    for (int i = 0; i < 30; ++i) walker.move({-0.1f, 0, 0});
    // On the way back it stops at 2, the sum of both radii.
    EXPECT_NEAR(walker.foot.x, 2, 1e-3f);
    EXPECT_EQ(walker.achieved, Vector3(0));
    EXPECT_EQ(walker.touched, std::vector<int>{7});
    // Many tiny moves, as in a crowd, must not push it through the wall.
    for (int i = 0; i < 3000; ++i) walker.move({-2e-4f, 0, 0});
    // Together the tiny moves ask for 0.6, so even a small share let through each time would show
    // here.
    EXPECT_NEAR(walker.foot.x, 2, 1e-3f);
}

TEST(CapsuleMover, RunsSmoothlyOverAFloorOfManyTriangles)
{
    Walker walker;
    std::vector<Vector3> vertices;
    std::vector<uint32_t> indices;
    for (uint32_t z = 0; z < 20; ++z)
        for (uint32_t x = 0; x < 20; ++x) {
            vertices.push_back({x * 0.7f - 5, 0, z * 0.7f - 5});
            uint32_t i = z * 20 + x;
            // Vertex i + 20 lies in the next row. The last column and row begin no cell, which
            // leaves 19 * 19 cells of two triangles.
            if (x < 19 && z < 19) indices.insert(indices.end(), {i, i + 1, i + 20, i + 1, i + 21, i + 20});
        }
    walker.addMesh(vertices, indices);
    walker.foot = {-3, 0, -3};
    for (int i = 0; i < 60; ++i) {
        walker.walk({0.1f, 0, 0.07f});
        // The inner edges of the flat floor must not catch the capsule: any stumble would shorten
        // the way of a single move.
        ASSERT_NEAR(walker.achieved.x, 0.1f, 1e-5f);
        ASSERT_NEAR(walker.foot.y, 0, 2e-4f);
        ASSERT_TRUE(walker.grounded);
    }
}
