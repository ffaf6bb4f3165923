/*
 * Checks the arithmetic on the ground plane, where y is ignored and headings are in degrees from
 * +z towards +x.
 */
#include "game/core/util/vector3b.h"

#include <gtest/gtest.h>

TEST(Ground, HeadingsGoClockwiseFromZ)
{
    EXPECT_FLOAT_EQ(Vector3B::EulerY({1, 0, 0}), 90);
    // 180 and -180 are the same heading, so the sign is left open.
    EXPECT_FLOAT_EQ(std::abs(Vector3B::EulerY({0, 0, -1})), 180);
    EXPECT_FLOAT_EQ(Vector3B::EulerY({0, 5, 0}), 0);
    // A length of 0.05 is below the threshold of 0.1, so the given 33 comes back.
    EXPECT_FLOAT_EQ(Vector3B::EulerY({0.05f, 0, 0}, 33, 0.1f), 33);
    EXPECT_FLOAT_EQ(Vector3B::EulerY({1, 0, 1}, {2, 0, 1}, 33, 0.1f), 90);
    EXPECT_GT(Vector3B::HCrossProduct(FORWARD, RIGHT), 0);
    const Vector3 turned = Vector3B::EulerYQuaternion(30) * FORWARD - Vector3B::EulerYVector(30);
    EXPECT_NEAR(Vector3B::HMagnitude(turned), 0, 1e-6f);
}

TEST(Ground, DirectionsGetLengthOne)
{
    EXPECT_EQ(Vector3B::HNormalized({3, 9, 4}), Vector3(0.6f, 0, 0.8f));
    EXPECT_EQ(Vector3B::HNormalizedKeepY({3, 9, 4}), Vector3(0.6f, 9, 0.8f));
    Vector3 up(0, 3, 0);
    // With no part along the ground, HNormalized returns its input, while HNormalize zeroes it.
    EXPECT_EQ(Vector3B::HNormalized(up), up);
    Vector3B::HNormalize(up);
    EXPECT_EQ(up, Vector3(0, 0, 0));
}
