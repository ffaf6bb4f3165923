#include "engine/device/reset.h"
#include "engine/math/box.h"
#include "engine/math/color.h"
#include "engine/math/curve.h"
#include "engine/math/numbers.h"
#include "engine/math/placement.h"
#include "engine/math/random.h"
#include "engine/math/rotation.h"

#include <climits>
#include <cmath>
#include <gtest/gtest.h>

static void expectNear(const Vector3& expected, const Vector3& actual, float tolerance = 1e-5f)
{
    EXPECT_LE(glm::distance(expected, actual), tolerance)
        << "expected " << expected.x << " " << expected.y << " " << expected.z << ", got " << actual.x << " "
        << actual.y << " " << actual.z;
}

TEST(Rotation, TurnsAboutZThenXThenHeading)
{
    expectNear({0, -1, 0}, rotationFromAngles(90, 77, 0) * FORWARD);
    expectNear({1, 0, 0}, rotationFromAngles(0, 90, 0) * FORWARD);
    expectNear({0, 0, 1}, rotationFromAngles(0, 90, 90) * UP);
    EXPECT_NEAR(headingOf(rotationFromAngles(20, 135, 40) * FORWARD), 135, 1e-3f);
}

TEST(Rotation, SurvivesReadingAsAngles)
{
    Random random(7);
    for (int i = 0; i < 1000; ++i) {
        // Every fifth one looks nearly or exactly straight up or down.
        float pitch = i % 5 ? random.real(-180, 180) : (i % 2 ? 90 : -90) + (i % 3 ? 0 : random.real(-0.05f, 0.05f));
        Quaternion rotation = rotationFromAngles(pitch, random.real(0, 360), random.real(0, 360));
        Vector3 angles = anglesOf(rotation);
        for (int axis = 0; axis < 3; ++axis) EXPECT_TRUE(angles[axis] >= 0 && angles[axis] < 360);
        EXPECT_LT(angleBetween(rotation, rotationFromAngles(angles)), 0.01f) << "pitch " << pitch;
    }
}

TEST(Rotation, LooksAlongADirection)
{
    for (Vector3 direction : {Vector3(1, 2, 3), Vector3(0, 5, 0), Vector3(0, -1, 0), Vector3(0, 0, -1)}) {
        expectNear(glm::normalize(direction), lookRotation(direction) * FORWARD);
        expectNear(glm::normalize(direction), turnBetween(FORWARD, direction) * FORWARD);
    }
    EXPECT_EQ(lookRotation({0, 0, 0}), NO_ROTATION);
}

TEST(Rotation, BlendsTheShorterWayAndLandsOnItsGoal)
{
    Quaternion from = rotationFromAngles(0, 350, 0), to = -rotationFromAngles(0, 30, 0);
    for (Quaternion middle : {blend(from, to, 0.5f), blendArc(from, to, 0.5f), turnTowards(from, to, 20)})
        EXPECT_NEAR(anglesOf(middle).y, 10, 1e-3f);
    EXPECT_EQ(turnTowards(from, to, 41), to);
}

TEST(Numbers, AnglesMoveTheShorterWay)
{
    EXPECT_FLOAT_EQ(moveTowardsAngle(350, 10, 15), 5);
    EXPECT_FLOAT_EQ(moveTowardsAngle(350, 10, 25), 10);
    EXPECT_FLOAT_EQ(moveTowardsAngle(10, 350, 15), 355);
    EXPECT_FLOAT_EQ(signedAngle(350), -10);
    EXPECT_FLOAT_EQ(angleDifference(170, -170), 20);
}

TEST(Numbers, BecomeWholeOnesWithoutSurprises)
{
    EXPECT_EQ(roundToInt(2.5f), 2);
    EXPECT_EQ(roundToInt(3.5f), 4);
    EXPECT_EQ(toInt(-2.9f), -2);
    EXPECT_EQ(toInt(NEVER), INT_MAX);
    EXPECT_EQ(roundToInt(-1e20), INT_MIN);
    EXPECT_EQ(toInt(NAN), 0);
}

TEST(Numbers, WrapBelowZero)
{
    EXPECT_FLOAT_EQ(wrap(-1, 10), 9);
    EXPECT_EQ(wrap(-1e-9f, 10), 0);
    EXPECT_EQ(wrap(5, 0), 0);
    EXPECT_FLOAT_EQ(toAndFro(13, 10), 7);
}

TEST(Vector, MovesAndShortensWithoutDividingByNothing)
{
    EXPECT_EQ(moveTowards(Vector3(0), {3, 0, 4}, 5.01f), Vector3(3, 0, 4));
    expectNear({0.6f, 0, 0.8f}, moveTowards(Vector3(0), {3, 0, 4}, 1));
    EXPECT_EQ(moveTowards(UP, UP, 0), UP);
    EXPECT_EQ(normalized(Vector3(1e-6f, 0, 0)), Vector3(0));
    EXPECT_EQ(limitLength(Vector3(0), 1), Vector3(0));
    expectNear({std::sqrt(4.5f), 0, std::sqrt(4.5f)}, blendArc({2, 0, 0}, {0, 0, 4}, 0.5f));
}

TEST(Curve, DrawsStraightLinesBetweenPlainKeys)
{
    Curve curve({{2, 10}, {0, 0}, {3, 4}});
    EXPECT_FLOAT_EQ(curve.at(1), 5);
    EXPECT_FLOAT_EQ(curve.at(2.5f), 7);
    EXPECT_EQ(curve.at(-1), 0);
    EXPECT_EQ(Curve().at(1), 0);
    EXPECT_EQ(Curve({{5, 3}}).at(1), 3);

    float moved = 0;
    for (int i = 0; i < 50; ++i) moved += curve.at((i + 1) * 0.06f) - curve.at(i * 0.06f);
    EXPECT_NEAR(moved, 4, 1e-5f);
    EXPECT_EQ(curve.at(9) - curve.at(8), 0);
}

TEST(Curve, FollowsTangentsStepsAndWrapModes)
{
    EXPECT_FLOAT_EQ(Curve({{0, 0, 0, 0}, {1, 1, 0, 0}}).at(0.25f), 0.15625f);
    EXPECT_EQ(Curve({{0, 2, 0, INFINITY}, {1, 1}}).at(0.99f), 2);

    Curve curve({{1, 0}, {3, 2}});
    curve.before = WrapMode::ToAndFro;
    curve.after = WrapMode::Loop;
    EXPECT_FLOAT_EQ(curve.at(0.5f), 0.5f);
    EXPECT_FLOAT_EQ(curve.at(3.5f), 0.5f);
    EXPECT_EQ(curve.at(3), 2);
}

TEST(Random, RepeatsItselfAndDrawsAFixedNumberOfTimes)
{
    Random random(5), same(5);
    int counts[3] = {};
    for (int i = 0; i < 3000; ++i) ++counts[random.whole(-1, 2) + 1];
    for (int count : counts) EXPECT_NEAR(count, 1000, 120);
    EXPECT_EQ(random.whole(4, 4), 4);
    EXPECT_LE(glm::length(random.inCircle()), 1);

    for (int i = 0; i < 3003; ++i) same.next();
    EXPECT_EQ(random.next(), same.next());
    EXPECT_EQ(random.whole(INT_MIN, INT_MAX), same.whole(INT_MIN, INT_MAX));
    for (int i = 0; i < 100; ++i) EXPECT_EQ(random.real(0.1f, 0.1f), 0.1f);

    OnReset::runAll(); // as each engine does
    const uint32_t first = chance().next();
    EXPECT_NE(chance().next(), first);
    OnReset::runAll();
    EXPECT_EQ(chance().next(), first);
}

TEST(Box, SurroundsWhatWasTurned)
{
    Box box = Box{{0, 0, 1}, {1, 2, 3}}.placed({{10, 0, 0}, rotationFromAngles(0, 90, 0), {1, 1, 2}});
    expectNear({12, 0, 0}, box.center);
    expectNear({6, 2, 1}, box.extents);
    expectNear({18, 2, 0}, box.nearestPoint({30, 5, 0}));
    EXPECT_EQ(box.nearestPoint({11, 1, 0.5f}), Vector3(11, 1, 0.5f));
}

TEST(Color, ToBytesAndBack)
{
    Color32 bytes = toBytes({0.5f, 2, -1, 1});
    EXPECT_EQ(bytes, (Color32{128, 255, 0, 255}));
    EXPECT_EQ(toBytes(toFloats({1, 77, 254, 3})), (Color32{1, 77, 254, 3}));
}
